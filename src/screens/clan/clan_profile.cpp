/*
 * Draws the page of one clan and turns its buttons into requests. A clan arrives through
 * Answers::clanOpened; ClanOpen stores it in UI_Clan::profileClan, fills the header and buttons,
 * and rebuilds the member rows. A row asks the player to confirm before it sends a kick, promotion
 * or demotion. The answers come back to ClanProfile: a kick changes a single row, while a rank
 * change refreshes the screen and leaves the member's id in ranked_, so that the next rebuild can
 * hold his row in place. Rows and page both rely on UI_Clan::instanse being set.
 */
#include "screens/clan/clan_profile.hpp"

#include <ranges>
#include <utility>

#include "data/constants.hpp"
#include "data/economy.hpp"
#include "engine/ui/layout_groups.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hooks.hpp"
#include "screens/parts/lists.hpp"
#include "screens/parts/prompts.hpp"
#include "services/language/i18n.hpp"
#include "services/language/localization_vi.hpp"
#include "session/answers/clan.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

// Spacing of the member list and part of the row pitch in TopOf. The two must agree, or the scroll
// correction in CreateMembersList would be off.
constexpr float kRowGap = 8;
/// By `Data::ClanRank`.
constexpr std::array kRankNames{"Member", "Leader", "Co-Leader", "Elder"};

/// The end of a question. Its Vietnamese has no accent, so the translator would not find it.
std::string_view RankEnding() {
    return ZARN_I18N::EN() ? " in the clan?" : " trong bang?";
}

// The guild-war hook gets the first chance; when it returns false, the request goes out instead.
void OpenWar() {
    if (!ClanHooks::openGuildWar()) {
        Requests::OpenWar();
    }
}

}  // namespace

void UI_ClanMember::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _nameText = AddName(plate, Edges{30, 16, 600, 78});
    _rankText = AddLabel(plate, "Rank", Edges{30, 86, 400, 142}, "",
                         {.align = TextAlign::Left, .color = Kit::GOLD});
    _levelText = AddLevel(plate, Edges{620, 20, 800, 74});
    _trophiesText = AddTrophies(plate, Edges{836, 20, 1040, 74});
    const auto add = [&](const char* name, int column, const char* label,
                         void (UI_ClanMember::*action)()) {
        constexpr Edges kButtons{408, 84, 1040, 146};
        const auto button =
            AddButton(plate, name, kButtons.Column(column, 3, 10), label, {.size = 26});
        button->clicked.Connect(this, action);
        return button;
    };
    _PromoteButton = add("ButtonPromote", 0, "Thăng chức", &UI_ClanMember::PromoteClicked);
    _demoteButton = add("ButtonDemote", 1, "Giáng chức", &UI_ClanMember::DemoteClicked);
    _kickButton = add("ButtonKick", 2, "Đuổi", &UI_ClanMember::KickClicked);
    // The handler captures the button's handle, so that one TellWhyGrey can tell which of the
    // three was pressed.
    for (const Handle<Button>& button : {_PromoteButton, _demoteButton, _kickButton}) {
        button->refused.Connect([this, button] { TellWhyGrey(button); });
    }
}

// Rank is checked first, as it concerns all three buttons; the later tests are about the one that
// was pressed. The kick test mirrors the warID < 0 that ActionsOn demands: if the player's rank
// suffices and the member's warID is 0, a press on the greyed kick button ends at the war message.
void UI_ClanMember::TellWhyGrey(Handle<Button> button) const {
    if (const std::string obstacle = RankObstacle(_data, MyAccount()); !obstacle.empty()) {
        Toast(obstacle);
    } else if (button == _demoteButton) {
        Toast("Người này đang ở chức thấp nhất.");
    } else if (button == _kickButton && _data.warID >= 0) {
        Toast("Người này đang ra trận cho bang: chưa đuổi được.");
    }
}

void UI_ClanMember::Initialize(const Data::ClanMember& member, MemberActions actions) {
    _data = member;
    _nameText->SetText(Written(member.name));
    ShowNumber(_levelText, member.level);
    ShowNumber(_trophiesText, member.trophies);
    // The rank is an index into kRankNames, so a number outside the table is skipped and the label
    // keeps its text.
    if (InRange(member.rank, kRankNames)) {
        _rankText->SetText(LocalizationVI::Line(kRankNames[member.rank]));
    }
    // A default MemberActions has shown false, which hides all three buttons. With shown true a
    // forbidden button stays visible but greyed, so that TellWhyGrey can explain it.
    for (const auto& [button, allowed] : {std::pair{_kickButton, actions.kick},
                                          {_PromoteButton, actions.promote},
                                          {_demoteButton, actions.demote}}) {
        button->GetNode()->SetActive(actions.shown);
        button->interactable = allowed;
    }
}

