/*
 * Puts a hero's weapons where its gait needs them, by blending each one from its animated place
 * toward a wanted one in the world. The first RunWeaponTick surveys the weapons; then the walk is
 * corrected and after it the run, by the weights of their clips in the graph. PullOf says how
 * strongly, ShaftDirection which way the shaft points, and HoldForRun sets the grip in the right
 * palm. SwordGripFix uses the same records in attacks to turn over a blade that points away from
 * the thumb.
 */
#include "heroes/gait/weapon_hold.hpp"

#include "core/log.hpp"
#include "heroes/gait/locomotion.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "rev" lets a runner's blade point backwards.
constexpr TextOption RunningGrip{"-zarnrungrip", "fwd"};

/// The double-blade sect stands with its weapons raised.
constexpr OnWhenOne RaisesBlades{"-zarnvdidleup", true};

/// Closes the hands around the shaft.
constexpr OnUnlessZero FixesGrip{"-zarngripfix"};

using namespace HeroSlot;
using Running = RunWpn::Running;

// A pull weaker than this moves nothing, and an attack weaker than this turns no grip.
constexpr float kLeastWeight = 0.01f;

// Where an aimed blade points, in the model's axes.
constexpr Vec3 kLeading{0.22f, 0.55f, 0.78f};
constexpr Vec3 kTrailing{0.18f, 0.42f, -0.85f};
constexpr Vec3 kRaised{0.08f, 0.95f, 0.22f};

// In world space.
struct Placing {
    Vec3 position;
    Quat rotation;
};

// The offset is turned by the model and not by the anchor, so the weapon moves with the anchor but
// does not twist with it.
Placing AsInOwnWalk(const RunWpn& record, const Node& model) {
    return {.position = record.anchor->Position() + model.Rotation() * record.off,
            .rotation = model.Rotation() * record.rot};
}

// Here the hand's own frame is used, so the weapon follows each turn of the hand.
Placing AsInIdle(const RunWpn& record) {
    return {.position = record.hand->ToWorld(record.hOff),
            .rotation = record.hand->Rotation() * record.hRot};
}

void MoveToward(Node& weapon, const Placing& target, float weight) {
    if (weight >= kLeastWeight) {
        weapon.SetRotation(Slerp(weapon.Rotation(), target.rotation, weight));
        weapon.SetPosition(Lerp(weapon.Position(), target.position, weight));
    }
}

// The pivot is a point in the world, and whatever part of the weapon lies there stays where it is.
void TurnAbout(Node& weapon, Vec3 pivot, const Quat& turn) {
    weapon.SetPosition(pivot + turn * (weapon.Position() - pivot));
    weapon.SetRotation(turn * weapon.Rotation());
}

Steps HideForAWhile(Handle<Node> model, bool right, float delay, float seconds) {
    if (delay > 0) {
        co_await Seconds(delay);
    }
    // The model may have gone during the delay.
    if (!model) {
        co_return;
    }
    std::vector<Handle<Renderer>> hidden;
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        const std::string& name = part->GetNode()->Name();
        // The right side is whatever lacks the "_L" ending. Parts that are already off are not
        // noted, so the end of the wait does not switch them on.
        if (part->Enabled() && name.starts_with("WEAPON_SPEAR") && name.ends_with("_L") != right) {
            part->SetEnabled(false);
            hidden.push_back(part);
        }
    }
    co_await Seconds(seconds);
    for (const Handle<Renderer>& part : hidden) {
        if (part) {
            part->SetEnabled(true);
        }
    }
}

}  // namespace

WeaponHold::WeaponHold(HeroRig& rig)
    : rig_(rig),
      trailsBlade_(RunningGrip() == "rev"),
      raisesWhenIdle_(rig.sect.raisesIdleSword && RaisesBlades()),
      fixesGrip_(FixesGrip()) {}

