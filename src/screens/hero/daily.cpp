/*
 * Asks the server for the day's quests, keeps its last answer and draws it as rows with a claim
 * button. Opening the panel sets OnChanged and sends a request; the answer comes through OnPacket,
 * which replaces the state and runs OnChanged, and that rebuilds the panel. A claim takes the same
 * way back, with a result that is shown as a toast. Install has to run before answers can arrive,
 * since it ties the request ID to OnPacket.
 */
#include "screens/hero/daily.hpp"

#include <algorithm>

#include "net/wire/hero.hpp"
#include "screens/hero/panel_parts.hpp"
#include "session/order_once.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Palette;
namespace {

constexpr Color kClaimableRow{0.22f, 0.18f, 0.08f, 0.95f};
constexpr Color kDoneFill{0.55f, 0.92f, 0.50f, 1.0f};

void AddQuest(Handle<Node> root, const ZarnDailyState& daily, std::size_t i) {
    const std::string number = std::to_string(i);
    // Edges are written for the first quest and moved down by 150 for each one after it: the row
    // of quest 2 runs from 490 to 620.
    const auto at = [down = 150 * static_cast<float>(i)](const Edges& first) {
        return first.Moved(0, down);
    };
    const bool done = daily.progress[i] >= daily.goal[i];
    const bool claimable = done && !daily.claimed[i];

    AddRow(root, "Q" + number, at({260, 190, 1660, 320}), claimable ? kClaimableRow : CARD);
    AddText(root, "QN" + number, daily.names[i], at({300, 204, 1100, 252}),
            {.size = 32, .color = done ? Kit::GOLD : INK, .bold = true});
    AddText(root, "QR" + number, "Thưởng: " + daily.rewards[i], at({300, 262, 1100, 302}),
            {.size = 24});
    AddBar(root, "QB" + number, "QF" + number, at({1110, 242, 1390, 262}),
           Share(daily.progress[i], daily.goal[i]), done ? kDoneFill : SEL);
    AddText(root, "QP" + number, fmt::format("{} / {}", daily.progress[i], daily.goal[i]),
            at({1110, 268, 1390, 300}), {.align = TextAlign::Center});
    // The button is enabled only for a quest that is done and unclaimed. If it is disabled
    // although the quest is done, the reward must have been taken, so `done` alone picks the
    // reason.
    AddButton(
        root, "QC" + number, daily.claimed[i] ? "ĐÃ NHẬN" : (done ? "NHẬN" : "CHƯA XONG"),
        at({1420, 225, 1630, 285}),
        {.primary = claimable,
         .enabled = claimable,
         .whyNot = done ? "Đã nhận thưởng hôm nay." : "Làm xong nhiệm vụ rồi mới nhận thưởng."},
        [id = daily.ids[i]] { ZARN_Daily::Claim(id); });
}

}  // namespace

void ZARN_Daily::Install() {
    AnswerRouter::Claim(ID, OnPacket);
    SessionEvents::dayChanged.Connect([] {
        // A new day is fetched at once only while the panel is open; otherwise the next OnOpening
        // asks.
        if (ZARN_SliceUI::I && ZARN_SliceUI::I->OpenPanelName() == DailyScreen::kName) {
            Ask();
        }
    });
}

void ZARN_Daily::Ask() {
    ZARN_SliceClient::Send(MakeMessage(ID, DailyRequest()));
}

void ZARN_Daily::Claim(std::string_view questId) {
    // Logs only what SendOnce reports as sent. OnPacket tells the lock when the answer has come.
    if (SendOnce(ID, DailyRequest{.operation = OP_CLAIM, .quest = std::string(questId)})) {
        Log::Info("[DAILY] nhan {}", questId);
    }
}

void ZARN_Daily::OnPacket(Packet& packet) {
    state = ReadLayout<DailyAnswer>(packet).state;
    if (state->hasResult) {
        // Done for a refusal as well as for a grant, since either one answers the claim.
        ZARN_SliceClient::lock.Answered({ID});
        ++Results;
        Log::Info("[DAILY] ket qua: {} | {}", state->ok ? "OK" : "TU CHOI", state->message);
        Toast(state->message);
        // A granted reward changes more than the quests, so the player's sync and the hero's state
        // are both asked for anew.
        if (state->ok && Player::instanse) {
            told = state->message;
            Player::instanse->RushSyncRequest();
            ZARN_SliceClient::RequestState();
        }
    }
    if (OnChanged) {
        OnChanged();
    }
}

int ZARN_Daily::Claimable() {
    if (!state) {
        return 0;
    }
    // The lists come from the server and may differ in length; only indexes that all four have are
    // read.
    const std::size_t quests = std::min(
        {state->ids.size(), state->claimed.size(), state->progress.size(), state->goal.size()});
    int claimable = 0;
    for (std::size_t i = 0; i < quests; ++i) {
        // With progress {3, 1}, goal {3, 5} and nothing claimed, only the first counts, and the
        // result is 1.
        claimable += state->progress[i] >= state->goal[i] && !state->claimed[i] ? 1 : 0;
    }
    return claimable;
}

void DailyScreen::OnOpening() {
    ZARN_Daily::OnChanged = [] {
        // The callback is static and can run while there is no UI, hence the check.
        if (ZARN_SliceUI::I) {
            ZARN_SliceUI::I->Rebuild(kName);
        }
    };
    ZARN_Daily::Ask();
}

void DailyScreen::BuildDaily() {
    const auto& daily = ZARN_Daily::state;
    const std::string day = daily && !daily->day.empty() ? "  ·  " + daily->day : "";
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("NHIỆM VỤ HẰNG NGÀY" + day);
    if (!daily) {
        AddWait(root);
        return;
    }
    AddText(root, "Hint", "Làm mới mỗi ngày lúc 0 giờ. Xong nhiệm vụ thì bấm NHẬN.",
            {0, 120, 1920, 160}, {.size = 24, .align = TextAlign::Center});
    // AddQuest reads six lists, two more than Claimable, so the shortest of all six sets the
    // number of rows.
    const std::size_t quests =
        std::min({daily->ids.size(), daily->names.size(), daily->rewards.size(),
                  daily->progress.size(), daily->goal.size(), daily->claimed.size()});
    for (std::size_t i = 0; i < quests; ++i) {
        AddQuest(root, *daily, i);
    }
}

}  // namespace Orvessa::Keepwright
