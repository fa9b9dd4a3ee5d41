/*
 * Carries one hit from the blade's landing to the end of its hold. OnContact measures where the
 * blade touches, logs it, shows flash, debris and camera kick in one of two styles, and then tells
 * the target. OnHoldEnd releases the target, and Tick moves everything on in each frame. The
 * debris is frozen for the hold in either style, and Tick lets it go.
 */
#include "heroes/blade/slice/slice_contact.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/modular/mx_accent.hpp"
#include "heroes/attack/modular/mx_contact.hpp"
#include "heroes/attack/modular/mx_options.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr FlashLook kLightFlash{.size = {0.48f, 0.1f}, .life = 0.055f};
constexpr FlashLook kHeavyFlash{.size = {0.58f, 0.12f}, .life = 0.07f};
constexpr FlashLook kMxFlash{.size = {0.85f, 0.11f}, .life = 0.075f};

// Pixels.
constexpr float kLightKick = 2;
constexpr float kHeavyKick = 3;

// What the logs say of a measure that could not be taken.
constexpr float kNoGap = -1;
constexpr float kNoAngle = -999;

}  // namespace

SliceContact::SliceContact(const SliceSwing& swing, SliceTarget& target)
    : swing_(swing), rig_(swing.rig), target_(target) {
    // Without the "contact" switch neither flash nor debris is set up in the room.
    if (swing.SL("contact")) {
        flash_.Setup(rig_.room.GetNode());
        debris.Setup(rig_.room.GetNode());
    }
}

void SliceContact::OnContact(const SlHit& hit, Vec3 velocity) {
    // A still blade has no direction, so the hero's forward is used for the effects; the log still
    // gets the true velocity.
    const Vec3 swingDir = DirectionOr(velocity, rig_.model->Forward());
    // Must come before Touch, which measures against the target as it is placed now.
    target_.FollowIfHidden();
    const BladeTouch touch = Touch();
    LogContact(hit, velocity, touch.gap);
    if (HeroSwitches::MX_DOWN()) {
        ShowMx(hit, touch.point, swingDir);
    } else {
        ShowPlain(hit, touch.point, swingDir);
    }
    if (IZarnHitTarget* target = target_.Shown()) {
        target->OnHitStart(swingDir, hit.Hold(), hit.Tier());
        target->AddCutMark(touch.point, swingDir);
    }
}

void SliceContact::OnHoldEnd(const SlHit& hit) {
    flash_.LogState();
    if (IZarnHitTarget* target = target_.Shown()) {
        target->OnHitRelease(hit.Tier());
    }
}

void SliceContact::Tick(const SliceFrame& frame) {
    // Flash and debris stand still in a hold, while the target and the camera kick go on below.
    if (!frame.inHold) {
        debris.Resume();
        flash_.Fade(frame.dt);
    }
    if (IZarnHitTarget* target = target_.Get()) {
        target->Tick(frame.dt);
    }
    kick_.Tick(frame.dt);
}

// Needs a placed target and both blade marks to measure. Otherwise the touch is at the blade's
// middle, or at the model itself if that mark is missing, and the gap is kNoGap.
BladeTouch SliceContact::Touch() const {
    const HeroMarks& marks = rig_.marks;
    if (const IZarnHitTarget* target = target_.Placed(); target && marks.mRoot && marks.mTip) {
        return NearestTouch(marks.mRoot->Position(), marks.mTip->Position(), *target);
    }
    return {.point = (marks.mMid ? marks.mMid : rig_.model)->Position(), .gap = kNoGap};
}

void SliceContact::LogContact(const SlHit& hit, Vec3 velocity, float gap) const {
    using Format::Number;
    const std::string angle = Number(EdgeToVelocity(rig_.marks, velocity).value_or(kNoAngle), "0");
    const std::string speed = Number(Length(velocity), "0.00");
    LogSliceEvent(
        rig_.action.atkT,
        fmt::format("{}_CONTACT,edge_to_vel_deg={},tip_speed={},blade_gap_m={},hold={},time={}",
                    hit.Name(), angle, speed, Number(gap, "0.000"), Number(hit.Hold(), "0.000"),
                    Number(Time::Now(), "0.000")));
    // The index counts from 0, so the first hit is logged as 1.
    Log::Info("[ZARN3D] SLICE CONTACT {} t {} edge_to_vel {} tip {} gap {}", hit.idx + 1,
              Number(rig_.action.atkT, "0.000"), angle, speed, Number(gap, "0.000"));
}

void SliceContact::ShowPlain(const SlHit& hit, Vec3 at, Vec3 swingDir) {
    flash_.Show(*rig_.room.GetCamera(), at, swingDir, hit.IsFirst() ? kLightFlash : kHeavyFlash);
    if (const IZarnHitTarget* target = target_.Get()) {
        debris.Throw(*target, at, swingDir, hit.Tier());
        // Comes after the throw, so that the new pieces hang in the air for the hold too.
        debris.Freeze(hit.Hold());
    }
    Kick(at, swingDir, hit.IsFirst() ? kLightKick : kHeavyKick);
}

void SliceContact::ShowMx(const SlHit& hit, Vec3 at, Vec3 swingDir) {
    flash_.Show(*rig_.room.GetCamera(), at, swingDir, kMxFlash, MxStreak());
    // The blow borrows this object's chips and puffs, so that debris.Freeze and debris.Resume also
    // govern what MxRealContact throws with them.
    const MxContact::Blow blow{.cp = at,
                               .dir = swingDir,
                               .hold = hit.Hold(),
                               .chips = debris.slChips,
                               .puffs = debris.slPuff,
                               .doReact = swing_.SL("react")};
    // Only a contact that reports true freezes the debris; the kick below follows either way.
    if (rig_.layers.mxContact->MxRealContact(blow)) {
        debris.Freeze(hit.Hold());
    }
    Kick(at, swingDir, MxOptions::MX_CAMPX());
}

// Both styles come through here, so the "cam" switch turns off the kick for both.
void SliceContact::Kick(Vec3 at, Vec3 swingDir, float pixels) {
    if (swing_.SL("cam")) {
        kick_.Start(*rig_.room.GetCamera(), at, swingDir, pixels);
    }
}

}  // namespace Orvessa::Keepwright
