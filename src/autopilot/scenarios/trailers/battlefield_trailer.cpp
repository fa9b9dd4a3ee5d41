/*
 * Films the own hero on the battlefield. AdBf enters a fresh room, lets the battle run for the
 * lead time and then records, while SeekFoe sends the hero on every 1.5 seconds and LogBattle
 * reports every second. The recorder is closed before the room is left.
 */
#include "autopilot/recording/shot_log.hpp"
#include "autopilot/scenarios/trailers/phases.hpp"
#include "autopilot/scenarios/trailers/room_trailer.hpp"
#include "realtime/battlefield/glory_board.hpp"
#include "realtime/battlefield/probes.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds of the battle before the film.
constexpr NumberOption Lead{"-zarnadlead", 15, 15};

constexpr float kNear = 9;  // metres

void SeekFoe() {
    const std::optional<Vec3> foe = BfProbes::AdNearestFoe();
    // A hero with an enemy within kNear is left where he is; without any foe no order is given
    // either.
    if (foe && !BfProbes::BfTestEnemyNear(kNear)) {
        BfProbes::AdBfGo(*foe);
    }
}

void LogBattle(Autopilot& run) {
    run.L("ADMAT ad_bf {} gan {} danh {} {}", Format::Number(ZARN_ContentRecorder::Seconds(), "0"),
          Format::Bool(BfProbes::BfTestEnemyNear(kNear)), BfProbes::AdFightCount(),
          MpGloryBoard::BfGloryDesc());
}

}  // namespace

Steps AdBf(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(2);
    ZARN_MpLab::TestAuto = true;
    // Gives a key such as "adclip512@bf", with a random number from the range 100 to 999.
    ZARN_MpLab::KeyOverride = NewTrailerRoom("bf");
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    co_await run.Require(ZARN_MpLab::Active, 15, "vao Tran Dia");
    co_await Seconds(Lead());

    ZARN_ContentRecorder::Begin(FilmFile(run, "ad_bf"));
    Pace seeking(1.5f);
    Pace logging(1);
    while (IsFilming(TrailerSeconds.Or(120))) {
        if (seeking.IsDue()) {
            SeekFoe();
        }
        if (logging.IsDue()) {
            LogBattle(run);
        }
        co_await NextFrame();
    }
    co_await ZARN_ContentRecorder::End();

    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await Seconds(3);
}

}  // namespace Orvessa::Keepwright
