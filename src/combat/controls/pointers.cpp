/*
 * Gathers a frame's pointers and routes each to the control it was pressed on. `PointerSource`
 * rebuilds its list on every `Gather`, while `PointerRouter` keeps a capture per pointer id in
 * `caps_`, which ties a press to its later drags and its release. `OnPointer` creates a capture
 * through `Press`, feeds moves to the joystick or the skill aim, and removes it on release, where
 * taps, casts and orders are given. `MobReleaseLost` covers pointers that vanish without a
 * release: it ends their captures without casting or ordering anything.
 */
#include "combat/controls/pointers.hpp"

#include <algorithm>

#include "base/hooks.hpp"
#include "combat/agency.hpp"
#include "combat/touch/touch_options.hpp"
#include "combat/view/widgets.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/event_system.hpp"
#include "launch/option.hpp"
#include "stage/raid.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

/// See `JOY_DZ`.
constexpr NumberOption DeadZone{"-zarnjoydz", 0.12f};

// Pixels of the reference layout.
constexpr float DRAG_DEAD = 26;  // a longer drag from a button aims
constexpr float DRAG_MAX = 170;  // this one aims at full range

// How far a control reaches, in its own radii.
constexpr float kPressReach = 1.08f;
// Wider than the reach of a press, so a finger may slip a little before it lifts. On a button with
// a radius of 50 a press counts within 54 and its release within 65.
constexpr float kReleaseReach = 1.3f;
constexpr float kBlockReach = 1.15f;
constexpr float kCancelReach = 1.1f;
constexpr float kJoystickReach = 1.35f;
constexpr float JOY_GRAB = 1.6f;  // the same for a thumb
constexpr float kAttackReach = 1.1f;
constexpr float kTargetReach = 1.15f;
constexpr float kTargetReleaseReach = 1.4f;

// Indexed by the value of `Cap`, so the order must match the enum: `Cap::Attack` is 4 and finds
// "Attack". A new control needs its name at the same place.
constexpr std::array kCapNames = {"None", "Skill", "Joy", "Toggle", "Attack", "Target", "World"};

}  // namespace

void PointerSource::Gather(bool realInput) {
    ptrs.clear();
    if (realInput) {
        GatherReal();
    } else if (simMouse) {
        MouseToPtrs(*std::exchange(simMouse, std::nullopt));
    }
    ptrs.insert(ptrs.end(), simPtrs.begin(), simPtrs.end());

    // Only after the copy above, so that a scripted release reaches `ptrs` once before it goes.
    // What remains has shown its press and is held from now on.
    std::erase_if(simPtrs, [](const Ptr& pointer) { return pointer.phase == Ptr::Ended; });
    for (Ptr& pointer : simPtrs) {
        pointer.phase = Ptr::Held;
    }
}

// The whole pointer is replaced, phase included. Of two calls for one id before the next `Gather`,
// only the later is seen.
void PointerSource::Simulate(const Ptr& pointer) {
    if (const auto known = std::ranges::find(simPtrs, pointer.id, &Ptr::id);
        known != simPtrs.end()) {
        *known = pointer;
    } else {
        simPtrs.push_back(pointer);
    }
}

void PointerSource::GatherReal() {
    for (const Touch& touch : Input::Touches()) {
        const Ptr::Phase later = touch.IsOver() ? Ptr::Ended : Ptr::Held;
        ptrs.push_back({.id = touch.id,
                        .pos = touch.position,
                        .phase = touch.phase == TouchPhase::Began ? Ptr::Began : later,
                        .canceled = touch.phase == TouchPhase::Canceled});
    }
    // A canceled button also counts as up, so the pointer ends and its capture is freed. The flag
    // travels with it and makes the release drop its work.
    const bool canceled = Input::Canceled(MouseButton::Left);
    const MouseStroke mouse{.down = Input::Pressed(MouseButton::Left),
                            .up = Input::Released(MouseButton::Left) || canceled,
                            .pos = Input::ClickPosition(),
                            .canceled = canceled};
    if (ptrs.empty() && (mouse.down || mouse.up || Input::Held(MouseButton::Left))) {
        MouseToPtrs(mouse);
        // The press keeps the click position and the end takes its own. A stroke from x = 100 to x
        // = 200 within one frame thus measures 100 pixels, too far for a tap at scale 1.
        if (ptrs.back().phase == Ptr::Ended) {  // a stroke within a frame is no click, either
            ptrs.back().pos = Input::ReleasePosition();
        }
    }
}

