// The cells here fit the test town, whose rampart runs from 20 to 33 on both axes.
#include <algorithm>
#include <string>

#include <fmt/ranges.h>

#include "autopilot/scenarios/army/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/battle_pieces.hpp"
#include "battle/presentation/shots.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/numbers.hpp"
#include "data/troop_tables.hpp"
#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The first figure of that kind on the field.
Handle<BattleUnit> SiegeUnit(Data::UnitID kind) {
    // Handles in the field's list can be empty, so each is tested before its kind is read. With
    // two engines of one kind, the earlier entry wins.
    for (const Handle<BattleUnit>& figure : UI_Battle::instanse->field.unitsOnGrid) {
        if (figure && figure->data.id == kind) {
            return figure;
        }
    }
    return {};
}

/// Valid until the next wait, like what it aims at. The index counts in the simulation's `_units`.
const Battle::Unit* SimUnit(int index) {
    // Null stands for both cases: no simulation to ask, or an index outside `_units`.
    const auto battle = Probe::Sim();
    return battle && InRange(index, battle->_units) ? &battle->_units[index] : nullptr;
}

const Battle::Building* TargetOf(int index) {
    const Battle::Unit* unit = SimUnit(index);
    // The unit is tested first, because && then stops before its target is read. A target index
    // outside `_buildings` also ends as null. A unit that was found proves that there is a
    // simulation, so Sim() is dereferenced without a test of its own.
    const bool hasTarget = unit != nullptr && InRange(unit->target, Probe::Sim()->_buildings);
    return hasTarget ? &Probe::Sim()->_buildings[unit->target] : nullptr;
}

/// "wall(cong)@22,20 HP 120/300", or "-".
std::string SimTarget(int index) {
    const Battle::Building* target = TargetOf(index);
    if (target == nullptr) {
        return "-";
    }
    // Position and full health come from the building's record, the health left from the
    // simulation. It is rounded for the log: 119.6 of 300 reads "HP 120/300".
    const Data::Building& record = target->building;
    return fmt::format("{}{}@{},{} HP {}/{}", Data::ToString(record.id),
                       record.zarnTag == Data::BuildingTag::kGate ? "(cong)" : "", record.x,
                       record.y, RoundToInt(target->health), record.health);
}

/// The buildings of the kind that still stand.
int CountAlive(Data::BuildingID kind) {
    // An entry whose building handle is empty counts as fallen, so the list may keep its length
    // while the count drops.
    const auto stands = [kind](const BuildingOnGrid& entry) {
        return entry.building && entry.building->data().id == kind;
    };
    return static_cast<int>(
        std::ranges::count_if(UI_Battle::instanse->field.buildingsOnGrid, stands));
}

/// The living units within the test town's rampart.
int InsideRing() {
    // The bounds lie half a cell outside 20 and 33, so units on the rampart's own cells count as
    // well: 19.6 is within, 19.5 is not.
    const auto isWithin = [](double cell) { return cell > 19.5 && cell < 33.5; };
    const auto isInside = [&](const Battle::Unit& unit) {
        const Battle::BattleVector2 place = unit.positionOnGrid();
        return unit.health > 0 && isWithin(place.x) && isWithin(place.y);
    };
    const auto battle = Probe::Sim();
    return battle ? static_cast<int>(std::ranges::count_if(battle->_units, isInside)) : 0;
}

constexpr Data::UnitID kCatapult = Data::UnitID::siegecatapult;
constexpr Data::UnitID kBallista = Data::UnitID::siegeballista;

/// How one engine's first shot is followed: the words of the log, and the names of the pictures.
struct Volley {
    Data::UnitID kind = kCatapult;
    const char* name = "";
    const char* title = "";  ///< the name in capitals
    // The label of the wait for the impact.
    const char* landing = "";
    float flight = 0;  ///< seconds until the missile is well on its way
    const char* aimShot = "";
    const char* fireShot = "";
    const char* flightShot = "";
    const char* impactShot = "";
};

constexpr Volley kStone{.kind = kCatapult,
                        .name = "xe ban da",
                        .title = "XE BAN DA",
                        .landing = "da cham dich",
                        .flight = 0.45f,
                        .aimShot = "10_CATAPULT_AIM_WALL",
                        .fireShot = "11_CATAPULT_FIRE",
                        .flightShot = "12_STONE_IN_FLIGHT",
                        .impactShot = "13_WALL_IMPACT"};
constexpr Volley kBolt{.kind = kBallista,
                       .name = "xe no",
                       .title = "XE NO",
                       .landing = "ten cham dich",
                       .flight = 0.3f,
                       .aimShot = "16_BALLISTA_AIM_DEFENSE",
                       .fireShot = "17_BALLISTA_FIRE",
                       .flightShot = "18_BOLT_IN_FLIGHT",
                       .impactShot = "19_DEFENSE_IMPACT"};

// Goes by the building's kind alone, so a gate that is recorded as a wall is counted too.
int Walls() {
    return CountAlive(Data::BuildingID::wall);
}

