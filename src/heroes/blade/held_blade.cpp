/*
 * Finds the weapon that a hero shows, places its two ends in the present pose, and corrects a left
 * hand that has slid too near to or too far from the right one on a shaft. RndBlade searches the
 * model and keeps its find, RndBladeRoom turns that mesh's bounds into two points, and RndGrip
 * takes such a pair and bends the left arm with TwoBoneIK. Grip widths are compared in the model's
 * units but bones stand in world units, so the scale is divided out and later multiplied back in.
 */
#include "heroes/blade/held_blade.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "heroes/blade/blade_stats.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {

// ---- HeldBlade

namespace {

bool IsShown(Handle<MeshRenderer> renderer) {
    return renderer && renderer->IsActive();
}

bool IsMainWeapon(std::string_view name) {
    return name.starts_with("WEAPON_SPEAR") && !Strings::Contains(name, "TASSEL") &&
           !name.ends_with("_L");
}

}  // namespace

// The last find is kept while it is on show; once hidden or gone it is dropped and the tree is
// searched again, so a changed weapon is picked up.
Handle<MeshRenderer> HeldBlade::RndBlade() {
    if (IsShown(rndBlade_)) {
        return rndBlade_;
    }
    rndBlade_ = {};
    if (!model_) {
        return {};
    }
    for (const Handle<MeshRenderer>& renderer : model_->GetAllInTree<MeshRenderer>()) {
        if (IsShown(renderer) && IsMainWeapon(renderer->GetNode()->Name())) {
            rndBlade_ = renderer;
            break;
        }
    }
    return rndBlade_;
}

std::optional<BladeEnds> HeldBlade::RndBladeRoom() {
    const Handle<MeshRenderer> blade = RndBlade();
    if (!blade || !blade->mesh) {
        return std::nullopt;
    }
    if (!rightHand_) {
        rightHand_ = model_->FindDeep("RightHand");
    }
    if (!rightHand_) {
        return std::nullopt;
    }

    // The ends lie on the longest axis: extents of 0.05, 0.9 and 0.05 give a half of (0, 0.9, 0),
    // so the points are 0.9 to either side of the centre before ToWorld.
    const Bounds& bounds = blade->mesh->LocalBounds();
    const int axis = LongAxis(bounds).index;
    Vec3 half(0);
    half[axis] = bounds.extents[axis];
    BladeEnds ends{.tip = blade->GetNode()->ToWorld(bounds.center + half),
                   .butt = blade->GetNode()->ToWorld(bounds.center - half)};
    const Vec3 hand = rightHand_->Position();
    // The mesh may point either way along its axis, so the hand decides which end is the butt.
    if (Distance(ends.tip, hand) < Distance(ends.butt, hand)) {
        std::swap(ends.tip, ends.butt);
    }
    return ends;
}

// ---- The grip of a spear

namespace {

// In the model's units.
constexpr float kOnShaftWithin = 0.12f;
constexpr float kNarrowest = 0.12f;
constexpr float kWidest = 0.45f;
constexpr float kGripWidths[] = {0.22f, 0.2f, 0.18f, 0.16f, 0.14f};  // the best first

constexpr float kEasyReach = 0.97f;  // of the whole arm
constexpr int kLoggedFixes = 4;

/// `step` is one unit of the model along the shaft.
Vec3 PlaceWithinReach(const Limb& arm, Vec3 rightHand, Vec3 step) {
    const float reach = (arm.UpperLength() + arm.LowerLength()) * kEasyReach;
    // With a scale of 1 and a reach of 0.48, a shoulder 0.5 from the point at 0.22 and 0.47 from
    // the one at 0.2 gets 0.2. If none fits, the narrowest is returned without a reach test.
    for (const float width : kGripWidths) {
        if (Distance(arm.upper->Position(), rightHand + step * width) <= reach) {
            return rightHand + step * width;
        }
    }
    return rightHand + step * kNarrowest;
}

void CountFix(float before, float after) {
    ++bladeStats.RndGripFixes;
    bladeStats.GripStuckBefore += before < kNarrowest ? 1 : 0;
    bladeStats.GripStuckAfter += after < kNarrowest ? 1 : 0;
    bladeStats.GripAfterMin = std::min(bladeStats.GripAfterMin, after);
}

}  // namespace

void RndGrip(const HeroRig& rig, const BladeEnds& spear) {
    const Limb arm{rig.FindT("LeftArm"), rig.FindT("LeftForeArm"), rig.FindT("LeftHand")};
    if (!rig.sect.gripsShaft || !arm.IsWhole() || !rig.FindT("RightHand")) {
        return;
    }
    const float scale = std::max(rig.model->WorldScale().y, 0.0001f);
    const Vec3 rightHand = rig.FindT("RightHand")->Position();
    const Vec3 shaft = Normalized(spear.tip - spear.butt);
    const Vec3 apart = (arm.end->Position() - rightHand) / scale;
    const float before = Length(apart);
    bladeStats.GripBeforeMin = std::min(bladeStats.GripBeforeMin, before);
    // Without its part along the shaft, the gap tells how far the left hand is off the line; from
    // 0.12 on it counts as having let go.
    if (Length(ProjectOnPlane(apart, shaft)) >= kOnShaftWithin) {
        return;
    }
    if (before >= kNarrowest && before <= kWidest) {
        bladeStats.GripAfterMin = std::min(bladeStats.GripAfterMin, before);
        return;
    }

    // The sign keeps the left hand on its own side of the right one: a gap of 0.05 towards the
    // butt gives a dot product of -0.05, so the target lies towards the butt too.
    const Vec3 target = PlaceWithinReach(arm, rightHand, shaft * Sign(Dot(shaft, apart)) * scale);
    TwoBoneIK(arm, target);
    // Measured again from the moved bones, as an arm that falls short of the target ends at
    // another width than the chosen one.
    const float after = Distance(arm.end->Position(), rightHand) / scale;
    CountFix(before, after);
    if (bladeStats.RndGripFixes <= kLoggedFixes) {
        const auto text = [](float length) { return Format::Number(length, "0.00"); };
        Log::Info("[RND01] GRIP {} S {} truoc {} -> sau {} | dich {} | canh tay {} | vai->dich {}",
                  rig.code, Format::Number(scale, "0.000"), text(before), text(after),
                  text(Distance(arm.end->Position(), target) / scale),
                  text((arm.UpperLength() + arm.LowerLength()) / scale),
                  text(Distance(arm.upper->Position(), target) / scale));
    }
}

}  // namespace Orvessa::Keepwright
