/*
 * Writes log lines that set what is on screen against what the simulation holds. `Probe` and
 * `LogReplay` speak only in test mode, while the attack and hit logs draw on limited counters in
 * `ZARN_SliceBattle::totals`. Nothing here changes the battle; the only state touched is those
 * counters.
 */
#include "battle/presentation/check_logs.hpp"

#include <ranges>

#include "base/building/building.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/npc_3d.hpp"
#include "launch/device.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright::CheckLogs {
namespace {

using Format::Bool;
using Format::Number;

constexpr int kFramesBetweenChecks = 20;
constexpr int kMostListed = 30;

std::string CellsBetween(Vec3 from, Vec3 to) {
    // Height is dropped before measuring. Points 3 units apart at a cell size of 1.5 give 2.00;
    // the floor keeps a cell size of zero from dividing.
    return Number(Length(Vec2(to - from)) / std::max(ZARN_FX::CellSize(), 0.0001f), "0.00");
}

std::string SimDbg(const BattleUnit& figure, const Building& target) {
    const std::shared_ptr<Battle>& battle = Stage::RunningBattle();
    // The figure's `i` indexes the simulation's units, so it is checked before use. A figure with
    // no match still gets its line, ending in a question mark.
    if (!battle || !InRange(figure.i, battle->_units)) {
        return " | sim ?";
    }
    const Battle::Unit& unit = battle->_units[figure.i];
    const Vec3 simulated = Stage::SimToWorld(unit.position);
    // The first distance runs from the simulated unit to the target's centre, the second from the
    // drawn figure to its simulated place. A large second number means the picture has strayed
    // from the simulation.
    return fmt::format(" | sim->tuong {} o | hinh->sim {} o | sim o({},{})",
                       CellsBetween(simulated, CellCenter(target)),
                       CellsBetween(figure.GetNode()->Position(), simulated),
                       Number(unit.positionOnGrid().x, "0.0"),
                       Number(unit.positionOnGrid().y, "0.0"));
}

bool StandsIn3D(const Building& building) {
    // True when the building's current cell lies within the foot of at least one city site.
    return std::ranges::any_of(ZARN_W3DCity::Sites(), [&](const auto& site) {
        return site.foot.Contains({building.currentX(), building.currentY()});
    });
}

}  // namespace

void Probe(const Battle& battle) {
    // Passes at frames 0, 20, 40 and so on. The test goes by the battle's own frame count, so two
    // runs are sampled at the same moments.
    if (!ZARN_Device::TestMode() || battle.frameCount % kFramesBetweenChecks != 0) {
        return;
    }
    int alive = 0;
    double health = 0;
    double x = 0;
    double y = 0;
    // Only the living add to the sums, while `n` in the log counts every unit. Two runs that part
    // in a position, a death or a wound will usually show it in one of these numbers.
    for (const Battle::Unit& unit : battle._units) {
        if (unit.IsAlive()) {
            ++alive;
            health += unit.health;
            x += unit.position.x;
            y += unit.position.y;
        }
    }
    double townHealth = 0;
    for (const Battle::Building& building : battle._buildings) {
        townHealth += building.health;
    }
    Log::Info("[CHK] f={} n={} a={} uh={} ux={} uy={} bh={} hd={}", battle.frameCount,
              battle._units.size(), alive, Number(health, "0.00"), Number(x, "0.000"),
              Number(y, "0.000"), Number(townHealth, "0.00"),
              Number(battle.stats.zarnHeroDamage, "0.0"));
}

void LogReplay(const std::vector<BuildingOnGrid>& buildings) {
    if (!ZARN_Device::TestMode()) {
        return;
    }
    std::string list;
    // The list stops at 30 entries, but the count logged below is of all buildings.
    for (const BuildingOnGrid& entry : buildings | std::views::take(kMostListed)) {
        const Data::Building& record = entry.building->data();
        list += fmt::format("{}/{}:{}:{} ", Data::ToString(entry.building->id),
                            Data::ToString(record.id), record.level, record.databaseID);
    }
    Log::Info("[ZARN_REPLAY] {} cong trinh: {}", buildings.size(), list);
}

void LogAttackDistance(const BattleUnit& attacker, Vec3 target) {
    if (ZARN_SliceBattle::totals.atkLogN.Take()) {
        Log::Info("[ATKDIST] {} t={} dist_o={} range={} moving={}",
                  Data::ToString(attacker.data.id), Number(Time::Now(), "0.00"),
                  CellsBetween(attacker.GetNode()->Position(), target),
                  Number(attacker.data.attackRange, "0.00"),
                  ZARN_Npc3D::MovingOf(attacker.GetNode()) ? 1 : 0);
    }
}

void LogAttackTarget(const BattleUnit& attacker, const Building& target) {
    // `Take` uses up one of the limited lines, so it is asked last: attacks by `chuongmon` return
    // earlier and cost nothing.
    if (attacker.data.id == Data::UnitID::chuongmon || !ZARN_SliceBattle::totals.tgtLogN.Take()) {
        return;
    }
    const Handle<SpriteRenderer> picture = target.GetNode()->GetInTree<SpriteRenderer>();
    Log::Info("[ATKTGT] {} t={} -> {} o({},{}) {}x{} | hien2D={} | 3D={}{}",
              Data::ToString(attacker.data.id), Number(Time::Now(), "0.00"),
              Data::ToString(target.id), target.currentX(), target.currentY(), target.columns(),
              target.rows(), Bool(picture && picture->Enabled()), Bool(StandsIn3D(target)),
              SimDbg(attacker, target));
}

void LogHeroHit(int slot, float damage) {
    const std::shared_ptr<Battle> battle = Stage::LiveBattle();
    const Sim::Unit* hero = Stage::HeroUnit();
    // The hero's target must be a valid index before it is used below. The counter again comes
    // last, so that hits without a target do not spend it.
    if (!battle || !hero || !InRange(hero->target, battle->_buildings) ||
        !ZARN_SliceBattle::totals.heroHitLogs.Take()) {
        return;
    }
    const Battle::Building& target = battle->_buildings[hero->target];
    const Data::Building& record = target.building;
    const Vec2 apart = glm::abs(Vec2(hero->position.x - target.worldCenterPosition.x,
                                     hero->position.y - target.worldCenterPosition.y));
    // Distance to the edge of the building's rectangle, not to its centre. For a 3x3 building with
    // the hero 2.5 and 1 away along the axes, taking off 1.5 leaves 1 and -0.5; the negative is
    // clamped to 0 and the result is 1.00. A hero inside the rectangle gets 0.
    const float toEdge = Length(glm::max(apart - Vec2(record.columns, record.rows) / 2.0f, 0.0f));
    Log::Info("[HEROHIT] slot{} -> {} {}x{} mep {} o | moving={} path={} dmg {} frame={}", slot,
              Data::ToString(record.id), record.columns, record.rows, Number(toEdge, "0.00"),
              Bool(hero->moving), Bool(hero->path.has_value()), Number(damage, "0"),
              Time::FrameCount());
}

}  // namespace Orvessa::Keepwright::CheckLogs
