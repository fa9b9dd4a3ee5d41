#include "skills/doan_thi/phantom_hand.hpp"

#include <numeric>

#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The full-grown hand's length, in metres.
constexpr NumberOption NdSize{"-zarnndhand", 2.2f};
/// Points with the other end of the model.
constexpr OnWhenOne PointsWithTheOtherEnd{"-zarnndtipflip"};

constexpr Color kGolden{0.7f, 0.45f, 0.16f};

int LongestAxis(Vec3 sides) {
    if (sides.x >= sides.y && sides.x >= sides.z) {
        return 0;
    }
    return sides.y >= sides.z ? 1 : 2;
}

/// One end of the model.
struct HandEnd {
    std::vector<Vec3> corners;

    Vec3 Middle() const {
        const Vec3 sum = std::accumulate(corners.begin(), corners.end(), Vec3(0));
        return sum / std::max(static_cast<float>(corners.size()), 1.0f);
    }
    /// The square of how far its corners reach from its middle.
    float Spread() const {
        const Vec3 middle = Middle();
        float spread = 0;
        for (const Vec3 corner : corners) {
            spread = std::max(spread, LengthSquared(corner - middle));
        }
        return spread;
    }
};

/// The end with fewer corners is the finger, the other the wrist.
Vec3 FindFingertip(const Mesh& hand) {
    constexpr float kEndShare = 0.06f;
    const Bounds& box = hand.LocalBounds();
    const int axis = LongestAxis(box.Size());
    const float band = kEndShare * box.Size()[axis];
    HandEnd low;
    HandEnd high;
    for (const Vec3 corner : hand.Data().positions) {
        if (corner[axis] < box.Min()[axis] + band) {
            low.corners.push_back(corner);
        } else if (corner[axis] > box.Max()[axis] - band) {
            high.corners.push_back(corner);
        }
    }
    const bool isHigh = (low.corners.size() >= high.corners.size()) != PointsWithTheOtherEnd();
    Vec3 tip = (isHigh ? high : low).Middle();
    tip[axis] = isHigh ? box.Max()[axis] : box.Min()[axis];
    Log::Info("[BENCH] ngon tro: truc {} n {}/{} toa {}/{} -> {}", axis, low.corners.size(),
              high.corners.size(), Format::Number(low.Spread(), "0.000"),
              Format::Number(high.Spread(), "0.000"), isHigh ? "max" : "min");
    return tip;
}

/// From the middle of a hand of length 1 to its fingertip.
Vec3 FindReach(const MeshDef& hand, bool hasShader) {
    const Vec3 tip = FindFingertip(*hand.mesh);
    Log::Info("[BENCH] ban tay hu anh: {} dinh, dai {} shader {}", hand.mesh->VertexCount(),
              Format::Number(hand.size, "0.00"), hasShader ? "True" : "False");
    return hand.bas * (tip - hand.mesh->LocalBounds().center) / hand.size;
}

}  // namespace

PhantomHand::PhantomHand(Seq& fx) {
    if (const MeshDef* hand = MeshDef::LoadMesh("DT_HAND")) {
        body_ = MakeMA(fx, *hand, "ZARN_W3DFxPhantom");
        static const Vec3 reach = FindReach(*hand, static_cast<bool>(body_));
        reach_ = reach;
    }
}

void PhantomHand::Place(const Pose& pose) {
    const float size = NdSize() * pose.grown;
    tip_ = pose.at + pose.aim * (size * Length(reach_));
    if (pose.alpha <= 0.01f) {
        body_.Hide();
        return;
    }
    // Turned by way of its level pose, so that the back of the hand stays up.
    body_.Place({.at = pose.at,
                 .size = size,
                 .rot = LookRotation(pose.aim) * Inverse(LookRotation(Normalized(reach_)))});
    body_.Tint(kGolden.WithAlpha(pose.alpha));
    body_.Set("_Burst", pose.flare);
}

}  // namespace Orvessa::Keepwright::Skills
