// The statuses are the developer's: a test account's battle obeys them when it is asked to.
#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/scenarios/loadout/wall_steps.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::ZarnCmdType::kCast;
using Data::ZarnCmdType::kSteer;
using Format::Number;
using namespace Probe;

std::string_view StateOf(int slot) {
    return StateName(ZARN_CombatHud::TestState(slot));
}

/// Taps the third skill, then sends it past the HUD. Gives how often the HUD refused.
StepsOf<int> TryThirdSkill(int finger, float pause) {
    // Read before the tap, so that the difference at the end holds the refusals of this try and
    // none from before.
    const int refused = HudCounters().localRejects;
    co_await TapAt(finger, TestPort::ButtonScreen(kO3));
    // Does not pass through the HUD, so the cast is still put to the battle when the HUD has
    // refused the tap.
    TestPort::RawCmd({.type = kCast, .slot = kO3});
    co_await Seconds(pause);
    co_return HudCounters().localRejects - refused;
}

// Tries a skill soon after the stun is set, as the stun lasts for a limited number of frames.
Steps CastWhileStunned(Autopilot& run) {
    TestPort::DevStatus(kDevStun, /*frames=*/50);
    co_await Seconds(0.4f);
    co_await run.Shot("17_STUNNED_HUD");
    const int refused = co_await TryThirdSkill(/*finger=*/110, /*pause=*/0.6f);
    run.L("CHOANG: HUD chan {} lan | trang thai nut O3 {} | {}", refused, StateOf(kO3), HeroStr());
    co_await Seconds(2.4f);
}

/// Gives the cells covered.
StepsOf<float> Walk(Stick stick, Vec2 tilt, float seconds) {
    // The straight way between start and end, so one tilt is held throughout. The caller must have
    // pressed the stick.
    const Vec2 before = HeroPos();
    co_await stick.Hold(tilt, seconds);
    co_return Distance(before, HeroPos());
}

Steps WalkRootedAndSlowed(Autopilot& run) {
    constexpr Vec2 kLeft{-1, 0};
    const Stick stick(204);
    TestPort::DevStatus(kDevRoot, /*frames=*/40);
    co_await Seconds(0.2f);
    // Pressed once for all three walks and released after the last, so the walks differ in tilt
    // and status but not in the touch.
    co_await stick.Press();
    const float rooted = co_await Walk(stick, kLeft, /*seconds=*/1.2f);
    run.L("TROI: di duoc {} o trong 1.2s", Number(rooted, "0.000"));
    co_await Seconds(1);

    // Goes the opposite way to the slowed walk and for the same 1.5 s, so that the two can be
    // compared over about the same ground.
    const float normal = co_await Walk(stick, -kLeft, /*seconds=*/1.5f);
    TestPort::DevStatus(kDevSlow, /*frames=*/60);
    co_await Seconds(0.15f);
    const float slowed = co_await Walk(stick, kLeft, /*seconds=*/1.5f);
    co_await stick.Release();
    // A ratio of 0.50 means that the slowed hero covered half the way, as with 3 cells and then
    // 1.5. If the normal walk covered nothing, 0 is written instead of dividing by zero.
    run.L("CHAM: binh thuong {} o / 1.5s, bi cham {} o / 1.5s (ti le {})", Number(normal, "0.00"),
          Number(slowed, "0.00"), Number(normal > 0 ? slowed / normal : 0, "0.00"));
    co_await Seconds(3.2f);
}

// The pause keeps commands apart, so that each is handled by itself unless a caller asks for a
// faster pace.
Steps Send(Data::ZarnCmd command, float pause = 0.3f) {
    TestPort::RawCmd(command);
    co_await Seconds(pause);
}

