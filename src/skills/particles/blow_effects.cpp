/*
 * Turns the signals of swings, contacts and thrusts into particles. A swing's start puts an edge
 * light and a trail on the blade, and its contact plays an impact or a splash and shortens what is
 * left of them. The ParticleBridge owns the blade's effects and the load probe, and its LateUpdate
 * moves both on. InstallBlowEffects must run before the signals reach any of this.
 */
#include "skills/particles/blow_effects.hpp"

#include "core/log.hpp"
#include "effects/flat/fx.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "heroes/signals.hpp"
#include "services/audio/audio_mix.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
using namespace ZARN_EfkNC;
namespace {

// The offsets lie in the picture's plane, with z at 0, and reach up to 2.5 cells from the middle.
void PlayImpacts(int count, Vec3 middle) {
    constexpr float kSpread = 2.5f;  // cells
    for (int i = 0; i < count; ++i) {
        const Vec3 aside(RandomInDisc() * (kSpread * ZARN_FX::CellSize()), 0);
        Play("SL_IMPACT", middle + aside, Rolled(RandomInDisc(), 1.3f));
    }
}

constexpr float kEdgeCells = 0.8f;

void LogTrail(const ParticlePlayer& trail, float length, Vec3 at) {
    constexpr int kFramesBetween = 6;
    // Logs on every sixth frame, since Track runs each frame while a trail is shown.
    if (Time::FrameCount() % kFramesBetween == 0) {
        Log::Info("[ZARN_EFKNC] TRAIL inst={} len={:.3f} pos={}", trail.ParticleCount(), length,
                  Format::Vector(at));
    }
}

void EdgeStart(HeroRig& rig) {
    // With just the probe on, the blade gets no effects, as BladeEffects::EdgeStart returns at
    // once. The call is still needed, because Ensure makes the bridge whose LateUpdate runs the
    // probe.
    if (ImpactProbe::On() || On("edge") || On("trail")) {
        ParticleBridge::Ensure().blade.EdgeStart(rig.figure.As<ZARN_Char3D>());
    }
}

void MxImpact(const HeroRig& rig, Vec3 cpRoom, Vec3 dirRoom) {
    // The picture's streaks lie that far from its right side.
    constexpr float kLean = 28 + 180;
    if (!On("impact")) {
        return;
    }
    const Vec3 at = rig.RoomToWorld(cpRoom);
    // Converting two points and subtracting them applies the room's turn and scale to the
    // direction, while its offset cancels out.
    const Vec2 direction = rig.RoomToWorld(cpRoom + dirRoom) - at;
    // A direction of almost no length has no usable angle, so the picture stays unturned.
    // Otherwise an angle of 0 gives a roll of 208.
    const float roll = LengthSquared(direction) > 1e-6f ? DegreesOf(direction) + kLean : 0;
    Look look = Facing(1.3f);
    look.rotation = FaceRollZ(roll);
    Play("SL_IMPACT", at, look);
    ++counts.Impacts;
    Log::Info("[ZARN_EFKNC] IMPACT tai {} roll {:.0f}", Format::Vector(at), roll);
}

void WaterHit(const HeroRig& rig, Vec3 cpRoom) {
    Play("NM_WATER_HIT", rig.RoomToWorld(cpRoom), Facing(1.3f));
    ++counts.Waters;
}

// The splash replaces the impact and does not join it. The blade's effects are shortened in either
// case.
void OnBladeLanded(HeroRig& rig, Vec3 cpRoom, Vec3 dirRoom) {
    if (On("water")) {
        WaterHit(rig, cpRoom);
    } else {
        MxImpact(rig, cpRoom, dirRoom);
    }
    if (On("edge") || On("trail")) {
        ParticleBridge::Ensure().blade.EdgeAfterContact();
    }
}

void Sk24Peel(Vec3 middle, Vec2 facing) {
    if (On("sk24")) {
        // Without a usable facing, the peel is turned to the left.
        const bool hasSide = LengthSquared(facing) > 1e-6f;
        Play("SK24_PEEL", middle, Rolled(hasSide ? facing : Vec2(-1, 0), 1.1f));
        ++counts.Peels;
    }
}

void Sk24Hit(Vec3 target, bool isFirst) {
    if (On("sk24")) {
        Play("SK24_HIT", target + kUp * (0.25f * ZARN_FX::CellSize()),
             Facing(isFirst ? 1.4f : 1.1f));
        ++counts.Sk24Hits;
    }
}

/// The thrusts of a skill flash without their part, too.
void TvTipFlash(const AttackEvents::SpearStrike& strike) {
    if (!strike.isOfSkill && !On("tvatk") && !On("tvall")) {
        return;
    }
    Play("TV_TIP_FLASH", strike.tip, Rolled(strike.direction, strike.isOfSkill ? 1.4f : 0.9f));
    ++counts.TvTipFlashes;
    if (strike.isOfSkill) {  // a plain thrust sounds with or without its flash
        ZARN_AudioMix::Event("sl_swing_heavy", strike.tip, ZarnPrio::PlayerAction, 1.0f);
    }
}

}  // namespace