// Archer towers and cannons are all that counts here; the loss of any other building does not end
// the wait in DestroyDefence.
int Defences() {
    return CountAlive(Data::BuildingID::archertower) + CountAlive(Data::BuildingID::cannon);
}

// The kind has to be selected first, since PlaceUnit is told nothing but the cell.
void Place(Data::UnitID kind, Int2 cell) {
    UI_Battle::instanse->UnitSelected(kind);
    UI_Battle::instanse->PlaceUnit(cell.x, cell.y);
}

/// The engine that has just been placed. Without it the phase ends.
StepsOf<Handle<BattleUnit>> Arrival(Autopilot& run, Volley volley) {
    co_await Seconds(0.6f);
    // A slow machine may not have run the frame that brings it.
    co_await AwaitAnswer([=] { return bool(SiegeUnit(volley.kind)); }, 1);
    // Looked up afresh, because the wait above may also have ended at its limit. The callers use
    // the result untested and count on Abort to end the phase.
    const Handle<BattleUnit> engine = SiegeUnit(volley.kind);
    if (!engine) {
        run.Abort("{} KHONG XUAT HIEN", volley.title);
    }
    co_return engine;
}

Steps FollowAim(Autopilot& run, Volley volley, int unit) {
    // Only the index is captured. The target is looked up at every check, as a pointer from
    // TargetOf does not outlast a wait.
    co_await run.Wait([unit] { return TargetOf(unit) != nullptr; }, 40,
                      fmt::format("{} chon muc tieu (dang tien vao tam)", volley.name),
                      /*fatal=*/true);
    // The preferred groups are joined in their own order, as in "first>second". ZarnSiege is
    // dereferenced untested, so the volley's kind must be one that has a siege record.
    run.L("{} NGAM: {} | uu tien {}", volley.title, SimTarget(unit),
          fmt::join(Data::ZarnSiege(volley.kind)->preferredTargetGroup, ">"));
    const Handle<Node> engine = Stage::UnitNodeAt(unit);
    if (const Battle::Building* target = TargetOf(unit); engine && target != nullptr) {
        // The camera looks at the midpoint of engine and target, so that both are in the picture:
        // x at 2 and 6 gives 4. The target's place is converted from the simulation first, since
        // the two can only be added in world space. If either is gone, the view stays as it is and
        // the picture is still taken.
        const Vec3 between =
            (engine->Position() + Stage::SimToWorld(target->worldCenterPosition)) / 2.0f;
        co_await Cam(run, between + kUp * 0.8f, /*zoom=*/3.2f, /*settle=*/0.1f);
    }
    co_await run.Shot(volley.aimShot);
}

Steps FollowFirstShot(Autopilot& run, Volley volley, int unit) {
    // Counted before the aim is followed, because the engine may fire while that picture is being
    // taken. A later count would include this shot and the wait would be for the second one. With
    // 4 shots before, the wait ends at 5.
    const int shots = ZARN_Siege::Shots(volley.kind);
    co_await FollowAim(run, volley, unit);
    co_await run.Wait([=] { return ZARN_Siege::Shots(volley.kind) > shots; }, 30,
                      fmt::format("{} ban phat dau", volley.name), /*fatal=*/true);
    co_await run.Shot(volley.fireShot);
    co_await Seconds(volley.flight);
    co_await run.Shot(volley.flightShot);

    // This count is taken with the missile still in the air, so `flight` has to stay shorter than
    // the real flight; otherwise the wait is for the next impact.
    const int impacts = ZARN_Siege::Impacts(volley.kind);
    co_await run.Wait([=] { return ZARN_Siege::Impacts(volley.kind) > impacts; }, 10,
                      volley.landing, /*fatal=*/true);
    co_await run.Shot(volley.impactShot);
}

Steps BreachWall(Autopilot& run) {
    // The number before any engine is placed, against which the breach is measured.
    const int walls0 = Walls();
    Place(kCatapult, {28, 11});
    co_await run.Require(BattleStarted, 15, "server xac nhan tran");
    const Handle<BattleUnit> catapult = co_await Arrival(run, kStone);
    // The index is kept for the probes, which find the unit again after each wait.
    const int unit = catapult->index();
    run.L("THA XE BAN DA #{} tai o (28,11)", catapult->databaseID());
    co_await Cam(run, catapult->GetNode()->Position() + kUp * 1.5f, /*zoom=*/3.6f, /*settle=*/0.4f);
    co_await run.Shot("09_CATAPULT_DEPLOY");

    co_await FollowFirstShot(run, kStone, unit);
    run.L("SAU PHAT 1: muc tieu {}", SimTarget(unit));
    // Not awaited, so the pictures are taken while the next wait watches the walls. 32 at
    // intervals of 0.1 s cover about 3 s of it.
    run.Run(Burst(run, "cat", /*count=*/32, /*every=*/0.1f));
    // One fallen piece is enough: from 40 walls, the wait ends at 39.
    co_await run.Wait([walls0] { return Walls() < walls0; }, 60, "tuong bi pha (server/sim)",
                      /*fatal=*/true);
    co_await Seconds(0.6f);
    run.L("TUONG BI PHA: con {}/{} | xe ban da ban {} phat | muc tieu moi {}", Walls(), walls0,
          ZARN_Siege::Shots(kCatapult), SimTarget(unit));
    co_await run.Shot("14_WALL_BREACH");
}

