#include "realtime/party/name_field.hpp"

#include "core/strings.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/outline.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kResting{0.05f, 0.04f, 0.03f, 1.0f};
constexpr Color kFocused{0.13f, 0.1f, 0.06f, 1.0f};
constexpr Color kRim{1.0f, 0.86f, 0.45f, 0.35f};
constexpr int kLongestName = 16;

}  // namespace

void PartyNameField::Build(Handle<Node> root) {
    const Handle<Image> box = AddWidget<Image>(root, "~KeepName", {}, kResting);
    box->GetNode()->Add<Outline>(kRim, Vec2(2, -2));
    const Handle<Node> area = AddRect(box->GetNode(), "Area", Placement::Inset(10, 4));
    nameField = box->GetNode()->Add<InputField>();
    nameField->Attach({.viewport = area,
                       .text = Kit::Text(area, "Tx", "", 24, Palette::INK, TextAlign::Left, {}),
                       .placeholder = Kit::Text(area, "Ph", "Tên người chơi", 22, Palette::DIM,
                                                TextAlign::Left, {})});
    nameField->SetCharacterLimit(kLongestName);
}

void PartyNameField::Place(Handle<Node> root, const Edges& edges) {
    if (!nameField) {
        Build(root);
    }
    const Handle<Node> node = nameField->GetNode();
    node->SetParent(root);
    node->Get<LayoutRect>()->Place(edges);
}

void PartyNameField::ShowFocus() const {
    if (nameField) {
        const bool isFocused = nameField->IsFocused();
        nameField->GetNode()->Get<Image>()->color = isFocused ? kFocused : kResting;
        nameField->GetNode()->Get<Outline>()->color = kRim.WithAlpha(isFocused ? 1.0f : kRim.a);
    }
}

void PartyNameField::Rescue(Handle<Node> canvas) {
    if (nameField) {
        nameField->GetNode()->SetParent(canvas);
    }
}

std::string PartyNameField::Name() const {
    return std::string(Strings::Trim(nameField->Text()));
}

}  // namespace Orvessa::Keepwright
