/*
 * Lets the player pick the members who go to war and sends the team. A tap on a row runs its
 * Choose, which swaps the row's buttons and raises chosen; WarTeamPanel answers in WarMemberStatus
 * by updating membersInWar and then the count. The confirm button works only while the team has a
 * permitted size, and WarConfirm sends the ids in the order they were picked.
 */
#include "screens/clan/war/war_team_panel.hpp"

#include "data/constants.hpp"
#include "screens/clan/war/war_standing.hpp"
#include "screens/parts/player_parts.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {

using namespace Template;

void UI_WarMemberSelect::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _name = AddName(plate, Edges{30, 12, 880, 92});
    _level = AddLevel(plate, Edges{900, 22, 1080, 82});
    _trophies = AddTrophies(plate, Edges{1100, 24, 1330, 80});
    // Both buttons stand in the same place, so that one seems to change its state when tapped.
    constexpr Edges kButton{1380, 18, 1642, 86};
    _in = AddButton(plate, "ButtonIn", kButton, "Cho ra trận",
                    {.size = 28, .onClick = [this] { Choose(true); }});
    _out = AddButton(plate, "ButtonOut", kButton, "✓ Ra trận",
                     {.primary = true, .size = 28, .onClick = [this] { Choose(false); }});
    // A new row starts as not chosen, which matches the empty team in Offer.
    _out->GetNode()->SetActive(false);
}

void UI_WarMemberSelect::Initialize(const Data::ClanMember& member) {
    _data = member;
    _name->SetText(Written(member.name));
    ShowNumber(_level, member.level);
    ShowNumber(_trophies, member.trophies);
}

void UI_WarMemberSelect::Choose(bool isChosen) {
    // The row switches its buttons itself before it raises the signal, so the panel only has to
    // keep the ids.
    _in->GetNode()->SetActive(!isChosen);
    _out->GetNode()->SetActive(isChosen);
    chosen.Raise(_data.id, isChosen);
}

void WarTeamPanel::OnCreated() {
    const Handle<Node> panel = GetNode();
    warMembersSelect.list = AddList(panel, "List", Edges{0, 0, 1664, 712}, {.spacing = 8});
    _warMembersBack = AddButton(panel, "ButtonBack", Edges{0, 740, 320, 824}, "Quay lại");
    _warMembersCount =
        AddLabel(panel, "Count", Edges{400, 722, 1264, 782}, "", {.size = 44, .color = Kit::GOLD});
    AddLabel(panel, "Hint", Edges{400, 782, 1264, 824},
             "Bang chiến cần 5, 10, 15 hoặc 20 thành viên", {.size = 28, .color = Palette::DIM});
    _warConfirm = AddButton(panel, "ButtonConfirm", Edges{1344, 740, 1664, 824}, "Xác nhận",
                            {.primary = true, .onClick = [this] { WarConfirm(); }});
}

void WarTeamPanel::Offer(const std::vector<Data::ClanMember>& members) {
    // The ids are cleared together with the rows; otherwise members of an earlier choice would
    // stay in the team without a row that shows it.
    membersInWar.clear();
    warMembersSelect.Clear();
    for (const Data::ClanMember& member : members) {
        const Handle<UI_WarMemberSelect> row = warMembersSelect.Add();
        row->Initialize(member);
        row->chosen.Connect(this, &WarTeamPanel::WarMemberStatus);
    }
    ShowCount();
}

void WarTeamPanel::WarMemberStatus(std::int64_t memberID, bool chosen) {
    if (!chosen) {
        // Erasing an id that isn't there changes nothing, and the test below keeps an id from
        // being added twice.
        std::erase(membersInWar, memberID);
    } else if (std::ranges::count(membersInWar, memberID) == 0) {
        membersInWar.push_back(memberID);
    }
    ShowCount();
}

void WarTeamPanel::ShowCount() {
    const int count = Count(membersInWar);
    // If 5 and 10 are permitted sizes, a sixth member disables the button until the team reaches
    // 10 or goes back to 5.
    _warConfirm->interactable = std::ranges::count(Data::clanWarAvailableCounts, count) > 0;
    _warMembersCount->SetText(SizeText(count));
}

void WarTeamPanel::WarConfirm() {
    // Prevents a second request from another tap. The next change to the team runs ShowCount,
    // which sets the button anew.
    _warConfirm->interactable = false;
    Requests::StartWar(membersInWar);
}

}  // namespace Orvessa::Keepwright
