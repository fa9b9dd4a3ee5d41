/*
 * Draws a fading ribbon along the path of the blade's tip. Each tick ages the stored samples, adds
 * poses while a hit's swing is under way, and then rebuilds the mesh from what the list holds.
 * Recording and drawing meet only in that list, which has to stay oldest first. The tick takes the
 * tip's velocity from the frame, so it must be measured beforehand; that speed decides both
 * whether a pose is kept and how strong it looks.
 */
#include "heroes/blade/slice/slice_trail.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/random_points.hpp"
#include "heroes/attack/modular/mx_accent.hpp"
#include "heroes/attack/modular/mx_options.hpp"
#include "heroes/blade/pose_peek.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSlowest = 1.5f;  // metres a second at the tip
constexpr float kLaterHitsLive = 1.2f;
constexpr int kRowsPerSample = 4;

constexpr float kSparksAbove = 0.75f;  // of full strength
constexpr int kSparksPerHit = 4;

constexpr Color kEdge{1, 0.97f, 0.9f};
// Its alpha is zero, so the colour fades out across the width toward the inside of the ribbon.
constexpr Color kNarrowInside{0.95f, 0.85f, 0.62f, 0};
constexpr Color kWideMiddle{0.92f, 0.8f, 0.54f};
constexpr Color kWideInside{0.84f, 0.66f, 0.38f, 0};

float KeepTime(TrailMode mode) {
    if (HeroSwitches::MX_DOWN()) {
        return 0.12f;
    }
    return mode == TrailMode::Narrow ? 0.08f : 0.1f;
}

}  // namespace

// keep_ is worked out through HasAccent, which reads accent_, so accent_ must stay declared before
// keep_ in the class.
SliceTrail::SliceTrail(const SliceSwing& swing)
    : swing_(swing),
      rig_(swing.rig),
      isMx_(HeroSwitches::MX_DOWN()),
      accent_(MxOptions::MX_ACCENT()),
      keep_(HasAccent() ? MxAccentKeep(accent_) : KeepTime(swing.options.TRAILMODE)) {
    if (!swing.SL("trail")) {
        return;
    }
    const Handle<Node> room = rig_.room.GetNode();
    ribbon_ = MakeRibbon({.name = "~SLICE_Trail", .parent = room, .layer = HeroRoom::LAYER},
                         Material::DefaultSprite());
    if (swing.options.TRAILMODE == TrailMode::WideWithSparks) {
        slSparks_ =
            RoomFx::MakePS(room, {.name = "~SLICE_Sparks", .stretch = true, .gravity = 0.6f});
    }
}

void SliceTrail::TrailTick(const SliceFrame& frame) {
    if (!ribbon_) {
        return;
    }
    if (!frame.inHold) {
        AgeTrail(samples_, frame.dt);
        if (const SlHit* hit = SwingAt(frame.time)) {
            Record(frame, *hit);
        }
    }
    if (Count(samples_) < 2) {
        ClearRibbon(*ribbon_);
    } else if (HasAccent()) {
        MxAccentMesh(accent_, samples_, ClearRibbon(*ribbon_));
    } else {
        BuildRibbon(ClearRibbon(*ribbon_));
    }
}

const SlHit* SliceTrail::SwingAt(float time) const {
    const SlHit* found = nullptr;
    for (const SlHit& hit : swing_.events.slHits) {
        // An accent trail stops 0.02 s after contact, the plain one 0.05 s after the
        // follow-through. Where two windows overlap, the later entry in the list wins.
        const float end = HasAccent() ? hit.contact + 0.02f : hit.follow + 0.05f;
        if (hit.swing <= time && time <= end) {
            found = &hit;
        }
    }
    return found;
}

