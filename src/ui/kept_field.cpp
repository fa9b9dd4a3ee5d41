/*
 * Makes an input field once and then moves that same node from screen to screen, so its state
 * outlives each rebuild. `Rescue` parks it, inactive, below a lasting node, and `Place` brings it
 * back.
 */
#include "ui/kept_field.hpp"

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kWell{0.05f, 0.04f, 0.03f, 1};
constexpr float kPlaceholderShare = 0.9f;

}  // namespace

void KeptField::Make(Handle<Node> root) {
    // The placement stays empty because `Place` sets the edges right after `Make`.
    const Handle<Node> box = AddWidget<Image>(root, look_.name, {}, kWell);
    ZARN_NoTheme::Mark(box);
    const Handle<Node> area = AddRect(box, "Area", Placement::Inset(12, 4));
    field = box->Add<InputField>();
    field->Attach(
        {.viewport = area,
         .text = Kit::Text(area, "Tx", "", look_.size, Palette::INK, TextAlign::Left, {}),
         .placeholder = Kit::Text(area, "Ph", look_.placeholder, kPlaceholderShare * look_.size,
                                  Palette::DIM, TextAlign::Left, {})});
    field->SetCharacterLimit(look_.longest);
}

bool KeptField::Place(Handle<Node> root, const Edges& edges) {
    const bool isNew = !field;
    if (isNew) {
        Make(root);
    }
    const Handle<Node> node = field->GetNode();
    node->SetParent(root);
    node->Get<LayoutRect>()->Place(edges);
    // Undoes the hiding done by `Rescue`; a field that has just been made passes through the same
    // steps.
    node->SetActive(true);
    node->SetAsLastSibling();
    return isNew;
}

void KeptField::Rescue(Handle<Node> keeper) const {
    if (field) {
        field->GetNode()->SetParent(keeper);
        field->GetNode()->SetActive(false);
    }
}

}  // namespace Orvessa::Keepwright
