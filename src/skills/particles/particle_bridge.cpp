/*
 * Keeps an edge and a trail effect on the blade of a swinging figure. `EdgeStart` spawns them and
 * sets a time to stop, `EdgeAfterContact` brings that time forward, and `Tick` moves them with the
 * blade until they are gone. `ParticleBridge` is the component that ticks them, together with the
 * load probe.
 */
#include "skills/particles/particle_bridge.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "skills/particles/efk_nc.hpp"

namespace Orvessa::Keepwright {
using namespace ZARN_EfkNC;
namespace {

constexpr float kEdgeCells = 0.8f;

void LogTrail(const ParticlePlayer& trail, float length, Vec3 at) {
    constexpr int kFramesBetween = 6;
    if (Time::FrameCount() % kFramesBetween == 0) {
        Log::Info("[ZARN_EFKNC] TRAIL inst={} len={:.3f} pos={}", trail.ParticleCount(), length,
                  Format::Vector(at));
    }
}

}  // namespace

void BladeEffects::EdgeStart(Handle<ZARN_Char3D> figure) {
    constexpr float kLongestSwing = 1.1f;
    const bool hasEdge = On("edge");
    const bool hasTrail = On("trail");
    if (!figure || !(hasEdge || hasTrail)) {
        return;
    }
    // Ends the previous swing's effects before their handles are overwritten; after that nothing
    // here could stop them.
    StopRoot();
    edgeOwner_ = figure;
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
    // Both were spawned without the blade's angle or length, so they are fitted to it at once
    // instead of at the next tick.
    Track();
}

void BladeEffects::EdgeAfterContact() {
    constexpr float kAfterglow = 0.14f;
    if (IsShown() && edgeStopAt_) {
        // The contact can only shorten the swing: at 0.3 s the end moves from 1.1 s to 0.44 s, but
        // at 1.05 s it stays at 1.1 s.
        edgeStopAt_ = std::min(*edgeStopAt_, Time::Now() + kAfterglow);
    }
}

void BladeEffects::Tick() {
    if (!IsShown()) {
        return;
    }
    Track();
    if (edgeStopAt_ && Time::Now() >= *edgeStopAt_) {
        StopRoot();
        // With no time set, the effects are stopped only once. Their handles stay, so `Track` goes
        // on following the blade as long as one of them is alive.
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
        // This pose is set directly and not through `MoveTo`, which is why `middle` has already
        // gone through `InFront`.
        trail_->GetNode()->SetLocalPose(middle, FaceRollZ(DegreesOf(blade)),
                                        {std::max(length * kOverhang, kShortestTrail), 1, 1});
    }
    if (edge_) {
        const Handle<Node> node = edge_->GetNode();
        const float side = kEdgeCells * ScaledCell();
        // Makes the edge as tall as the blade is long: a side of 0.8 and a blade of 1.6 give 2.
        // The limits keep it between 0.4 and 3 times the side, and the 0.01 avoids a division by
        // zero.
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
    // The handle is also empty once the object has been destroyed, and then a new one is made.
    if (!inst) {
        inst = CreatePersistent<ParticleBridge>("~ZARN_EfkNC");
    }
    return *inst;
}

void ParticleBridge::LateUpdate() {
    probe_.Tick();
    blade.Tick();
}

}  // namespace Orvessa::Keepwright
