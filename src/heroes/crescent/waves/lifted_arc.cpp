/*
 * Records the blade's recent positions, turns them into a smooth curve and moves that curve as one
 * turning, growing shape. `Take` returns at least two ribs, which `LiftedArc` relies on for its
 * chord and for the division in `Along`. `Advance` sets how far the arc has flown; the centre, the
 * heading and the placed ribs are computed from that when asked.
 */
#include "heroes/crescent/waves/lifted_arc.hpp"

#include <glm/gtx/spline.hpp>

#include "effects/blocks/easing.hpp"
#include "effects/blocks/vfx_u.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kRecordsFrom = 0.7083333f;  ///< frame 18 of the clip
constexpr int kMostRibs = 12;
constexpr float kInnerShare = 0.38f;
constexpr float kLookAhead = 0.05f;

/// The blade goes far in a frame, so its recorded ribs alone would give the arc corners.
std::vector<ArcRib> Rounded(const std::vector<ArcRib>& ribs) {
    constexpr int kSteps = 4;  // from one to the next
    const int last = Count(ribs) - 1;
    std::vector<ArcRib> round{ribs.front()};
    for (int rib = 0; rib < last; ++rib) {
        // The curve passes through the recorded ribs, and at either end a rib stands in for its
        // missing neighbour. Twelve recorded ribs give 1 + 11 * 4 = 45.
        const ArcRib& before = ribs[std::max(rib - 1, 0)];
        const ArcRib& from = ribs[rib];
        const ArcRib& to = ribs[rib + 1];
        const ArcRib& after = ribs[std::min(rib + 2, last)];
        for (int step = 1; step <= kSteps; ++step) {
            const float share = static_cast<float>(step) / kSteps;
            round.push_back(
                {.tip = glm::catmullRom(before.tip, from.tip, to.tip, after.tip, share),
                 .inner = glm::catmullRom(before.inner, from.inner, to.inner, after.inner, share)});
        }
    }
    return round;
}

}  // namespace

void BladePath::Sk24FxRecord(const HeroRig& rig) {
    // Clearing here keeps the frames of an earlier cast out of the next path.
    if (rig.action.sk24T < kRecordsFrom || !rig.marks.mTip || !rig.marks.mRoot) {
        ribs_.clear();
        return;
    }
    const Vec3 tip = rig.RoomToWorld(rig.marks.mTip->Position());
    const Vec3 root = rig.RoomToWorld(rig.marks.mRoot->Position());
    ribs_.push_back({.tip = tip, .inner = Lerp(tip, root, kInnerShare)});
    if (Count(ribs_) > kMostRibs) {
        ribs_.erase(ribs_.begin());
    }
}

std::vector<ArcRib> BladePath::Take(const WaveLaunch& launch) {
    if (Count(ribs_) < 2) {
        const Vec3 before = launch.tip - launch.swing * (0.4f * ZARN_Vfx::CharH());
        const Vec3 depth = kUp * 0.1f;
        ribs_.clear();
        return {{before, before - depth}, {launch.tip, launch.tip - depth}};
    }
    return Rounded(std::exchange(ribs_, {}));
}

LiftedArc::LiftedArc(std::vector<ArcRib> ribs, const WaveLaunch& launch, const ArcFlight& flight)
    : flight_(flight), ribs_(std::move(ribs)), end_(launch.end) {
    Vec3 inwards{0};
    for (const ArcRib& rib : ribs_) {
        c0_ += rib.tip / static_cast<float>(RibCount());
        inwards += rib.inner - rib.tip;
    }
    // This needs the finished mean, hence a second loop. Ribs relative to the centre can later be
    // turned and scaled about it.
    for (ArcRib& rib : ribs_) {
        rib = {.tip = rib.tip - c0_, .inner = rib.inner - c0_};
    }
    control_ = c0_ + launch.swing * (flight.swingReach * ZARN_Vfx::CharH());
    // The same swing runs either way round on the screen, by where the hero faces.
    const Vec3 left = Normalized(VfxU::Left(ribs_.back().tip - ribs_.front().tip));
    chordN_ = Dot(left, inwards) < 0 ? -left : left;
}

void LiftedArc::Advance(float dt) {
    age_ += dt;
    const float elapsed = age_ / flight_.seconds;
    // Set before `Heading` is asked below, which looks ahead from it. The angle is taken afresh at
    // each call, so the bulging side follows the bending path.
    flown_ = VfxEasing::OutQuad(elapsed);
    const float degrees = SignedAngle(-chordN_, Vec3(Vec2(Heading()), 0), kForward);
    turn_ = Euler(0, 0, SmoothStep(0, degrees, elapsed / flight_.turnedBy));
}

Vec3 LiftedArc::Heading() const {
    const Vec3 step = FxPath(std::min(flown_ + kLookAhead, 1.0f)) - Centre();
    // At the end of the path nothing is left ahead, and a step of almost no length cannot be
    // normalised; the straight line from start to end serves instead.
    return Normalized(LengthSquared(step) < 1e-8f ? end_ - c0_ : step);
}

float LiftedArc::Along(int rib) const {
    return static_cast<float>(rib) / static_cast<float>(RibCount() - 1);
}

ArcRib LiftedArc::RibAt(int rib, float depth) const {
    const auto placed = [this](Vec3 point) {
        return Centre() + turn_ * point * (1 + flight_.growth * flown_);
    };
    const auto& [tip, inner] = ribs_.at(rib);
    return {.tip = placed(tip), .inner = placed(Lerp(tip, inner, depth))};
}

Vec3 LiftedArc::FxPath(float share) const {
    // A quadratic curve that leaves `c0_` towards `control_`, along the swing: halfway it weighs
    // the three points 0.25, 0.5 and 0.25.
    return Lerp(Lerp(c0_, control_, share), Lerp(control_, end_, share), share);
}

}  // namespace Orvessa::Keepwright
