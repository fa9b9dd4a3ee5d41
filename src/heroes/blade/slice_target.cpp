/*
 * Finds a spot on the ground where each swing of the sequence brings a fast part of the blade
 * through a chest, then keeps the dummy there. Prepare starts the sampling once, after a few
 * frames: the clips are posed around each hit, FindStand weighs the spots, and the hits are moved
 * to the frames where the blade comes nearest. The events are then rebuilt from the changed
 * segments. The place is remembered along the model's axes; until it is known, Placed() is null
 * and the dummy is not put anywhere.
 */
#include "heroes/blade/slice_target.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/primitives.hpp"
#include "heroes/blade/blade_measure.hpp"
#include "heroes/figure/hero_models.hpp"

namespace Orvessa::Keepwright {

// ---- Where a target would have to stand

namespace {

// Metres.
constexpr float kRaises[] = {0, 0.08f, 0.16f, 0.24f};

// About 78 degrees to either side.
constexpr float kLeastAhead = 0.2f;        // the cosine of the angle from straight ahead
constexpr float kLeastSpeedShare = 0.55f;  // of the swing's top speed
// Costs are in metres, so they add to a distance: a pass two frames off counts as 0.03 m farther
// away.
constexpr float kCostPerFrame = 0.015f;    // away from the hit's own frame
// Per metre of raise: lifting the body by 0.08 has to bring the blade more than 0.02 m nearer to
// pay off.
constexpr float kCostPerRaise = 0.25f;

/// A pass that could be the contact, and what it costs for being early or late.
struct Candidate {
    BladePass pass;
    float timingCost = 0;
};
using Candidates = std::vector<Candidate>;

/// Of the tip at each pose, in metres a frame.
std::vector<float> TipSpeeds(const std::vector<BladePose>& poses) {
    std::vector<float> speeds;
    for (int i = 0; i < Count(poses); ++i) {
        // The speed is taken across both neighbours, so it belongs to the pose in the middle. The
        // first and last poses use themselves as the missing neighbour: 0.3 m over half a frame
        // gives 0.6.
        const BladePose& before = poses[std::max(i - 1, 0)];
        const BladePose& after = poses[std::min(i + 1, Count(poses) - 1)];
        speeds.push_back(Distance(before.blade.tip, after.blade.tip) /
                         std::max(after.frame - before.frame, kNoLength));
    }
    return speeds;
}

/// The points of the blade that count as its edge: from a little past its middle to its tip.
std::vector<Vec3> EdgePoints(const BladeEnds& blade) {
    std::vector<Vec3> points;
    for (const float share : {0.55f, 0.64f, 0.73f, 0.82f, 0.91f, 1.0f}) {
        points.push_back(blade.At(share));
    }
    return points;
}

// One pose can yield several candidates, one for each edge point inside the height band. Slow
// poses are dropped first, so that the contact falls in the cut itself and not in the wind-up or
// the recovery: with a top speed of 0.4, a pose below 0.22 is out.
Candidates FastPassesBetween(const SampledSwing& swing, float low, float high) {
    const std::vector<float> speeds = TipSpeeds(swing.poses);
    // The maximum of an empty range is undefined, hence the test.
    const float top = speeds.empty() ? 0 : std::ranges::max(speeds);
    Candidates found;
    for (int i = 0; i < Count(speeds); ++i) {
        if (speeds[i] < kLeastSpeedShare * std::max(top, kNoLength)) {
            continue;
        }
        const BladePose& pose = swing.poses[i];
        for (const Vec3& point : EdgePoints(pose.blade)) {
            if (point.y >= low && point.y <= high) {
                found.push_back(
                    {.pass = {.frame = pose.frame, .point = point},
                     .timingCost = std::abs(pose.frame - swing.hitFrame) * kCostPerFrame});
            }
        }
    }
    return found;
}

std::vector<Vec3> SpotsAhead(Vec3 forward) {
    constexpr float kGridReach = 1.3f;  // metres
    constexpr float kGridStep = 0.03f;  // metres
    constexpr float kNearest = 0.8f;    // metres
    std::vector<Vec3> spots;
    for (float x = -kGridReach; x <= kGridReach; x += kGridStep) {
        for (float z = -kGridReach; z <= kGridReach; z += kGridStep) {
            const float distance = std::sqrt(x * x + z * z);
            // The dot product is compared with the cosine times the distance, which needs
            // `forward` to have length 1. Facing along z, the spot (0, 0, 1) passes with 1 against
            // 0.2, and (1, 0, 0) fails with 0.
            if (distance >= kNearest && forward.x * x + forward.z * z >= kLeastAhead * distance) {
                spots.emplace_back(x, 0, z);
            }
        }
    }
    return spots;
}

// Points into the list that was searched, so it must not outlive that list.
struct Nearest {
    const Candidate* candidate = nullptr;
    float score = 0;
};

// Height plays no part, since the candidates were already chosen by it. On a tie the earlier
// candidate stays.
Nearest NearestTo(const Vec3& spot, const Candidates& candidates) {
    Nearest best;
    for (const Candidate& candidate : candidates) {
        const float x = candidate.pass.point.x - spot.x;
        const float z = candidate.pass.point.z - spot.z;
        const float score = std::sqrt(x * x + z * z) + candidate.timingCost;
        if (best.candidate == nullptr || score < best.score) {
            best = {.candidate = &candidate, .score = score};
        }
    }
    return best;
}

/// Each list of `swings` holds at least one candidate.
std::optional<TargetStand> BestAtRaise(float raise, std::span<const Vec3> spots,
                                       std::span<const Candidates> swings) {
    std::optional<TargetStand> best;
    for (const Vec3& spot : spots) {
        // A spot is only as good as its worst swing. Scores of 0.05 and 0.12 lose to 0.09 and
        // 0.10, although their sum is smaller, because each hit has to land.
        float worst = 0;
        for (const Candidates& swing : swings) {
            worst = std::max(worst, NearestTo(spot, swing).score);
        }
        if (const float cost = kCostPerRaise * raise + worst; !best || cost < best->cost) {
            best = {.at = spot, .raise = raise, .cost = cost, .passes = {}};
        }
    }
    if (best) {
        // The passes are gathered for the winner alone, in the order of the swings; MoveHit's
        // caller looks them up by the hit's idx.
        for (const Candidates& swing : swings) {
            best->passes.push_back(NearestTo(best->at, swing).candidate->pass);
        }
    }
    return best;
}

}  // namespace

std::optional<TargetStand> FindStand(std::span<const SampledSwing> swings, Vec3 forward) {
    constexpr float kChestTop = 1.56f;           // metres
    constexpr float kChestBottomOfFirst = 1.2f;  // metres
    constexpr float kChestBottom = 1.02f;        // metres
    const std::vector<Vec3> spots = SpotsAhead(forward);
    std::optional<TargetStand> best;
    for (const float raise : kRaises) {
        // A score is never below 0, so a raise costs at least its own share. With a best of 0.035,
        // the raise of 0.16 already costs 0.04, and it and the higher ones cannot win.
        if (best && best->cost <= kCostPerRaise * raise) {
            break;
        }
        std::vector<Candidates> candidates;
        for (const SampledSwing& swing : swings) {
            // The list is empty only for the first swing, whose band starts higher. Raised by
            // 0.08, that band runs from 1.28 to 1.64.
            const float bottom = candidates.empty() ? kChestBottomOfFirst : kChestBottom;
            candidates.push_back(FastPassesBetween(swing, bottom + raise, kChestTop + raise));
        }
        // BestAtRaise needs a candidate for each swing; a higher body may still be reached by all
        // of them.
        if (std::ranges::any_of(candidates, &Candidates::empty)) {
            continue;
        }
        const std::optional<TargetStand> stand = BestAtRaise(raise, spots, candidates);
        if (stand && (!best || stand->cost < best->cost)) {
            best = stand;
        }
    }
    return best;
}

// ---- SliceTarget

namespace {

constexpr int kSettlingFrames = 5;

std::string Metres(float length) {
    return Format::Number(length, "0.00");
}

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

// The dummy exists only with "contact" and starts hidden. "target" makes it visible later, in
// Prepare, once sampling has been tried.
SliceTarget::SliceTarget(SliceSwing& swing)
    : swing_(swing), rig_(swing.rig), isPlaced_(swing.SL("target") || HeroSwitches::MX_DOWN()) {
    if (swing.SL("contact")) {
        slDevDummy_.emplace(rig_.room.GetNode(), HeroRoom::LAYER, Primitives::Quad());
        slDevDummy_->SetActive(false);
    }
}

void SliceTarget::Prepare(const SliceFrame& frame) {
    slFrames_ = std::min(slFrames_ + 1, kSettlingFrames);
    if (frame.IsAttacking() || slFrames_ < kSettlingFrames) {
        return;
    }
    // The flag is set before the search and stays set if that fails, so the search is not
    // repeated. It runs ahead of the placing below, which needs its result.
    if (!std::exchange(slSampled_, true)) {
        SampleContacts();
        if (Shown()) {
            slDevDummy_->SetActive(true);
        }
    }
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
    // SampleSwings reads both markers without a check of its own.
    const bool hasBlade = rig_.marks.mRoot && rig_.marks.mTip;
    const std::optional<TargetStand> stand =
        hasBlade ? FindStand(SampleSwings(), Normalized(Level(rig_.model->Forward())))
                 : std::nullopt;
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
    // Stored along the model's axes, so that PlaceDummy can turn it back with the hero's rotation
    // at that time.
    slDummyLocal_ = Inverse(rig_.model->Rotation()) * stand->at;
    // MoveHit changes the segments and not the hits, so this loop stays valid. Rebuilding the
    // events inside it would clear the list being walked.
    for (const SlHit& hit : swing_.events.slHits) {
        MoveHit(hit, stand->passes.at(hit.idx), *stand);
    }
    swing_.BuildEvents();
}

std::vector<SampledSwing> SliceTarget::SampleSwings() const {
    constexpr float kFirstPoseBefore = 1.5f;  // frames of the clip
    constexpr float kPoseStep = 0.25f;        // frames of the clip
    constexpr int kPoses = 15;                // frames of the clip
    const Vec3 feet = Level(rig_.model->Position()) + kUp * rig_.RoomGround().y;
    std::vector<SampledSwing> swings;
    PosePeek peek(rig_);
    for (const SlHit& hit : swing_.events.slHits) {
        SampledSwing& swing = swings.emplace_back(hit.srcHitF);
        // Fifteen quarter-frame steps run from 1.5 frames before the hit to 2 after it: for a hit
        // at frame 21, from 19.5 to 23.
        for (int i = 0; i < kPoses; ++i) {
            const float frame = hit.srcHitF - kFirstPoseBefore + kPoseStep * static_cast<float>(i);
            peek.ShowFrame(rig_.graph.core->coreSegs.at(hit.seg).clip, frame);
            // The roll goes on after the pose and before the markers are read, so the samples show
            // the blade as it is turned at the contact.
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
    // Undoes HitOf's sum: clip frames become seconds of the attack. Three frames later, at 30
    // frames a second and speed 2, is 0.05 s. A swingAt or followAt set in the segment stays as it
    // is.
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

// Callers check Placed() first, which vouches for both the dummy and its stored place.
void SliceTarget::PlaceDummy() {
    const Node& model = *rig_.model;
    const Vec3 away = Level(model.Rotation() * *slDummyLocal_);
    // The dummy stands at ground height whatever the model's own height is, and faces back along
    // `away`, towards the hero.
    slDevDummy_->Place(Level(model.Position()) + away + kUp * rig_.RoomGround().y,
                       -DirectionOr(away, model.Forward()));
}

}  // namespace Orvessa::Keepwright
