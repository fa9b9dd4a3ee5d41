#include "skills/doan_thi/phantom_hand.hpp"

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
    int corners = 0;
    Vec3 sum{0};

    void Add(Vec3 corner) {
        ++corners;
        sum += corner;
    }
    Vec3 Middle() const { return sum / static_cast<float>(std::max(corners, 1)); }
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
            low.Add(corner);
        } else if (corner[axis] > box.Max()[axis] - band) {
            high.Add(corner);
        }
    }
    const bool isHigh = (low.corners >= high.corners) != PointsWithTheOtherEnd();
    Vec3 tip = (isHigh ? high : low).Middle();
    tip[axis] = isHigh ? box.Max()[axis] : box.Min()[axis];
    Log::Info("[BENCH] ban tay hu anh: {} dinh, dai {}", hand.VertexCount(),
              Format::Number(box.Size()[axis], "0.00"));
    Log::Info("[BENCH] ngon tro: truc {} n {}/{} -> {}", axis, low.corners, high.corners,
              isHigh ? "max" : "min");
    return tip;
}

Vec3 FingerReach(const MeshDef& hand) {
    static const Vec3 reach =
        hand.bas * (FindFingertip(*hand.mesh) - hand.mesh->LocalBounds().center) / hand.size;
    return reach;
}

}  // namespace

PhantomHand::PhantomHand(Seq& fx) {
    if (const MeshDef* hand = MeshDef::LoadMesh("DT_HAND")) {
        body_ = MakeMA(fx, *hand, "ZARN_W3DFxPhantom");
        reach_ = FingerReach(*hand);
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
