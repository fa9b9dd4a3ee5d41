/*
 * Lists the requests to join the clan and sends the player's decision on each. OpenRequestsList
 * makes the rows, Decide greys a row and queues it, and Response takes the oldest queued row for
 * each answer. An answer brings only a code and no id, so this pairing holds only while answers
 * come in the order in which the decisions were sent.
 */
#include "screens/clan/join_requests.hpp"

#include "data/constants.hpp"
#include "screens/clan/clan_notices.hpp"
#include "screens/clan/clan_rights.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/parts/player_parts.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/clan.hpp"
#include "session/requests.hpp"

namespace Orvessa::Keepwright {

using namespace Template;

void UI_ClanJoinRequest::OnCreated() {
    const Handle<Node> plate = AddPlate(GetNode(), "Plate", {}, Plate::Slot);
    _name = AddName(plate, Edges{30, 12, 520, 92});
    _level = AddLevel(plate, Edges{530, 22, 700, 82});
    _trophies = AddTrophies(plate, Edges{710, 24, 920, 80});
    _acceptButton = AddButton(plate, "ButtonAccept", Edges{950, 18, 1160, 86}, "Chấp nhận",
                              {.primary = true, .size = 28});
    _rejectButton =
        AddButton(plate, "ButtonReject", Edges{1172, 18, 1382, 86}, "Từ chối", {.size = 28});
}

void UI_ClanJoinRequest::Initialize(const Data::JoinRequest& request, bool havePermission) {
    _data = request;
    _name->SetText(Written(request.name));
    ShowNumber(_level, request.level);
    ShowNumber(_trophies, request.trophies);
    Allow(havePermission);
}

// Both buttons change together, so that a request under decision can be neither accepted nor
// rejected a second time.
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
}

void JoinRequestsPanel::OpenRequestsList(const std::vector<Data::JoinRequest>& requests) {
    const bool havePermission = HasRight(Me(), Data::clanRanksWithAcceptJoinRequstsPermission);
    // The rows are made anew from each listing, but awaitingAnswer_ is kept, so that answers still
    // on their way find their places in the queue.
    requestItems.Clear();
    for (const Data::JoinRequest& request : requests) {
        const Handle<UI_ClanJoinRequest> row = requestItems.Add();
        row->Initialize(request, havePermission);
        row->_acceptButton->clicked.Connect(this, [this, row] { Decide(row, /*accept=*/true); });
        row->_rejectButton->clicked.Connect(this, [this, row] { Decide(row, /*accept=*/false); });
    }
    emptyNote_->SetActive(requestItems.empty());
    GetNode()->SetActive(true);
}

void JoinRequestsPanel::CloseRequestsList() {
    // Greyed so that it cannot be pressed again while the screen reopens; ClanProfile::ClanOpen
    // frees it.
    _profileRequestsClose->interactable = false;
    UI_Clan::instanse->Open();
}

void JoinRequestsPanel::Decide(Handle<UI_ClanJoinRequest> row, bool accept) {
    SoundManager::Click();
    // Queued before the request is sent, so that the answer finds its row. If A is decided and
    // then B, the first answer is taken as A's.
    awaitingAnswer_.push_back(row);
    row->Allow(false);
    Requests::JoinResponse(row->id(), accept);
}

void JoinRequestsPanel::Response(int code) {
    if (awaitingAnswer_.empty()) {
        return;
    }
    const Handle<UI_ClanJoinRequest> row = awaitingAnswer_.front();
    awaitingAnswer_.pop_front();
    // Success removes the row, and the note appears once the last one is gone. On any other code
    // the row, if it still exists, gets its buttons back for another try.
    if (code == ClanNotices::kDone) {
        requestItems.Remove(row);
        emptyNote_->SetActive(requestItems.empty());
    } else if (row) {
        row->Allow(true);
    }
}

}  // namespace Orvessa::Keepwright
