/*
 * Keeps one text box through every remaking of the page around it: the first placing creates it,
 * and later ones only move it under the new root. Before old contents go, Rescue has to park it on
 * the canvas, or the box and the text typed into it would go with them.
 */
#include "realtime/party/name_field.hpp"

#include "core/strings.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/outline.hpp"
#include "features/social/name_input.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kResting{0.05f, 0.04f, 0.03f, 1.0f};
constexpr Color kFocused{0.13f, 0.1f, 0.06f, 1.0f};
constexpr Color kRim{1.0f, 0.86f, 0.45f, 0.35f};

}  // namespace

void PartyNameField::Build(Handle<Node> root) {
    nameField = AddNameInput(root, "Tên người chơi");
    nameField->GetNode()->Add<Outline>(kRim, Vec2(2, -2));
}

void PartyNameField::Place(Handle<Node> root, const Edges& edges) {
    if (!nameField) {
        Build(root);
    }
    const Handle<Node> node = nameField->GetNode();
    // Also for a box made earlier, whose parent since Rescue is the canvas.
    node->SetParent(root);
    node->Get<LayoutRect>()->Place(edges);
}

void PartyNameField::ShowFocus() const {
    if (nameField) {
        const bool isFocused = nameField->IsFocused();
        nameField->GetNode()->Get<Image>()->color = isFocused ? kFocused : kResting;
        // Only the alpha of the rim changes, from 0.35 at rest to 1.
        nameField->GetNode()->Get<Outline>()->color = kRim.WithAlpha(isFocused ? 1.0f : kRim.a);
    }
}

void PartyNameField::Rescue(Handle<Node> canvas) {
    if (nameField) {
        nameField->GetNode()->SetParent(canvas);
    }
}

std::string PartyNameField::Name() const {
    // Place must have made the box before this is called.
    return std::string(Strings::Trim(nameField->Text()));
}

}  // namespace Orvessa::Keepwright
