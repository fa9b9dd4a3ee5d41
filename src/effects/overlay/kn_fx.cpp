/*
 * Gives pooled sprites a short life of their own. Spawn takes one from the pool, writes its look
 * and runs a first Tick; after that each Update ages it, and size, turn and alpha are worked out
 * from its age until it goes back to the pool. The mover is independent of that pool: it slides
 * its node between two points and destroys it.
 */
#include "effects/overlay/kn_fx.hpp"

#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {

Ref<Sprite> ZARN_KnFx::Tex(const std::string& name) {
    static std::map<std::string, Ref<Sprite>> cache;
    // The entry is made before loading, so a texture that failed to load stays null and is not
    // tried again.
    const auto [entry, isNew] = cache.try_emplace(name);
    if (isNew && !name.empty()) {
        if (const Ref<Texture> texture = ZARN_Res::Load<Texture>("ZARN_VFX/kn_" + name)) {
            const SpriteOptions options{.pixelsPerUnit = static_cast<float>(texture->Width())};
            entry->second = std::make_shared<Sprite>(texture, options);
        }
    }
    return entry->second;
}

Handle<ZARN_KnFx> ZARN_KnFx::Spawn(const std::string& texture, const KnSprite& look) {
    const Ref<Sprite> sprite = ZARN_BeautyRaw::On() ? nullptr : Tex(texture);
    if (!sprite) {
        return {};
    }
    const Handle<ZARN_KnFx> spawned = Take("~KN_" + texture, look.at);
    spawned->sr->sprite = sprite;
    spawned->sr->sortingOrder = ZARN_TempArt::Order(look.at.y, look.bias);
    spawned->look_ = look;
    // Growth and Strength divide by the life, so it must stay above zero.
    spawned->look_.life = std::max(look.life, 0.05f);
    spawned->follow = look.follow;
    // A short one plays out where its leader left it.
    spawned->hadFollow = look.follow && look.life > 1.5f;
    spawned->off_ = look.follow ? look.at - look.follow->Position() : Vec3(0);
    // Applies size, turn and colour for age 0 at once, so that a reused sprite does not appear
    // with its former ones.
    spawned->Tick(0);
    return spawned;
}

void ZARN_KnFx::Update() {
    Tick(Time::Delta());
}

void ZARN_KnFx::Tick(float dt) {
    constexpr float kFlatness = 0.55f;
    t += dt;
    if (LostLeader() || t >= look_.life) {
        Recycle();
        return;
    }
    Drift(dt);
    const float size = Lerp(look_.size.birth, look_.size.death, Growth());
    GetNode()->SetLocalScale({size * look_.stretch, look_.flat ? kFlatness * size : size, 1});
    GetNode()->SetLocalRotation(AngleAxis(look_.turn, kForward));
    sr->color = look_.color.WithAlpha(Clamp01(Strength()) * look_.color.a);
}

void ZARN_KnFx::Drift(float dt) {
    const Vec3 step = look_.velocity * dt;
    off_ += step;
    GetNode()->SetPosition(follow ? follow->Position() + off_ : GetNode()->Position() + step);
    // Exponential decay makes the speed independent of the frame rate: a drag of 2 leaves about
    // 37% after half a second, however many frames that took.
    look_.velocity *= std::exp(-std::max(look_.drag, 0.0f) * dt);
    look_.turn += look_.spin * dt;
}

float ZARN_KnFx::Growth() const {
    const float left = 1 - t / look_.life;
    return Lingers() ? t / 0.4f : 1 - left * left;
}

// A short-lived sprite peaks at 12% of its life and then fades evenly: with a life of 1 second it
// is at half strength at 0.06, full at 0.12 and half again at 0.56.
float ZARN_KnFx::Strength() const {
    if (Lingers()) {
        return std::min(t / 0.3f, 2 * (look_.life - t)) * (0.85f + 0.15f * std::sin(3.1f * t));
    }
    constexpr float kPeak = 0.12f;
    const float share = t / look_.life;
    return share < kPeak ? share / kPeak : InverseLerp(1, kPeak, share);
}

// The time must be above zero, because Update divides by it.
void ZARN_KnMover::Setup(Vec3 from, Vec3 to, float time) {
    from_ = from;
    to_ = to;
    time_ = time;
    GetNode()->SetPosition(from);
}

void ZARN_KnMover::Update() {
    t_ += Time::Delta();
    GetNode()->SetPosition(Lerp(from_, to_, t_ / time_));
    if (t_ >= time_ + 0.05f) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
