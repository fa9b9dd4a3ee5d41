/*
 * Replaces the Vietnamese that screens write into labels with English, and puts it back when the
 * language changes. While English is on, each changed text is queued in `pending`, and the late
 * update empties the queue, translating each live label and remembering what it said. A switch to
 * English queues every label, whereas a switch to Vietnamese restores them at once. The chooser
 * for a first run is built here too and goes away as soon as a language is set.
 */
#include "services/language/i18n_runner.hpp"

#include "engine/assets/resources.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/scene/registry.hpp"
#include "engine/text/text_element.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_rect.hpp"
#include "services/language/i18n.hpp"
#include "stage/canvas_order.hpp"

namespace Orvessa::Keepwright {
namespace {

/// After everything that writes texts.
constexpr int kExecutionOrder = 32000;

// The label must be alive and carry text: the cast to a reference throws `std::bad_cast` for any
// other component.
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

void Restore(Handle<Component> label) {
    if (const auto written = ZARN_I18N::Original(label, TextOf(label).Text())) {
        TextOf(label).SetText(*written);
    }
}

constexpr float kDesignHeight = 1080;  ///< the layout grows only on taller screens
constexpr Color kCover{0.08f, 0.06f, 0.05f, 0.96f};
constexpr Color kTitleGold{0.98f, 0.86f, 0.55f, 1};
constexpr float kTitleTop = 230;
constexpr float kTitleHeight = 90;
constexpr float kTitleFont = 44;
constexpr Vec2 kButtonSize{560, 110};
constexpr float kButtonFont = 40;
constexpr float kSideMargins = 32;

struct Choice {
    const char* code;
    const char* caption;
    float top;  ///< above the middle of the screen
};

// At scale 1 the title spans 230 to 140, the first button 110 to 0 and the second -30 to -140,
// which leaves gaps of 30. A change to one height or top has to move the others.
constexpr Choice kChoices[] = {
    {.code = "en", .caption = "English", .top = 110},
    {.code = "vi", .caption = "Tiếng Việt", .top = -30},
};

void AddText(Handle<Node> parent, const Placement& placement, std::string_view text, float size,
             Color color) {
    const TextFormat format{.size = Round(size), .align = TextAlign::Center};
    AddWidget<Label>(parent, "Text", placement, text, format, color)
        ->SetFont(Resources::Load<Font>("ZARN_BOOT/AlataBoot"));
}

void AddChoice(Handle<Node> parent, const Choice& choice, float scale) {
    // Only the width gives way on a narrow screen: at 480 wide and scale 1 the button is 448 wide
    // instead of 560, and still 110 high.
    const Vec2 size{std::min(Screen::Size().x - kSideMargins, kButtonSize.x * scale),
                    kButtonSize.y * scale};
    const Handle<Node> plate = AddWidget<Image>(
        parent, choice.code,
        Placement::At(Anchor::kCenter, {0, choice.top * scale}, size, Anchor::kTop),
        Resources::Load<Sprite>("ZARN/zarn_btn_primary"), ImageType::Sliced);
    plate->Add<Button>()->clicked.Connect([code = choice.code] { ZARN_I18N::Set(code); });
    AddText(plate, {}, choice.caption, kButtonFont * scale, kWhite);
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
    // The search starts at the label's own node, so a mark with `coversChildren` off still
    // protects a text on the same node, but not those below it.
    if (mark && (mark->coversChildren || mark->GetNode() == node)) {
        return true;
    }
    const Handle<InputField> field = node->GetInParents<InputField>();
    // Only the typed text is left alone; other labels under the field are still translated.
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
    // The queue is moved out first because `SetText` can lead back to `OnTmp`, which would insert
    // into the set being walked. Labels queued meanwhile wait for the next pass.
    for (const Handle<Component>& label : std::exchange(pending, {})) {
        // A label may have been destroyed since it was queued.
        if (label) {
            Translate(label);
        }
    }
}

/// Hidden ones too, so that no panel opens in the language before.
void ZARN_I18NRunner::SwitchEveryText() {
    pending.clear();
    // If nothing was ever translated, the labels still hold their Vietnamese and the search
    // through all of them can be spared.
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

void LanguageChooser::OnCreated() {
    instance = this;
    GetNode()->Add<Canvas>(CanvasOrder::kLanguageChooser);
    // Without this the runner would put "Tiếng Việt" through the English table.
    GetNode()->Add<Untranslated>();
    Build();
    Screen::resized.Connect(this, &LanguageChooser::Build);
    ZARN_I18N::changed.Connect(this, [this] { GetNode()->Destroy(); });
}

void LanguageChooser::Build() {
    // Also runs on each resize, so the old cover has to go before a new one is added.
    GetNode()->DestroyChildren();
    // A height of 2160 gives 2, while 720 gives 1 rather than 0.67, so nothing shrinks below its
    // design size in height.
    const float scale = std::max(Screen::Size().y / kDesignHeight, 1.0f);
    const Handle<Node> cover = AddWidget<Image>(GetNode(), "Cover", {}, kCover);
    AddText(cover,
            Placement::At(Anchor::kCenter, {0, kTitleTop * scale},
                          {Screen::Size().x, kTitleHeight * scale}, Anchor::kTop),
            "Choose language · Chọn ngôn ngữ", kTitleFont * scale, kTitleGold);
    for (const Choice& choice : kChoices) {
        AddChoice(cover, choice, scale);
    }
}

}  // namespace Orvessa::Keepwright
