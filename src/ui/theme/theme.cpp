#include "ui/theme/theme.hpp"

#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/template_texts.hpp"
#include "services/patch/patch_screen.hpp"
#include "ui/no_theme.hpp"
#include "ui/theme/theme_style.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Replaces one of the screens' fixed English words by the game's own, in the display language.
/// Vietnamese texts are the business of `ZARN_I18NRunner`.
void Reword(Handle<Label> label) {
    const std::optional<std::string> vietnamese = ZARN_VI::Get(label->Text());
    // English that came out of a translation is no key, though it may read like one.
    if (!vietnamese || ZARN_I18NRunner::Skip(label) || ZARN_I18N::Original(label, label->Text())) {
        return;
    }
    const std::string shown = ZARN_I18N::T(*vietnamese);
    ZARN_I18N::Remember(label, *vietnamese, shown);
    label->SetText(shown);
}

template <class T>
bool IsExempt(Handle<T> widget) {
    // The patcher's screen lies below this module, and so cannot carry the marker.
    return ZARN_NoTheme::Covers(widget) ||
           widget->GetNode()->template GetInParents<PatchScreen>() ||
           (std::same_as<T, Label> && ZARN_I18NRunner::Skip(widget));
}

template <class T>
void StyleNewerThan(InstanceId& last) {
    const InstanceId styled = last;
    for (const Handle<T>& widget : FindAll<T>(Inactive::Include)) {
        last = std::max(last, widget.Id());
        if (widget.Id() > styled && !IsExempt(widget)) {
            Guarded([&] { ThemeStyle::Apply(*widget); });
        }
    }
}

}  // namespace

void ZARN_Theme::Boot() {
    if (!instance) {
        instance = CreatePersistent<ZARN_Theme>("~ZARN_Theme");
    }
}

void ZARN_Theme::SetLabel(Handle<Label> label, std::string_view text) {
    if (label) {
        label->SetText(text);
    }
}

void ZARN_Theme::StyleNewWidgets() {
    StyleNewerThan<Label>(lastLabel_);
    StyleNewerThan<Image>(lastImage_);
    StyleNewerThan<Button>(lastButton_);
}

void ZARN_Theme::Update() {
    if (!timer_.IsDue()) {
        return;
    }
    try {
        std::ranges::for_each(FindAll<Label>(Inactive::Include), Reword);
        StyleNewWidgets();
    } catch (const std::exception& error) {
        Log::Warning("[ZARN] {}", error.what());
    }
}

}  // namespace Orvessa::Keepwright
