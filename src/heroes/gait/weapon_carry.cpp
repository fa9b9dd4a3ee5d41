/*
 * Two ways to give a great sabre weight, of which a rig gets at most one: LowCarry stands aside
 * when the NATIVE switch is on, and WeaponSpring does nothing without it. LowCarry bends the posed
 * skeleton from the trunk outwards, first the spine, then the arms, then the right hand with the
 * sabre, since each step moves what hangs from it. The arms and hand give way to an action by its
 * clock. WeaponSpring resets the weapon's pivot, takes its rotation as a target and lets a
 * LaggingTurn trail it, on a spring chosen afresh each frame.
 */
#include "heroes/gait/weapon_carry.hpp"

#include "core/log.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {

// ---- LowCarry

namespace {

/// Where a bone's child lies, as right, up and forward.
struct Limb {
    const char* bone;
    const char* child;
    Vec3 direction;
    float sway;  ///< forward, at the height of a step
};
// Upper arms stand before forearms, because turning an arm carries its forearm along. The left
// sways against the right: at a swing of 1 the left arm's forward part is 0.04 + 0.18 = 0.22, and
// the right's is 0.08 - 0.06 = 0.02.
constexpr Limb kLimbs[] = {{"RightArm", "RightForeArm", {0.2f, -1, 0.08f}, -0.06f},
                           {"RightForeArm", "RightHand", {0.1f, -1, 0.62f}, -0.05f},
                           {"LeftArm", "LeftForeArm", {-0.16f, -1, 0.04f}, 0.18f},
                           {"LeftForeArm", "LeftHand", {-0.04f, -1, 0.3f}, 0.12f}};

// Looks at the first sabre alone; the handle is empty if there is none or if that one has no mesh.
Handle<MeshRenderer> SabreOf(Handle<Node> model) {
    const auto sabres = RigidMeshesOf(model, kSabre);
    return sabres.empty() || !sabres.front()->mesh ? Handle<MeshRenderer>() : sabres.front();
}

/// The box of the sabre that the weapon variants were modelled after.
std::optional<Bounds> ReferenceBox() {
    // An empty result makes InitCarry go by the worn sabre's own box.
    if (HeroSwitches::WSUF().empty() || HeroSwitches::LOD100K()) {
        return std::nullopt;
    }
    const Ref<Model> source = ZARN_Res::Load<Model>("ZARN_3D/QUORIL_TL_3D_M2_FB");
    if (!source) {
        return std::nullopt;
    }
    const Handle<Node> model = source->Instantiate({});
    const Handle<MeshRenderer> sabre = SabreOf(model);
    const auto box = sabre ? std::optional(sabre->mesh->LocalBounds()) : std::nullopt;
    // The model was only needed for its bounds, which the optional has copied by now.
    model->DestroyNow();
    return box;
}

/// Turns a bone by that share of what makes its child lie in that direction. Either may be missing.
void PointBone(Handle<Node> bone, Handle<Node> child, Vec3 direction, float weight) {
    if (bone && child) {
        // The turn is in world space, so it goes on the left of the bone's rotation.
        const Quat turn = FromToRotation(child->Position() - bone->Position(), direction);
        bone->SetRotation(Slerp(bone->Rotation(), turn * bone->Rotation(), weight));
    }
}

}  // namespace

LowCarry::LowCarry(HeroRig& rig)
    : rig_(rig),
      applies_(!HeroSwitches::NATIVE() && !HeroSwitches::M2()),
      uprightK_(UprightK()),
      carryDeg_(CarryDeg()) {
    if (applies_) {
        InitCarry();
    }
}

