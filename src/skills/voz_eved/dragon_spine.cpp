/*
 * Lays out the ways that dragons fly and bends a skeleton along them. A way is a row of points
 * with their running length, so a place on it is found by metres from the start. RestSpine finds
 * the bones, scales the model and records how they rest; only then can PoseSpine hang each joint
 * behind the nose by its measured distance. Places before the start give the first point, so a
 * dragon seems to pour out of it.
 */
#include "skills/voz_eved/dragon_spine.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/toolkit/aim.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The model lies on its back.
constexpr OnWhenOne FLIP{"-zarncbflip", true};
/// How far it shows its flank to the camera: not at all at 0, and fully at 1.
constexpr NumberOption BANK{"-zarncbbank", 0.75f};

/// A bone, and the joints that it runs from and to.
struct SpineBone {
    std::string_view name;
    int from = 0;
    int to = 0;
};
// Joints count from the nose at 0 to the tip of the tail at 13. Neck bones run towards the nose,
// tail bones away from it, and both chains start at joint 4.
constexpr SpineBone SPINE[DragonSpine::kBones] = {
    {"NECK0", 4, 3},   {"NECK1", 3, 2},   {"NECK2", 2, 1},  {"HEAD", 1, 0},  {"TAIL0", 4, 5},
    {"TAIL1", 5, 6},   {"TAIL2", 6, 7},   {"TAIL3", 7, 8},  {"TAIL4", 8, 9}, {"TAIL5", 9, 10},
    {"TAIL6", 10, 11}, {"TAIL7", 11, 12}, {"TAIL8", 12, 13}};
constexpr int kHead = 3;
constexpr int kTail = 12;
/// Where neck and tail meet.
constexpr int kRootJoint = 4;

/// Turns z along `along`, and y towards `side` x `along`.
Quat Frame(Vec3 along, Vec3 side) {
    return LookRotation(along, Cross(side, along));
}

/// Where the back of a dragon in flight points: up, and towards the edge of the picture.
Vec3 BackOf(Vec3 flight) {
    const Vec3 across = Normalized(Cross(ZARN_World3D::TowardCam(), flight));
    const Vec3 onScreen = across == Vec3(0) ? kUp : across * Sign(across.y);
    const Vec3 level = Normalized(ProjectOnPlane(kUp, flight));
    // Banking fades out as `across` nears the level, where its sign flips and the dragon would
    // otherwise roll over at once. At a height of 0.2 the factor is 0.5, and from 0.4 on it is
    // full.
    const float bank = Clamp01(BANK() * std::min(2.5f * std::abs(onScreen.y), 1.0f));
    return Normalized(Lerp(level == Vec3(0) ? onScreen : level, onScreen, bank));
}

}  // namespace

void FlightPath::Add(Vec3 point) {
    // The length goes in first, as it is measured from the point that is still the last one.
    pathS.push_back(pathP.empty() ? 0 : pathS.back() + Distance(pathP.back(), point));
    pathP.push_back(point);
}

Vec3 FlightPath::PathAt(float distance) const {
    // Finds the first point beyond `distance`, so the stretch used has a length above zero even
    // where points repeat. With lengths 0, 1 and 3, a distance of 2 lies halfway between the last
    // two points. The way must hold at least one point.
    const auto next = std::ranges::upper_bound(pathS, distance);
    if (next == pathS.begin()) {
        return pathP.front();
    }
    if (next == pathS.end()) {
        return pathP.back();
    }
    const auto i = next - pathS.begin();
    return Lerp(pathP[i - 1], pathP[i], InverseLerp(pathS[i - 1], pathS[i], distance));
}

FlightPath BuildPath(Vec3 from, Vec3 to, const Sway& sway, bool steep) {
    constexpr float kStep = 0.03f;
    constexpr float kRunOut = 3;
    const Vec3 way = to - from;
    // The floor keeps the divisions by `span` sound when hand and target coincide.
    const float span = std::max(Length(way), 0.5f);
    const Vec3 aside =
        Cross(kUp, Flat(way)) * (sway.side * sway.width * Clamp(0.2f * span, 0.45f, 0.85f));
    const Vec3 arch = kUp * (sway.height * (steep ? Clamp(0.42f * span, 1.4f, 2.4f)
                                                  : Clamp(0.2f * span, 0.55f, 1)));
    FlightPath path;
    const int steps = FloorToInt(span / kStep);
    for (int i = 0; i <= steps; ++i) {
        const float share = kStep * i / span;
        const float bulge = std::sin(kPi * share);
        // Both waves are zero at the ends, so the way starts in the hand and meets the target. The
        // sway is also zero in the middle, where it changes sides, while the arch is highest
        // there.
        path.Add(from + way * share + aside * (bulge * std::sin(2 * kPi * share)) + arch * bulge);
    }
    path.Add(to);
    // Taken before the run-out is added, as `s1` has to mark the target and not the end.
    path.s1 = path.Length();
    for (float beyond = kStep; beyond <= kRunOut; beyond += kStep) {
        path.Add(to + way * (beyond / span));
    }
    return path;
}

