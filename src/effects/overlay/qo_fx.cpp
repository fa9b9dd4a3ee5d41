/*
 * Plays a frame set as a pooled effect. Play finds the frames and takes a sprite, Begin settles
 * how long it runs, which direction's frames it uses and its colour, and Update then moves it,
 * fades it and picks the frame from its age. A requested recolour travels through the static
 * NextRecolor, which must be set before the Play that should use it.
 */
#include "effects/overlay/qo_fx.hpp"

#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Null while its shader is missing.
Ref<Material> RecolorMaterial() {
    static Ref<Material> recolorMat;
    // Only a successful load is kept, so a missing shader is looked for again on the next call.
    if (!recolorMat) {
        if (const auto shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_AdditiveRecolor")) {
            recolorMat = std::make_shared<Material>(shader);
        }
    }
    return recolorMat;
}

}  // namespace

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
    // At least 4 frames a second, which also keeps the division for a single pass away from zero.
    animation_.fps = std::max(animation.fps, 4.0f);
    loop_ = animation.travel > 0 || animation.life > 0;
    if (animation.life <= 0) {
        const float onePass = static_cast<float>(frames_->fpd) / animation_.fps;
        animation_.life = loop_ ? animation.travel : onePass;
    }
    // A set with fewer than two directions uses its first block of frames, and so does a negative
    // answer from DirN.
    dir_ =
        frames_->dirs < 2 ? 0 : std::max(ZARN_TempArt::DirN(animation.screenDir, frames_->dirs), 0);
    follow = animation.follow;
    hadFollow = static_cast<bool>(follow);
    GetNode()->SetLocalScale(ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit *
                             animation.scale);
    TakeRecolor();
    ShowFrame(0);
}

void ZARN_QoFx::TakeRecolor() {
    const std::optional<Color> tint = std::exchange(NextRecolor, std::nullopt);
    // A reused sprite still has its last tint and alpha, so it starts from white. Take has already
    // put the additive material back, which stays when there is no tint or no shader.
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
    if (follow) {
        GetNode()->SetPosition(follow->Position() + animation_.offset);
    } else if (animation_.travel > 0 && animation_.moveTo) {
        GetNode()->SetPosition(Lerp(animation_.at, *animation_.moveTo, t / animation_.travel));
    }
    constexpr float kFadeOut = 0.3f;
    const bool fades = loop_ && animation_.life > 2 * kFadeOut;
    sr->color.a = fades ? Clamp01((animation_.life - t) / kFadeOut) : 1;
    const int passed = ToInt(t * animation_.fps);
    // At least 1, because the remainder below would otherwise divide by zero.
    const int count = std::max(frames_->fpd, 1);
    // With 12 frames at 16 a second, an age of 1 second gives 16: a loop shows frame 4, a single
    // pass holds frame 11.
    ShowFrame(loop_ ? passed % count : std::min(passed, count - 1));
}

void ZARN_QoFx::ShowFrame(int frame) {
    // Frames lie direction after direction: with 8 in each, frame 3 of direction 2 is at 19.
    const int index = frame + dir_ * frames_->fpd;
    if (InRange(index, frames_->frames)) {
        sr->sprite = frames_->frames[index];
    }
    // Worked out anew with each frame, since following or travelling can change the height.
    sr->sortingOrder = ZARN_TempArt::Order(GetNode()->Position().y, 90);
}

}  // namespace Orvessa::Keepwright