void ImpactProbe::Tick() {
    const Handle<ZARN_Char3D> hero = On() ? ZARN_Char3D::Hero() : nullptr;
    if (!hero) {
        return;
    }
    // The clock starts when a hero is first found, not at launch, so loading does not eat into the
    // measurement. Unscaled time keeps slow motion from stretching it.
    perfT0_ = perfT0_.value_or(Time::Unscaled());
    levels_.Tick(
        Time::Unscaled() - *perfT0_, ZARN_EfkLab::Instances(),
        [hero](int count) { PlayImpacts(count, HeroAnchors(hero->Rig()).BladeMidWorld()); },
        [](const LoadLevels::Report& report) {
            Log::Info("[ZARN_EFKNC] PERF {} inst_max={} gc_kb={} effects_live={}",
                      report.frameTimes, report.mostLive, report.grownKb, ZARN_EfkLab::Playing());
        });
}

void BladeEffects::EdgeStart(Handle<ZARN_Char3D> figure) {
    constexpr float kLongestSwing = 1.1f;
    const bool hasEdge = On("edge");
    const bool hasTrail = On("trail");
    if (!figure || !(hasEdge || hasTrail)) {
        return;
    }
    // The last swing's effects are stopped before their handles are overwritten; afterwards
    // nothing here could reach them.
    StopRoot();
    edgeOwner_ = figure;
    // A limit for swings that miss: if no contact is reported, the effects still end after 1.1
    // seconds.
    edgeStopAt_ = Time::Now() + kLongestSwing;
    const Vec3 middle = HeroAnchors(figure->Rig()).BladeMidWorld();
    if (hasEdge) {
        edge_ = Play("SL_EDGE", middle, {.scale = Vec3(kEdgeCells * ScaledCell())});
        ++counts.EdgeStarts;
    }
    if (hasTrail) {
        trail_ = Play("SL_TRAIL", middle, {});
        ++counts.Trails;
    }
    // Places the new effects at once; the trail was started without a size or turn of its own.
    Track();
}

void BladeEffects::EdgeAfterContact() {
    constexpr float kAfterglow = 0.14f;
    if (IsShown() && edgeStopAt_) {
        // A contact can bring the end forward but not put it off: 0.3 seconds into the swing it
        // moves the end to 0.44, while at 1.05 the limit of 1.1 stands.
        edgeStopAt_ = std::min(*edgeStopAt_, Time::Now() + kAfterglow);
    }
}

void BladeEffects::Tick() {
    if (!IsShown()) {
        return;
    }
    Track();
    // Clearing the time makes the stop happen once. The handles are kept, so Track goes on
    // following the blade with whatever is still shown.
    if (edgeStopAt_ && Time::Now() >= *edgeStopAt_) {
        StopRoot();
        edgeStopAt_.reset();
    }
}

void BladeEffects::Track() const {
    constexpr float kOverhang = 1.15f;
    constexpr float kShortestTrail = 0.05f;
    constexpr float kNoBlade = 1e-3f;
    if (!edgeOwner_) {
        return;
    }
    const HeroAnchors anchors(edgeOwner_->Rig());
    const Vec3 blade = anchors.BladeTipWorld() - anchors.BladeRootWorld();
    const Vec3 middle = InFront(anchors.BladeMidWorld());
    const float length = Length(blade);
    if (trail_) {
        LogTrail(*trail_, length, middle);
        // The trail is stretched along the blade to 1.15 times its length, and keeps a small
        // minimum so that it does not collapse to nothing.
        trail_->GetNode()->SetLocalPose(middle, FaceRollZ(DegreesOf(blade)),
                                        {std::max(length * kOverhang, kShortestTrail), 1, 1});
    }
    if (edge_) {
        const Handle<Node> node = edge_->GetNode();
        const float side = kEdgeCells * ScaledCell();
        // The edge is stretched to fit the blade: a side of 0.8 and a blade of 1.6 give 2. The
        // floor of 0.01 prevents a division by zero, and the clamp keeps the picture from
        // distorting too far. Below, a blade without length keeps the old rotation, as it has no
        // angle.
        const float stretch = std::clamp(length / std::max(side, 0.01f), 0.4f, 3.0f);
        // The picture of an edge stands upright.
        node->SetLocalPose(middle,
                           length > kNoBlade ? FaceRollZ(DegreesOf(blade) - 90) : node->Rotation(),
                           {side, side * stretch, side});
    }
}

void BladeEffects::StopRoot() {
    for (const Handle<ParticlePlayer>& effect : {edge_, trail_}) {
        if (effect) {
            effect->Stop();
        }
    }
}

ParticleBridge& ParticleBridge::Ensure() {
    // The node ends with the fight, which leaves `inst` empty, so the next call makes a new
    // bridge.
    if (!inst) {
        inst = Stage::EndWithFight(Node::Create("~ZARN_EfkNC"))->Add<ParticleBridge>();
    }
    return *inst;
}

void ParticleBridge::LateUpdate() {
    probe_.Tick();
    blade.Tick();
}

void InstallBlowEffects() {
    AttackEvents::swingStarted.Connect(EdgeStart);
    AttackEvents::bladeLanded.Connect(OnBladeLanded);
    AttackEvents::spearStruck.Connect(TvTipFlash);
    CrescentEvents::peeled.Connect(Sk24Peel);
    CrescentEvents::struck.Connect(Sk24Hit);
}

}  // namespace Orvessa::Keepwright