void PointerSource::MouseToPtrs(const MouseStroke& mouse) {
    const Ptr::Phase later = mouse.up ? Ptr::Ended : Ptr::Held;
    ptrs.push_back(
        {.pos = mouse.pos, .phase = mouse.down ? Ptr::Began : later, .canceled = mouse.canceled});
    if (mouse.down && mouse.up && MOUSEFIX()) {
        ptrs.push_back({.pos = mouse.pos, .phase = Ptr::Ended, .canceled = mouse.canceled});
    }
}

float PointerRouter::JOY_DZ() {
    // The upper bound leaves a range between the dead zone and the rim for `JoyUpdate` to spread
    // the strength over; the lower one keeps a push of length zero from being normalized.
    return Clamp(DeadZone(), 0.02f, 0.5f);
}

void PointerRouter::OnPointer(const Ptr& pointer, const Sim::Unit& hero) {
    const auto held = caps_.find(pointer.id);
    // A press after a release that never came starts afresh; only an aim survives it.
    const bool isFree = held == caps_.end() || (held->second.cap != Cap::Skill && MOUSEFIX());
    if (pointer.phase == Ptr::Began && isFree) {
        caps_[pointer.id] = Press(pointer, hero);
        return;
    }
    // A pointer without a capture stays without effect until it is pressed anew, for example one
    // still down after `Clear`.
    if (held == caps_.end()) {
        return;
    }
    // This also runs in the frame of the release, so the direction, range and cancel state are
    // those of the point where the finger lifts when `ReleaseSkill` reads them.
    if (held->second.cap == Cap::Skill) {
        DragSkill(held->second, pointer, hero);
    }
    if (pointer.phase == Ptr::Ended) {
        // The capture leaves `caps_` before its release is handled, so `IsPressed` and `Holds` no
        // longer count it during that work.
        Release(caps_.extract(held).mapped(), pointer, hero);
    } else if (held->second.cap == Cap::Joy) {
        JoyUpdate(pointer.pos);
    }
}

void PointerRouter::MobReleaseLost(std::span<const Ptr> present, std::string_view why) {
    // The loop walks a copy, because captures are erased on the way. `capture` belongs to the copy
    // and stays valid for `Abandon` and the log.
    for (const auto& [id, capture] : std::map(caps_)) {
        if (Includes(present, id, &Ptr::id)) {
            continue;
        }
        caps_.erase(id);
        Abandon(capture);
        ++controls_.link.record.mobTouchLost;
        Log::Info("[ZARN_MOB] MAT CHAM ngon {} ({}) {} -> nha an toan", id,
                  kCapNames.at(static_cast<std::size_t>(capture.cap)), why);
    }
}

void PointerRouter::Abandon(const Capture& capture) {
    if (capture.cap == Cap::Joy) {
        joyVec = {0, 0};
    } else if (capture.cap == Cap::Attack) {
        // Ends the hold with `LetGo`, whereas a normal lift goes through `Release` of the same
        // control.
        controls_.attack.LetGo();
    } else if (capture.aiming && capture.slot == controls_.aim.aimSlot) {
        // The slot must still be the one being aimed. If another finger has since begun to aim a
        // different slot, that aim goes on.
        controls_.aim.CancelAim("mat cham");
        ZARN_PlayerIntent::Cancel(kByTouch);
    }
}

// Forgets the captures without `Abandon`, so an aim or an attack in progress is not told of it.
void PointerRouter::Clear() {
    caps_.clear();
    joyVec = {0, 0};
}

Capture PointerRouter::Press(const Ptr& pointer, const Sim::Unit& hero) {
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        // The auto-cast boxes of all slots are tested before any skill circle, so where the two
        // overlap the box wins.
        if (InRect(view_.btns[slot].autoRt, pointer.pos)) {
            if (autoCastSwitched_.at(slot).Switches()) {
                ToggleAutoCast(slot, pointer.id);
            }
            // The empty capture still owns the pointer. Until it lifts it can start nothing else,
            // and `BlocksCamera` stays true.
            return {};
        }
    }
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        if (InCircle(view_.btns[slot].rt, pointer.pos, kPressReach)) {
            controls_.casts.lastPtr = pointer.id;
            return {.cap = Cap::Skill, .slot = slot, .start = pointer.pos};
        }
    }
    if (InRect(view_.toggleRt, pointer.pos)) {
        return {.cap = Cap::Toggle, .start = pointer.pos};
    }
    const Cap cap = ThumbControlAt(pointer.pos);
    Grab(cap, pointer, hero);
    const bool mayOrder = controls_.link.isTouch || pointer.id == Ptr::kMouse;
    // Whether the click may order, how walls count and the view push are all fixed at the press. A
    // widget that appears under the finger later does not change what the release does.
    return {.cap = cap,
            .start = pointer.pos,
            .push = Stage::viewPush,
            .attacks = cap == Cap::World && mayOrder && IsFreeForOrders(pointer.pos),
            .walls = WallsForTaps()};
}

