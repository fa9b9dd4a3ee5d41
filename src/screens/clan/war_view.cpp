/*
 * Switches the clan screen between peace, the choice of a team, the search for an opponent and the
 * war map, and fills the window of past wars. Presses mostly send a request, and the view changes
 * when an answer arrives. WarOpen is the centre: it reads the record and picks the panel. The
 * answers to starting and cancelling do not change the view themselves but ask for the record
 * again. WarTeamPanel gathers the chosen members and sends them off, while WarHistoryPanel works
 * apart from this with its own request and answer.
 */
#include "screens/clan/war_view.hpp"

#include "data/constants.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/clan/war_map_panel.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "services/language/localization_vi.hpp"
#include "session/answers/clan.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
using namespace WarRecord;
namespace {

// These four share one centre line at x = 832, as (662 + 1002) / 2 and (200 + 1464) / 2 show. Keep
// it when changing a width, since the peace and the search panel both build on them.
constexpr Edges kEmblem{662, 50, 1002, 390};
constexpr Edges kHeadline{200, 420, 1464, 510};
constexpr Edges kSubline{200, 520, 1464, 580};
constexpr Edges kMainButton{622, 630, 1042, 730};

// Leads back to the clan screen. The team panel has a back button of its own, which returns to the
// peace panel instead.
Handle<Button> AddBackButton(Handle<Node> panel) {
    return AddButton(panel, "ButtonBack", Edges{0, 740, 320, 824}, "Quay lại",
                     {.onClick = [] { UI_Clan::instanse->Open(); }});
}

// The answer arrives through warOpened and runs WarOpen, so the view follows the new record and
// not what the button was expected to do.
void AskAgain() {
    Player::RushSync();
    Requests::OpenWar();
}

}  // namespace

void UI_WarMemberSelect::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _name = AddName(plate, Edges{30, 12, 880, 92});
    _level = AddLevel(plate, Edges{900, 22, 1080, 82});
    _trophies = AddTrophies(plate, Edges{1100, 24, 1330, 80});
    constexpr Edges kButton{1380, 18, 1642, 86};
    // Both buttons take the same place. A row starts as not chosen, so the second one is hidden
    // below, and Choose swaps them.
    _in = AddButton(plate, "ButtonIn", kButton, "Cho ra trận",
                    {.size = 28, .onClick = [this] { Choose(true); }});
    _out = AddButton(plate, "ButtonOut", kButton, "✓ Ra trận",
                     {.primary = true, .size = 28, .onClick = [this] { Choose(false); }});
    _out->GetNode()->SetActive(false);
}

void UI_WarMemberSelect::Initialize(const Data::ClanMember& member) {
    _data = member;
    _name->SetText(Written(member.name));
    ShowNumber(_level, member.level);
    ShowNumber(_trophies, member.trophies);
}

// The row changes only its own look and passes the id on. The list of chosen members is kept by
// WarTeamPanel.
void UI_WarMemberSelect::Choose(bool isChosen) {
    _in->GetNode()->SetActive(!isChosen);
    _out->GetNode()->SetActive(isChosen);
    chosen.Raise(_data.id, isChosen);
}

void WarTeamPanel::OnCreated() {
    const Handle<Node> panel = GetNode();
    warMembersSelect.list = AddList(panel, "List", Edges{0, 0, 1664, 712}, {.spacing = 8});
    // It gets no action here, because changing panels is up to ClanWarView, which connects it.
    _warMembersBack = AddButton(panel, "ButtonBack", Edges{0, 740, 320, 824}, "Quay lại");
    _warMembersCount =
        AddLabel(panel, "Count", Edges{400, 722, 1264, 782}, "", {.size = 44, .color = Kit::GOLD});
    AddLabel(panel, "Hint", Edges{400, 782, 1264, 824},
             "Bang chiến cần 5, 10, 15 hoặc 20 thành viên", {.size = 28, .color = Palette::DIM});
    _warConfirm = AddButton(panel, "ButtonConfirm", Edges{1344, 740, 1664, 824}, "Xác nhận",
                            {.primary = true, .onClick = [this] { WarConfirm(); }});
}

