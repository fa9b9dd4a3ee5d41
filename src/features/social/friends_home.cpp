#include "features/social/friends_home.hpp"

#include "base/home/ui_main.hpp"
#include "core/log.hpp"
#include "features/social/friends.hpp"
#include "launch/option.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

/// The home screen has a button for the friends.
constexpr OnUnlessZero OffersFriends{"-zarnfriends"};

constexpr Color kBronze{0.88f, 0.76f, 0.54f, 0.95f};  // as on the other medals

}  // namespace

void BuildFriendsButton() {
    if (!OffersFriends()) {
        return;
    }
    constexpr float kStep = 1.1f;  // in widths of the chat's button
    const Handle<LayoutRect> chat = UI_Main::instanse->_chatButton->GetRect();
    const Handle<Button> button =
        AddIconButton(chat->GetNode()->Parent(), "Button_Friends", chat->GetPlacement(),
                      Art("Icons/friends"), [] { ZARN_Friends::Open(); });
    ZARN_NoTheme::Mark(button);
    button->GetNode()->Find<Image>("Icon")->color = kBronze;
    const Handle<LayoutRect> place = button->GetRect();
    place->SetAnchoredPosition(chat->AnchoredPosition() + Vec2(kStep * chat->Width(), 0));

    const Placement below{
        .anchorMax = Anchor::kBottomRight, .offsetMin = {-15, -20}, .offsetMax = {15, 4}};
    AddLabel(button, "~ZARN_FriendsLabel", below, "HẢO HỮU",
             {.size = 17, .color = Kit::GOLD, .outlined = true});
    Log::Info("[FRIENDS] nut HAO HUU o nha: {}", Format::Vector(place->AnchoredPosition()));
}

}  // namespace Orvessa::Keepwright