void WeaponHold::RunWeaponTick() {
    // Marked as done before the survey, so a hero without weapons is not surveyed again each
    // frame.
    if (!std::exchange(isSurveyed_, true)) {
        TakeSurvey();
    }
    CarryTick();
    const bool anyAimed = std::ranges::count(weapons_, Running::Aimed, &RunWpn::running) > 0;
    // Under that layer the sect's own walk holds the weapons already.
    if (rig_.layers.locomotion->HasRunUpper() && !anyAimed) {
        return;
    }
    const Pull pull = PullOf(anyAimed);
    for (RunWpn& record : weapons_) {
        HoldForRun(record, pull);
    }
}

void WeaponHold::TakeSurvey() {
    Locomotion& locomotion = *rig_.layers.locomotion;
    weapons_ = RunWeaponInit(rig_, locomotion.HasHold());
    if (weapons_.empty()) {
        return;
    }
    rig_.graph.Evaluate();
    locomotion.walkHoldOff =
        std::ranges::count(weapons_, RunWpn::Walking::OnBack, &RunWpn::walking) > 0;
    ++RunWeaponFixes;
    Log::Info("[RUNWPN] {}{} {} vu khi, neo {}", rig_.code, rig_.clips.run2h ? " 2 TAY" : "",
              weapons_.size(), weapons_.front().anchor->Name());
}

// A weapon worn on the back keeps to its anchor, and one carried as in idle keeps to its hand,
// both by the walk's weight.
void WeaponHold::CarryTick() const {
    for (const RunWpn& record : weapons_) {
        if (record.walking != RunWpn::Walking::AsAnimated) {
            const bool isOnBack = record.walking == RunWpn::Walking::OnBack;
            MoveToward(*record.weapon,
                       isOnBack ? AsInOwnWalk(record, *rig_.model) : AsInIdle(record),
                       rig_.graph.Weight(WALK));
        }
    }
}

// Without an aimed blade only the run pulls, and attacks do not weaken it. An aimed blade lets go
// at twice the attack's weight: 0.25 halves the pull and 0.5 ends it. The walk pulls too, unless
// the blade trails.
WeaponHold::Pull WeaponHold::PullOf(bool anyAimed) const {
    const HeroGraph& graph = rig_.graph;
    if (!anyAimed) {
        return {.travelling = graph.Weight(RUN)};
    }
    const float calm = Clamp01(1 - 2 * AttackWeight());
    const float travelling = graph.Weight(RUN) + (trailsBlade_ ? 0 : graph.Weight(WALK));
    return {.travelling = calm * Clamp01(travelling),
            .raised = raisesWhenIdle_ ? calm * graph.Weight(IDLE) : 0};
}

void WeaponHold::HoldForRun(RunWpn& record, Pull pull) const {
    // This also keeps the sum that ShaftDirection divides by above zero.
    if (pull.travelling + pull.raised < kLeastWeight) {
        return;
    }
    Placing target = AsInOwnWalk(record, *rig_.model);
    if (const std::optional<Vec3> direction = ShaftDirection(record, pull)) {
        const WeaponShape& shape = record.shape;
        target.rotation =
            FromToRotation(target.rotation * shape.shaft, *direction) * target.rotation;
        // Uses the rotation just set: the palm's position less the turned and scaled grip offset
        // leaves the grip in the palm.
        target.position =
            RightPalm(rig_) - target.rotation * (shape.grip * record.weapon->WorldScale());
    }
    // Only an aimed blade is raised in idle; the others follow the run alone.
    const float raised = record.running == Running::Aimed ? pull.raised : 0;
    MoveToward(*record.weapon, target, pull.travelling + raised);
}