Cap PointerRouter::ThumbControlAt(Vec2 point) const {
    if (InCircle(view_.touch.atkRt, point, kAttackReach)) {
        return Cap::Attack;
    }
    if (InCircle(view_.touch.tgtRt, point, kTargetReach)) {
        return Cap::Target;
    }
    // The joystick is tried last, as its reach goes well past its rim, up to 1.6 radii for touch.
    // The attack and target buttons keep their own area where it overlaps them.
    const float reach = controls_.link.isTouch ? JOY_GRAB : kJoystickReach;
    return InCircle(view_.joyBase, point, reach) ? Cap::Joy : Cap::World;
}

// An attack starts on the press and the joystick jumps to the finger at once. The target button
// waits for the release, as do taps on the world.
void PointerRouter::Grab(Cap cap, const Ptr& pointer, const Sim::Unit& hero) {
    if (cap == Cap::Attack) {
        controls_.casts.lastPtr = pointer.id;
        controls_.attack.MobAttackPress(hero, Length(joyVec));
    } else if (cap == Cap::Joy) {
        JoyUpdate(pointer.pos);
        if (controls_.link.isTouch) {
            controls_.arbiter.OnJoystickPressed(hero);
        }
    }
}

void PointerRouter::ToggleAutoCast(int slot, int pointer) {
    const bool wasOn = view_.btns[slot].autoOn;
    // The command asks for the opposite of what the button shows. `autoOn` is not written here.
    controls_.link.send({.type = Data::ZarnCmdType::kAutoCast, .slot = slot, .b = wasOn ? 0 : 1});
    Log::Info("[ZARN_HUD] TU DUNG slot{} -> {} ngon {}", slot + 1, wasOn ? "TAT" : "BAT", pointer);
    controls_.link.Msg(fmt::format("Ô {}: tự dùng chiêu {}", slot + 1, wasOn ? "TẮT" : "BẬT"));
}

void PointerRouter::JoyUpdate(Vec2 point) {
    constexpr float kLeastPush = 0.25f;
    const float radius = HudView::JOY_R * view_.Scale();
    const Vec2 push = ClampLength((point - view_.joyBase->WorldRect().Center()) / radius, 1);
    // `push` is a share of the radius, and the knob is placed in layout pixels, so the scale is
    // left out here. The knob follows the thumb inside the dead zone too, where `joyVec` is still
    // zero.
    view_.joyKnob->SetAnchoredPosition(push * HudView::JOY_R);
    // Rises from 0.25 at the edge of the dead zone to 1 at the rim. With a dead zone of 0.12, a
    // push of 0.56 is halfway: 0.25 + 0.75 * 0.5 = 0.625.
    const float strength = Lerp(kLeastPush, 1.0f, InverseLerp(JOY_DZ(), 1, Length(push)));
    joyVec = Length(push) < JOY_DZ() ? Vec2(0) : Normalized(push) * strength;
}

void PointerRouter::DragSkill(Capture& capture, const Ptr& pointer, const Sim::Unit& hero) {
    SkillAim& aim = controls_.aim;
    const Data::ZarnHeroSlot* skill = Combat::SlotOf(hero, capture.slot);
    const Vec2 drag = pointer.pos - capture.start;
    const float length = Length(drag) / view_.Scale();
    // Aiming starts once the drag passes 26 layout pixels and does not stop if the finger comes
    // back. A skill that is not `Aimable` never gets here, so its release can only be a tap.
    if (!capture.aiming && skill != nullptr && Aimable(*skill) && length > DRAG_DEAD) {
        capture.aiming = true;
        aim.Begin(capture.slot, /*fromMouse=*/false);
        ZARN_Agency::Lat("AIM_PREVIEW", -1, Data::ZarnCmdType::kCast);
        Log::Info("[ZARN_HUD] NGAM slot{} ({}) ngon {}", capture.slot + 1,
                  TargetModeName(skill->targetMode), pointer.id);
    }
    if (capture.aiming) {
        aim.aimDir = drag;
        // At a scale of 2, a drag of 170 screen pixels is 85 in the layout and gives half the
        // range. From 170 layout pixels on it stays at 1.
        aim.aimDist01 = Clamp01(length / DRAG_MAX);
        // Set anew with each move, so a finger that leaves the cancel circle again takes the
        // cancel back.
        aim.aimCancel = InCircle(view_.cancelRt, pointer.pos, kCancelReach);
    }
}

