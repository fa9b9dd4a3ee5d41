/*
 * Picks a unit's facing, animation and tint. Attacks, hits and skills play an action once, while
 * each late update chooses walking or standing from the node's step since the last frame.
 * `attackT_` is shared by both: while it runs, it holds back hits and the standing loop.
 */
#include "sprites/skins/unit_skin.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec2 kFirstFacing{0.5f, 1};
constexpr float kAttackSeconds = 0.7f;
constexpr float kShortestAttack = 0.2f;
constexpr float kFlashSeconds = 0.3f;
constexpr Color kFlashTint{1, 0.85f, 0.45f, 1};
constexpr float kStillSquared = 1e-8f;

}  // namespace

void ZARN_UnitSkin::Setup(std::function<bool()> isMoving, Handle<ZARN_DirSprite> driver,
                          std::string key) {
    isMoving_ = std::move(isMoving);
    ds = driver;
    visual = std::move(key);
    lastPosition_ = GetNode()->Position();
    if (ds) {
        ds->FaceScreen(kFirstFacing);
    }
}

void ZARN_UnitSkin::Attack(Vec3 target) {
    if (!ds) {
        return;
    }
    Face(target);
    ds->PlayOnce(SpriteAction::kAttack);
    attackT_ = kAttackSeconds;
}

void ZARN_UnitSkin::AttackFrom(Vec3 target, int frame) {
    if (!ds) {
        return;
    }
    Face(target);
    ds->PlayOnceFrom(SpriteAction::kAttack, frame);
    // At 10 frames a second, starting at frame 3 skips 0.3 s, so an attack of 0.8 s has 0.5 s
    // left. The result is at least 0.2 s, even for a late frame.
    const float skipped = static_cast<float>(frame) / std::max(ds->fps, 1.0f);
    attackT_ = std::max(ds->OnceDuration(SpriteAction::kAttack) - skipped, kShortestAttack);
}

void ZARN_UnitSkin::Hit() {
    // A hit gives way to an attack or another action that is still playing.
    if (ds && attackT_ <= 0 && !ds->PlayingOnce()) {
        ds->PlayOnce(SpriteAction::kHit);
    }
}

void ZARN_UnitSkin::PlaySkillAnim(std::string_view action) {
    if (ds && ds->Has(action)) {
        ds->PlayOnce(action);
    }
}

void ZARN_UnitSkin::Flash() {
    flashT_ = kFlashSeconds;
}

void ZARN_UnitSkin::LateUpdate() {
    if (attackT_ > 0) {
        attackT_ -= Time::Delta();
    }
    if (ds) {
        ChooseLoop();
        Tint();
    }
}

void ZARN_UnitSkin::Face(Vec3 target) {
    ds->FaceScreen(target - GetNode()->Position());
}

void ZARN_UnitSkin::ChooseLoop() {
    const Vec3 step = GetNode()->Position() - lastPosition_;
    lastPosition_ = GetNode()->Position();
    // Both tests count: a unit that is blocked does not walk on the spot, and one that is merely
    // shifted does not start walking.
    if (isMoving_ && isMoving_() && LengthSquared(step) > kStillSquared) {
        ds->FaceScreen(step);
        ds->SetLoop(SpriteAction::kWalk);
    } else if (attackT_ <= 0) {
        ds->SetLoop(SpriteAction::kStand);
    }
}

void ZARN_UnitSkin::Tint() {
    if (const Handle<SpriteRenderer> renderer = ds->Renderer()) {
        // Set before the timer runs down, so even a frame longer than 0.3 s shows the flash.
        // Otherwise white is written every frame, over any colour set elsewhere.
        renderer->color = flashT_ > 0 ? kFlashTint : kWhite;
    }
    if (flashT_ > 0) {
        flashT_ -= Time::Delta();
    }
}

}  // namespace Orvessa::Keepwright