void UI_ClanMember::KickClicked() {
    Confirm(fmt::format("Bạn có chắc muốn đuổi {} khỏi bang hội? Mỗi người chỉ vào được một bang "
                        "trong 24 giờ, tính từ lúc vào.",
                        Written(_data.name)),
            [member = id()] { Requests::KickMember(member); });
}

void UI_ClanMember::PromoteClicked() {
    // A leader who promotes a co-leader is asked about handing over the leadership, not about a
    // plain promotion. In the order of kRankNames that is clanRank 1 acting on rank 2; acting on
    // rank 3 gets the plain question.
    const bool handsOver = MyAccount().clanRank == static_cast<int>(Data::ClanRank::leader) &&
                           _data.rank == static_cast<int>(Data::ClanRank::coleader);
    const std::string name = Written(_data.name);
    // The lambda holds a copy of the member, so the request carries the rank the player was asked
    // about.
    Confirm(handsOver ? fmt::format("Bạn có chắc muốn trao chức Bang Chủ cho {}?", name)
                      : fmt::format("Bạn có chắc muốn thăng chức {}{}", name, RankEnding()),
            [member = _data] { Requests::PromoteMember(member.id, member.rank); });
}

void UI_ClanMember::DemoteClicked() {
    Confirm(fmt::format("Bạn có chắc muốn giáng chức {}{}", Written(_data.name), RankEnding()),
            [member = _data] { Requests::DemoteMember(member.id, member.rank); });
}

// All three deeds pass through here. The box's handler holds copies of the button handle and the
// request instead of `this`, so it does not depend on the row still being there when the player
// answers.
void UI_ClanMember::Confirm(const std::string& question, const Action& request) {
    // An answer may rebuild the rows while the box is open.
    AskFirst({.text = question}, [kickButton = _kickButton, request] {
        UI_Clan::instanse->AskOnce([&] {
            // The handle is tested because the row may be gone by now. Kick is greyed for a
            // promotion or demotion too; a failed kick in kickResponse or a newly made row frees
            // it.
            if (kickButton) {
                kickButton->interactable = false;
            }
            request();
        });
    });
}

void ClanProfile::OnCreated() {
    const Handle<Node> card = AddPlate(GetNode(), "Card", Edges{0, 0, 580, 824}, Plate::Well);
    BuildHeader(card);
    BuildButtons(card);
    clanMembers.list =
        AddList(GetNode(), "Members", Edges{600, 0, 1664, 824}, {.spacing = kRowGap});

    // An answer without a clan is dropped, and the page keeps what it shows.
    Answers::clanOpened.Connect(this, [this](const OpenClanAnswer& opened) {
        if (opened.clan) {
            ClanOpen(*opened.clan);
        }
    });
    Answers::clanJoinResponse.Connect(this, &ClanProfile::JoinResponse);
    Answers::clanLeaveResponse.Connect(this, &ClanProfile::LeaveResponse);
    Answers::kickResponse.Connect(this, &ClanProfile::kickResponse);
    // Promotion and demotion share a handler, as neither patches its row: both have the clan read
    // again.
    Answers::promoteResponse.Connect(this, &ClanProfile::ShowRanksAnew);
    Answers::demoteResponse.Connect(this, &ClanProfile::ShowRanksAnew);
}

void ClanProfile::BuildHeader(Handle<Node> card) {
    badge = ClanBadge::Add(card, Edges{160, 22, 420, 282});
    nameText = AddName(card, Edges{24, 288, 556, 356}, {.size = 44, .color = Kit::GOLD});
    levelText = AddLevel(card, Edges{50, 368, 250, 428});
    trophiesText = AddTrophies(card, Edges{296, 368, 554, 428});
    constexpr Edges kBar{26, 446, 554, 496};
    xpBar = AddBar(card, "Xp", kBar, BarColor::Green);
    xpText = AddLabel(card, "XpText", kBar, "", {.size = 26, .color = kWhite, .outlined = true});
}

