/*
 * Runs two kinds of pooled overlay sprite, plus a mover that destroys its node after the trip.
 * Both kinds follow the same path: a static call looks up the art and returns an empty handle
 * without it, takes a sprite from the pool and sets it up, and Update then ages it until its life
 * ends or its leader is lost. The loose kind computes its look from its age, while the other steps
 * through the frames of a set. Pooled sprites keep old field values, so the setup has to overwrite
 * whatever the next use depends on.
 */
#include "effects/overlay/overlay_sprites.hpp"

#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Null while its shader is missing.
Ref<Material> RecolorMaterial() {
    static Ref<Material> recolorMat;
    // While the shader is missing nothing is stored, so the next call tries to load it again.
    if (!recolorMat) {
        if (const auto shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_AdditiveRecolor")) {
            recolorMat = std::make_shared<Material>(shader);
        }
    }
    return recolorMat;
}

}  // namespace

Ref<Sprite> ZARN_KnFx::Tex(const std::string& name) {
    static std::map<std::string, Ref<Sprite>> cache;
    const auto [entry, isNew] = cache.try_emplace(name);
    if (isNew && !name.empty()) {
        if (const Ref<Texture> texture = ZARN_Res::Load<Texture>("ZARN_VFX/kn_" + name)) {
            // As many pixels per unit as the texture is wide: 256 pixels at 256 per unit make one
            // world unit.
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
    // The order is set once, from the starting height; later drifting does not change it.
    spawned->sr->sortingOrder = ZARN_TempArt::Order(look.at.y, look.bias);
    spawned->look_ = look;
    spawned->look_.life = std::max(look.life, 0.05f);
    spawned->follow = look.follow;
    // A short one plays out where its leader left it.
    spawned->hadFollow = look.follow && look.life > 1.5f;
    // Kept relative to the leader, so that Drift can add its own movement on top of the leader's.
    spawned->off_ = look.follow ? look.at - look.follow->Position() : Vec3(0);
    spawned->Tick(0);
    return spawned;
}

void ZARN_KnFx::Update() {
    Tick(Time::Delta());
}

void ZARN_KnFx::Tick(float dt) {
    constexpr float kFlatness = 0.55f;
    t += dt;
    // Once recycled, the sprite may be handed out again, so nothing below may touch it.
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
    // Without a leader the sprite moves on from its own position, and the offset is not used.
    GetNode()->SetPosition(follow ? follow->Position() + off_ : GetNode()->Position() + step);
    // A negative drag counts as 0, so it cannot speed the sprite up.
    look_.velocity *= std::exp(-std::max(look_.drag, 0.0f) * dt);
    look_.turn += look_.spin * dt;
}

// An ordinary sprite grows fast and then eases out: halfway through its life it has covered 1 -
// 0.5 * 0.5 = 75% of the way from birth to death size. A lingering one reaches its death size
// after 0.4 seconds.
float ZARN_KnFx::Growth() const {
    const float left = 1 - t / look_.life;
    return Lingers() ? t / 0.4f : 1 - left * left;
}

float ZARN_KnFx::Strength() const {
    if (Lingers()) {
        return std::min(t / 0.3f, 2 * (look_.life - t)) * (0.85f + 0.15f * std::sin(3.1f * t));
    }
    constexpr float kPeak = 0.12f;
    const float share = t / look_.life;
    return share < kPeak ? share / kPeak : InverseLerp(1, kPeak, share);
}

void ZARN_KnMover::Setup(Vec3 from, Vec3 to, float time) {
    from_ = from;
    to_ = to;
    time_ = time;
    GetNode()->SetPosition(from);
}

void ZARN_KnMover::Update() {
    t_ += Time::Delta();
    GetNode()->SetPosition(Lerp(from_, to_, t_ / time_));
    // The node outlives the trip by 0.05 seconds before it is destroyed.
    if (t_ >= time_ + 0.05f) {
        GetNode()->Destroy();
    }
}

Handle<ZARN_QoFx> ZARN_QoFx::Play(const std::string& visual, const QoAnimation& animation) {
    if (visual.empty() || ZARN_BeautyRaw::On()) {
        return {};
    }
    Ref<FrameSet> frames = ZARN_TempArt::Load(visual, animation.action);
    if (!frames || frames->frames.empty()) {
        return {};
    }
    const auto player = Take(fmt::format("~QO_{}_{}", visual, animation.action), animation.at);
    player->Begin(std::move(frames), animation);
    return player;
}

void ZARN_QoFx::Begin(Ref<FrameSet> frames, const QoAnimation& animation) {
    frames_ = std::move(frames);
    animation_ = animation;
    animation_.fps = std::max(animation.fps, 4.0f);
    loop_ = animation.travel > 0 || animation.life > 0;
    // Without a life of its own, the effect lasts as long as its travel, or else for one pass: 12
    // frames at 16 a second give 0.75 seconds.
    if (animation.life <= 0) {
        const float onePass = static_cast<float>(frames_->fpd) / animation_.fps;
        animation_.life = loop_ ? animation.travel : onePass;
    }
    dir_ =
        frames_->dirs < 2 ? 0 : std::max(ZARN_TempArt::DirN(animation.screenDir, frames_->dirs), 0);
    follow = animation.follow;
    // Recycle clears the leader but not this flag, so it is written on each use; a stale true
    // would make LostLeader end an effect that has no leader.
    hadFollow = static_cast<bool>(follow);
    GetNode()->SetLocalScale(ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit *
                             animation.scale);
    TakeRecolor();
    ShowFrame(0);
}

void ZARN_QoFx::TakeRecolor() {
    // The exchange empties the request, so one colour serves one effect. Play returns before this
    // point when it finds no frames, and the colour then waits for the next effect.
    const std::optional<Color> tint = std::exchange(NextRecolor, std::nullopt);
    sr->color = kWhite;
    if (const Ref<Material> material = tint ? RecolorMaterial() : nullptr) {
        sr->SetMaterial(material);
        sr->color = tint->WithAlpha(1);
    }
}

void ZARN_QoFx::Update() {
    t += Time::Delta();
    if (LostLeader() || t >= animation_.life) {
        Recycle();
        return;
    }
    // A leader takes precedence over travel: with both given, the sprite stays at its offset and
    // moveTo is ignored.
    if (follow) {
        GetNode()->SetPosition(follow->Position() + animation_.offset);
    } else if (animation_.travel > 0 && animation_.moveTo) {
        GetNode()->SetPosition(Lerp(animation_.at, *animation_.moveTo, t / animation_.travel));
    }
    constexpr float kFadeOut = 0.3f;
    // Only loops longer than 0.6 seconds fade. One of 1 second stays opaque until 0.7 and is at
    // half alpha at 0.85.
    const bool fades = loop_ && animation_.life > 2 * kFadeOut;
    sr->color.a = fades ? Clamp01((animation_.life - t) / kFadeOut) : 1;
    const int passed = ToInt(t * animation_.fps);
    const int count = std::max(frames_->fpd, 1);
    ShowFrame(loop_ ? passed % count : std::min(passed, count - 1));
}

void ZARN_QoFx::ShowFrame(int frame) {
    const int index = frame + dir_ * frames_->fpd;
    // An index outside the set leaves the previous picture in place.
    if (InRange(index, frames_->frames)) {
        sr->sprite = frames_->frames[index];
    }
    sr->sortingOrder = ZARN_TempArt::Order(GetNode()->Position().y, 90);
}

}  // namespace Orvessa::Keepwright
