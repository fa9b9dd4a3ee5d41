/*
 * Builds a node with one sprite, then ages it each frame until its life is spent and the node is
 * destroyed. `Drift` and `Ballistic` only store velocities; `Move` adds both up, so they can be
 * called in either order after `Spawn`.
 */
#include "effects/flat/fx_sprite.hpp"

#include "effects/blocks/easing.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {

Handle<ZARN_FxSprite> ZARN_FxSprite::Spawn(std::string_view sprite, const FxSpriteLook& look) {
    Ref<Sprite> picture = ZARN_Art::S(sprite);
    if (!picture) {
        return {};
    }
    const Handle<Node> node = Node::Create("~ZARN_FX_" + std::string(sprite));
    node->SetPosition(look.at);
    const Handle<ZARN_FxSprite> effect = node->Add<ZARN_FxSprite>();
    effect->look_ = look;
    effect->sr_ = node->Add<SpriteRenderer>(std::move(picture));
    effect->sr_->sortingOrder = look.order;
    effect->sr_->color = look.color.WithAlpha(0);
    effect->Pose(look.size.birth);
    return effect;
}

void ZARN_FxSprite::Drift(Vec3 velocity, float damp) {
    drift_ = velocity;
    // `Move` divides by this, so it must stay above 0.
    driftDamp_ = std::max(damp, 0.01f);
}

void ZARN_FxSprite::Ballistic(Vec3 velocity, float gravity) {
    vel_ = velocity;
    grav_ = gravity;
}

void ZARN_FxSprite::Update() {
    const float dt = Time::Delta();
    t_ += dt;
    // Without a life the share is 1 at once, and the first update destroys it.
    const float share = look_.life > 0 ? Clamp01(t_ / look_.life) : 1;
    sr_->color.a = VfxEasing::Pulse(share, 0, fadeIn, 1) * look_.color.a;
    look_.zRot += look_.spin * dt;
    Pose(Lerp(look_.size.birth, look_.size.death, VfxEasing::OutQuad(share)));
    Move(dt);
    if (share >= 1) {
        GetNode()->Destroy();
    }
}

void ZARN_FxSprite::Move(float dt) {
    Vec3 step = drift_ * dt;
    // The exponential makes the slowing independent of the frame rate. In all it drifts about
    // velocity times damp: 3 a second with 0.5 gives 1.5 units.
    drift_ *= std::exp(-dt / driftDamp_);
    // The ballistic velocity counts only with gravity above 0.
    if (grav_ > 0) {
        vel_ -= kUp * (grav_ * dt);
        step += vel_ * dt;
    }
    GetNode()->SetPosition(GetNode()->Position() + step);
}

void ZARN_FxSprite::Pose(float size) const {
    GetNode()->SetLocalScale({size, look_.flat ? size * ISO_SQUASH : size, 1});
    GetNode()->SetRotation(Euler(0, 0, look_.zRot));
}

}  // namespace Orvessa::Keepwright