// Casts that are each wrong in another way, such as a place 12 cells off, a slot 7 or a direction
// of zero length. Nothing is judged here; the refusals are logged together in SendInvalidCommands.
Steps SendInvalidCasts() {
    constexpr int kRapidCasts = 4;
    constexpr Vec2 kOutOfRange{12, 0};
    co_await Send({.type = kCast, .slot = kO4, .gx = -500'000, .gy = 99'999'999});
    co_await Send(GroundCast(kO4, HeroPos() + kOutOfRange));
    co_await Send({.type = kCast, .slot = 7});
    co_await Send({.type = kCast, .slot = kO2, .dx = 0, .dy = 0});
    co_await Send({.type = kCast, .slot = kO1});
    co_await Send({.type = kCast, .slot = kO1});
    // Aimed at the hero's own place, so distance is no reason for a refusal. What is tried is the
    // pace, four casts 0.12 s apart.
    for (int cast = 0; cast < kRapidCasts; ++cast) {
        co_await Send(GroundCast(kO4, HeroPos()), /*pause=*/0.12f);
    }
    co_await Send({.type = kCast, .slot = kO3, .b = 9999});
}

Steps SendInvalidCommands(Autopilot& run) {
    run.L("LENH SAI: bat dau");
    co_await SendInvalidCasts();

    const Vec2 before = HeroPos();
    // With the direction brought to unit length, one second covers about the hero's speed in
    // cells: near 3 at a speed of 3. A far greater way would mean that the length of the vector
    // counts.
    co_await Send({.type = kSteer, .dx = 1'000'000, .dy = 1'000'000}, /*pause=*/1);
    // Steers without a direction, to end the walk before the next steps.
    TestPort::RawCmd({.type = kSteer});
    run.L("VECTO CUC LON: di {} o trong 1.0s (toc do nhan vat {} o/s) -> chuan hoa",
          Number(Distance(before, HeroPos()), "0.00"), Number(NeedHero(run).unit.moveSpeed));
    co_await Seconds(0.4f);

    const auto describe = [](const auto& entry) {
        return fmt::format("{}={}", entry.first, entry.second);
    };
    // The counts are those of the whole battle so far and not just of the commands above.
    run.L("REJECTS (mo phong client): {}",
          JoinEach(NeedSim(run).stats.zarnRejects, ", ", describe));
}

Steps CastWithoutPower(Autopilot& run) {
    // The cooldown must be over first, or a refusal could come from it and not from the missing
    // power.
    co_await CooledDown(run, kO3, /*extra=*/0.2f);
    TestPort::DevStatus(kDevDrain, /*frames=*/0);
    co_await Seconds(0.15f);
    run.L("NOI LUC sau khi rut: {} | nut O3 {} O4 {}", Number(NeedHero(run).zarnResource, "0.0"),
          StateOf(kO3), StateOf(kO4));
    co_await run.Shot("18_NO_RESOURCE_HUD");
    const int refused = co_await TryThirdSkill(/*finger=*/111, /*pause=*/0.5f);
    run.L("THIEU NOI LUC: HUD chan {} | server: xem [ZARN_ACK] NO_RESOURCE", refused);
    co_await Seconds(0.6f);
}

}  // namespace

Steps BattleCtl2(Autopilot& run) {
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/8);
    // A battle that did not start has no hero to steer, so the run ends here.
    if (run.failed) {
        co_return;
    }
    co_await Seconds(1);
    // The walks and the push into the wall need the hero under manual control.
    co_await TapToManual(run, "TU DIEU KHIEN");

    // A negative index means that no wall lies within 40 cells. The steps that are grouped with
    // the wall are then left out, while the cast without power is still tried.
    if (const int wall = NearestBuilding({.walls = true, .maxDist = 40}); wall >= 0) {
        co_await PushIntoWall(run, wall);
        co_await CastWhileStunned(run);
        co_await WalkRootedAndSlowed(run);
        co_await SendInvalidCommands(run);
        co_await BreakThroughWall(run, wall);
    } else {
        run.L("KHONG TIM THAY TUONG");
    }
    co_await CastWithoutPower(run);
    co_await EndBattle(run, "TRAN 2");
}

}  // namespace Orvessa::Keepwright
