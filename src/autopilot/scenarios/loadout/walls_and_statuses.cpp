// The hero under manual control against a wall: stopped by it, breaking it, and passing the gap.
// Then what a stun, a root and a slow leave of its controls. The statuses are the developer's: a
// test account's battle obeys them when it is asked to.
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/controls/picking.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
using namespace Probe;
namespace {

using Data::ZarnCmdType::kCast;
using Data::ZarnCmdType::kSteer;
using Format::Number;

/// How far the stick is pushed, of its radius.
constexpr float kPush = 0.95f;

/// Valid until the next wait. Walls are indices in the simulation's buildings.
const Battle::Building& WallAt(Autopilot& run, int index) {
    // Fetched from the running battle on each call, and the index is checked again, because it may
    // have outlived the list it came from.
    const Battle& battle = NeedSim(run);
    if (!InRange(index, battle._buildings)) {
        run.Abort("SAI: khong con tuong #{}", index);
    }
    return battle._buildings[index];
}

bool HeroStandsOn(Autopilot& run, int wall) {
    const Data::Building& record = WallAt(run, wall).building;
    const Battle::BattleVector2Int cell = NeedHero(run).Cell();
    // The far edges are exclusive: a record at y 3 with 1 row covers y 3 alone, so a hero at y 4
    // stands beside it.
    return cell.x >= record.x && cell.x < record.x + record.columns && cell.y >= record.y &&
           cell.y < record.y + record.rows;
}

/// On the screen.
Vec2 Toward(int building) {
    return Normalized(BScreen(building) - HeroScreen());
}

Steps CastAtWall(Autopilot& run, int wall) {
    constexpr float kPatience = 15;
    constexpr float kDragPixels = 120;
    float spent = 0;
    while (WallAt(run, wall).IsStanding() && spent < kPatience) {
        spent += Time::Delta();
        if (IsReady(kO2)) {
            const Vec2 button = TestPort::ButtonScreen(kO2);
            // The hero and the wall are read anew for each cast. With a HUD scale of 1.5 the drag
            // is 180 long.
            const Vec2 drag = Toward(wall) * kDragPixels * ZARN_CombatHud::Scale();
            co_await DragAt(202, button, button + drag, /*seconds=*/0.25f, /*hold=*/0.1f);
        }
        // Runs whether or not a cast went out: while the skill is not ready, this is what lets the
        // battle go on.
        co_await NextFrame();
    }
    run.L("PHA TUONG: mau tuong {} sau {}s (nhan vat danh thuong + O2) | walls broken {}",
          Number(WallAt(run, wall).health), Number(spent, "0.0"),
          NeedSim(run).stats.zarnWallsBroken);
}

Steps WalkThroughOwnGap(Autopilot& run, int wall) {
    constexpr float kFarEnough = 1.2f;
    StartFilm(run, "gif_11_BREACH_MOVE", 34, 0.08f);
    const Vec2 before = HeroPos();
    // Taken once, with the wall still ahead. Read anew during the walk, it would point backward
    // after the hero crosses the wall's middle.
    const Vec2 tilt = Toward(wall) * kPush;
    const Stick stick(203);
    co_await stick.Press();
    co_await stick.Hold(tilt, /*seconds=*/2.2f);
    co_await stick.Release();
    const Data::Building& record = WallAt(run, wall).building;
    run.L("QUA CHO VO: {} -> {} | da di qua o tuong cu ({},{})? {}", PointStr(before),
          PointStr(HeroPos()), record.x, record.y,
          Format::Bool(Distance(before, HeroPos()) > kFarEnough));
}

float CellsFromHero(const Battle::Building& building) {
    return Distance(Combat::ToVec(building.worldCenterPosition), HeroPos());
}

/// The nearest fallen wall; -1 when none is near.
int NearestGap(const Battle& battle) {
    int best = -1;
    // Serves as the search radius and as the best distance so far: fallen walls at 10, 4 and 7
    // cells lower it to 10 and then 4, and the third is passed over.
    float limit = 12;
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        if (building.IsWall() && !building.IsStanding() && CellsFromHero(building) < limit) {
            best = index;
            limit = CellsFromHero(building);
        }
    }
    return best;
}