void SliceTrail::Record(const SliceFrame& frame, const SlHit& hit) {
    const float speed = Length(frame.tipVelocity);
    if (speed <= kSlowest || !rig_.marks.mTip || !rig_.marks.mMid || !rig_.marks.mRoot) {
        return;
    }
    // At 5 m/s the strength is (5 - 1.5) / 4.5 = 0.78 with MX down, but (5 - 2) / 9 = 0.33 without
    // it.
    const TrailSample like{
        .strength = isMx_ ? InverseLerp(kSlowest, 6, speed) : InverseLerp(2, 11, speed),
        .life = hit.IsFirst() ? keep_ : keep_ * kLaterHitsLive};
    RecordBetweenFrames(frame, like);
    // The cap is a running total for the attack: four sparks by the end of the first hit, eight by
    // the end of the second, so sparks that one hit leaves unused pass to the next.
    if (slSparks_ && like.strength > kSparksAbove && slSparkN_ < kSparksPerHit * (hit.idx + 1)) {
        ThrowSpark(frame.tipVelocity);
    }
    RecordPose(like);
}

void SliceTrail::RecordBetweenFrames(const SliceFrame& frame, TrailSample like) {
    constexpr float kRounding = 0.0001f;
    if (frame.previousTime < 0 || frame.time - frame.dt < frame.previousTime - kRounding) {
        return;
    }
    PosePeek peek(rig_);
    // The older pose goes first to keep the list in order. With a frame of 0.03 s ending at 0.50,
    // the poses are those of 0.48 and 0.49.
    for (const float thirds : {2.0f, 1.0f}) {
        like.age = frame.dt * thirds / 3;
        const float time = frame.time - like.age;
        if (!swing_.events.InHold(time)) {
            peek.ShowSequence(time);
            swing_.ApplyRoll(swing_.RollW(time));
            RecordPose(like);
        }
    }
}

void SliceTrail::RecordPose(TrailSample like) {
    // Half strength gives 0.19, so the ribbon then reaches 19% of the way from tip to root.
    const float bladeShare = Lerp(0.12f, 0.26f, like.strength);
    like.tip = rig_.marks.mTip->Position();
    like.inner = Lerp(like.tip, rig_.marks.mRoot->Position(), bladeShare);
    samples_.push_back(like);
}

void SliceTrail::ThrowSpark(Vec3 tipVelocity) {
    Random& random = Random::Shared();
    slSparks_->Emit(
        {.position = rig_.marks.mTip->Position(),
         .velocity = Normalized(tipVelocity) * random.Range(1.2f, 2.2f) + 0.4f * RandomInSphere(),
         .life = random.Range(0.1f, 0.18f),
         .size = random.Range(0.02f, 0.035f),
         .color = Color{1, 0.88f, 0.6f, 0.9f}});
    ++slSparkN_;
}

void SliceTrail::BuildRibbon(MeshData& mesh) const {
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (const TrailRow& row : SmoothTrail(samples_, kRowsPerSample)) {
        // A row at half freshness and full strength gets 0.5^1.6 * 0.95, about 0.31.
        const float alpha = std::pow(row.Freshness(), 1.6f) * Lerp(0.35f, 0.95f, row.strength);
        const RibbonVertex edge{row.tip, kEdge.WithAlpha(alpha)};
        if (swing_.options.TRAILMODE == TrailMode::Narrow) {
            strip.Row({edge, {row.Across(0.45f), kNarrowInside}});
        } else {
            strip.Row({edge,
                       {row.Across(0.22f), kWideMiddle.WithAlpha(0.45f * alpha)},
                       {row.inner, kWideInside}});
        }
    }
}

void SliceTrail::LogState(const SlHit& hit) const {
    if (!ribbon_) {
        return;
    }
    const Bounds& bounds = ribbon_->mesh->LocalBounds();
    Log::Info(
        "[ZARN3D] SLICE TRAIL dbg hit {} mau {} dinh {} bounds {} +-{} layer {} enabled {} tip {} "
        "room {}",
        hit.idx + 1, samples_.size(), VertexCount(), Format::Vector(bounds.center),
        Format::Vector(bounds.extents), ribbon_->GetNode()->Layer(),
        Format::Bool(ribbon_->Enabled()),
        rig_.marks.mTip ? Format::Vector(rig_.marks.mTip->Position()) : "null",
        Format::Vector(rig_.RoomGround(), "0.0"));
}

}  // namespace Orvessa::Keepwright
