/*
 * Runs the clan window: the list of clans, the join requests, and the shell that shows one panel
 * at a time. Opening it only sends a request; the answer arrives as a signal, and its handler
 * fills the rows and brings up the panel. Requests handed to AskOnce share one lock, which the
 * answers connected in Bind release. Verdicts on join requests go around that lock and are matched
 * to their answers by order instead. Each sync is compared with the player's last known clan and
 * rank, so that an open window follows a change.
 */
#include "screens/clan/ui_clan.hpp"

#include "data/constants.hpp"
#include "screens/clan/clan_rules.hpp"
#include "screens/parts/lists.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/events.hpp"
#include "session/requests.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace Template;

void UI_ClanItem::OnCreated() {
    const Handle<Image> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    ZARN_NoTheme::Mark(plate);
    _button = Kit::Clickable(plate, [this] { Select(); });
    _rankText = AddMedal(plate, Edges{20, 10, 104, 94});
    badge = ClanBadge::Add(plate, Edges{124, 6, 216, 98});
    _nameText = AddName(plate, Edges{236, 12, 1360, 92});
    _trophiesText = AddTrophies(plate, Edges{1394, 22, 1640, 82});
}

// Keeps a copy of the clan, because Select needs its id when the row is pressed later.
void UI_ClanItem::Initialize(const Data::Clan& clan) {
    _clan = clan;
    ShowNumber(_rankText, clan.rank);
    badge.Show(clan);
    _nameText->SetText(Written(clan.name));
    ShowNumber(_trophiesText, clan.trophies);
}

void UI_ClanItem::Select() {
    SoundManager::Click();
    Requests::OpenClan(_clan.id);
}

void ClanList::OnCreated() {
    const Handle<Node> panel = GetNode();
    clanItems.list = AddList(panel, "List", Edges{0, 0, UI_Clan::kBody.r, 724}, {.spacing = 8});
    emptyNote_ = AddEmptyNote(panel, "Chưa có bang hội nào.");
    pager = AddWidget<Pager>(panel, "Pager", Placement::At(Anchor::kBottom, {0, 40}, Pager::kSize));
    // Build adds this panel before the create panel, so the handler looks _createPanel up when
    // pressed rather than capturing it here.
    _createButton = AddButton(
        panel, "ButtonCreate", Edges{1264, 744, 1664, 824}, "Lập bang hội mới",
        {.primary = true, .onClick = [] { UI_Clan::instanse->_createPanel->CreateOpen(false); }});
    pager->asked.Connect(Requests::GetClans);
    Answers::clansListed.Connect(this, &ClanList::ClansListOpen);
}

void ClanList::ClansListOpen(const Data::ClansList& page) {
    // Rows of the page before go first, so an answer replaces the list instead of adding to it.
    clanItems.Clear();
    for (const Data::Clan& clan : page.clans) {
        clanItems.Add()->Initialize(clan);
    }
    emptyNote_->SetActive(clanItems.empty());
    _createButton->GetNode()->SetActive(!IsInClan(MyAccount()));
    pager->ShowPage(page.page, page.pagesCount, !clanItems.empty());
    // Open leaves all panels hidden while it waits, so the list has to bring itself up.
    UI_Clan::instanse->ShowPanel(GetNode(), "Các Bang Hội");
}

void UI_ClanJoinRequest::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _name = AddName(plate, Edges{30, 12, 520, 92});
    _level = AddLevel(plate, Edges{530, 22, 700, 82});
    _trophies = AddTrophies(plate, Edges{710, 24, 920, 80});
    _acceptButton = AddButton(plate, "ButtonAccept", Edges{950, 18, 1160, 86}, "Chấp nhận",
                              {.primary = true, .size = 28});
    _rejectButton =
        AddButton(plate, "ButtonReject", Edges{1172, 18, 1382, 86}, "Từ chối", {.size = 28});
    for (const Handle<Button>& button : {_acceptButton, _rejectButton}) {
        button->refused.Connect([] {
            // The buttons are also locked while a verdict waits for its answer. Checking the rank
            // again keeps this message from players who do have the right.
            if (!HasRight(MyAccount(), Data::clanRanksWithAcceptJoinRequstsPermission)) {
                Toast("Chỉ Bang Chủ và Phó Bang Chủ duyệt đơn.");
            }
        });
    }
}

