/*
 * Animates the general from drawn frames, or hands the work to a 3D model when one can be built.
 * `Build` chooses between the two and must run before the rest. For drawn frames, `SetState` and
 * `PlayOnce` choose the clip, and `Update` follows the movement, leans and bobs the pivot, moves
 * on to the next frame when its time or distance is used up, and shows the result. The clips lie
 * in a map local to this source file and shared by its figures, apart from the one in
 * general_clips.cpp.
 */
#include "sprites/general/mzr_anim.hpp"

#include <map>

#include <fmt/format.h>

#include "engine/render/assets/sprite.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "sprites/general/mzr_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The drawn frames of the general, loaded once for every figure.
namespace GeneralClips {

/// A state without frames borrows: the skill from the attack, and all else from the idle clip.
const std::vector<Ref<Sprite>>& Clip(GeneralState state);

using enum GeneralState;
using Frames = std::vector<Ref<Sprite>>;

// Seconds for each frame; the last serves for all that follow.
constexpr float HOLD_IDLE[] = {0.2f, 0.16f, 0.22f, 0.16f, 0.2f, 0.18f};
constexpr float HOLD_ATK[] = {0.1f, 0.07f, 0.05f, 0.045f, 0.11f, 0.08f, 0.13f};
constexpr float HOLD_SKILL[] = {0.14f, 0.09f, 0.07f, 0.22f, 0.16f, 0.12f, 0.16f};
constexpr float HOLD_HIT[] = {0.055f, 0.075f, 0.09f, 0.12f};

struct ClipRow {
    std::string_view name;
    int frameCount = 8;
    std::span<const float> holds = HOLD_IDLE;
    GeneralState fallback = Idle;
};

/// In the order of the states, so each fallback is loaded before it is needed.
constexpr std::array kClips{
    ClipRow{.name = "idle"},
    ClipRow{.name = "walk"},
    ClipRow{.name = "attack", .holds = HOLD_ATK},
    ClipRow{.name = "skill", .holds = HOLD_SKILL, .fallback = Attack},
    ClipRow{.name = "hit", .frameCount = 6, .holds = HOLD_HIT},
};

// Empty until the first request; `EnsureLoaded` takes that as the sign to load.
std::map<GeneralState, Frames> clips;

Frames Load(std::string_view set, const ClipRow& clip) {
    Frames frames;
    for (int i = 0; i < clip.frameCount; ++i) {
        frames.push_back(
            ZARN_Res::Load<Sprite>(fmt::format("ZARN/zarn_{}_{}_{:02}", set, clip.name, i)));
    }
    // Holds go by the position after this, so a missing picture moves later frames onto earlier
    // times.
    std::erase(frames, nullptr);
    return frames;
}

void EnsureLoaded() {
    if (!clips.empty()) {
        return;
    }
    const std::string_view set = ZARN_Res::Load<Sprite>("ZARN/zarn_mzr2_idle_00") ? "mzr2" : "mzr";
    for (int state = 0; state < Count(kClips); ++state) {
        const Frames frames = Load(set, kClips[state]);
        // The skill may borrow an attack that has itself borrowed the idle frames. If idle is
        // empty too, the entry stays empty and `Apply` shows nothing new.
        clips[GeneralState{state}] = frames.empty() ? clips[kClips[state].fallback] : frames;
    }
}

const Frames& Clip(GeneralState state) {
    EnsureLoaded();
    return clips.at(state);
}

/// Seconds for which a frame stays. Walking goes by distance instead.
float Hold(GeneralState state, int frame) {
    const std::span<const float> holds = kClips.at(static_cast<int>(state)).holds;
    // The clamp also covers clips longer than their table: idle frame 7 gets the sixth time, 0.18.
    return holds[Clamp(frame, 0, Count(holds) - 1)];
}

/// For tests: they are loaded again.
void Forget() {
    clips.clear();
}

}  // namespace GeneralClips

constexpr int kBodyOrder = 855;
constexpr Color kRimColor{1, 0.93f, 0.78f, 0.5f};
constexpr float kRimScale = 1.035f;

constexpr float kTurnRate = 7;
constexpr float kThinnest = 0.06f;  ///< of its width, halfway through a turn

// Lengths in cells.
constexpr float STRIDE_PER_FRAME = 0.34f;
constexpr float kShortestStep = 0.0008f;
constexpr float kFullLeanSpeed = 3.2f;
constexpr float kBobHeight = 0.045f;

constexpr float kFullLeanDegrees = 7;
constexpr float kLeanStiffness = 12;
constexpr float kLeanSmoothing = 10;
constexpr float kBobSmoothing = 16;

}  // namespace

bool ZARN_MzrAnim::Available() {
    return ZARN_Mzr3D::Available() || !GeneralClips::Clip(St::Idle).empty();
}

void ZARN_MzrAnim::Forget() {
    GeneralClips::Forget();
    ZARN_Mzr3D::Forget();
}

void ZARN_MzrAnim::Build(float cellSize) {
    cell_ = cellSize;
    if (ZARN_Mzr3D::Available()) {
        three_ = GetNode()->Add<ZARN_Mzr3D>();
        three_->Build(cellSize);
        // With the model in place `body_` is never made, and so `Update` and `Apply` stop at their
        // first check.
        if (three_->Ready()) {
            return;
        }
        three_->DestroyNow();
    }
    pivot_ = Node::Create("~ZARN_Pivot", GetNode());
    body_ = Node::Create("~ZARN_Anim", pivot_)->Add<SpriteRenderer>();
    body_->sortingOrder = kBodyOrder;
    // The rim hangs under the body and takes on its scale and mirroring. Being 3.5% larger and one
    // order lower, it shows as an edge around the body.
    rim_ = Node::Create("~ZARN_AnimRim", body_)->Add<SpriteRenderer>();
    rim_->sortingOrder = kBodyOrder - 1;
    rim_->color = kRimColor;
    rim_->GetNode()->SetLocalScale(kRimScale);
    facing_.lastPos = GetNode()->Position();
    Apply();
}

