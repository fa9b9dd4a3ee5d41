/*
 * Turns the attack of a catapult or ballista into a timed shot. OnAttack plays the firing
 * pictures, takes the flight time from the simulation or else from distance and speed, and passes
 * start, end, wait and arc to ZARN_SiegeShot::Launch, which sees to the drawing. SimFrame and
 * SimFlight read the battle on show; the shot in turn uses SimFrame as its clock. Shots are
 * tallied here, impacts when a shot lands.
 */
#include "battle/presentation/siege.hpp"

#include "battle/presentation/siege_shot.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/troop_tables.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kMuzzleHeight = 0.45f;
constexpr float kShortestTravel = 0.12f;
constexpr float kLobPerDistance = 0.45f;
constexpr float kLowestLob = 1.2f;
constexpr float kBoltArc = 0.15f;
constexpr float kBoltScale = 1.6f;

/// Gives the seconds until the shot leaves the engine.
float PlayFiring(Handle<Node> engine, Vec3 target) {
    const Handle<ZARN_UnitSkin> skin = engine->Get<ZARN_UnitSkin>();
    if (!skin) {
        return 0;
    }
    skin->AttackFrom(target, ZARN_Siege::FIRE_FROM_FRAME);
    // One attack picture's time: at 10 a second, the shot waits 0.1 s. Without attack pictures it
    // leaves at once.
    return skin->ds->Has(SpriteAction::kAttack) ? 1 / skin->ds->fps : 0;
}

float FlightSeconds(const BattleUnit& engine, Vec3 target) {
    if (const float simulated = ZARN_Siege::SimFlight(engine); simulated > 0) {
        return simulated;
    }
    // Reached when the simulation gives no time, or a time of 0. The floor of 0.01 prevents a
    // division by zero.
    const float speed = std::max(ZARN_FX::CellSize() * engine.data.rangedSpeed, 0.01f);
    return Distance(engine.GetNode()->Position(), target) / speed;
}

}  // namespace

bool ZARN_Siege::Is(Data::UnitID kind) {
    return Data::ZarnSiege(kind) != nullptr;
}

bool ZARN_Siege::OnAttack(Handle<BattleUnit> engine, Vec3 target) {
    const Data::ZarnSiegeDef* definition = engine ? Data::ZarnSiege(engine->data.id) : nullptr;
    if (!definition) {
        return false;
    }
    const float wait = PlayFiring(engine, target);
    const float flight = FlightSeconds(*engine, target);
    const Vec3 from = engine->GetNode()->Position() + kUp * kMuzzleHeight;
    const bool lobs = definition->id == Data::UnitID::siegecatapult;
    // The wait is part of the flight: 0.9 s with a wait of 0.1 leaves 0.8 in the air. A lob over a
    // distance of 4 rises 1.8; over 2 it would rise 0.9, and is lifted to 1.2.
    ZARN_SiegeShot::Launch(
        {.fx = std::string(definition->projectileFx),
         .owner = definition->id,
         .from = from,
         .to = target,
         .wait = wait,
         .travel = std::max(flight - wait, kShortestTravel),
         .height = lobs ? std::max(kLobPerDistance * Distance(from, target), kLowestLob) : kBoltArc,
         .scaleMul = lobs ? 1 : kBoltScale});
    ++shots;
    ++shotsOf[definition->id];
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_SIEGE] BAN {} #{} -> dich {} bay {}s (nha sau {}s) | sim f={} t={}",
                  Data::ToString(definition->id), engine->_id, Format::Vector(target, "0.00"),
                  Format::Number(flight, "0.00"), Format::Number(wait, "0.00"), SimFrame(),
                  Format::Number(Time::Now(), "0.00"));
    }
    return true;
}

int ZARN_Siege::SimFrame() {
    return Stage::RunningBattle() ? Stage::RunningBattle()->frameCount : -1;
}

float ZARN_Siege::SimFlight(const BattleUnit& engine) {
    const std::shared_ptr<Battle>& battle = Stage::RunningBattle();
    if (!battle || !InRange(engine.i, battle->_units)) {
        return -1;
    }
    const Battle::Unit& unit = battle->_units[engine.i];
    if (!InRange(unit.target, battle->_buildings) || unit.unit.rangedSpeed <= 0) {
        return -1;
    }
    const Battle::BattleVector2 centre = battle->_buildings[unit.target].worldCenterPosition;
    const float distance = Length(Vec2(centre.x - unit.position.x, centre.y - unit.position.y));
    const float seconds = distance / (unit.unit.rangedSpeed * Data::gridCellSize);
    // Rounded up to whole frames: with frames of 0.05 s, 0.42 s is 8.4 frames, becomes 9, and
    // gives 0.45 s.
    return Data::battleFrameRate * std::ceil(seconds / Data::battleFrameRate);
}

}  // namespace Orvessa::Keepwright
