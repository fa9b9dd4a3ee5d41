/*
 * Keeps one input field alive while the page around it is rebuilt. Place makes it on first use and
 * afterwards only moves it below the new root. Rescue parks it, hidden, below another node, so the
 * typed text stays in the field itself.
 */
#include "features/parts/kept_field.hpp"

namespace Orvessa::Keepwright {

void KeptField::Build(Handle<Node> root) {
    constexpr Color kGround{0.05f, 0.04f, 0.03f, 1};
    const Handle<Image> box = AddWidget<Image>(root, look_.name, {}, kGround);
    const Handle<Node> area = AddRect(box->GetNode(), "Area", Placement::Inset(14, 4))->GetNode();
    field_ = box->GetNode()->Add<InputField>();
    field_->Attach({.viewport = area,
                    .text = Kit::Text(area, "Tx", "", 24, Palette::INK, TextAlign::Left, {}),
                    .placeholder = Kit::Text(area, "Ph", look_.placeholder, 22, Palette::DIM,
                                             TextAlign::Left, {})});
    field_->SetCharacterLimit(look_.limit);
    // The handler holds this, so the object must neither move nor go while the field can still
    // raise editEnded.
    field_->editEnded.Connect([this](const std::string& text) { entered.Raise(text); });
}

void KeptField::Place(Handle<Node> root, const Edges& edges) {
    if (!field_) {
        Build(root);
    }
    const Handle<Node> node = field_->GetNode();
    node->SetParent(root);
    node->SetActive(true);
    // Later siblings are drawn on top, so the page's new contents must be there before Place is
    // called.
    node->SetAsLastSibling();
    node->Get<LayoutRect>()->Place(edges);
}

void KeptField::Rescue(Handle<Node> canvas) {
    if (field_) {
        field_->GetNode()->SetParent(canvas);
        field_->GetNode()->SetActive(false);
    }
}

void KeptField::SetText(std::string_view text) {
    if (field_) {
        field_->SetText(text);
    }
}

}  // namespace Orvessa::Keepwright