void WarTeamPanel::Offer(const std::vector<Data::ClanMember>& members) {
    // The choice is emptied together with the rows, or members from an earlier visit would be sent
    // without being marked in the list.
    membersInWar.clear();
    warMembersSelect.Clear();
    for (const Data::ClanMember& member : members) {
        const Handle<UI_WarMemberSelect> row = warMembersSelect.Add();
        // The row needs its member before a press, as Choose sends the id from it.
        row->Initialize(member);
        row->chosen.Connect(this, &WarTeamPanel::WarMemberStatus);
    }
    // Brings the label to "0 VS 0" and sets the confirm button anew, which WarConfirm may have
    // left disabled.
    ShowCount();
}

// A member is held at most once, and removing one who is absent changes nothing. Choosing 7, 3 and
// 9 and then dropping 3 leaves 7, 9 in that order.
void WarTeamPanel::WarMemberStatus(std::int64_t memberID, bool chosen) {
    if (!chosen) {
        std::erase(membersInWar, memberID);
    } else if (std::ranges::count(membersInWar, memberID) == 0) {
        membersInWar.push_back(memberID);
    }
    ShowCount();
}

void WarTeamPanel::ShowCount() {
    const int count = Count(membersInWar);
    // The count has to equal one of the allowed sizes, not just reach the smallest. With the sizes
    // named in the hint, 5 members may go to war and 6 may not.
    _warConfirm->interactable = std::ranges::count(Data::clanWarAvailableCounts, count) > 0;
    _warMembersCount->SetText(SizeText(count));
}

void WarTeamPanel::WarConfirm() {
    // Goes off before the request, so a second press does not send the team twice.
    _warConfirm->interactable = false;
    Requests::StartWar(membersInWar);
}

void ClanWarView::OnCreated() {
    BuildPeace();
    BuildSearch();
    // The team is a child of this view's node, so ShowState switches it along with peace and
    // search. The map is built on the screen's node and is not reached by that loop.
    _warMembersPanel = AddWidget<WarTeamPanel>(GetNode(), "Team");
    _warMembersPanel->_warMembersBack->clicked.Connect(this,
                                                       [this] { ShowState(_warNormalPanel); });
    _warMapPanel = AddWidget<WarMapPanel>(screen_, "WarMap");

    Answers::warOpened.Connect(this, &ClanWarView::WarOpen);
    // The number in the answer is not read: whatever it says, the record is fetched again and
    // decides what is shown.
    Answers::warStartResponse.Connect(this, [](int) { AskAgain(); });
    Answers::warSearchCancelResponse.Connect(this, [](int) { AskAgain(); });
    Answers::warStarted.Connect(this, [this](std::int64_t) { WarStarted(); });
}

void ClanWarView::BuildPeace() {
    const Handle<Node> panel = _warNormalPanel = AddRect(GetNode(), "Peace");
    AddIcon(panel, "Emblem", kEmblem, Art("Clan/war_drum"));
    AddLabel(panel, "Headline", kHeadline, "Bang chưa có trận chiến nào.",
             {.size = 48, .color = Kit::GOLD});
    AddLabel(panel, "Hint", kSubline, "Bang chiến cần 5, 10, 15 hoặc 20 thành viên",
             {.size = 32, .color = Palette::DIM});
    _warStart = AddButton(panel, "ButtonStart", kMainButton, "Khai chiến",
                          {.primary = true, .size = 38, .onClick = [this] { WarSearchStart(); }});
    _warNormalBack = AddBackButton(panel);
}