Steps WalkThroughGap(Autopilot& run, int gap) {
    constexpr float kPatience = 8;
    const Data::Building record = WallAt(run, gap).building;
    run.L("QUA CHO VO: o tuong da vo #{} ({},{}) cach {} o | {}", gap, record.x, record.y,
          Number(CellsFromHero(WallAt(run, gap)), "0.0"), HeroStr());
    StartFilm(run, "gif_11_BREACH_MOVE", 40, 0.08f);
    const Vec2 middle = Combat::ToVec(Battle::GridToWorldPosition({record.x, record.y}));
    const Stick stick(205);
    co_await stick.Press();

    std::optional<Vec2> onward;  // fixed when the hero steps in
    bool passed = false;
    // The walk has three stages: outside, the stick points at the cell; inside, the direction is
    // frozen; outside again, the hero has passed and the loop ends. Without the freeze the stick
    // would turn back at the middle and could keep the hero on the cell.
    for (float spent = 0; spent < kPatience && !passed; spent += Time::Delta()) {
        const bool isInside = HeroStandsOn(run, gap);
        const Vec2 way = Combat::BattleToScreen(middle) - HeroScreen();
        if (isInside && !onward) {
            onward = Length(way) > 1 ? way : Vec2(0, 1);
            run.L("dang dung TREN o tuong vo {}", HeroStr());
        }
        passed = onward && !isInside;
        stick.Tilt(Normalized(onward.value_or(way)) * kPush);
        co_await NextFrame();
    }
    co_await Seconds(0.6f);
    co_await stick.Release();
    run.L("QUA CHO VO: da vao o tuong vo = {}, da di qua = {} | {}",
          Format::Bool(onward.has_value()), Format::Bool(passed), HeroStr());
}

/// Holds the stick toward the wall, and logs how near the hero came.
Steps PushIntoWall(Autopilot& run, int wall) {
    constexpr float kPushSeconds = 9;
    const Data::Building record = WallAt(run, wall).building;
    run.L("TUONG gan nhat #{} o ({},{}) mau {} | {}", wall, record.x, record.y,
          Number(WallAt(run, wall).health), HeroStr());
    // Earlier blocked steps are taken off in the log: 12 before and 30 after gives 18.
    const int blocked = NeedSim(run).stats.zarnBlockedSteps;
    StartFilm(run, "gif_10_WALL_BLOCK", 40, 0.08f);

    const Stick stick(201);
    co_await stick.Press();
    float nearest = 99;
    for (float spent = 0; spent < kPushSeconds && WallAt(run, wall).IsStanding();
         spent += Time::Delta()) {
        stick.Tilt(Toward(wall) * kPush);
        nearest = std::min(nearest, NeedSim(run).ZarnPeekReach(wall));
        co_await NextFrame();
    }
    co_await stick.Release();

    const Battle::BattleVector2Int cell = NeedHero(run).Cell();
    run.L(
        "CHAN TUONG: buoc bi chan {} | khoang cach nho nhat toi mep tuong {} o | vi tri {} (o "
        "{},{}) | o nay la tuong? {} | mau tuong {}",
        NeedSim(run).stats.zarnBlockedSteps - blocked, Number(nearest, "0.00"), PointStr(HeroPos()),
        cell.x, cell.y, Format::Bool(HeroStandsOn(run, wall)), Number(WallAt(run, wall).health));
}

/// Aims the second skill at the wall until it falls, and walks through it or through another gap.
Steps BreakThroughWall(Autopilot& run, int wall) {
    co_await CastAtWall(run, wall);
    // A wall that still stands leaves no gap here, so another fallen one within 12 cells is tried.
    // Index 0 is valid, so the test is for >= 0.
    if (!WallAt(run, wall).IsStanding()) {
        co_await WalkThroughOwnGap(run, wall);
    } else if (const int gap = NearestGap(NeedSim(run)); gap >= 0) {
        co_await WalkThroughGap(run, gap);
    } else {
        run.L("QUA CHO VO: khong co o tuong vo trong 12 o");
    }
}

std::string_view StateOf(int slot) {
    return StateName(ZARN_CombatHud::TestState(slot));
}

/// Taps the third skill, then sends it past the HUD. Gives how often the HUD refused.
StepsOf<int> TryThirdSkill(int finger, float pause) {
    // The counter is read before and after, so refusals from earlier steps do not count: 3 before
    // and 4 after gives 1.
    const int refused = HudCounters().localRejects;
    co_await TapAt(finger, TestPort::ButtonScreen(kO3));
    // The same skill without the HUD in between, so the cast is judged beyond it as well.
    TestPort::RawCmd({.type = kCast, .slot = kO3});
    co_await Seconds(pause);
    co_return HudCounters().localRejects - refused;
}

Steps CastWhileStunned(Autopilot& run) {
    // The stun is set first and given 0.4 seconds, so that the picture and the tap below find the
    // HUD in that state.
    TestPort::DevStatus(kDevStun, /*frames=*/50);
    co_await Seconds(0.4f);
    co_await run.Shot("17_STUNNED_HUD");
    const int refused = co_await TryThirdSkill(/*finger=*/110, /*pause=*/0.6f);
    run.L("CHOANG: HUD chan {} lan | trang thai nut O3 {} | {}", refused, StateOf(kO3), HeroStr());
    co_await Seconds(2.4f);
}