// Nothing means that the weapon keeps the rotation of its own walk.
std::optional<Vec3> WeaponHold::ShaftDirection(RunWpn& record, Pull pull) const {
    if (record.running == Running::AsWalking || !rig_.FindT("RightHandMiddle1")) {
        return std::nullopt;
    }
    if (record.running == Running::TwoHanded) {
        return AlongPalms(record);
    }
    // The blade is raised by the idle's part of the whole pull: 0.3 raised against 0.1 travelling
    // gives three quarters of the way up.
    const Vec3 travelling = Normalized(trailsBlade_ ? kTrailing : kLeading);
    const Quat raise = Slerp(Quat(), FromToRotation(travelling, kRaised),
                             pull.raised / (pull.raised + pull.travelling));
    return rig_.model->Rotation() * (raise * travelling);
}

// The sign is kept in the record so that the shaft does not flicker end over end when the palms
// lie nearly across the model. From a sign of 1, a lead of -0.2 changes nothing and -0.4 turns it
// over; it then takes more than 0.3 to turn back.
std::optional<Vec3> WeaponHold::AlongPalms(RunWpn& record) const {
    constexpr float kTurnOverMargin = 0.3f;
    const Vec3 along = Normalized(LeftPalm(rig_) - RightPalm(rig_));
    if (!rig_.FindT("LeftHandMiddle1") || along == Vec3(0)) {
        return std::nullopt;
    }
    // The head leads, whichever hand is in front.
    const float leads = Dot(along, rig_.model->Forward() + 0.5f * rig_.model->Up());
    if (leads * record.sgn < -kTurnOverMargin) {
        record.sgn = -record.sgn;
    }
    return along * record.sgn;
}

// Capped, as several attack slots may blend at once.
float WeaponHold::AttackWeight() const {
    float weight = 0;
    for (const int slot : {ATTACK, SK_A, SK_B, SK_C}) {
        weight += rig_.graph.Weight(slot);
    }
    return std::min(weight, 1.0f);
}

void WeaponHold::SwordGripFix() {
    constexpr float kFlipMargin = 0.15f;
    constexpr int kLoggedFlips = 6;
    const Handle<Node> index = rig_.FindT("RightHandIndex1");
    const Handle<Node> pinky = rig_.FindT("RightHandPinky1");
    if (!fixesGrip_ || !index || !pinky || !rig_.FindT("RightHandMiddle1")) {
        return;
    }
    const float attack = AttackWeight();
    const Vec3 thumbward = Normalized(index->Position() - pinky->Position());
    for (RunWpn& record : weapons_) {
        const Vec3 shaft = record.weapon->Rotation() * record.shape.shaft;
        const float agreement = Dot(thumbward, shaft);
        // The margin changes sides once a blade is flipped: it flips below -0.15 and stays so
        // until the agreement reaches 0.15. It ends at once when the attack fades out.
        record.flip = attack >= kLeastWeight && record.running == Running::Aimed &&
                      record.weapon->Name() != "WEAPON_LEFT" &&
                      agreement < (record.flip ? kFlipMargin : -kFlipMargin);
        if (!record.flip) {
            continue;
        }
        const Vec3 axis = Cross(shaft, thumbward);
        // The turn grows with the attack, 90 degrees at a weight of 0.5 and a full reversal at 1.
        // A shaft exactly opposite to the thumb gives no cross product, so the model's up
        // direction supplies the axis.
        TurnAbout(*record.weapon, RightPalm(rig_),
                  AngleAxis(180 * attack,
                            LengthSquared(axis) < 1e-8f ? Cross(shaft, rig_.model->Up()) : axis));
        // Counts each flipped weapon in each frame, so the log is capped while the count goes on.
        if (++GripFlips <= kLoggedFlips) {
            Log::Info("[GRIPFIX] {} lat kiem ve phia ngon cai (dot {:.2f}, trong so danh {:.2f})",
                      rig_.code, agreement, attack);
        }
    }
}

// Does nothing for a dead hero or an inactive figure; the waiting is left to the coroutine.
void WeaponHold::HideWeapon(bool right, float delay, float seconds) const {
    if (rig_.IsAlive() && rig_.figure->IsActive()) {
        rig_.figure->Run(HideForAWhile(rig_.model, right, delay, seconds));
    }
}

}  // namespace Orvessa::Keepwright