void ClanProfile::BuildButtons(Handle<Node> card) {
    const Handle<Node> grid = AddRect(card, "Actions", Edges{26, 526, 554, 802});
    // Two cells of 258 and a gap of 12 fill the width of 528; three rows of 82 with gaps of 14
    // take 274 of the 276 in height. That is room for the six buttons of the player's own clan.
    grid->Add<GridLayout>(
        GridOptions{.cellSize = {258, 82}, .spacing = {12, 14}, .alignment = Anchor::kTop});
    const auto add = [&](const char* name, const char* label, bool primary, Action action) {
        return AddButton(grid, name, {}, label,
                         {.primary = primary, .size = 28, .onClick = std::move(action)});
    };
    _profileJoin = add("ButtonJoin", "Gia nhập", Kit::kPrimary, [] {
        UI_Clan& screen = *UI_Clan::instanse;
        // The clan is read at the press, so the button joins whichever one ClanOpen stored last;
        // value() throws if there is none.
        screen.AskOnce([&] { Requests::JoinClan(screen.profileClan.value().id); });
    });
    // ShowButtons greys this button when the clan is full, so a refused press gets that notice
    // without a request being sent.
    _profileJoin->refused.Connect([] { ClanNotices::NotJoined(JoinStatus::Full); });
    _profileWar = add("ButtonWar", "Bang chiến", Kit::kPrimary, OpenWar);
    _profileWarHistory =
        add("ButtonHistory", "Lịch sử bang chiến", Kit::kNormal, WarHistoryPanel::WarHistoryOpen);
    _profileJoinRequests =
        add("ButtonRequests", "Đơn xin gia nhập", Kit::kNormal, Requests::JoinRequests);
    _profileEdit = add("ButtonEdit", "Sửa thông tin", Kit::kNormal,
                       [] { UI_Clan::instanse->_createPanel->CreateOpen(true); });
    _profileClans = add("ButtonClans", "Các Bang Hội", Kit::kNormal, [] { Requests::GetClans(0); });
    _profileLeave = add("ButtonLeave", "Rời bang", Kit::kNormal, [this] { Leave(); });
    // The text begins at 640, over the lower part of the button grid, so it must show only while
    // the own-clan buttons are hidden. ShowButtons keeps the two opposite.
    termsText =
        AddLabel(card, "Terms", Edges{26, 640, 554, 802}, "", {.size = 30, .color = Palette::DIM});
}

void ClanProfile::ClanOpen(const Data::Clan& clan) {
    UI_Clan& screen = *UI_Clan::instanse;
    screen.profileClan = clan;
    ShowHeader(clan);
    ShowButtons(clan);
    CreateMembersList(clan.members);
    // JoinRequestsPanel greys its close button once it is pressed; the arrival of a clan's page
    // makes it usable again.
    screen._profileRequestsPanel->_profileRequestsClose->interactable = true;
    screen.ShowPanel(GetNode(), "Bang Hội");
}

void ClanProfile::ShowHeader(const Data::Clan& clan) {
    badge.Show(clan);
    nameText->SetText(Written(clan.name));
    ShowNumber(levelText, clan.level);
    ShowNumber(trophiesText, clan.trophies);
    const int needed = Data::GetClanNexLevelRequiredXp(clan.level);
    xpText->SetText(fmt::format("{}/{}", WrittenNumber(clan.xp), WrittenNumber(needed)));
    // A requirement of 0 counts as a full bar, which also avoids a division by zero. Otherwise 150
    // of 600 gives 0.25, and a surplus is clamped to 1.
    xpBar->fillAmount =
        needed == 0 ? 1.0f : Clamp01(static_cast<float>(clan.xp) / static_cast<float>(needed));
}

void ClanProfile::ShowButtons(const Data::Clan& clan) {
    _profileJoin->GetNode()->SetActive(!IsInClan(MyAccount()));
    _profileJoin->interactable = Count(clan.members) < Data::clanMaxMembers;
    // IsInClan is tested as well, so that an account without a clan cannot match a page by its
    // empty id.
    const bool isOwn = IsInClan(MyAccount()) && MyAccount().clanID == clan.id;
    for (const Handle<Button>& button :
         {_profileLeave, _profileEdit, _profileWar, _profileWarHistory, _profileJoinRequests}) {
        button->GetNode()->SetActive(isOwn);
    }
    termsText->GetNode()->SetActive(!isOwn);
    termsText->SetText(JoinTermsText(clan));
}