// Without a sabre the node stays empty, and CarryLow then moves the arms but points no blade.
void LowCarry::InitCarry() {
    const Handle<MeshRenderer> sabre = SabreOf(rig_.model);
    if (!sabre) {
        return;
    }
    const Bounds& own = sabre->mesh->LocalBounds();
    Bounds box = ReferenceBox().value_or(own);
    const LongAxis along(box);
    // With its longest side made the smallest, the same search finds the next longest, which is
    // taken for the edge's direction.
    box.extents[along.index] = -1;
    // The directions come from the reference box if there is one, but the length is the worn
    // mesh's own. It reaches from the node's origin to the farther end: a centre at 0.4 with an
    // extent of 0.6 gives 1.0.
    sabre_ = {.node = sabre->GetNode(),
              .axis = along.towardsTip,
              .edge = LongAxis(box).towardsTip,
              .tipLength = std::abs(own.center[along.index]) + own.extents[along.index]};
    Log::Info("[ZARN3D] dao: truc luoi {} canh {} dai (cuc bo) {:.2f}", Format::Vector(sabre_.axis),
              Format::Vector(sabre_.edge), sabre_.tipLength);
}

void LowCarry::Tick() {
    constexpr float kUprightInAction = 0.35f;
    constexpr float kArmSwingPhase = 0.17f;
    carryW_ = applies_ ? WantedWeight() : 0;
    if (!applies_ || Side() == Vec3(0)) {
        return;
    }
    Upright(rig_.action.Plays() ? kUprightInAction : uprightK_);
    const float phase = rig_.motion.Phase(rig_.clips.WalkStride);
    // The swing is 1 at a phase of 0.17 and -1 at 0.67, and it shrinks to nothing as the walk's
    // share does.
    CarryLow(carryW_, std::cos(2 * kPi * (phase - kArmSwingPhase)) * rig_.graph.WalkShare());
}

// Eases out over an action's first 0.2 s and back in over its last 0.35 s, and the larger of the
// two counts. In a clip of 1 s it is 0.5 at 0.1 s, 0 from 0.2 s to 0.65 s, and 1 again at the end.
// A clip shorter than 0.55 s never lets go wholly. An action with no clip in its slot counts as
// rest.
float LowCarry::WantedWeight() const {
    constexpr float kLetGoSeconds = 0.2f;
    constexpr float kTakeBackSeconds = 0.35f;
    const HeroAction& action = rig_.action;
    if (!action.Plays() || !rig_.clips.slots.at(action.actIdx)) {
        return 1;
    }
    const float left = rig_.clips.Len(action.actIdx) - action.atkT;
    return std::max(SmoothStep(1, 0, action.atkT / kLetGoSeconds),
                    SmoothStep(1, 0, left / kTakeBackSeconds));
}

Vec3 LowCarry::Side() const {
    const Handle<Node> left = rig_.FindT("LeftUpLeg");
    const Handle<Node> right = rig_.FindT("RightUpLeg");
    return left && right ? Normalized(ProjectOnPlane(right->Position() - left->Position(), kUp))
                         : Vec3(0);
}

// Takes away only the part of the trunk that lies along the hips' forward direction, so a sideways
// lean stays.
void LowCarry::Upright(float share) {
    const Handle<Node> hips = rig_.FindT("Hips");
    const Handle<Node> head = rig_.FindT("Head");
    if (share <= 0 || !hips || !head) {
        return;
    }
    const Vec3 forward = Cross(Side(), kUp);
    // Each bone takes an equal part of what is left.
    float bonesLeft = 3;
    // From the lowest bone up. Each turn moves the head, so the trunk is measured again for the
    // next bone.
    for (const char* name : {"Spine", "Spine1", "Spine2"}) {
        if (const Handle<Node> bone = rig_.FindT(name)) {
            const Vec3 trunk = head->Position() - hips->Position();
            const Vec3 straighter = trunk - forward * (Dot(forward, trunk) * share / bonesLeft);
            bone->SetRotation(FromToRotation(trunk, straighter) * bone->Rotation());
        }
        // Counted even for a missing bone, so Spine2 divides by 1 whichever bones there are.
        --bonesLeft;
    }
    uprightLean_ = Angle(head->Position() - hips->Position(), kUp);
}

