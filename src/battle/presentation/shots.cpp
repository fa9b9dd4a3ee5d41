/*
 * Draws the siege shots of a raid, and dresses the projectiles of healers and sorcerers. OnAttack
 * starts the engine's firing pictures, works out the time until the hit, and hands wait, travel
 * and arc to Launch as a SiegeFlight. The component that Launch creates reads the simulation's
 * frame count in Update, stays hidden through the wait, follows its arc and ends in Land. Shots
 * and impacts are tallied in static counters of ZARN_Siege. SkinProjectile stands apart from this
 * path: it alters a projectile that its caller already has.
 */
#include "battle/presentation/shots.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "data/constants.hpp"
#include "data/troop_tables.hpp"
#include "effects/flat/frame_fx.hpp"
#include "effects/flat/fx.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "services/audio/sfx.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "sprites/temp_art.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives the seconds until the shot leaves the engine.
float PlayFiring(Handle<Node> engine, Vec3 target) {
    const Handle<ZARN_UnitSkin> skin = engine->Get<ZARN_UnitSkin>();
    if (!skin) {
        return 0;
    }
    skin->AttackFrom(target, ZARN_Siege::FIRE_FROM_FRAME);
    // The time of one attack picture: at 10 pictures a second the shot leaves after 0.1 s. Without
    // attack pictures there is nothing to wait for.
    return skin->ds->Has(SpriteAction::kAttack) ? 1 / skin->ds->fps : 0;
}

float FlightSeconds(const BattleUnit& engine, Vec3 target) {
    // A result of -1 means that the simulation has no time to give. A result of 0, from an engine
    // at its target's centre, also falls through to the estimate below.
    if (const float simulated = ZARN_Siege::SimFlight(engine); simulated > 0) {
        return simulated;
    }
    // The floor keeps a unit with a ranged speed of 0 from dividing by zero.
    const float speed = std::max(ZARN_FX::CellSize() * engine.data.rangedSpeed, 0.01f);
    return Distance(engine.GetNode()->Position(), target) / speed;
}

// ---- On its way

constexpr float kLongFlight = 0.6f;  ///< seconds; a boulder that flies longer is heard on its way

void PlaySounds(const SiegeFlight& shot) {
    if (shot.owner == Data::UnitID::siegeballista) {
        ZARN_Sfx::At2D("sg_ballista", shot.from, ZarnPrio::ImportantImpact, 0.8f, shot.wait);
        return;
    }
    ZARN_Sfx::At2D("sg_catapult_launch", shot.from, ZarnPrio::ImportantImpact, 0.9f, shot.wait);
    if (shot.travel > kLongFlight) {
        // Placed halfway along the ground line between start and target; the height of the arc is
        // left out.
        ZARN_Sfx::At2D("sg_boulder_fly", (shot.from + shot.to) / 2.0f, ZarnPrio::Distant, 0.35f,
                       shot.wait + 0.1f);
    }
}

}  // namespace

bool ZARN_Siege::Is(Data::UnitID kind) {
    return Data::ZarnSiege(kind) != nullptr;
}

bool ZARN_Siege::OnAttack(Handle<BattleUnit> engine, Vec3 target) {
    constexpr float kMuzzleHeight = 0.45f;
    constexpr float kShortestTravel = 0.12f;
    constexpr float kLobPerDistance = 0.45f;
    constexpr float kLowestLob = 1.2f;
    constexpr float kBoltArc = 0.15f;
    constexpr float kBoltScale = 1.6f;
    const Data::ZarnSiegeDef* definition = engine ? Data::ZarnSiege(engine->data.id) : nullptr;
    if (!definition) {
        return false;
    }
    const float wait = PlayFiring(engine, target);
    const float flight = FlightSeconds(*engine, target);
    const Vec3 from = engine->GetNode()->Position() + kUp * kMuzzleHeight;
    const bool lobs = definition->id == Data::UnitID::siegecatapult;
    // The flight counts from the attack, so the wait is taken out of it: 0.9 s with a wait of 0.1
    // leaves 0.8 in the air. A near target still gets 0.12 s, so that the shot can be seen. A
    // boulder thrown over a distance of 4 rises 1.8; over 2 it would rise 0.9, and is lifted to
    // 1.2.
    ZARN_SiegeShot::Launch(
        {.fx = std::string(definition->projectileFx),
         .owner = definition->id,
         .from = from,
         .to = target,
         .wait = wait,
         .travel = std::max(flight - wait, kShortestTravel),
         .height = lobs ? std::max(kLobPerDistance * Distance(from, target), kLowestLob) : kBoltArc,
         .scaleMul = lobs ? 1 : kBoltScale});
    // Counted even if Launch found no frames to draw, whereas an impact is counted in Land. The
    // two tallies can therefore differ, also while shots are in the air.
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
    // The unit's index and its target's index are both checked before use, since a unit may have
    // no valid target at this moment.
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
    // Rounded up to a whole frame of the simulation. With frames of 0.05 s, a flight of 0.42 s is
    // 8.4 frames, becomes 9, and gives 0.45 s.
    return Data::battleFrameRate * std::ceil(seconds / Data::battleFrameRate);
}