/// Gives the cells covered.
StepsOf<float> Walk(Stick stick, Vec2 tilt, float seconds) {
    // The stick must already be pressed and stays pressed, so one press can serve several walks.
    // The distance is the straight line from start to end, and a detour does not add to it.
    const Vec2 before = HeroPos();
    co_await stick.Hold(tilt, seconds);
    co_return Distance(before, HeroPos());
}

// One press spans three walks: rooted, free and slowed. The free walk is the measure for the
// slowed one, so the two last equally long, and the slowed one heads back the way the free one
// came.
Steps WalkRootedAndSlowed(Autopilot& run) {
    constexpr Vec2 kLeft{-1, 0};
    const Stick stick(204);
    TestPort::DevStatus(kDevRoot, /*frames=*/40);
    co_await Seconds(0.2f);
    co_await stick.Press();
    const float rooted = co_await Walk(stick, kLeft, /*seconds=*/1.2f);
    run.L("TROI: di duoc {} o trong 1.2s", Number(rooted, "0.000"));
    co_await Seconds(1);

    // Must run free of the root and before the slow, or the ratio below means nothing.
    const float normal = co_await Walk(stick, -kLeft, /*seconds=*/1.5f);
    TestPort::DevStatus(kDevSlow, /*frames=*/60);
    co_await Seconds(0.15f);
    const float slowed = co_await Walk(stick, kLeft, /*seconds=*/1.5f);
    co_await stick.Release();
    // With 3.00 cells free and 1.50 slowed the ratio is 0.50; a free walk of 0 gives 0 instead of
    // a division by zero.
    run.L("CHAM: binh thuong {} o / 1.5s, bi cham {} o / 1.5s (ti le {})", Number(normal, "0.00"),
          Number(slowed, "0.00"), Number(normal > 0 ? slowed / normal : 0, "0.00"));
    co_await Seconds(3.2f);
}

Steps Send(Data::ZarnCmd command, float pause = 0.3f) {
    TestPort::RawCmd(command);
    co_await Seconds(pause);
}

// The casts go from a far-off target and one 12 cells away to a slot number of 7, a zero
// direction, repeats and a large b. The tally of rejects that the caller logs shows how they were
// judged.
Steps SendInvalidCasts() {
    constexpr int kRapidCasts = 4;
    constexpr Vec2 kOutOfRange{12, 0};
    co_await Send({.type = kCast, .slot = kO4, .gx = -500'000, .gy = 99'999'999});
    co_await Send(GroundCast(kO4, HeroPos() + kOutOfRange));
    co_await Send({.type = kCast, .slot = 7});
    co_await Send({.type = kCast, .slot = kO2, .dx = 0, .dy = 0});
    co_await Send({.type = kCast, .slot = kO1});
    co_await Send({.type = kCast, .slot = kO1});
    for (int cast = 0; cast < kRapidCasts; ++cast) {
        // The pause is shorter than the default: four casts go out in about 0.48 seconds instead
        // of 1.2.
        co_await Send(GroundCast(kO4, HeroPos()), /*pause=*/0.12f);
    }
    co_await Send({.type = kCast, .slot = kO3, .b = 9999});
}

Steps SendInvalidCommands(Autopilot& run) {
    run.L("LENH SAI: bat dau");
    co_await SendInvalidCasts();

    const Vec2 before = HeroPos();
    // Held for one second so that the cells covered compare directly with moveSpeed: a hero with
    // speed 3 should cover about 3 cells, however long the vector.
    co_await Send({.type = kSteer, .dx = 1'000'000, .dy = 1'000'000}, /*pause=*/1);
    // No wait stands between this command and the reading of the position, so the distance covers
    // just the second above.
    TestPort::RawCmd({.type = kSteer});
    run.L("VECTO CUC LON: di {} o trong 1.0s (toc do nhan vat {} o/s) -> chuan hoa",
          Number(Distance(before, HeroPos()), "0.00"), Number(NeedHero(run).unit.moveSpeed));
    co_await Seconds(0.4f);

    const auto describe = [](const auto& entry) {
        return fmt::format("{}={}", entry.first, entry.second);
    };
    run.L("REJECTS (mo phong client): {}",
          JoinEach(NeedSim(run).stats.zarnRejects, ", ", describe));
}

Steps CastWithoutPower(Autopilot& run) {
    // The third skill must be off its cooldown first; otherwise the refusal could come from that
    // and not from the missing power.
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

// The wall found here is shared by the first and the last of the wall steps: pushing needs it
// standing, so breaking it comes after. Without a wall the whole group is skipped, the stun, the
// walks and the invalid commands included, while the casts without power and the end of the battle
// still run.
Steps BattleCtl2(Autopilot& run) {
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/8);
    if (run.failed) {
        co_return;
    }
    co_await Seconds(1);
    co_await TapToManual(run, "TU DIEU KHIEN");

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
