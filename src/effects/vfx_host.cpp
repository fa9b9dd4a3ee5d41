/*
 * Keeps the visual state that effects share on one character or building: its live statuses, its
 * glow requests, and the flash and knock of the last hit. Requests only store values; LateUpdate
 * turns them into two additive overlays that copy the body's sprite, and into an offset of the
 * visual root. Without a body nothing is drawn or moved.
 */
#include "effects/vfx_host.hpp"

#include "effects/blocks/layer.hpp"
#include "effects/playback/stages.hpp"
#include "engine/scene/time.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kKnockSeconds = 0.14f;
constexpr float kNoGlow = 0.001f;

bool Differ(Vec3 a, Vec3 b) {
    return LengthSquared(a - b) >= kNoLength * kNoLength;
}

}  // namespace

Handle<ZARN_VfxHost> ZARN_VfxHost::Of(Handle<Node> node) {
    return node ? node->GetOrAdd<ZARN_VfxHost>() : nullptr;
}

void ZARN_VfxHost::OnCreated() {
    dir = GetNode()->GetInTree<ZARN_DirSprite>();
    body = dir ? dir->Renderer() : GetNode()->GetInTree<SpriteRenderer>();
    if (body && body->sprite) {
        // Takes 92% of the drawn height, but at least 0.6: a body 2 units tall gives 1.84.
        height = std::max(0.6f, 0.92f * body->WorldBounds().Size().y);
    }
    // Null when there is no ZARN_DirSprite, and then hits flash but do not knock.
    visualRoot_ = dir;
}

int ZARN_VfxHost::Order(int bias) const {
    return VfxU::Ord(Feet().y, bias);
}

void ZARN_VfxHost::SetGlow(const std::string& who, Color color) {
    // Each `who` holds one request, and an alpha near 0 withdraws it.
    if (color.a <= kNoGlow) {
        glowReq_.erase(who);
    } else {
        glowReq_[who] = color;
    }
}

void ZARN_VfxHost::HitReact(const VfxHit& hit) {
    flashC_ = hit.color;
    flashT_ = hit.flash;
    // The floor keeps StepFlash from dividing by 0 after a hit without a flash.
    flashDur_ = std::max(hit.flash, 0.02f);
    if (!isBuilding && hit.knock > 0 && visualRoot_) {
        knock_ = Normalized(hit.direction) * hit.knock;
        knockT_ = kKnockSeconds;
    }
}

Handle<ZARN_VfxStatus> ZARN_VfxHost::LiveStatus(std::string_view key) const {
    const auto found = statuses.find(key);
    const bool live = found != statuses.end() && found->second && found->second->Alive();
    return live ? found->second : nullptr;
}

void ZARN_VfxHost::LateUpdate() {
    if (!body) {
        return;
    }
    if (!glow_ || !flash_) {
        glow_ = AddVfxSprite(body, "~vfx_glow", ZARN_VfxMat::Sprite(VfxBlend::Add));
        flash_ = AddVfxSprite(body, "~vfx_flash", ZARN_VfxMat::Sprite(VfxBlend::Add));
    }
    Sync(*glow_, GlowColor(), 1);
    // The higher bias draws the flash over the glow.
    Sync(*flash_, StepFlash(), 2);
    if (visualRoot_) {
        StepKnock();
    }
}

Color ZARN_VfxHost::GlowColor() const {
    Color sum = kClear;
    float strongest = 0;
    for (const auto& [who, color] : glowReq_) {
        sum = sum + color * color.a;
        strongest = std::max(strongest, color.a);
    }
    // Dividing by the strongest alpha keeps colour times alpha equal to the sum. Red at 0.5 and
    // blue at 0.25 give (1, 0, 0.5) at alpha 0.5.
    return strongest > kNoGlow ? sum.Shaded(1 / strongest).WithAlpha(strongest) : kClear;
}

Color ZARN_VfxHost::StepFlash() {
    // Advances the timer, so it must run once a frame. The square makes the fade quick at first:
    // at half time a quarter of the alpha is left.
    flashT_ = std::max(flashT_ - Time::Delta(), 0.0f);
    const float left = flashT_ / flashDur_;
    return flashC_.WithAlpha(flashC_.a * left * left);
}

void ZARN_VfxHost::StepKnock() {
    const Vec3 current = visualRoot_->LocalPosition();
    // A position other than the one written last frame becomes the new base. Otherwise the base
    // stays, so the offset never builds up.
    if (!visLast_ || Differ(current, *visLast_)) {
        visualBase_ = current;  // Something else has moved it.
    }
    Vec3 target = visualBase_;
    if (knockT_ > 0) {
        knockT_ -= Time::Delta();
        const Handle<Node> parent = visualRoot_->Parent();
        const Vec3 peak =
            parent ? TransformVector(InverseAffine(parent->WorldMatrix()), knock_) : knock_;
        // Half a sine goes out and back: 0 at 0.14 seconds left, the full knock at 0.07, and 0
        // again at the end.
        target += peak * std::sin(Clamp01(knockT_ / kKnockSeconds) * kPi);
    }
    if (Differ(target, current)) {
        visualRoot_->SetLocalPosition(target);
    }
    visLast_ = target;
}

void ZARN_VfxHost::Sync(SpriteRenderer& overlay, Color color, int bias) const {
    const bool seen = color.a > kVfxUnseen && body->sprite && body->Enabled();
    overlay.SetEnabled(seen);
    if (seen) {
        overlay.sprite = body->sprite;
        overlay.flipX = body->flipX;
        overlay.color = color;
        overlay.sortingOrder = body->sortingOrder + bias;
    }
}

}  // namespace Orvessa::Keepwright