// The directions are built on the hips' level axes, so the arms follow the hips' heading but not
// their tilt. All three right arm bones must be there, while a missing left one is just passed
// over.
void LowCarry::CarryLow(float weight, float swing) {
    if (weight <= 0.001f || !rig_.FindT("RightArm") || !rig_.FindT("RightForeArm") ||
        !rig_.FindT("RightHand")) {
        return;
    }
    const Vec3 side = Side();
    const Vec3 forward = Cross(side, kUp);
    for (const auto& [bone, child, direction, sway] : kLimbs) {
        PointBone(rig_.FindT(bone), rig_.FindT(child),
                  direction.x * side + direction.y * kUp + (direction.z + sway * swing) * forward,
                  weight);
    }
    if (sabre_.node) {
        PointSabre(side, forward, weight);
    }
}

// Finds the turns that the sabre needs and puts them on the hand that bears it, so the grip does
// not slide. It must follow the arms, since the hand's height decides how steeply the blade may
// hang.
void LowCarry::PointSabre(Vec3 side, Vec3 forward, float weight) {
    constexpr float kTipClearance = 0.05f;
    Node& hand = *rig_.FindT("RightHand");
    const Node& sabre = *sabre_.node;
    const float floor = rig_.RoomGround().y;
    const float reach = std::max(sabre_.tipLength * sabre.WorldScale().x, 0.01f);
    // The angle at which the tip would be 0.05 above the floor. With the hand at 0.85 and a reach
    // of 1.6 that is asin(0.8 / 1.6) = 30 degrees, which then wins over a carry of 60. A hand
    // lower than the clearance gives a level blade.
    const float steepest = std::asin(Clamp01((hand.Position().y - floor - kTipClearance) / reach));
    const float tilt = std::min(carryDeg_ * kDegToRad, steepest);
    const Vec3 aim =
        std::cos(tilt) * Normalized(0.7f * side + 0.72f * forward) - std::sin(tilt) * kUp;

    const Quat point = FromToRotation(sabre.Rotation() * sabre_.axis, aim);
    const Vec3 edge = ProjectOnPlane(point * sabre.Rotation() * sabre_.edge, aim);
    const Vec3 wantedEdge = ProjectOnPlane(0.6f * side + 0.2f * forward - 0.4f * kUp, aim);
    // Rolling about the aim itself brings the edge round without moving the tip.
    const Quat roll = AngleAxis(SignedAngle(edge, wantedEdge, aim), aim);
    hand.SetRotation(Slerp(hand.Rotation(), roll * point * hand.Rotation(), weight));

    // Measured after the hand has turned, so it shows the blended result: 0 is level and 90
    // straight down.
    bladeDownDeg_ = Angle(sabre.Rotation() * sabre_.axis, kUp) - 90;
    tipHeightM_ = sabre.ToWorld(sabre_.axis * sabre_.tipLength).y - floor;
}

// ---- LaggingTurn

namespace {

constexpr float kLongestStep = 0.004f;

/// The shorter way round, as its axis times its radians.
Vec3 TurnBetween(const Quat& from, const Quat& to) {
    const Quat turn = to * Inverse(from);
    // A quaternion and its negative are the same rotation. Flipping the axis when w is negative
    // picks the shorter way: 270 degrees one way becomes 90 the other.
    const Vec3 axis = Vec3(turn.x, turn.y, turn.z) * Sign(turn.w);
    return Normalized(axis) * (2 * std::atan2(Length(axis), std::abs(turn.w)));
}

}  // namespace

// ---- WeaponSpring

namespace {

constexpr OnUnlessZero LagsInWalk{"-zarnwalkinertia"};

using Spring = LaggingTurn::Spring;

constexpr Spring kWalking{.maxLag = 6, .hertz = 3.2f, .damping = 0.45f};
constexpr Spring kLight{.maxLag = 7, .hertz = 4, .damping = 0.6f};
constexpr Spring kHeavy{.maxLag = 14, .hertz = 2.5f, .damping = 0.5f};

}  // namespace