void UI_ClanJoinRequest::Initialize(const Data::JoinRequest& request, bool havePermission) {
    _data = request;
    _name->SetText(Written(request.name));
    ShowNumber(_level, request.level);
    ShowNumber(_trophies, request.trophies);
    Allow(havePermission);
}

// Both buttons change together, so that a request which has one verdict cannot be given the
// opposite one meanwhile.
void UI_ClanJoinRequest::Allow(bool allowed) {
    _acceptButton->interactable = allowed;
    _rejectButton->interactable = allowed;
}

void JoinRequestsPanel::OnCreated() {
    const Window window = AddWindow(GetNode(), {.title = "Đơn xin gia nhập", .size = {1500, 760}});
    requestItems.list = AddList(window.body, "List", {}, {.spacing = 8});
    emptyNote_ = AddEmptyNote(window.body, "Chưa có đơn xin gia nhập nào.");
    _profileRequestsClose = window.close;
    _profileRequestsClose->clicked.Connect(this, &JoinRequestsPanel::CloseRequestsList);
    Answers::joinRequestsListed.Connect(this, &JoinRequestsPanel::OpenRequestsList);
    Answers::joinRequestResponse.Connect(this, &JoinRequestsPanel::Response);
    SessionEvents::signedIn.Connect(this, [this] {
        // A new sign-in settles the verdicts still waiting as refused. Each call takes one entry
        // off the queue, so the loop ends, and rows that still exist get their buttons back.
        while (!awaitingAnswer_.empty()) {
            Response(PlainStatus::Refused);
        }
    });
}

void JoinRequestsPanel::OpenRequestsList(const std::vector<Data::JoinRequest>& requests) {
    const bool havePermission =
        HasRight(MyAccount(), Data::clanRanksWithAcceptJoinRequstsPermission);
    // Only the rows are replaced. awaitingAnswer_ keeps its entries, because dropping one would
    // pair every later answer with the wrong request.
    requestItems.Clear();
    for (const Data::JoinRequest& request : requests) {
        const Handle<UI_ClanJoinRequest> row = requestItems.Add();
        row->Initialize(request, havePermission);
        row->_acceptButton->clicked.Connect(this, [this, row] { Decide(row, /*accept=*/true); });
        row->_rejectButton->clicked.Connect(this, [this, row] { Decide(row, /*accept=*/false); });
    }
    emptyNote_->SetActive(requestItems.empty());
    // Shown directly and not through ShowPanel, which would hide the profile beneath it.
    GetNode()->SetActive(true);
}

void JoinRequestsPanel::CloseRequestsList() {
    _profileRequestsClose->interactable = false;
    UI_Clan::instanse->Open();
}

void JoinRequestsPanel::Decide(Handle<UI_ClanJoinRequest> row, bool accept) {
    SoundManager::Click();
    // Queued in the order of sending, which is all that links an answer to its row. Other rows
    // stay usable, so several verdicts can wait at once.
    awaitingAnswer_.push_back(row);
    row->Allow(false);
    Requests::JoinResponse(row->id(), accept);
}

void JoinRequestsPanel::Response(PlainStatus status) {
    // The queue may have been emptied by a new sign-in; an answer without a verdict is ignored.
    if (awaitingAnswer_.empty()) {
        return;
    }
    // With A judged before B, the first answer settles A and the second B, whatever was decided.
    // Done removes the row, and any other status unlocks it for another try.
    const Handle<UI_ClanJoinRequest> row = awaitingAnswer_.front();
    awaitingAnswer_.pop_front();
    if (status == PlainStatus::Done) {
        requestItems.Remove(row);
        emptyNote_->SetActive(requestItems.empty());
    } else if (row) {
        // The list may have been rebuilt or cleared since the verdict, so the row is checked
        // before it is touched.
        row->Allow(true);
    }
}

void UI_Clan::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddPage(canvas, "Clan");
    const Window window = AddWindow(elements, {.size = {1760, 940}, .page = Stage::Panel::Clan});
    const auto clan = root->Add<UI_Clan>();
    clan->_elements = elements;
    clan->_closeButton = window.close;
    clan->title_ = window.title;
    clan->_listPanel = AddWidget<ClanList>(window.body, "Clans");
    clan->_profilePanel = AddWidget<ClanProfile>(window.body, "Profile");
    clan->_createPanel = AddWidget<ClanFormPanel>(window.body, "Create");
    clan->_warPanel = AddWidget<ClanWarView>(window.body, "War", {}, elements);
    // The two small windows hang on elements, not on the window's body, which the four panels
    // share.
    clan->_profileRequestsPanel = AddWidget<JoinRequestsPanel>(elements, "Requests");
    clan->_profileHistoryPanel = AddWidget<WarHistoryPanel>(elements, "History");
    // Has to follow the assignments above, since it connects _closeButton.
    clan->Bind();
}