void ClanWarView::BuildSearch() {
    const Handle<Node> panel = _warSearchPanel = AddRect(GetNode(), "Searching");
    AddIcon(panel, "Emblem", kEmblem.Inset(40, 40).Moved(0, -60), Art("Clan/war_drum"));
    // Moving up by 110 takes the headline from 420-510 to 310-400, which frees kHeadline's own
    // place for the count below.
    AddLabel(panel, "Headline", kHeadline.Moved(0, -110), "Đang tìm bang đối địch…",
             {.size = 48, .color = Kit::GOLD});
    _warSearchCount = AddLabel(panel, "Count", kHeadline, "", {.size = 64, .color = Palette::INK});
    _warSearchStarter = AddName(panel, kSubline, {.size = 32, .color = Palette::DIM});
    _warCancel = AddButton(panel, "ButtonCancel", kMainButton, "Huỷ tìm",
                           {.size = 38, .onClick = [this] { WarSearchCancel(); }});
    _warSearchBack = AddBackButton(panel);
}

void ClanWarView::WarOpen(const std::optional<Data::ClanWarData>& war, bool isReport) {
    const bool atWar = war && war->id >= 1;
    // The map reads both clans, so a record without one must not get there. Leaving at this point
    // keeps the present view as it was.
    if (atWar && !IsComplete(*war)) {
        Log::Warning("[CLAN] the record of war {} lacks a clan, and is dropped", war->id);
        return;
    }
    UI_Clan::instanse->ShowPanel(GetNode(), "Bang Chiến");
    // Runs in all the cases that follow. Before Show it prevents doubled markers, and without a
    // war it stops the clock of the old one.
    _warMapPanel->Forget();
    const bool maySearch = HasRight(MyAccount(), Data::clanRanksWithWarPermission);
    if (atWar) {
        // No child equals an empty handle, so this hides all the panels of the view, and the map
        // shows on the screen's node.
        ShowState({});
        _warMapPanel->Show(*war, isReport);
    } else if (war && war->searching) {
        ShowSearch(*war);
        // A member without the right still sees the cancel button, but disabled. In peace the
        // start button is hidden instead.
        _warCancel->interactable = maySearch;
    } else {
        _warStart->GetNode()->SetActive(maySearch);
        ShowState(_warNormalPanel);
    }
}

void ClanWarView::ShowSearch(const Data::ClanWarData& search) {
    const std::string starter = Written(search.starter);
    // The Persian sentence has words on both sides of the name and is put together here. In the
    // other languages the translated beginning is simply followed by the name.
    _warSearchStarter->SetText(
        Language::IsPersian() ? "جست و جو توسط " + starter + " شروع شده"
                              : ZARN_I18N::T(LocalizationVI::Line("Search started by ")) + starter);
    _warSearchCount->SetText(SizeText(search.count));
    ShowState(_warSearchPanel);
}

// Compares every child with the wanted panel, so one call both shows the new panel and hides the
// one before. A panel added to this node later takes part without further code.
void ClanWarView::ShowState(Handle<Node> panel) {
    for (const Handle<Node>& each : GetNode()->Children()) {
        each->SetActive(each == panel);
    }
}

void ClanWarView::WarSearchStart() {
    SoundManager::Click();
    // Without a loaded clan an empty one stands in, and the list has no rows. The clan is a
    // temporary that ends with this statement, so Offer must not keep a reference to the members;
    // its rows copy them.
    _warMembersPanel->Offer(UI_Clan::instanse->profileClan.value_or(Data::Clan()).members);
    ShowState(_warMembersPanel);
}

// The search panel stays until the answer comes, which then has the record fetched again.
void ClanWarView::WarSearchCancel() {
    SoundManager::Click();
    Requests::CancelWar();
}

void ClanWarView::WarStarted() {
    // The answer to AskAgain would run WarOpen, which brings up a panel of the clan screen. So it
    // is asked for only while that screen is active.
    if (UI_Clan::instanse->isActive()) {
        AskAgain();
    }
}

