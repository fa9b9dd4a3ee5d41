/*
 * Keeps the texts on screen in the chosen language without the writers of those texts taking part.
 * While English is on, a changed text is queued, and `LateUpdate` translates the queue,
 * remembering each text as it was written. A language switch goes over all texts: towards English
 * it fills the queue, and otherwise it puts the remembered texts back at once.
 */
#include "services/translation/i18n_runner.hpp"

#include "engine/scene/registry.hpp"
#include "engine/text/text_element.hpp"
#include "engine/ui/input_field.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/language_chooser.hpp"

namespace Orvessa::Keepwright {
namespace {

/// After everything that writes texts.
constexpr int kExecutionOrder = 32000;

TextElement& TextOf(Handle<Component> label) {
    return dynamic_cast<TextElement&>(*label);
}

void Translate(Handle<Component> label) {
    const std::string written = TextOf(label).Text();
    // Our own writing queues the label again; a second round would lose its Vietnamese.
    if (ZARN_I18NRunner::Skip(label) || ZARN_I18N::Original(label, written)) {
        return;
    }
    const std::string english = ZARN_I18N::T(written);
    ZARN_I18N::Remember(label, written, english);
    TextOf(label).SetText(english);
}

// Looks the label up by the text now on show, so one that `Original` does not know with that text
// stays as it is.
void Restore(Handle<Component> label) {
    if (const auto written = ZARN_I18N::Original(label, TextOf(label).Text())) {
        TextOf(label).SetText(*written);
    }
}

}  // namespace

void ZARN_I18NRunner::Boot() {
    ZARN_I18N::Init();
    const Handle<Node> node = CreatePersistent<ZARN_I18NRunner>("~ZARN_I18N");
    if (!ZARN_I18N::Chosen()) {
        Node::Create("LanguageChooser", node)->Add<LanguageChooser>();
    }
}

bool ZARN_I18NRunner::Skip(Handle<Component> label) {
    const Handle<Node> node = label;
    if (!node) {
        return true;
    }
    const Handle<Untranslated> mark = node->GetInParents<Untranslated>();
    if (mark && (mark->coversChildren || mark->GetNode() == node)) {
        return true;
    }
    // Just the label that holds the field's own text is left alone; other labels inside the field
    // are still translated.
    const Handle<InputField> field = node->GetInParents<InputField>();
    return field && field->Parts().text.Id() == label.Id();
}

std::vector<Handle<Component>> ZARN_I18NRunner::AllTexts(bool withHidden) {
    const auto isText = [](const Component& component) {
        return dynamic_cast<const TextElement*>(&component) != nullptr;
    };
    return FindComponents(isText, withHidden ? Inactive::Include : Inactive::Skip);
}

void ZARN_I18NRunner::OnCreated() {
    TextElement::AnyTextChanged().Connect(this, &ZARN_I18NRunner::OnTmp);
    ZARN_I18N::changed.Connect(this, &ZARN_I18NRunner::SwitchEveryText);
}

int ZARN_I18NRunner::ExecutionOrder() const {
    return kExecutionOrder;
}

void ZARN_I18NRunner::OnTmp(Handle<Component> changedText) {
    if (ZARN_I18N::EN()) {
        pending.insert(changedText);
    }
}

void ZARN_I18NRunner::LateUpdate() {
    // The queue is swapped out first because `SetText` in `Translate` can add to `pending` during
    // the loop; such labels wait for the next round.
    for (const Handle<Component>& label : std::exchange(pending, {})) {
        // A label can be destroyed between its change and this point.
        if (label) {
            Translate(label);
        }
    }
}

/// Hidden ones too, so that no panel opens in the language before.
void ZARN_I18NRunner::SwitchEveryText() {
    pending.clear();
    // No translation has been shown, so there is nothing to put back and the search through all
    // texts is spared.
    if (!ZARN_I18N::EN() && !ZARN_I18N::HasShown()) {
        return;
    }
    for (const Handle<Component>& label : AllTexts(/*withHidden=*/true)) {
        if (ZARN_I18N::EN()) {
            pending.insert(label);
        } else {
            Restore(label);
        }
    }
}

}  // namespace Orvessa::Keepwright
