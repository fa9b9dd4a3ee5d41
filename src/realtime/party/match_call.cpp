#include "realtime/party/match_call.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "battle/leave_pages.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "session/input_lock.hpp"
#include "session/player.hpp"
#include "stage/stage.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What the player is told when a match of a mode begins.
struct Words {
    GameMode mode;
    std::string_view enters;
    std::string_view waits;  ///< when he is at something that a match must not break off,
    std::string_view ended;  ///< and stayed there too long
    /// Of a 3v3 match that is found while this one waits: it would take the place of a match for
    /// which he has registered, and of which there are few a day.
    std::string_view comesFirst{};
};
constexpr Words kWords[] = {
    {.mode = GameModes::kPassDefence,
     .enters = "Đã ghép trận Thủ Ải — vào trận!",
     .waits = "Đã ghép trận Thủ Ải — về làng là tự vào trận.",
     .ended = "Trận Thủ Ải đã kết thúc trước khi bạn về làng."},
    {.mode = GameModes::kBattlefield,
     .enters = "TRẬN ĐỊA bắt đầu — vào trận!",
     .waits = "TRẬN ĐỊA bắt đầu — về làng là tự vào trận.",
     .ended = "TRẬN ĐỊA đã kết thúc trước khi bạn về làng.",
     .comesFirst = "Đã ghép trận Thủ Ải, nhưng về làng là vào TRẬN ĐỊA trước."},
    {.mode = GameModes::kWar,
     .enters = "KHARU bắt đầu — vào trận!",
     .waits = "KHARU bắt đầu — về làng là tự vào trận.",
     .ended = "KHARU đã kết thúc trước khi bạn về làng.",
     .comesFirst = "Đã ghép trận Thủ Ải, nhưng về làng là vào KHARU trước."},
};

const Words& WordsFor(std::string_view mode) {
    const auto found =
        std::ranges::find_if(kWords, [&](const Words& words) { return words.mode.key == mode; });
    return found != std::end(kWords) ? *found : kWords[0];
}

bool IsFreeForMatch() {
    return UI_Main::instanse && Player::instanse && !Player::instanse->data.buildings.empty() &&
           !ZARN_MpLab::Active() && !Stage::IsShowing(Stage::View::Battle) &&
           !Stage::IsOpen(Stage::Panel::Search);
}

}  // namespace

void MatchCall::Begin(const std::string& roomKey) {
    if (ZARN_MpLab::Active() && ZARN_MpLab::KeyOverride == roomKey) {
        return;  // two presses have asked for the same practice
    }
    const Words& words = WordsFor(GameMode::KeyIn(roomKey));
    if (IsFreeForMatch()) {
        LeavePages();
        if (!UI_Main::instanse->isActive()) {
            UI_Main::instanse->SetStatus(true);
        }
        Toast(words.enters);
        EnterWorldRoom(roomKey);
        return;
    }
    const std::string_view comesFirst =
        awaited_ ? WordsFor(GameMode::KeyIn(*awaited_)).comesFirst : "";
    if (GameModes::kPassDefence.Has(roomKey) && !comesFirst.empty()) {
        Toast(comesFirst);
    } else {
        awaited_ = roomKey;
        Toast(words.waits);
    }
}

void MatchCall::Follow(const GameMode& mode, const std::string& runningKey) {
    if (!awaited_ || !mode.Has(*awaited_) || !IsFreeForMatch()) {
        return;
    }
    const std::string called = *awaited_;
    awaited_.reset();
    if (called == ZARN_MpLab::KeyOverride) {
        return;  // he was there, whichever way he took
    }
    if (!runningKey.empty()) {
        Begin(runningKey);
    } else if (OrderLock::ServerNamesOrders()) {
        Toast(WordsFor(mode.key).ended);
    } else {
        Begin(called);  // only our server gives the key to whoever has not been there yet
    }
}

}  // namespace Orvessa::Keepwright
