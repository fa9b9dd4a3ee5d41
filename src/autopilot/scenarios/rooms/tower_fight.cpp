/*
 * Sends the hero alone to one floor of the tower and judges the fight by its kills and silver. The
 * phase enters the room, waits for monsters, samples the floor's counters every 15 seconds, and
 * leaves. The last sample taken while the floor still stood decides the result, even if the room
 * closed early.
 */
#include "autopilot/scenarios/rooms/phases.hpp"
#include "autopilot/steps/transition_film.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr NumberOption Floor{"-zarntttfloor", 1, 0};
constexpr OnWhenOne FilmsTheWay{"-zarnxferburst"};

MpTowerFloor* FloorOnShow() {
    // Null when there is no lab or it holds no floor, so callers must test it; the floor can go
    // away during any wait.
    return ZARN_MpLab::I ? ZARN_MpLab::I->Find<MpTowerFloor>() : nullptr;
}

int MonstersOnShow() {
    const MpTowerFloor* floor = FloorOnShow();
    return floor != nullptr ? Count(floor->tmon) : 0;
}

Steps FilmTheWay(Autopilot& run, std::string tag) {
    if (FilmsTheWay()) {
        co_await XferBurst(run, tag);
    }
}

struct Sum {
    // -1 means that no sample was taken, which the verdict counts as a failure.
    int kills = -1;
    int silver = -1;
};

/// Looks six times, or until the floor is left.
StepsOf<Sum> WatchFight(Autopilot& run, int number) {
    constexpr int kSamples = 6;
    constexpr int kGap = 15;  // seconds
    Sum last;
    for (int sample = 0; sample < kSamples; ++sample) {
        co_await Autopilot::Settle(kGap);
        // Looked up anew after each wait, because the room may have closed meanwhile and an old
        // pointer would not show it.
        const MpTowerFloor* floor = FloorOnShow();
        if (floor == nullptr || !floor->ttt) {
            run.L("da roi phong (tuong bi ha / het gio)");
            break;
        }
        last = {.kills = floor->ttt->tttKills, .silver = floor->ttt->tttSilver};
        const int seconds = kGap * (sample + 1);
        run.L("t={}s | quai {} | ha {} | Bac +{} | pha {} ket {}", seconds, Count(floor->tmon),
              last.kills, last.silver, int{floor->ttt->tttPhase}, floor->tttEnd);
        // Samples 0 and 3 are pictured, that is at 15 and 60 seconds.
        if (sample % 3 == 0) {
            co_await run.Shot(fmt::format("TTT_F{}_T{}", number, seconds));
        }
    }
    co_return last;
}

}  // namespace

Steps RunTttPlay(Autopilot& run) {
    constexpr int kFewKills = 2;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Autopilot::Settle(3);
    const int number = ToInt(Floor());
    ZARN_MpLab::TestAuto = true;
    // For floor 1 the key reads "ttt1_", the player's id and "@ttt". It is set before Enter, which
    // opens the room.
    ZARN_MpLab::KeyOverride = fmt::format("ttt{}_{}@ttt", number, Player::instanse->data.id);
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    run.L("vao thap tang {} khoa {}", number, *ZARN_MpLab::KeyOverride);
    co_await FilmTheWay(run, "ttt_in");

    const auto hasMonsters = [] { return MonstersOnShow() > 0; };
    // Even a fatal wait hands back false here rather than ending the phase, hence the return.
    if (!co_await run.Wait(hasMonsters, 40, "quai xuat hien", /*fatal=*/true)) {
        co_await run.Shot("TTT_FAIL");
        co_return;
    }
    run.L("quai dang co {}", MonstersOnShow());
    const Sum sum = co_await WatchFight(run, number);

    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await FilmTheWay(run, "ttt_out");
    co_await Autopilot::Settle(4);
    // Passing takes at least 3 kills and 1 silver; a failure noted earlier also stands.
    run.failed = run.failed || sum.kills <= kFewKills || sum.silver < 1;
    run.L("RESULT: {} | ha {} | Bac +{}", run.failed ? "FAIL" : "DONE", sum.kills, sum.silver);
}

}  // namespace Orvessa::Keepwright