void UI_Clan::Bind() {
    _closeButton->clicked.Connect(this, &UI_Clan::Close);
    Answers::kickedFromClan.Connect(this, [this] {
        // The news may come while the window is shut, when Close would still play its click.
        if (isActive()) {
            Close();
        }
    });
    // Takes any arguments, so one handler fits signals of different shapes. It ignores what the
    // answer says: a refusal frees the lock just as a success does.
    const auto answered = [this](auto...) { asking_.Answered(); };
    Answers::clanJoinResponse.Connect(this, answered);
    Answers::clanCreateResponse.Connect(this, answered);
    Answers::clanEditResponse.Connect(this, answered);
    Answers::clanLeaveResponse.Connect(this, answered);
    Answers::kickResponse.Connect(this, answered);
    Answers::promoteResponse.Connect(this, answered);
    Answers::demoteResponse.Connect(this, answered);
    SessionEvents::synced.Connect(this, &UI_Clan::FollowStanding);
}

void UI_Clan::AskOnce(const Action& request) {
    // The lock is taken before sending, so a second press finds it held until an answer comes.
    if (asking_.Take()) {
        request();
    } else {
        Toast("Máy chủ chưa trả lời.");
    }
}

/// What the panel shows, and which buttons it has, hangs on them.
void UI_Clan::FollowStanding() {
    const Standing now{.clan = MyAccount().clanID, .rank = MyAccount().clanRank};
    // Stored even when the window is closed. A rank that changes meanwhile is then not taken for
    // news at the next sync, and Open asks for fresh data anyway.
    const Standing before = std::exchange(standing_, now);
    if (before == now || !isActive()) {
        return;
    }
    // Only the rank can differ here. Going from rank 3 to 2 with the form open updates its rights
    // alone, while a change of clan reloads the window even over the form.
    if (before.clan == now.clan && _createPanel->GetNode()->ActiveSelf()) {
        _createPanel->ShowRights();  // and keeps what has been typed
    } else {
        Open();
    }
}

void UI_Clan::Open() {
    // An empty handle matches no panel, so all of them stay hidden until the answer arrives and
    // nothing outdated is seen.
    ShowPanel({}, "Bang Hội");
    if (IsInClan(MyAccount())) {
        Requests::OpenClan();
    } else {
        // Without a clan of their own, the player starts from the list, and the clan last viewed
        // is forgotten.
        profileClan.reset();
        Requests::GetClans(0);
    }
    Show(true);
}

void UI_Clan::Refresh() {
    if (isActive()) {
        Open();
    }
}

void UI_Clan::Close() {
    SoundManager::Click();
    // A late answer may close the window under its own question.
    if (isActive() && MessageBox::activeLayout() == MessageBox::kQuestion) {
        MessageBox::Close();
    }
    ShowPanel({}, "Bang Hội");
    _listPanel->clanItems.Clear();
    _profilePanel->clanMembers.Clear();
    // Verdicts already sent stay in awaitingAnswer_ although their rows go, because their answers
    // still arrive in turn.
    _profileRequestsPanel->requestItems.Clear();
    _profileHistoryPanel->warHistoryItems.Clear();
    _warPanel->ClearRows();
    Show(false);
}

void UI_Clan::ShowPanel(Handle<Node> panel, std::string_view title) {
    const Handle<Node> panels[] = {_listPanel, _profilePanel,         _createPanel,
                                   _warPanel,  _profileRequestsPanel, _profileHistoryPanel};
    for (const Handle<Node>& each : panels) {
        each->SetActive(each == panel);
    }
    // The war map is not one of the panels above, so it has to be hidden separately.
    _warPanel->_warMapPanel->GetNode()->SetActive(false);
    if (UI_ColorPicker::instanse && UI_ColorPicker::instanse->isActive()) {
        UI_ColorPicker::instanse->Close();  // the form has opened it over the window
    }
    title_->SetText(title);
}

void UI_Clan::Update() {
    if (isActive()) {
        _warPanel->_warMapPanel->CountDown();
    }
}

}  // namespace Orvessa::Keepwright
