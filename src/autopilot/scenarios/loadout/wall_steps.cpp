/*
 * Tests a wall against the hero under manual control, in two steps. One holds the stick toward the
 * wall while it records the blocked steps and the smallest distance. The other casts at the wall
 * to bring it down and walks the hero through the gap, or through the nearest other fallen wall if
 * this one still stands. Positions and buildings are read afresh from the running simulation,
 * since they change while a step waits.
 */
#include "autopilot/scenarios/loadout/wall_steps.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/controls/battle_coordinates.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;
using namespace Probe;

/// How far the stick is pushed, of its radius.
constexpr float kPush = 0.95f;

/// Valid until the next wait.
const Battle::Building& WallAt(Autopilot& run, int index) {
    // Asks for the simulation on each call and checks the index, as the battle may have moved on
    // since the wall was chosen.
    const Battle& battle = NeedSim(run);
    if (!InRange(index, battle._buildings)) {
        run.Abort("SAI: khong con tuong #{}", index);
    }
    return battle._buildings[index];
}

bool HeroStandsOn(Autopilot& run, int wall) {
    const Data::Building& record = WallAt(run, wall).building;
    const Battle::BattleVector2Int cell = NeedHero(run).Cell();
    // The far edges are exclusive: a wall at x 5 with 2 columns covers 5 and 6, not 7.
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
            // Aimed anew for each cast, because the hero may have moved. At a scale of 0.5 the
            // drag is 60 long.
            const Vec2 drag = Toward(wall) * kDragPixels * ZARN_CombatHud::Scale();
            co_await DragAt(202, button, button + drag, /*seconds=*/0.25f, /*hold=*/0.1f);
        }
        // Yields even when the skill is not ready; without it the loop would spin and the battle
        // could not advance.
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
    // Fixed before the walk: aimed anew, the stick would turn back once the hero is past the wall.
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
    // Shrinks to the best distance so far: gaps at 9 and then 5 cells lower it from 12 to 9 to 5.
    // On a tie the earlier index stays.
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
    for (float spent = 0; spent < kPatience && !passed; spent += Time::Delta()) {
        const bool isInside = HeroStandsOn(run, gap);
        const Vec2 way = Combat::BattleToScreen(middle) - HeroScreen();
        if (isInside && !onward) {
            // Within one pixel of the middle the way gives no steady direction, so a fixed one
            // replaces it.
            onward = Length(way) > 1 ? way : Vec2(0, 1);
            run.L("dang dung TREN o tuong vo {}", HeroStr());
        }
        // True once the hero has been inside and is out again, so a hero still on the way in does
        // not count.
        passed = onward && !isInside;
        stick.Tilt(Normalized(onward.value_or(way)) * kPush);
        co_await NextFrame();
    }
    // The stick stays down a little longer to carry the hero clear of the cell.
    co_await Seconds(0.6f);
    co_await stick.Release();
    run.L("QUA CHO VO: da vao o tuong vo = {}, da di qua = {} | {}",
          Format::Bool(onward.has_value()), Format::Bool(passed), HeroStr());
}

}  // namespace

Steps PushIntoWall(Autopilot& run, int wall) {
    constexpr float kPushSeconds = 9;
    const Data::Building record = WallAt(run, wall).building;
    run.L("TUONG gan nhat #{} o ({},{}) mau {} | {}", wall, record.x, record.y,
          Number(WallAt(run, wall).health), HeroStr());
    // The counter may already stand above zero, so the log below gives the difference.
    const int blocked = NeedSim(run).stats.zarnBlockedSteps;
    StartFilm(run, "gif_10_WALL_BLOCK", 40, 0.08f);

    const Stick stick(201);
    co_await stick.Press();
    // Stays at 99 if the wall is down before the first pass.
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

Steps BreakThroughWall(Autopilot& run, int wall) {
    co_await CastAtWall(run, wall);
    // The wall's own gap comes first; another is sought when the wall has outlasted the casts.
    // Index 0 is a valid gap, so the test is for >= 0.
    if (!WallAt(run, wall).IsStanding()) {
        co_await WalkThroughOwnGap(run, wall);
    } else if (const int gap = NearestGap(NeedSim(run)); gap >= 0) {
        co_await WalkThroughGap(run, gap);
    } else {
        run.L("QUA CHO VO: khong co o tuong vo trong 12 o");
    }
}

}  // namespace Orvessa::Keepwright