FlightPath BuildPathErupt(Vec3 around, float side, float phase) {
    constexpr int kSteps = 140;
    constexpr float kLowest = -3.2f;
    constexpr float kRise = 7.8f;
    constexpr float kTurns = 1.15f;
    constexpr float kMeetsAt = 1;  // metres above the ground
    FlightPath path;
    for (int i = 0; i <= kSteps; ++i) {
        const float share = static_cast<float>(i) / kSteps;
        const float height = kLowest + kRise * share;
        // 0.85 m wide up to half a metre below the ground, then narrower: 0.6 m at a height of 2,
        // and 0.35 m from 4.5 on.
        const float radius = 0.85f - 0.5f * Clamp01((height + 0.5f) / 5);
        const float angle = (phase + share * side * kTurns * 360) * kDegToRad;
        path.Add(
            {around.x + radius * std::cos(angle), height, around.z + radius * std::sin(angle)});
        // Zero means not yet found, so only the first point at 1 m or higher counts: step 76 of
        // 140, at about 1.03 m.
        if (path.s1 == 0 && height >= kMeetsAt) {
            path.s1 = path.Length();
        }
    }
    return path;
}

std::optional<DragonSpine> DragonSpine::RestSpine(Handle<Node> model, float length) {
    DragonSpine spine;
    for (int i = 0; i < kBones; ++i) {
        spine.bones[i] = model->FindDeep(SPINE[i].name);
    }
    spine.root = model->FindDeep("ROOT");
    if (!spine.root || std::ranges::count(spine.bones, Handle<Node>()) > 0) {
        return std::nullopt;
    }
    spine.Measure();
    // A spine that measures 2 m and should be 4 m long gets a scale of 2. This replaces the scale
    // of the model, so it has to arrive with a scale of 1.
    const float scale = length / std::max(spine.jd.back(), 1e-4f);
    model->SetLocalScale(scale);
    // Scaling changed the distances, and PoseSpine needs them in metres.
    spine.Measure();
    Log::Info("[BENCH] CB rong: dai {} m, ti le {}", Format::Number(spine.jd.back(), "0.00"),
              Format::Number(scale, "0.000"));
    return spine;
}

Vec3 DragonSpine::Ahead() const {
    const Vec3 way = bones[kHead]->Position() - bones[kTail]->Position();
    return Normalized(Vec3(way.x, 0, way.z));
}

DragonSpine::Joints DragonSpine::FindJoints() const {
    constexpr float kNose = 0.18947367f;  // beyond the last bones, as shares of the length
    constexpr float kTailTip = 0.16842106f;
    Joints joints{};
    // From the tail on: where it meets the neck, the neck's bone tells the place.
    for (int bone = kBones - 1; bone >= 0; --bone) {
        // NECK0 and TAIL0 both start at joint 4, and NECK0 is written last.
        joints[SPINE[bone].from] = bones[bone]->Position();
    }
    const float length = Distance(joints[1], joints[12]);
    // No bone starts at the nose or at the tip of the tail, so both are estimated. The nose points
    // about 22 degrees below the level.
    joints[0] = joints[1] + Normalized(Ahead() * 0.92f - kUp * 0.38f) * (length * kNose);
    joints[13] = joints[12] + Normalized(joints[12] - joints[11]) * (length * kTailTip);
    return joints;
}

void DragonSpine::Measure() {
    const Joints joints = FindJoints();
    for (int joint = 1; joint < kJoints; ++joint) {
        jd[joint] = jd[joint - 1] + Distance(joints[joint - 1], joints[joint]);
    }
    restSide = Normalized(Cross(Ahead(), kUp));
    for (int bone = 0; bone < kBones; ++bone) {
        restRot[bone] = bones[bone]->Rotation();
        restDir[bone] = Normalized(joints[SPINE[bone].to] - joints[SPINE[bone].from]);
    }
}

void DragonSpine::PoseSpine(const FlightPath& path, float sHead, Vec3 flight) const {
    constexpr float kNear = 0.03f;
    Joints qj{};
    for (int joint = 0; joint < kJoints; ++joint) {
        qj[joint] = path.PathAt(sHead - jd[joint]);
    }
    // The root goes before the bones, since moving it later would carry along those that hang from
    // it.
    root->SetPosition(qj[kRootJoint]);

    const Vec3 back = BackOf(flight) * (FLIP() ? -1.0f : 1.0f);
    for (int bone = 0; bone < kBones; ++bone) {
        const auto& [name, from, to] = SPINE[bone];
        const float s = sHead - jd[from];
        Vec3 tangent = Normalized(path.PathAt(s + kNear) - path.PathAt(s - kNear));
        // Both samples fall on the same point when the place lies well before the start or past
        // the end.
        if (tangent == Vec3(0)) {
            tangent = flight;
        }
        // Joints that still wait at the start lie on each other.
        Vec3 along = Normalized(qj[to] - qj[from]);
        if (along == Vec3(0)) {
            // Tail bones point against the flight, so they take the tangent reversed.
            along = to < from ? tangent : -tangent;
        }
        bones[bone]->SetPosition(qj[from]);
        // Turns the bone from its resting frame into the one in flight, on top of its resting
        // rotation. The side comes from the tangent and not from `along`, so it is the same for
        // neck and tail, as `restSide` is at rest.
        bones[bone]->SetRotation(Frame(along, Cross(tangent, back)) *
                                 Inverse(Frame(restDir[bone], restSide)) * restRot[bone]);
    }
}

}  // namespace Orvessa::Keepwright::Skills
