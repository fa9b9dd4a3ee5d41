/*
 * Bends a two-bone limb by the law of cosines, using bone lengths measured in the present pose.
 * SolveLeg finds where the knee must lie, then points the thigh and after it the shin; TwoBoneIK
 * first sets the angle at the middle joint, then swings the whole limb toward the target. Both
 * need a whole limb.
 */
#include "heroes/blade/limb_ik.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A limb is never quite straight, nor quite folded.
constexpr float kSlack = 0.001f;
// As a squared length it stands for 0.0001, too short to give a direction. It also keeps the
// divisor in CosineBetween above zero.
constexpr float kNoBendSquared = 1e-8f;

/// The cosine of a triangle's angle between two of its sides.
float CosineBetween(float side, float otherSide, float opposite) {
    const float twice = std::max(2 * side * otherSide, kNoBendSquared);
    return Clamp((side * side + otherSide * otherSide - opposite * opposite) / twice, -1.0f, 1.0f);
}

/// Turns `bone` about itself so that `child` lies toward `target`.
void PointAt(Node& bone, const Node& child, Vec3 target) {
    const Vec3 from = bone.Position();
    bone.SetRotation(FromToRotation(child.Position() - from, target - from) * bone.Rotation());
}

Vec3 KneeHint(const Limb& leg) {
    const Vec3 hip = leg.upper->Position();
    // Only the part of the knee's offset that lies across the line from hip to foot tells the
    // bend. A straight leg has none, so the thigh's forward is used.
    const Vec3 hint = ProjectOnPlane(leg.middle->Position() - hip, leg.end->Position() - hip);
    return LengthSquared(hint) < kNoBendSquared ? leg.upper->Forward() : hint;
}

}  // namespace

Limb Limb::Leg(Handle<Node> model, const std::string& side) {
    return {.upper = model->FindDeep(side + "UpLeg"),
            .middle = model->FindDeep(side + "Leg"),
            .end = model->FindDeep(side + "Foot")};
}

Limb Limb::Arm(Handle<Node> model, const std::string& side) {
    return {.upper = model->FindDeep(side + "Arm"),
            .middle = model->FindDeep(side + "ForeArm"),
            .end = model->FindDeep(side + "Hand")};
}

void SolveLeg(const Limb& leg, Vec3 target) {
    const Quat footRotation = leg.end->Rotation();
    const Vec3 hip = leg.upper->Position();
    const float thigh = leg.UpperLength();
    const float shin = leg.LowerLength();
    const float reach =
        Clamp(Distance(hip, target), std::abs(thigh - shin) + kSlack, thigh + shin - kSlack);
    const Vec3 toward = Normalized(target - hip);
    const Vec3 bend = Normalized(ProjectOnPlane(KneeHint(leg), toward));

    // With thigh and shin 0.5 and reach 0.8, the cosine is 0.8 and the sine 0.6: the knee goes 0.4
    // along the line and 0.3 out.
    const float cosine = CosineBetween(thigh, reach, shin);
    const float sine = std::sqrt(1 - cosine * cosine);
    PointAt(*leg.upper, *leg.middle, hip + thigh * (toward * cosine + bend * sine));
    PointAt(*leg.middle, *leg.end, hip + toward * reach);
    // Turning the thigh and shin has carried the foot along, so this comes last.
    leg.end->SetRotation(footRotation);
}

void TwoBoneIK(const Limb& limb, Vec3 target) {
    constexpr float kLeastReach = 0.01f;
    const float upper = limb.UpperLength();
    const float lower = limb.LowerLength();
    const float reach =
        Clamp(Distance(limb.upper->Position(), target), kLeastReach, upper + lower - kSlack);

    const Vec3 toUpper = limb.upper->Position() - limb.middle->Position();
    const Vec3 toEnd = limb.end->Position() - limb.middle->Position();
    const Vec3 normal = Cross(toUpper, toEnd);
    const Vec3 axis =
        LengthSquared(normal) < kNoBendSquared ? limb.upper->Right() : Normalized(normal);
    // With both bones and the reach at 0.3, the cosine is 0.5 and the angle 60 degrees; a joint
    // now at 90 turns by -30.
    const float wanted = std::acos(CosineBetween(upper, lower, reach)) * kRadToDeg;
    limb.middle->SetRotation(AngleAxis(wanted - Angle(toUpper, toEnd), axis) *
                             limb.middle->Rotation());
    PointAt(*limb.upper, *limb.end, target);
}

}  // namespace Orvessa::Keepwright
