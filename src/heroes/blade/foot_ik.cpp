/*
 * Bends limbs so that their ends reach given points, moves the feet in steps during a cross-fade,
 * and reports when a foot lands. TransitionIK looks for the fade at the given time; on entering
 * it, the feet's present places and those just after the fade are stored, and Stride then moves
 * each foot between the two through SolveLeg. Leaving the fade drops the stored pair. FeetTick is
 * independent of this and watches only the height of the foot marks against the lowest one seen.
 */
#include "heroes/blade/foot_ik.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "heroes/blade/blade_measure.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- Limb

namespace {

/// A limb is never quite straight, nor quite folded.
constexpr float kSlack = 0.001f;
constexpr float kNoBendSquared = 1e-8f;

/// The cosine of a triangle's angle between two of its sides.
float CosineBetween(float side, float otherSide, float opposite) {
    const float twice = std::max(2 * side * otherSide, kNoBendSquared);
    // The law of cosines: sides 3 and 4 with 5 opposite give (9 + 16 - 25) / 24 = 0, a right
    // angle. The clamp keeps rounding from leaving the range that acos and the square root accept.
    return Clamp((side * side + otherSide * otherSide - opposite * opposite) / twice, -1.0f, 1.0f);
}

/// Turns `bone` about itself so that `child` lies toward `target`.
void PointAt(Node& bone, const Node& child, Vec3 target) {
    const Vec3 from = bone.Position();
    bone.SetRotation(FromToRotation(child.Position() - from, target - from) * bone.Rotation());
}

Vec3 KneeHint(const Limb& leg) {
    const Vec3 hip = leg.upper->Position();
    // The part of the thigh that points away from the line from hip to foot, so the knee keeps
    // bending the way it already does. A straight leg has no such part, and the thigh's forward
    // direction decides.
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
    // Turning the thigh and shin carries the foot along, so its rotation is saved here and put
    // back at the end.
    const Quat footRotation = leg.end->Rotation();
    const Vec3 hip = leg.upper->Position();
    const float thigh = leg.UpperLength();
    const float shin = leg.LowerLength();
    // With a thigh of 0.45 and a shin of 0.40 the reach stays between 0.051 and 0.849. A target
    // beyond that is approached along the same line, and the leg does not lock straight.
    const float reach =
        Clamp(Distance(hip, target), std::abs(thigh - shin) + kSlack, thigh + shin - kSlack);
    const Vec3 toward = Normalized(target - hip);
    const Vec3 bend = Normalized(ProjectOnPlane(KneeHint(leg), toward));

    const float cosine = CosineBetween(thigh, reach, shin);
    const float sine = std::sqrt(1 - cosine * cosine);
    // The hip goes first: it moves the knee into place, and the shin is then aimed from where the
    // knee has come to lie.
    PointAt(*leg.upper, *leg.middle, hip + thigh * (toward * cosine + bend * sine));
    PointAt(*leg.middle, *leg.end, hip + toward * reach);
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
    // A straight limb spans no plane to bend in, so the upper bone's own right axis is used.
    const Vec3 axis =
        LengthSquared(normal) < kNoBendSquared ? limb.upper->Right() : Normalized(normal);
    // The middle joint is opened or closed first, which sets the distance from end to end; the
    // whole limb is then swung toward the target. Two bones of 0.3 and a reach of 0.3 want 60
    // degrees, so a joint now at 90 turns by -30.
    const float wanted = std::acos(CosineBetween(upper, lower, reach)) * kRadToDeg;
    limb.middle->SetRotation(AngleAxis(wanted - Angle(toUpper, toEnd), axis) *
                             limb.middle->Rotation());
    PointAt(*limb.upper, *limb.end, target);
}

// ---- FootIk

namespace {

/// See `TransitionIK`: 0 is off.
constexpr IntegerOption StepsInFade{"-zarnfootik"};

/// When a foot moves, in shares of the cross-fade, and how many metres it is lifted.
struct StepTiming {
    float from = 0;
    float to = 1;
    float lift = 0;
};
constexpr StepTiming kHop{.from = 0.3f, .to = 0.85f, .lift = 0.03f};
constexpr StepTiming kEarly{.from = 0.05f, .to = 0.5f, .lift = 0.07f};
constexpr StepTiming kLate{.from = 0.5f, .to = 0.95f, .lift = 0.07f};

constexpr float kMoment = 0.001f;

const CoreSeg* FirstFrozenFade(const CoreSequence& sequence) {
    // The last segment is left out, as it has none after it to fade into.
    for (int i = 0; i + 1 < Count(sequence.coreSegs); ++i) {
        if (const CoreSeg& segment = sequence.coreSegs[i]; segment.frozenOut && segment.blend > 0) {
            return &segment;
        }
    }
    return nullptr;
}

}  // namespace

float FootIk::Step::Travel() const {
    return Length(Level(to - from));
}

FootIk::FootIk(HeroRig& rig)
    : rig_(rig),
      FOOTIK(StepsInFade()),
      legs_{Limb::Leg(rig.model, "Left"), Limb::Leg(rig.model, "Right")} {}

void FootIk::TransitionIK(float time) {
    const bool canStep = FOOTIK != 0 && rig_.graph.core && legs_[0].IsWhole() && legs_[1].IsWhole();
    const CoreSeg* frozen = canStep ? FirstFrozenFade(*rig_.graph.core) : nullptr;
    // A segment that starts at 1.0 s and lasts 0.5 s, with a blend of 0.2 s, fades from 1.5 s to
    // 1.7 s.
    const float begin = frozen ? frozen->start + frozen->dur : 0;
    if (!frozen || time < begin || time > begin + frozen->blend) {
        steps_.reset();
        return;
    }
    if (!steps_) {
        // Looked up once for each fade, since the feet's starting places must be those at its
        // beginning, before Stride has moved them.
        steps_ = LookAhead(begin + frozen->blend, frozen->blend);
    }
    Stride((time - begin) / std::max(frozen->blend, kMoment));
}

FootIk::StepPair FootIk::LookAhead(float fadeEnd, float fadeLength) const {
    Step left{.from = legs_[0].end->Position()};
    Step right{.from = legs_[1].end->Position()};
    // The starting places have to be read before this line. The peek ends with the function and
    // gives the bones their present pose back, so only the stored positions remain.
    PosePeek peek(rig_);
    peek.ShowSequence(fadeEnd + kMoment);
    left.to = legs_[0].end->Position();
    right.to = legs_[1].end->Position();
    Log::Info("[ZARN3D] DOI TAN mode {} | chan trai dich {} m, chan phai {} m | noi {} s", FOOTIK,
              Format::Number(left.Travel(), "0.000"), Format::Number(right.Travel(), "0.000"),
              Format::Number(fadeLength, "0.00"));
    return {left, right};
}

void FootIk::Stride(float progress) const {
    const StepPair& steps = *steps_;
    const int farther = steps[0].Travel() >= steps[1].Travel() ? 0 : 1;
    for (int side = 0; side < Count(steps); ++side) {
        const StepTiming& inTurn = side == farther ? kEarly : kLate;
        const StepTiming& timing = FOOTIK == kBothAtOnce ? kHop : inTurn;
        // The early foot at progress 0.275 is halfway through its window of 0.05 to 0.5. It then
        // lies midway between its two places and at the full lift of 0.07 m; at both ends of the
        // window the lift is 0.
        const float done = SmoothStep(0, 1, InverseLerp(timing.from, timing.to, progress));
        SolveLeg(legs_[side], Lerp(steps[side].from, steps[side].to, done) +
                                  kUp * (timing.lift * std::sin(done * kPi)));
    }
}

void FootIk::FeetTick(float time, const std::function<void(std::string_view, Vec3)>& landed) {
    if (!rig_.marks.footL || !rig_.marks.footR) {
        return;
    }
    const Vec3 ground = kUp * rig_.RoomGround().y;
    const Vec3 left = rig_.marks.footL->Position() - ground;
    const Vec3 right = rig_.marks.footR->Position() - ground;
    const float lowest = std::min(left.y, right.y);
    // Negative times only lower the base. From 0 on it stays fixed, or is taken from the first
    // frame if there was none before, so FootCheck finds it set.
    if (time < 0 || !fBase_) {
        fBase_ = std::min(fBase_.value_or(lowest), lowest);
    }
    if (time < 0) {
        return;
    }
    if (FootCheck(fRaisedL_, left.y)) {
        // The mark's height is replaced by the ground's, so the landing is reported on the floor
        // under the foot.
        landed("L", Level(left) + ground);
    }
    if (FootCheck(fRaisedR_, right.y)) {
        landed("R", Level(right) + ground);
    }
}

bool FootIk::FootCheck(bool& raised, float height) const {
    constexpr float kLandsBelow = 0.02f;   // metres above the lowest stance
    constexpr float kRaisedAbove = 0.05f;  // metres above the lowest stance
    // Two thresholds keep a foot near one of them from landing again and again. With a base of
    // 0.10 m it counts as raised above 0.15 m and lands below 0.12 m; in between, the state stays
    // as it was.
    const bool lands = raised && height < *fBase_ + kLandsBelow;
    raised = raised ? !lands : height > *fBase_ + kRaisedAbove;
    return lands;
}

}  // namespace Orvessa::Keepwright