Steps StormBreach(Autopilot& run) {
    constexpr int kEnoughInside = 3;
    constexpr float kLimit = 25;
    constexpr float kPoll = 0.5f;
    co_await DeployRows(Data::UnitID::barbarian, /*count=*/10, {27, 11},
                        {.length = 3, .step = 1, .pause = 0.08f});
    float waited = 0;
    // Ends with three units inside or after 25 s, which is at most 50 rounds of 0.5 s. Running out
    // of time is no failure; the log then simply shows the lower number.
    while (waited < kLimit && InsideRing() < kEnoughInside) {
        waited += kPoll;
        co_await Seconds(kPoll);
    }
    run.L("QUA LO THUNG: {} quan trong vong tuong sau {}s (tuong con {})", InsideRing(),
          Format::Number(waited), Walls());
    co_await Cam(run, Cell(26, 20), /*zoom=*/4.2f, /*settle=*/0.3f);
    co_await run.Shot("14b_TROOPS_THROUGH_BREACH");
}

Steps DestroyDefence(Autopilot& run) {
    // Counted after the storm, so that defences which have fallen by then are not credited to the
    // ballista.
    const int defBefore = Defences();
    Place(kBallista, {20, 13});
    const Handle<BattleUnit> ballista = co_await Arrival(run, kBolt);
    const int unit = ballista->index();
    co_await Cam(run, ballista->GetNode()->Position() + kUp * 1.2f, /*zoom=*/3.6f, /*settle=*/0.4f);
    co_await run.Shot("15_BALLISTA_DEPLOY");

    co_await FollowFirstShot(run, kBolt, unit);
    run.L("SAU PHAT NO 1: {}", SimTarget(unit));
    run.Run(Burst(run, "bal", /*count=*/30, /*every=*/0.1f));
    // A unit that cannot be found gives -1, so the test for 0 or less covers a missing ballista as
    // well as a dead one.
    const auto health = [unit] {
        const Battle::Unit* engine = SimUnit(unit);
        return engine != nullptr ? engine->health : -1;
    };
    // The loss of the ballista also ends the wait without failing it, which spares the rest of the
    // 90. The log below tells the two outcomes apart by the defences left and the engine's health.
    co_await run.Wait([=] { return Defences() < defBefore || health() <= 0; }, 90,
                      "phong thu bi pha", /*fatal=*/true);
    co_await Seconds(0.5f);
    run.L("PHONG THU CON {}/{} | xe no ban {} phat | xe no HP {}", Defences(), defBefore,
          ZARN_Siege::Shots(kBallista), RoundToInt(health()));
    co_await run.Shot("20_DEFENSE_DESTROYED");
}

Steps Withdraw(Autopilot& run) {
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    // Each button is pressed only when it is on offer, so this also runs through if the battle is
    // already over. The second's pause lets a close button that appears on surrender be seen by
    // the next test.
    if (IsOnOffer(screen->_surrenderButton)) {
        screen->_surrenderButton->clicked.Raise();
        co_await Seconds(1);
    }
    if (IsOnOffer(screen->_closeButton)) {
        screen->_closeButton->clicked.Raise();
    }
    co_await Seconds(4);
    run.L("KET THUC TRAN: xe ban da {} phat / {} no | xe no {} / {}", ZARN_Siege::Shots(kCatapult),
          ZARN_Siege::Impacts(kCatapult), ZARN_Siege::Shots(kBallista),
          ZARN_Siege::Impacts(kBallista));
}

}  // namespace

Steps SiegeBattle(Autopilot& run) {
    // 200 tries with pauses of 0.4 s allow for about 80 s of searching.
    co_await FindDefender(run, {.tries = 200, .pause = 0.4f});
    co_await Seconds(2);
    run.L("THANH NGUOI THU: tuong {} | phong thu {}", Walls(), Defences());
    co_await Cam(run, Cell(26, 17), /*zoom=*/5, /*settle=*/1);
    co_await run.Shot("08_SIEGE_TARGET_BASE");

    // The order matters: the first engine is placed where the battle is still to be confirmed, the
    // troops need the breach that it makes, and the ballista joins a battle that is already
    // running.
    co_await BreachWall(run);
    co_await StormBreach(run);
    co_await DestroyDefence(run);
    co_await Cam(run, Cell(26, 24), /*zoom=*/8.5f, /*settle=*/0.6f);
    co_await run.Shot("21_SIEGE_BATTLE_OVERVIEW");
    co_await Withdraw(run);
}

}  // namespace Orvessa::Keepwright
