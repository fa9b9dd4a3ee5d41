/*
 * Shows a widening ring and six rising motes on a unit for 0.9 seconds. `Spawn` makes the node,
 * whose ring and motes are built in `OnCreated`, and `LateUpdate` then poses everything from the
 * one clock `t_` until it destroys the node.
 */
#include "effects/flat/heal_fx.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/blocks/easing.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLife = 0.9f;
constexpr int kRingOrder = 29991;
constexpr int kMoteOrder = 29996;

// Brightest at radius 0.8 and gone 0.14 to either side. Squaring softens the edge: at 0.87 it is
// 0.5 squared, so 0.25.
float Ring(Vec2 point) {
    const float inside = Clamp01(1 - std::abs(Length(point) - 0.8f) / 0.14f);
    return inside * inside;
}

}  // namespace

void ZarnHealFx::Spawn(Handle<Node> target) {
    if (!target) {
        return;
    }
    ++N;
    if (N == 1 || N % 10 == 0) {
        Log::Info("[HEALFX] vong hoi mau #{} tai {}", N, target->Name());
    }
    const Handle<ZarnHealFx> effect =
        Stage::EndWithFight(Node::Create("~ZARN_HealFx"))->Add<ZarnHealFx>();
    effect->follow_ = target;
    // Run once by hand, so that it is placed, scaled and coloured before it can be drawn.
    effect->LateUpdate();
}

void ZarnHealFx::OnCreated() {
    static const Ref<Sprite> ring = AlphaSprite(64, Ring);
    static const Ref<Sprite> dot = AlphaSprite(64, SoftDot);
    ring_ = Node::Create("ring", GetNode())->Add<SpriteRenderer>(ring);
    ring_->sortingOrder = kRingOrder;
    Random& random = Random::Shared();
    for (const float spoke : VfxEasing::Circle<6>()) {
        const float angle = spoke + random.Range(-0.3f, 0.3f);
        // They start on a flattened circle, which reads as lying on the ground, and mostly rise.
        motes_.push_back({.sprite = Node::Create("dot", GetNode())->Add<SpriteRenderer>(dot),
                          .start = {0.28f * std::cos(angle), 0.12f * std::sin(angle), 0},
                          .velocity = {0.1f * std::cos(angle), random.Range(0.9f, 1.4f), 0}});
        motes_.back().sprite->sortingOrder = kMoteOrder;
    }
}

void ZarnHealFx::LateUpdate() {
    // Late in the frame, so that the unit has moved already. Once it is gone the last position
    // stays.
    if (follow_) {
        GetNode()->SetPosition(follow_->Position());
    }
    t_ += Time::Delta();
    const float share = Clamp01(t_ / kLife);
    const float width = VfxEasing::OutQuad(share) + 0.4f;
    ring_->GetNode()->SetLocalScale({width, width / 2, 1});
    ring_->color = {0.45f, 1, 0.7f, 0.85f * (1 - share)};
    const float size = Lerp(0.16f, 0.08f, share);
    for (const Mote& mote : motes_) {
        // Worked out from the start each time, and local, so the motes move along with the unit.
        mote.sprite->GetNode()->SetLocalPose(mote.start + mote.velocity * t_, Quat(),
                                             {size, size, 1});
        // Clear at both ends and strongest halfway.
        mote.sprite->color = {0.7f, 1, 0.8f, std::sin(kPi * share)};
    }
    if (share >= 1) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
