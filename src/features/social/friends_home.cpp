/*
 * Adds the friends button to the home screen by borrowing parent, placement and size from the
 * chat's button and then moving it to the right. It needs UI_Main with its chat and battle report
 * buttons in place, as it reads them directly, and a launch option can leave the button out.
 */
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

// As on the other medals.
constexpr Color kBronze{0.88f, 0.76f, 0.54f, 0.95f};
constexpr float kIconScale = 0.8f;

}  // namespace

void BuildFriendsButton() {
    if (!OffersFriends()) {
        return;
    }
    // Leaves a gap of a tenth of a width: with a chat button 100 wide, this one starts 110 further
    // right.
    constexpr float kStep = 1.1f;  // in widths of the chat's button
    const Handle<LayoutRect> chat = UI_Main::instanse->_chatButton->GetRect();
    const Handle<Button> button =
        AddIconButton(chat->GetNode()->Parent(), "Button_Friends", chat->GetPlacement(),
                      Art("Icons/friends"), [] { ZARN_Friends::Open(); });
    ZARN_NoTheme::Mark(button);
    const Handle<Image> icon = button->GetNode()->Find<Image>("Icon");
    icon->color = kBronze;
    icon->GetNode()->SetLocalScale(kIconScale);
    const Handle<LayoutRect> place = button->GetRect();
    place->SetAnchoredPosition(chat->AnchoredPosition() + Vec2(kStep * chat->Width(), 0));

    // Hangs on the bottom edge of the button, reaching 4 above it and 15 beyond its right side.
    const Placement below{
        .anchorMax = Anchor::kBottomRight, .offsetMin = {-15, -20}, .offsetMax = {15, 4}};
    AddLabel(button, "~ZARN_FriendsLabel", below, "HẢO HỮU",
             {.size = 20, .color = Palette::INK, .outlined = true});
    // Read only for the log, where the positions of the neighbours can be compared.
    const Handle<LayoutRect> reports = UI_Main::instanse->_battleReportsButton->GetRect();
    Log::Info("[FRIENDS] nut HAO HUU o nha: {} (Bao Cao {}, Chat {})",
              Format::Vector(place->AnchoredPosition()),
              Format::Vector(reports->AnchoredPosition()),
              Format::Vector(chat->AnchoredPosition()));
}

}  // namespace Orvessa::Keepwright