const Quat& LaggingTurn::Follow(const Quat& target, const Spring& spring, float seconds) {
    // The target's own speed since the last call. Damping works on the difference from it, so it
    // does not hold back a turn that keeps pace with the hand.
    const Vec3 targetSpin = seconds > 1e-5f ? TurnBetween(lastTarget_, target) / seconds : Vec3(0);
    lastTarget_ = target;

    const float omega = 2 * kPi * spring.hertz;
    // A frame of 0.016 s is cut into 4 steps. At least one is taken, so a frame of no length does
    // not divide by zero.
    const int steps = std::max(CeilToInt(seconds / kLongestStep), 1);
    const float step = seconds / steps;
    for (int i = 0; i < steps; ++i) {
        // The spin is changed before the turn uses it; with the short steps, this order keeps the
        // spring from gaining energy.
        spin_ += step * (omega * omega * TurnBetween(turn_, target) -
                         2 * spring.damping * omega * (spin_ - targetSpin));
        turn_ = glm::normalize(AngleAxis(step * Length(spin_) * kRadToDeg, spin_) * turn_);
    }
    if (const float lag = Lag(); lag > spring.maxLag) {
        // Lag() measures from the target stored above. A lag of 21 degrees with a limit of 7 keeps
        // a third of the way from the target, which is 7.
        turn_ = Slerp(target, turn_, spring.maxLag / lag);
    }
    return turn_;
}

WeaponSpring::WeaponSpring(HeroRig& rig)
    : rig_(rig), isNative_(HeroSwitches::NATIVE()), mode_(INERTIA()), lagsInWalk_(LagsInWalk()) {}

void WeaponSpring::WeaponInertia(float dt) {
    const Handle<Node> pivot = rig_.marks.wPivot;
    if (!isNative_ || !pivot) {
        return;
    }
    // Otherwise the last frame's lag would be part of the new target and build up.
    rig_.marks.ResetPivot();
    const std::optional<Spring> spring = SpringNow();
    if (!spring) {
        // Dropped, so that the next lag starts at rest on the pivot and not from an old rotation.
        turn_.reset();
        return;
    }
    if (!turn_) {
        turn_.emplace(pivot->Rotation());
    }
    pivot->SetRotation(turn_->Follow(pivot->Rotation(), *spring, dt));
}

std::optional<Spring> WeaponSpring::SpringNow() const {
    constexpr float kLeastWalk = 0.05f;
    // After a blow's contact the weapon stays loose for so long, and takes as long again to settle.
    constexpr float kSettleSeconds = 0.25f;
    if (mode_ < 1) {
        const float walk = rig_.layers.locomotion->WalkArmWeight();
        Spring spring = kWalking;
        // The limit grows with the walk's weight, so the lag fades in and out with it.
        spring.maxLag *= walk;
        return lagsInWalk_ && walk > kLeastWalk ? std::optional(spring) : std::nullopt;
    }
    const HeroAction& action = rig_.action;
    // With contact at 0.4 s this stays 0 until 0.65 s, is 0.5 at 0.775 s and 1 from 0.9 s. Before
    // contact it is 0 too, and out of an action 1.
    const float settled =
        action.Plays() ? Clamp01((action.atkT - AttackChain::ContactS()) / kSettleSeconds - 1) : 1;
    Spring spring = mode_ == 1 ? kLight : kHeavy;
    // Settled means tighter and quicker, not rigid: the light spring goes from 7 degrees to 2.8
    // and from 4 hertz to 7.2.
    spring.maxLag *= 1 - 0.6f * settled;
    spring.hertz *= 1 + 0.8f * settled;
    return spring;
}

}  // namespace Orvessa::Keepwright
