/*
 * Lets the hero fight by itself on the battlefield and checks that the touch joystick is on the
 * HUD. The phase enters a room, looks at it after 25 and 60 seconds, watches two minutes more,
 * then brings up the glory board. Of what it sees there, only the joystick decides the result; the
 * rest goes to the log and the pictures.
 */
#include "autopilot/scenarios/rooms/phases.hpp"
#include "core/random.hpp"
#include "engine/scene/registry.hpp"
#include "realtime/battlefield/aim_marker.hpp"
#include "realtime/battlefield/glory_board.hpp"
#include "realtime/battlefield/probes.hpp"
#include "realtime/mp_lab.hpp"
#include "services/quality/web_env.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The mark of an attack, over an enemy or else over the own hero.
Steps ShotOfMarker(Autopilot& run) {
    // The flag is on only around the picture, so that later pictures do not carry the test mark.
    MpAimMarker::BfAimTestOn = true;
    co_await Seconds(0.4f);
    co_await run.Shot("BF_TK_KIEM");
    MpAimMarker::BfAimTestOn = false;
}

/// Two minutes of the battle, with a line on it every ten seconds.
Steps WatchBattle(Autopilot& run) {
    constexpr int kBlocks = 12;
    constexpr int kBlockSeconds = 10;
    constexpr float kNear = 14.0f;  // metres
    bool bfKiemShot = false;
    for (int block = 1; block <= kBlocks; ++block) {
        for (int second = 0; second < kBlockSeconds; ++second) {
            co_await Seconds(1);
            if (!bfKiemShot && BfProbes::BfTestEnemyNear(kNear)) {
                bfKiemShot = true;
                co_await ShotOfMarker(run);
            }
        }
        run.L("BFTK {} s | {}", kBlockSeconds * block, MpGloryBoard::BfGloryDesc());
        // kBlocks / 2 is 6, so this picture comes after 60 of the 120 seconds.
        if (block == kBlocks / 2) {
            co_await run.Shot("BF_TK_60S");
        }
    }
    // With no enemy near in all that time the mark is pictured anyway; the flag stays false, so
    // the log tells the two cases apart.
    if (!bfKiemShot) {
        co_await ShotOfMarker(run);
    }
    run.L("BF kiem da chup: {}", Format::Bool(bfKiemShot));
}

Steps ShotsOfGlory(Autopilot& run) {
    BfProbes::BfTestCalls();
    co_await Seconds(0.6f);
    co_await run.Shot("BF_TK_LIENTRAM");
    MpGloryBoard::BfGloryForceEnd = true;
    co_await Seconds(1.5f);
    co_await run.Shot("BF_TK_BANG");
    MpGloryBoard::BfGloryForceEnd = false;
}

}  // namespace

Steps RunBfTouch(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(2);
    ZARN_MpLab::TestAuto = true;
    // A key such as "testbf417@bf"; the random number makes it unlikely that two runs name the
    // same room.
    ZARN_MpLab::KeyOverride = fmt::format("testbf{}@bf", Random::Shared().Range(100, 999));
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    co_await run.Wait([] { return ZARN_MpLab::Active(); }, 10, "vao Tran Dia", /*fatal=*/true);

    co_await Seconds(25);
    co_await run.Shot("BF_TOUCH_25S");
    // Must be looked up while the room is open; the verdict at the end relies on this reading.
    const bool joyOn = bool(Node::FindActive("~MpHud/Root1920/safe/joy"));
    run.L("joystick hien: {} | cam ung: {}", Format::Bool(joyOn),
          Format::Bool(ZARN_WebEnv::Touch()));
    co_await Seconds(35);
    co_await run.Shot("BF_TOUCH_60S");
    co_await WatchBattle(run);
    co_await ShotsOfGlory(run);

    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await Seconds(3);
    run.failed = run.failed || !joyOn;
    run.L("RESULT: {} | joystick {}", joyOn ? "DONE" : "FAIL", Format::Bool(joyOn));
}

}  // namespace Orvessa::Keepwright