// ---- On its way

Vec3 SiegeFlight::At(float share) const {
    // A parabola on top of the straight line: nothing is added at shares 0 and 1, and the full
    // height at 0.5. With a height of 1.2, a share of 0.25 adds 4 * 1.2 * 0.25 * 0.75 = 0.9.
    return Lerp(from, to, share) + kUp * (4 * height * share * (1 - share));
}

void ZARN_SiegeShot::Launch(const SiegeFlight& flight) {
    if (const Ref<FrameSet> frames = ZARN_TempArt::Load(flight.fx, "fly")) {
        last = Stage::EndWithFight(Node::Create("~ZARN_SiegeShot_" + flight.fx))
                   ->Add<ZARN_SiegeShot>(flight, frames);
        PlaySounds(flight);
    }
}

// Members are initialized in the order of their declaration, so startFrame must stay declared
// before lastFrame, which copies it.
ZARN_SiegeShot::ZARN_SiegeShot(const SiegeFlight& flight, Ref<FrameSet> frames)
    : SiegeFlight(flight),
      fly(std::move(frames)),
      startFrame(ZARN_Siege::SimFrame()),
      lastFrame(startFrame),
      frameChangedAt(Time::Now()) {}

void ZARN_SiegeShot::OnCreated() {
    // The pixels per unit cancel the sprite's own scale, so that a pixel of the picture covers
    // WorldPerPx in the world, times scaleMul.
    const float size = ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit * scaleMul;
    GetNode()->SetPosition(from);
    GetNode()->SetLocalScale({size, size, 1});
    sr = GetNode()->Add<SpriteRenderer>();
    if (fly->additive) {
        sr->SetMaterial(ZARN_TempArt::Additive());
    }
    sr->SetEnabled(false);
}

float ZARN_SiegeShot::SimElapsed() {
    const int frame = ZARN_Siege::SimFrame();
    // Without a frame at launch or now there is no difference to take, so the shot's own game time
    // stands in.
    if (frame < 0 || startFrame < 0) {
        return t;
    }
    if (std::exchange(lastFrame, frame) != frame) {
        frameChangedAt = Time::Now();
    }
    // Fills the gap between two frames of the simulation, and stops at one whole frame if the next
    // is late. With frames of 0.05 s, a launch in frame 100 and frame 103 now 0.02 s old, the
    // result is 0.05 * (0.4 + 3) = 0.17 s.
    const float within = Clamp01((Time::Now() - frameChangedAt) / Data::battleFrameRate);
    return Data::battleFrameRate * (within + static_cast<float>(frame - startFrame));
}

void ZARN_SiegeShot::Update() {
    t += Time::Delta();
    const float seconds = SimElapsed() - wait;
    if (seconds < 0) {
        return;
    }
    // Runs once, in the first update after the wait: the picture appears, and the trail is
    // attached to a node that is still at its start.
    if (!std::exchange(started, true)) {
        sr->SetEnabled(true);
        live = ZARN_ProjFx::Attach(GetNode(), owner, sr);
    }
    const float share = Clamp01(seconds / std::max(travel, 0.01f));
    // Drawn before landing, so that the shot reaches its target even when a long update skips the
    // end of the flight.
    Draw(seconds, share);
    if (share >= 1) {
        Land();
    }
}

