/*
 * Builds one town marker of the war map and fills it from a member's record. OnCreated makes the
 * widgets once and keeps handles to the parts that change. Initialize uses those handles to set
 * the picture and the name and to switch marks and stars on or off, so it needs OnCreated to have
 * run.
 */
#include "screens/clan/war/ui_war_member.hpp"

#include "data/constants.hpp"
#include "screens/parts/player_parts.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {

using namespace Template;

void UI_WarMember::OnCreated() {
    constexpr float kCircle = 1.25f * kSide;
    constexpr float kMarkWidth = 0.02f * kReferenceSize.y;
    const Handle<Node> marker = GetNode();
    selectedEffects = AddIcon(marker, "Selected", Centered(Vec2(kCircle)), Art("Clan/selected"));
    button = AddPictureButton(marker, "Town", {}, Art("ZARN_UI2/ui2_nav_cudiem"));
    _image = button->GetNode()->Get<Image>();

    const Handle<Node> board =
        AddPlate(marker, "Board", Placement::At(Anchor::kBottom, {0, -16}, {310, 54}), Plate::Slot);
    _name = AddName(board, Placement::Inset(14, 4), {.size = 28});

    const Handle<Node> marks =
        AddRect(marker, "Attacks", Placement::At(Anchor::kBottomRight, {26, 38}, Vec2(0.0f)));
    const auto addMark = [&](const char* name, float x) {
        return AddIcon(marks, name, Centered({kMarkWidth, 2 * kMarkWidth}, {x, 0}),
                       Art("Clan/attack"));
    };
    attack1 = addMark("Attack1", 0);
    attack2 = addMark("Attack2", -kMarkWidth);

    constexpr Edges kStars{33, -22, 183, 28};
    bestAttack = AddRect(marker, "BestAttack");
    // Each star is a child of its socket, so switching a star off leaves the empty socket in view.
    for (int i = 0; i < Count(bestAttackStars); ++i) {
        const Handle<Node> socket =
            AddIcon(bestAttack, "Socket", kStars.Column(i, 3), Art("ZARN/zarn_star_off"));
        bestAttackStars[i] = AddIcon(socket, "Star", {}, Art("ZARN/zarn_star_on"));
    }
}

void UI_WarMember::Initialize(const Data::ClanMember& member, const MemberStanding& standing,
                              bool enemy) {
    _data = member;
    // Without a town hall icon, the picture given in OnCreated stays.
    if (Ref<Sprite> hall = AssetsBank::GetBuildingIcon(Data::BuildingID::townhall)) {
        _image->sprite = std::move(hall);
    }
    // Only the picture is mirrored for an enemy. Scaling the whole marker would turn the name
    // backwards too.
    _image->GetNode()->SetLocalScale({enemy ? -1.0f : 1.0f, 1.0f, 1.0f});
    selectedEffects->SetActive(false);
    _name->SetText(fmt::format("{}. {}", member.warPos + 1, Written(member.name)));

    remainedAttacks = Data::clanWarAttacksPerPlayer - standing.attacksDone;
    // If 1 attack is left, attack1 shows and attack2 is hidden.
    attack1->SetActive(remainedAttacks > 0);
    attack2->SetActive(remainedAttacks > 1);
    bestAttack->SetActive(standing.starsLost.has_value());
    for (int i = 0; i < Count(bestAttackStars); ++i) {
        // An empty optional compares less than any number, so a town not yet attacked lights no
        // star. With 2 stars lost, stars 0 and 1 light up.
        bestAttackStars[i]->SetActive(standing.starsLost > i);
    }
}

}  // namespace Orvessa::Keepwright