// Asking again for the running state changes nothing, so callers may do so on every frame without
// restarting the clip.
void ZARN_MzrAnim::SetState(St looping) {
    if (three_) {
        three_->SetState(looping);
    } else if (oneShotPriority_ == 0 && looping != state_) {
        walkDist_ = 0;
        Enter(looping);
    }
}

// An equal priority restarts the action, while a lower one is dropped: an attack (1) during a hit
// (2) is lost. The model has no hit, and plays its slash for a skill. With the model, `State` and
// `Frame` keep their initial values.
void ZARN_MzrAnim::PlayOnce(St action, int priority) {
    if (three_) {
        if (action != St::Hit) {
            three_->PlayAttack();
        }
    } else if (priority >= oneShotPriority_) {
        oneShotPriority_ = priority;
        Enter(action);
    }
}

void ZARN_MzrAnim::Enter(St state) {
    state_ = state;
    frame_ = 0;
    frameTime_ = 0;
    Apply();
}

void ZARN_MzrAnim::Update() {
    const float seconds = Time::Delta();
    if (!body_ || seconds <= 0) {
        return;
    }
    const Vec2 step = facing_.Follow(GetNode()->Position(), cell_, kTurnRate, seconds);
    // A turn passes through a width of 0, where the sprite would vanish. Going from 1 to -1, a
    // sign of 0.05 jumps to -0.06, already on the new side.
    if (std::abs(facing_.faceSign) < kThinnest) {
        facing_.faceSign = kThinnest * Sign(facing_.faceTarget);
    }
    LeanAndBob(seconds);
    if (IsFrameOver(Length(step), seconds)) {
        NextFrame();
    }
    Apply();
}

void ZARN_MzrAnim::LeanAndBob(float seconds) {
    // Moving right leans by a negative angle: with a cell of 1 and a speed of 1.6, the pace is
    // -0.5 and the lean -3.5 degrees. One-shots stand upright.
    const float pace = Clamp(-facing_.vx / std::max(cell_ * kFullLeanSpeed, 0.001f), -1, 1);
    const float wantedLean = oneShotPriority_ > 0 ? 0.0f : pace * kFullLeanDegrees;
    // Smoothing the speed of the lean, not the lean itself, lets it swing into a new angle without
    // a jerk.
    leanSpeed_ =
        Approach(leanSpeed_, (wantedLean - lean_) * kLeanStiffness, kLeanSmoothing, seconds);
    lean_ += seconds * leanSpeed_;

    const float strides = walkDist_ / std::max(cell_ * STRIDE_PER_FRAME, 0.0001f);
    // The bob follows the distance saved toward the next frame: it is 0 at the start of a frame
    // and highest halfway, so each walk frame makes one small hop.
    const float wantedBob = state_ == St::Walk ? cell_ * kBobHeight * std::sin(strides * kPi) : 0;
    bob_ = Approach(bob_, wantedBob, kBobSmoothing, seconds);

    pivot_->SetLocalPose(kUp * bob_, Euler(0, 0, lean_), Vec3(1.0f));
}

bool ZARN_MzrAnim::IsFrameOver(float distance, float seconds) {
    const auto spend = [](float& saved, float gained, float price) {
        saved += gained;
        const bool isEnough = saved >= price;
        // The surplus is kept, so the pace stays right at uneven frame rates. With a cell of 1 the
        // price is 0.34: 0.30 saved and 0.10 gained turn the frame and leave 0.06. One call pays
        // for one frame at most.
        saved -= isEnough ? price : 0;
        return isEnough;
    };
    if (state_ == St::Walk) {
        // `spend` comes first, so the distance is counted even when the step is too short to
        // change the frame.
        return spend(walkDist_, distance, cell_ * STRIDE_PER_FRAME) &&
               distance >= cell_ * kShortestStep;
    }
    return spend(frameTime_, seconds, GeneralClips::Hold(state_, frame_));
}

void ZARN_MzrAnim::NextFrame() {
    if (++frame_ < Count(GeneralClips::Clip(state_))) {
        return;
    }
    frame_ = 0;
    if (oneShotPriority_ > 0) {
        oneShotPriority_ = 0;
        // A finished one-shot falls back to idle, whatever ran before it; a walk resumes once
        // `SetState` asks for it again.
        state_ = St::Idle;
    }
}

void ZARN_MzrAnim::Apply() {
    const std::vector<Ref<Sprite>>& clip = GeneralClips::Clip(state_);
    // Covers a call without a body and a clip without frames; the sprite shown before then stays.
    if (!body_ || !InRange(frame_, clip)) {
        return;
    }
    body_->sprite = clip[frame_];
    rim_->sprite = clip[frame_];
    const float height = cell_ * UNIT_CELLS;
    const float spriteHeight = clip[frame_]->Size().y;
    const float scale = spriteHeight > 0.0001f ? height / spriteHeight : 1.0f;
    // Raised by half its height, a centred sprite stands on the unit's origin. The facing sign
    // scales only the width, which both narrows the figure during a turn and mirrors it.
    body_->GetNode()->SetLocalPose(kUp * height / 2.0f, Quat(),
                                   {scale * facing_.faceSign, scale, 1});
}

}  // namespace Orvessa::Keepwright