void ZARN_SiegeShot::Draw(float seconds, float share) {
    constexpr float kFramesPerSecond = 16;
    constexpr float kLookAhead = 0.02f;  // of the flight, to tell its direction
    constexpr int kOrderBias = 120;
    const Vec3 point = At(share);
    const Vec3 heading = At(std::min(share + kLookAhead, 1.0f)) - point;
    GetNode()->SetPosition(point);
    // Near the end the look-ahead shrinks, and at share 1 the heading is zero. A negative
    // direction is taken as 0.
    const int direction = std::max(ZARN_TempArt::DirN(heading, fly->dirs), 0);
    const int frame = ToInt(seconds * kFramesPerSecond) % std::max(fly->fpd, 1);
    // The frames lie direction after direction, fpd of them for each. After 0.5 s picture 8 is
    // due; with 6 to a direction that is number 2, and direction 3 makes it index 20. An index out
    // of range leaves the last picture up.
    if (const int index = direction * fly->fpd + frame; InRange(index, fly->frames)) {
        sr->sprite = fly->frames[index];
    }
    // Takes the lower of the two heights, so that the rise of the arc does not sort the shot as if
    // it were beyond its target.
    sr->sortingOrder = ZARN_TempArt::Order(std::min(point.y, to.y), kOrderBias);
    if (live) {
        live->Tick(heading, sr->sortingOrder);
    }
}

void ZARN_SiegeShot::Land() {
    constexpr float kImpactGrowth = 1.4f;
    // The "impact" frames play only for a shot without a live effect; otherwise Detach is told
    // where the shot ended.
    if (live) {
        live->Detach(to);
    } else {
        ZARN_Fx::Play(fx, "impact", {.at = to, .scale = scaleMul * kImpactGrowth});
    }
    ++ZARN_Siege::impacts;
    ++ZARN_Siege::impactsOf[owner];
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_SIEGE] NO tai {} | sim f={} t={}", Format::Vector(to, "0.00"),
                  ZARN_Siege::SimFrame(), Format::Number(Time::Now(), "0.00"));
    }
    GetNode()->Destroy();
}

namespace OrbShots {
namespace {

constexpr Color kSorcery{1, 0.78f, 1, 1};
constexpr Color kHealing{0.55f, 1, 0.75f, 1};
constexpr float kOrbScale = 0.6f;

/// White at its heart, and yellow toward its fading rim.
Ref<Sprite> PaintOrb() {
    return std::make_shared<Sprite>(PaintColor(Int2(64), [](Vec2 point) {
        const float depth = Clamp01(1 - Length(point));
        // Blue climbs from 0.6 at depth 0.55 to 1 at depth 0.8. Alpha is 0 from radius 1 outward
        // and reaches 1 at a depth of about 0.75, which makes the heart solid.
        return Color{1, 1, 0.6f + 0.4f * Clamp01((depth - 0.55f) * 4), 1.8f * depth * depth};
    }));
}

template <class Kind>
void SwitchOff(Handle<Node> projectile) {
    for (const Handle<Kind>& renderer : projectile->GetAllInTree<Kind>()) {
        renderer->SetEnabled(false);
    }
}

}  // namespace

void SkinProjectile(Handle<Node> projectile, Data::UnitID shooter) {
    const bool isSorcerer = shooter == Data::UnitID::thuatsi;
    if (!isSorcerer && shooter != Data::UnitID::ysu) {
        return;
    }
    SwitchOff<MeshRenderer>(projectile);
    if (isSorcerer) {
        SwitchOff<TrailRenderer>(projectile);
        // If no orb could be attached, the sorcerer gets the painted one below, with the trails
        // still switched off.
        if (ZARN_ProjFx::AttachOrb(projectile, projectile->GetInTree<SpriteRenderer>())) {
            return;
        }
    }
    // Painted on first use, then shared by later projectiles; the tint is set on the renderer, so
    // one picture serves both kinds.
    static const Ref<Sprite> orb = PaintOrb();
    const Color tint = isSorcerer ? kSorcery : kHealing;
    for (const Handle<SpriteRenderer>& picture : projectile->GetAllInTree<SpriteRenderer>()) {
        picture->sprite = orb;
        picture->color = tint;
        picture->GetNode()->SetLocalScale(kOrbScale);
    }
    for (const Handle<TrailRenderer>& trail : projectile->GetAllInTree<TrailRenderer>()) {
        trail->look.color = Gradient::Linear(tint, tint.WithAlpha(0));
    }
}

}  // namespace OrbShots

}  // namespace Orvessa::Keepwright