void PointerRouter::Release(const Capture& capture, const Ptr& pointer, const Sim::Unit& hero) {
    constexpr float kTapSlop = 34;  // pixels of the reference layout
    // Skills go first because `ReleaseSkill` handles a canceled pointer itself. For the other
    // controls the next branch catches it before any of them can act.
    if (capture.cap == Cap::Skill) {
        ReleaseSkill(capture, pointer, hero);
    } else if (capture.cap == Cap::Joy || pointer.canceled) {
        Abandon(capture);
    } else if (capture.cap == Cap::Attack) {
        controls_.attack.Release();
    } else if (capture.cap == Cap::Target &&
               InCircle(view_.touch.tgtRt, pointer.pos, kTargetReleaseReach)) {
        controls_.targeting.CycleTarget(hero);
    } else if (capture.cap == Cap::Toggle && InRect(view_.toggleRt, pointer.pos)) {
        if (modeSwitched_.Switches()) {
            // Drops a push still held by another finger, so that it does not carry over into the
            // new mode.
            joyVec = {0, 0};
            controls_.ToggleMode(hero);
        }
    } else if (capture.attacks && !Stage::raid.pressDeploys &&
               Distance(pointer.pos, capture.start) < kTapSlop * view_.Scale()) {
        // The view may have been pushed differently since the press, so the point is converted
        // with the push stored then before it is used as a tap.
        const Vec2 meant = Stage::SeenNow(pointer.pos, capture.push);
        const bool gaveOrder = controls_.targeting.WorldTap(meant, capture.walls);
        if (gaveOrder && BaseHooks::hasDeployChoice()) {
            controls_.link.Msg("Quá gần địch: đây là lệnh cho nhân vật.");
            if (!hero.zarnManual) {
                controls_.mode.Borrow();  // the tap may have been meant for the troops
            }
        }
    }
}

void PointerRouter::ReleaseSkill(const Capture& capture, const Ptr& pointer,
                                 const Sim::Unit& hero) {
    SkillAim& aim = controls_.aim;
    // Without an aim this is a plain tap, which must end near its button. Sliding off it is how a
    // player takes back a press.
    if (!capture.aiming) {
        if (!pointer.canceled &&
            InCircle(view_.btns[capture.slot].rt, pointer.pos, kReleaseReach)) {
            aim.Tap(hero, capture.slot);
        }
    } else if (pointer.canceled || aim.aimCancel) {
        aim.CancelAim(pointer.canceled ? "he dieu hanh huy cham" : "cham");
    } else {
        aim.CastAimed(hero, capture.slot);
        aim.EndAim();
    }
}

bool PointerRouter::IsPressed(int slot) const {
    return std::ranges::any_of(caps_, [slot](const auto& held) {
        return held.second.cap == Cap::Skill && held.second.slot == slot;
    });
}

bool PointerRouter::Holds(Cap cap) const {
    return std::ranges::any_of(caps_, [cap](const auto& held) { return held.second.cap == cap; });
}

bool PointerRouter::BlocksCamera(Vec2 point) const {
    // A `None` capture counts as well, so a finger resting on an auto-cast box holds the camera
    // still wherever `point` lies. A finger on the world does not.
    const auto holdsControl = [](const auto& held) { return held.second.cap != Cap::World; };
    const auto liesUnder = [point](const SkillBtn& button) {
        return InCircle(button.rt, point, kBlockReach) || InRect(button.autoRt, point);
    };
    return std::ranges::any_of(caps_, holdsControl) || std::ranges::any_of(view_.btns, liesUnder) ||
           InRect(view_.toggleRt, point) || ThumbControlAt(point) != Cap::World;
}

bool PointerRouter::IsFreeForOrders(Vec2 point) {
    return Stage::raid.selectedSpell < 0 && !EventSystem::TopHit(point);
}

Walls PointerRouter::WallsForTaps() {
    return BaseHooks::hasDeployChoice() ? Walls::Ignored : Walls::Count;
}

}  // namespace Orvessa::Keepwright::Combat