// The sort is ascending and the rows are added in reverse, so equal halls appear in the reverse of
// their incoming order: A 5, B 7, C 5 sort to A, C, B and are listed as B, C, A.
void ClanProfile::CreateMembersList(std::vector<Data::ClanMember> members) {
    std::ranges::stable_sort(members, {}, &Data::ClanMember::townHallLevel);
    // Taken and reset at once, so that a later rebuild for another reason does not use it again.
    const std::int64_t ranked = std::exchange(ranked_, 0);
    // The row's old offset and the scroll position have to be read before Clear removes the rows.
    const std::optional<float> before = TopOf(ranked);
    const Handle<LayoutRect> content = clanMembers.list->content;
    const Vec2 place = content->AnchoredPosition();
    clanMembers.Clear();
    for (const Data::ClanMember& member : members | std::views::reverse) {
        clanMembers.Add()->Initialize(member, ActionsOn(member, MyAccount()));
    }
    // Adding the row's shift to the old position leaves the row at the same height on screen: a
    // move from index 5 to 3 shifts the content by minus two row pitches. If the member is no
    // longer listed, the shift is 0 and the old position is restored as it was.
    if (before) {
        const float moved = TopOf(ranked).value_or(*before) - *before;
        content->SetAnchoredPosition(place + Vec2(0, moved));
    }
}

// ranked_ is set before Refresh, because the list made after it uses the id up. A failed change
// refreshes too, since the page may be out of date.
void ClanProfile::ShowRanksAnew(std::int64_t memberID, int response) {
    ranked_ = memberID;
    if (response != MemberAnswer::kDone) {
        Toast("Bang đã thay đổi, hãy xem lại.");
    }
    UI_Clan::instanse->Refresh();
}

// Rows are equally tall, so the offset is the index times the pitch: the row at index 3 begins
// three pitches down.
std::optional<float> ClanProfile::TopOf(std::int64_t memberID) const {
    const auto row = std::ranges::find(clanMembers, memberID, [](auto each) { return each->id(); });
    if (row == clanMembers.end()) {
        return std::nullopt;
    }
    return static_cast<float>(row - clanMembers.begin()) * (UI_ClanMember::kLength + kRowGap);
}

void ClanProfile::Leave() {
    std::string text = Localized({"Leave the clan?", "از قبیله خارج میشوید؟"});
    // The lone member is tested before the leader, since he may be both, and the clan's end is
    // then the warning that applies.
    if (clanMembers.size() == 1) {
        text += " " + Localized({"Bang không còn ai nên sẽ giải tán.",
                                 "قبیله دیگر عضوی ندارد و منحل میشود."});
    } else if (MyAccount().clanRank == static_cast<int>(Data::ClanRank::leader)) {
        text += " " + Localized({" Leadership will be transfered to somone else.",
                                 "رهبری قبیله به شخص دیگری واگذار میشود."});
    }
    text += " " + Localized(ClanNotices::kOneClanADay);
    AskFirst({.text = text, .yes = Localized({"Yes", "بله"}), .no = Localized({"No", "خیر"})},
             [] { UI_Clan::instanse->AskOnce(Requests::LeaveClan); });
}

// Any status but Joined goes to NotJoined, even a request that was merely sent, and the page stays
// open.
void ClanProfile::JoinResponse(JoinStatus status) {
    if (status != JoinStatus::Joined) {
        return ClanNotices::NotJoined(status);
    }
    ClanNotices::Joined();
    // MyAccount shows the state of the last sync, so a new one is hurried after joining.
    Player::RushSync();
    UI_Clan::instanse->Close();
}

void ClanProfile::LeaveResponse(LeaveStatus status) {
    if (status != LeaveStatus::Left) {
        return ClanNotices::NotLeft(status);
    }
    ClanNotices::Left();
    UI_Clan::instanse->Close();
}

// The answer names the member by id, so his row is looked up afresh; without one there is nothing
// to update. Success removes that row alone, and failure frees the button that Confirm greyed.
void ClanProfile::kickResponse(std::int64_t memberID, int response) {
    const auto row = std::ranges::find(clanMembers, memberID, [](auto each) { return each->id(); });
    if (row == clanMembers.end()) {
        return;
    }
    if (response == MemberAnswer::kDone) {
        clanMembers.Remove(*row);
    } else {
        (*row)->_kickButton->interactable = true;
    }
}

}  // namespace Orvessa::Keepwright