// The list of chosen ids is not emptied here; Offer does that before the rows are shown again.
void ClanWarView::ClearRows() {
    _warMembersPanel->warMembersSelect.Clear();
    _warMapPanel->Forget();
}

void UI_WarReportItem::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _background = AddIcon(plate, "Background", Placement::Inset(7, 7), Art("Clan/wash"));
    // Lets the wash stretch over the whole row, which is far wider than it is high.
    _background->keepAspect = false;
    // One place serves all three marks, because Initialize leaves just the one for the outcome
    // switched on.
    constexpr Edges kMark{22, 12, 102, 92};
    _victory = AddIcon(plate, "Victory", kMark, Art("Clan/victory"));
    _defeate = AddIcon(plate, "Defeat", kMark, Art("Clan/defeat"));
    _draw = AddIcon(plate, "Draw", kMark, Art("Clan/draw"));
    _result =
        AddLabel(plate, "Result", Edges{126, 14, 480, 90}, "",
                 {.size = 38, .align = TextAlign::Left, .color = Palette::INK, .outlined = true});
    AddIcon(plate, "Star", Edges{520, 24, 576, 80}, Art("ZARN/zarn_star_on"));
    _stars = AddLabel(plate, "Stars", Edges{592, 14, 820, 90}, "",
                      {.size = 40, .align = TextAlign::Left, .color = Kit::GOLD});
    _detailsButton = AddButton(plate, "ButtonReport", Edges{852, 18, 1082, 86}, "Chi tiết",
                               {.size = 28, .onClick = [this] { Clicked(); }});
}

void UI_WarReportItem::Initialize(const Data::ClanWarData& war) {
    constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1.0f};
    // Kept for Clicked, which needs the war's id.
    _data = war;
    const Outcome outcome = OutcomeFor(MyAccount().clanID, war);
    _victory->SetActive(outcome == Outcome::Victory);
    _defeate->SetActive(outcome == Outcome::Defeat);
    _draw->SetActive(outcome == Outcome::Draw);
    _result->SetText(NameOf(outcome));
    _background->color = ColorOf(outcome, kGrey);
    _stars->SetText(StarsText(war));
    // Without a report there is nothing to ask for, so the button is not offered.
    _detailsButton->GetNode()->SetActive(war.hasReport);
}

void UI_WarReportItem::Clicked() {
    // Goes off first, so a second press cannot ask for the same report again.
    _detailsButton->interactable = false;
    Requests::WarReport(_data.id);
}

void WarHistoryPanel::OnCreated() {
    const Window window =
        AddWindow(GetNode(), {.title = "Lịch sử bang chiến", .size = {1200, 760}});
    warHistoryItems.list = AddList(window.body, "List", {}, {.spacing = 8});
    emptyNote_ = AddEmptyNote(window.body, "Chưa có bang chiến nào được ghi lại.");
    _profileWarHistoryClose = window.close;
    _profileWarHistoryClose->clicked.Connect(this, &WarHistoryPanel::CloseWarHistoryList);
    Answers::warHistoryListed.Connect(this, &WarHistoryPanel::OpenWarHistoryList);
}

// Needs no window of its own, so it can be called from elsewhere. The window appears when the
// answer reaches OpenWarHistoryList.
void WarHistoryPanel::WarHistoryOpen() {
    SoundManager::Click();
    Requests::WarReportList();
}

void WarHistoryPanel::OpenWarHistoryList(const std::vector<Data::ClanWarData>& wars) {
    // The answer holds the list as a whole, so old rows go first, or a second opening would show
    // the wars twice.
    warHistoryItems.Clear();
    for (const Data::ClanWarData& war : wars) {
        warHistoryItems.Add()->Initialize(war);
    }
    emptyNote_->SetActive(wars.empty());
    GetNode()->SetActive(true);
}

void WarHistoryPanel::CloseWarHistoryList() {
    warHistoryItems.Clear();
    GetNode()->SetActive(false);
}

}  // namespace Orvessa::Keepwright
