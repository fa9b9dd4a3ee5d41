/*
 * Sends the daily quest requests and takes in their answers: each answer replaces the state, a
 * claim's result is shown as a toast, and OnChanged runs last, when the new state is in place.
 */
#include "screens/hero/daily/daily.hpp"

#include <algorithm>

#include "net/wire/message.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

void ZARN_Daily::Ask() {
    // Carries an empty quest id, so that both operations send the same layout: a number, then a
    // text.
    ZARN_SliceClient::Send(MakeMessage(ID, static_cast<int>(OP_STATE), std::string()));
}

void ZARN_Daily::Claim(std::string_view questId) {
    ZARN_SliceClient::Send(MakeMessage(ID, static_cast<int>(OP_CLAIM), std::string(questId)));
    Log::Info("[DAILY] nhan {}", questId);
}

void ZARN_Daily::OnPacket(Packet& packet) {
    // It has to be read although it is not used, because the record follows it in the packet.
    packet.ReadInt();  // the operation
    state = ReadRecord<ZarnDailyState>(packet);
    if (state->hasResult) {
        ++Results;
        Log::Info("[DAILY] ket qua: {} | {}", state->ok ? "OK" : "TU CHOI", state->message);
        Toast(state->message);
        if (state->ok && Player::instanse) {
            Player::instanse->RushSyncRequest();
            ZARN_SliceClient::RequestState();
        }
    }
    if (OnChanged) {
        OnChanged();
    }
}

// Gives 0 before the first answer, and reads only indexes that all four lists have.
int ZARN_Daily::Claimable() {
    if (!state) {
        return 0;
    }
    const std::size_t quests = std::min(
        {state->ids.size(), state->claimed.size(), state->progress.size(), state->goal.size()});
    int claimable = 0;
    for (std::size_t i = 0; i < quests; ++i) {
        claimable += state->progress[i] >= state->goal[i] && !state->claimed[i] ? 1 : 0;
    }
    return claimable;
}

}  // namespace Orvessa::Keepwright
