/*
 * Finds where a dummy should stand for the blade to reach it, and retimes the hits to match. Once
 * a few frames have passed, Prepare samples the blade around each hit, searches for a stand,
 * shifts each segment's hitAt and has the events built again. The place is kept relative to the
 * model, and PlaceDummy turns it back into the room whenever the dummy has to follow the hero.
 */
#include "heroes/blade/slice/slice_target.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/primitives.hpp"
#include "heroes/blade/pose_peek.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSettlingFrames = 5;

// In frames of the clip.
constexpr float kFirstPoseBefore = 1.5f;
constexpr float kPoseStep = 0.25f;
constexpr int kPoses = 15;

std::string Metres(float length) {
    return Format::Number(length, "0.00");
}

// Packs each edge point as distance and height, so that one bounding box gives both ranges for the
// log.
void LogReach(int hitNumber, const SampledSwing& swing) {
    std::vector<Vec3> reach;  // x is the distance from the hero
    for (const BladePose& pose : swing.poses) {
        for (const Vec3& point : EdgePoints(pose.blade)) {
            reach.emplace_back(Length(Level(point)), point.y, 0);
        }
    }
    const Bounds range = Bounds::Around(reach);
    Log::Info("[ZARN3D] SLICE tam luoi nhat {} ngang {}-{} m, cao {}-{} m", hitNumber,
              Metres(range.Min().x), Metres(range.Max().x), Metres(range.Min().y),
              Metres(range.Max().y));
}

}  // namespace

SliceTarget::SliceTarget(SliceSwing& swing)
    : swing_(swing), rig_(swing.rig), isPlaced_(swing.SL("target") || HeroSwitches::MX_DOWN()) {
    // Starts inactive; Prepare shows it after the sampling, and only with the sub-layer "target".
    if (swing.SL("contact")) {
        slDevDummy_.emplace(rig_.room.GetNode(), HeroRoom::LAYER, Primitives::Quad());
        slDevDummy_->SetActive(false);
    }
}

void SliceTarget::Prepare(const SliceFrame& frame) {
    // The count stops at the limit, so it cannot overflow. The first four calls return here, and
    // the fifth may go on.
    slFrames_ = std::min(slFrames_ + 1, kSettlingFrames);
    if (frame.IsAttacking() || slFrames_ < kSettlingFrames) {
        return;
    }
    // The flag is set before the outcome is known, so a search that finds no stand is not repeated
    // every frame.
    if (!std::exchange(slSampled_, true)) {
        SampleContacts();
        if (Shown()) {
            slDevDummy_->SetActive(true);
        }
    }
    // A busy dummy is left where it is. Placed is null until a stand is known, which PlaceDummy
    // relies on.
    if (Placed() && !slDevDummy_->Busy()) {
        PlaceDummy();
    }
}

void SliceTarget::FollowIfHidden() {
    if (Placed() && !Shown()) {
        PlaceDummy();
    }
}

void SliceTarget::SampleContacts() {
    const bool hasBlade = rig_.marks.mRoot && rig_.marks.mTip;
    // SampleSwings reads both blade markers without a test, so it runs only when both exist.
    const std::optional<TargetStand> stand =
        hasBlade ? FindStand(SampleSwings(), Normalized(Level(rig_.model->Forward())))
                 : std::nullopt;
    // Without a stand the hits keep their times and slDummyLocal_ stays empty, so the dummy is
    // never placed.
    if (!stand) {
        Log::Info("[ZARN3D] SLICE KHONG tim duoc cho dat hinh nhan");
        return;
    }

    if (slDevDummy_) {
        slDevDummy_->SetStandRaise(stand->raise);
    }
    Log::Info("[ZARN3D] SLICE hinh nhan cach nguoi {} m, nang de {} m, chi phi {}",
              Metres(Length(stand->at)), Metres(stand->raise),
              Format::Number(stand->cost, "0.000"));
    // Undoing the model's rotation stores the place along its own axes, so the dummy stays in
    // front of the hero whichever way it turns later.
    slDummyLocal_ = Inverse(rig_.model->Rotation()) * stand->at;
    // The passes are looked up by hit index, so there must be one for each hit. The events are
    // built again only after the loop, because that replaces the table being walked here.
    for (const SlHit& hit : swing_.events.slHits) {
        MoveHit(hit, stand->passes.at(hit.idx), *stand);
    }
    swing_.BuildEvents();
}

std::vector<SampledSwing> SliceTarget::SampleSwings() const {
    // The origin of all samples: below the model, at the height of the room's ground.
    const Vec3 feet = Level(rig_.model->Position()) + kUp * rig_.RoomGround().y;
    std::vector<SampledSwing> swings;
    PosePeek peek(rig_);
    for (const SlHit& hit : swing_.events.slHits) {
        SampledSwing& swing = swings.emplace_back(hit.srcHitF);
        for (int i = 0; i < kPoses; ++i) {
            const float frame = hit.srcHitF - kFirstPoseBefore + kPoseStep * static_cast<float>(i);
            peek.ShowFrame(rig_.graph.core->coreSegs.at(hit.seg).clip, frame);
            // Must follow ShowFrame, because the roll adds to the pose that is there. A hit that
            // rolls is sampled fully turned.
            swing_.ApplyRoll(hit.rolls ? 1 : 0);
            swing.poses.push_back({.frame = frame,
                                   .blade = {.tip = rig_.marks.mTip->Position() - feet,
                                             .butt = rig_.marks.mRoot->Position() - feet}});
        }
        LogReach(hit.idx + 1, swing);
    }
    return swings;
}

void SliceTarget::MoveHit(const SlHit& hit, const BladePass& pass, const TargetStand& stand) const {
    constexpr float kShoulders = 1.5f;
    constexpr float kChest = 1.23f;
    CoreSeg& segment = rig_.graph.core->coreSegs.at(hit.seg);
    // Frames of the clip become seconds of the attack: at 30 frames a second and a speed of 1.25,
    // a pass 1.5 frames late moves the hit by 0.04 s. The speed must not be 0.
    const float shift = (pass.frame - hit.srcHitF) / CoreSequence::kFramesPerSecond / segment.speed;
    // Below 0 it would be no hit at all.
    segment.hitAt = std::max(segment.hitAt + shift, 0.0f);
    Log::Info(
        "[ZARN3D] SLICE diem cham {} cao {} m (hinh nhan: vai {}, nguc {}) khung nguon {} "
        "(dinh toc do {}, doi {} ms) khoang cach truc {}",
        hit.idx + 1, Metres(pass.point.y), Metres(stand.raise + kShoulders),
        Metres(stand.raise + kChest), Format::Number(pass.frame, "0.0"),
        Format::Number(hit.srcHitF, "0.0"), Format::Number(shift * 1000, "0"),
        Format::Number(Length(Level(pass.point - stand.at)), "0.000"));
}

// Needs both the dummy and its stored place, which callers ensure through Placed. The dummy faces
// back toward the hero; if the two stand on one spot, the model's forward gives the direction.
void SliceTarget::PlaceDummy() {
    const Node& model = *rig_.model;
    const Vec3 away = Level(model.Rotation() * *slDummyLocal_);
    slDevDummy_->Place(Level(model.Position()) + away + kUp * rig_.RoomGround().y,
                       -DirectionOr(away, model.Forward()));
}

}  // namespace Orvessa::Keepwright
