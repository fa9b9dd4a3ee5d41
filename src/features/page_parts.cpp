/*
 * Sets up and takes down pages that fill the screen, and keeps a text field alive while the page
 * around it is rebuilt. For a rebuild, `Rescue` parks the field under a lasting node, the old
 * contents are destroyed, and `Place` moves the same field into the new ones. Its text and its
 * connections survive because the node itself is never made again on the way.
 */
#include "features/page_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kWell{0.05f, 0.04f, 0.03f, 1};
constexpr Color CARET{1, 0.86f, 0.45f, 1};

}  // namespace

namespace FullPage {
namespace {

constexpr Color kBehind{0.03f, 0.02f, 0.02f, 1};
constexpr Color kTitleBar{0.086f, 0.07f, 0.086f, 0.92f};

}  // namespace

// The caller's handle is cleared too, so a second call does nothing.
void Discard(Handle<Canvas>& canvas) {
    if (canvas) {
        canvas->StopAllSteps();  // else they would still run in this frame
        canvas->GetNode()->SetActive(false);
        canvas->GetNode()->Destroy();
    }
    canvas = nullptr;
}

Handle<Node> Build(Handle<Node> canvas, const Look& look) {
    Kit::Veil(canvas, "Dim", kBehind);
    const Handle<Node> root = AddRect(canvas, "R", Centered(kReferenceSize))->GetNode();
    if (look.art) {
        // The art is stretched to fill the whole page, whatever its own proportions.
        Kit::Pic(root, look.artName, look.art, {0, 0, 1920, 1080})->keepAspect = false;
    }
    HeroParts::AddTitleBar(root, kTitleBar);
    HeroParts::AddPageTitle(root, look.title, look.titleSize, look.icon);
    Kit::Button4(root, "Close", "ĐÓNG", 24, {1700, 18, 1890, 80}, Kit::kNormal, look.close);
    return root;
}

}  // namespace FullPage

// The field sits on the box's own node, so moving or hiding that node takes the text and
// placeholder along.
Handle<InputField> KeptField::Make(Handle<Node> parent, const Look& look) {
    const auto box = AddWidget<Image>(parent, look.name, {}, kWell);
    ZARN_NoTheme::Mark(box);
    const Handle<Node> area = AddRect(box, "Area", Placement::Inset(look.margin.x, look.margin.y));
    const auto field = box->GetNode()->Add<InputField>();
    field->Attach({.viewport = area,
                   .text = Kit::Text(area, "Tx", "", look.size, Palette::INK, TextAlign::Left, {}),
                   .placeholder = Kit::Text(area, "Ph", look.placeholder, look.size - 2,
                                            Palette::DIM, TextAlign::Left, {})});
    field->SetCharacterLimit(look.limit);
    field->keyboard = look.keyboard;
    field->SetCursorLook({.caret = CARET,
                          .caretWidth = 3,
                          .blinksPerSecond = 0.85f,
                          .selection = CARET.WithAlpha(0.35f)});
    return field;
}

void KeptField::ClearAround(Handle<Node> page) {
    for (const Handle<Node>& child : page->Children()) {
        if (!child->Name().starts_with("~Keep")) {
            child->SetActive(false);  // it is only freed after this frame has been drawn
            child->Destroy();
        }
    }
}

void KeptField::Place(Handle<Node> root, const Edges& edges) {
    if (!field_) {
        field_ = Make(root, look_);
        // Connected once, when the field is made. Doing it at each `Place` would raise the signals
        // once more for every rebuild. The handlers hold `this`, so the object must stay where it
        // is.
        field_->editEnded.Connect([this](const std::string& text) { entered.Raise(text); });
        field_->submitted.Connect([this](const std::string& text) { submitted.Raise(text); });
    }
    const Handle<Node> node = field_->GetNode();
    node->SetParent(root);
    node->SetActive(true);
    // Call `Place` after the page's other nodes are made, or later ones would lie over the field.
    node->SetAsLastSibling();
    node->Get<LayoutRect>()->Place(edges);
}

// Must run before the old contents are destroyed, since a child goes with its parent. Before the
// first `Place` there is nothing to save.
void KeptField::Rescue(Handle<Node> canvas) {
    if (field_) {
        field_->GetNode()->SetParent(canvas);
        field_->GetNode()->SetActive(false);
    }
}

// Before the field is made the text is dropped, not stored for later.
void KeptField::SetText(std::string_view text) {
    if (field_) {
        field_->SetText(text);
    }
}

}  // namespace Orvessa::Keepwright
