/*
 * Turns mouse clicks into a walk or a chase, and those into the stick and the held attack button.
 * A click on a target sets `mvChase` together with the aim's lock, one on the ground sets `mvGoal`
 * and `mvHas`. `Steer` then handles the buttons before it steers, so a click takes effect in the
 * same frame. A chase lasts while the lock still names its target. The ring on the ground just
 * mirrors `mvHas` and `mvGoal`.
 */
#include "realtime/control/mouse.hpp"

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "services/quality/web_env.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A round or a match is about to begin, and everybody has been put back to his place.
bool IsPreparing(const ZARN_MpLab& lab) {
    const std::optional<ChestMatchState>& match = lab.Find<MpChestMatchHud>()->ta;
    const MpBattlefield& field = *lab.Find<MpBattlefield>();
    return (match && match->taPhase == ChestMatchState::PREPARING) ||
           (field.bf && field.match.state.bfPhase == BfCodes::PREPARING);
}

/// The mouse steers the hero.
constexpr OnUnlessZero ClickMoves{"-zarnclickmove"};

}  // namespace

bool MpMouse::MouseMode() {
    // The option is read once and kept for the whole run. The other conditions are asked anew, so
    // a finger on the screen suspends the mouse.
    static const bool clickMoveOn = ClickMoves();
    return clickMoveOn && !Stage::room.isWar && Input::Touches().empty() && !ZARN_WebEnv::Touch();
}

bool MpMouse::TakesPress(const MpPointer& pointer) {
    if (pointer.id != MpPointer::kMouse || !MouseMode()) {
        return false;
    }
    MouseWorldClick(pointer.position);
    // The press counts as taken even if the click found neither a target nor ground.
    return true;
}

void MpMouse::Steer(MpControls& controls) {
    const bool prepares = IsPreparing(lab);
    // Acts on the first frame of the preparation alone, so a click made during it is kept. It
    // stands outside the `MouseMode` test, so that an old goal is dropped even while the mouse
    // does not steer.
    if (prepares && !mvPrepares) {
        mvHas = false;
        EndChase();
    }
    mvPrepares = prepares;
    if (MouseMode()) {
        MouseButtons();
        MouseSteer(controls);
    }
}

void MpMouse::MouseButtons() {
    constexpr float kDragsAfter = 0.18f;  // seconds
    MouseTestTick();
    // The right button does not come through `TakesPress`, so the HUD has to be ruled out here.
    if (Input::Pressed(MouseButton::Right) && !IsOnHud(Input::MousePosition())) {
        MouseWorldClick(Input::MousePosition());
    }
    // A test click holds no button, so its drag ends here in the same frame.
    if (!Input::Held(MouseButton::Left) && !Input::Held(MouseButton::Right)) {
        mvDrag = false;
    }
    // A click at 10.00 s lets the goal follow the pointer after 10.18 s, while a shorter one keeps
    // its first goal. A chase is not disturbed by dragging. Where the pointer meets no ground, the
    // last goal stays.
    if (mvDrag && mvChase == 0 && Time::Unscaled() - mvDownT > kDragsAfter) {
        if (const std::optional<MpPoint> ground = GroundUnder(Input::MousePosition())) {
            mvHas = true;
            mvGoal = *ground;
        }
    }
}

bool MpMouse::IsOnHud(Vec2 screen) const {
    return EventSystem::TopHit(screen) || lab.Find<MpHud>()->HasButtonAt(screen) ||
           lab.Find<MpMinimap>()->PlaceAt(screen);
}

void MpMouse::MouseWorldClick(Vec2 screen) {
    mvDrag = true;
    mvDownT = Time::Unscaled();
    MpAim& aim = *lab.Find<MpAim>();
    // Targets come before the ground, since a tap near a foe usually has ground under it as well.
    if (const int code = aim.BfPick(screen); code != MpTargetCode::kNone) {
        const bool isSteering = glm::length(lab.controls.joy) > 0.1f;  // he only means to aim
        mvHas = false;
        // Without a chase, `EndChase` has nothing to release, so the lock survives while the
        // player goes on steering by himself.
        mvChase = isSteering ? MpTargetCode::kNone : code;
        if (aim.bfLock != code) {
            aim.BfSetLock(code);
        }
        lab.log.L(fmt::format("MOUSE_ATK,{},{}", F(lab.SrvNow()), code));
        return;
    }
    if (const std::optional<MpPoint> ground = GroundUnder(screen)) {
        GoTo(*ground);
        // The lock goes with the old chase. A click that meets no ground gets here neither, and
        // leaves goal, chase and lock as they were.
        if (aim.bfLock != MpTargetCode::kNone) {
            aim.BfSetLock(MpTargetCode::kNone);
        }
        lab.log.L(fmt::format("MOUSE_MOVE,{},{},{}", F(lab.SrvNow()), F2(mvGoal.x), F2(mvGoal.z)));
    }
}

void MpMouse::GoTo(MpPoint goal) {
    // A blow that still waits for its turn would end the way at once.
    lab.controls.atkLatch = false;
    lab.controls.skL.fill(false);
    // Drops the chase without releasing the lock, which is left to the caller.
    mvChase = 0;
    mvPathT = 0.0f;
    mvHas = true;
    mvGoal = goal;
}

void MpMouse::MouseSteer(MpControls& controls) {
    constexpr float kThere = 0.35f;  // metres
    const MpPoint own = lab.hero.pred.Place();
    const bool fights = controls.atkHeld || controls.atkLatch || Includes(controls.skL, true);
    // Own steering and death come first, then the chase, then the walk. `joy` must hold fresh
    // input when this is called: the stick written below for a walk would otherwise count as the
    // player's own in the next frame and end it.
    if (glm::length(controls.joy) > 0.1f || lab.hero.myDead) {
        mvHas = false;
        EndChase();
    } else if (mvChase != 0) {
        GoOnChasing();
        // Asked again because `GoOnChasing` may just have ended the chase. A button that is held
        // anyway stays held.
        controls.atkHeld = controls.atkHeld || mvChase != 0;
    } else if (mvHas) {
        // A fight ends the walk for good instead of pausing it, as does coming within 0.35 m of
        // the goal.
        mvHas = !fights && Distance(own, mvGoal) > kThere;
        if (mvHas) {
            controls.joy = MouseDir(own, mvGoal);
        }
    }
}

void MpMouse::EndChase() {
    MpAim& aim = *lab.Find<MpAim>();
    // A lock that the player has since moved to another target is left alone.
    if (mvChase != MpTargetCode::kNone && aim.bfLock == mvChase) {
        aim.BfSetLock(MpTargetCode::kNone);
    }
    mvChase = MpTargetCode::kNone;
}

void MpMouse::GoOnChasing() {
    MpAim& aim = *lab.Find<MpAim>();
    if (aim.bfLock != mvChase) {  // the player has chosen another
        mvChase = MpTargetCode::kNone;
    } else if (!aim.BfResolve(mvChase)) {
        const std::optional<MpTarget> next = aim.NextFoe();
        mvChase = next ? next->code : MpTargetCode::kNone;
        // Lock and chase must change together, or the test above would end the new chase in the
        // next frame. If 1003 falls and 1005 is next, both become 1005; with no foe left, both
        // become `kNone`.
        aim.BfSetLock(mvChase);
    }
}

Vec2 MpMouse::MouseDir(MpPoint own, MpPoint goal) {
    const ZarnMpGrid* grid = lab.Grid();
    const int team = lab.link.myTeam;
    if (grid != nullptr && walker_.IsDue(own)) {
        // A goal inside a wall could not be reached, and the walk would not end. The nearest
        // reachable place replaces it in `mvGoal` too, so the arrival test and the ring use the
        // same point.
        goal = mvGoal = grid->NearestReachable(own, goal, team);
    }
    return walker_.Towards(grid, own, goal, team);
}

std::optional<MpPoint> MpMouse::GroundUnder(Vec2 screen) const {
    const MpPoint own = lab.hero.pred.Place();
    const std::optional<Vec3> ground = lab.scene.GroundOf(screen, {own.x, 0.0f, own.z});
    return ground ? std::optional(MpPoint{ground->x, ground->z}) : std::nullopt;
}

// ---- Test clicks

void MpMouse::MouseTestTick() {
    constexpr float kTestGap = 5.0f;  // seconds
    static const bool mouseTest = TestsClicks();
    // Returning here leaves `mtT` as it is, so a click that fell due before joining or during
    // death is made as soon as the hero can act.
    if (!mouseTest || !lab.link.joined || lab.hero.myDead || Time::Now() < mtT) {
        return;
    }
    mtT = Time::Now() + kTestGap;
    // Counted before the point is chosen, so the first test click is number 1.
    ++mtN;
    const Vec2 point = TestPoint();
    const MpPoint own = lab.hero.pred.Place();
    const std::optional<MpPoint> ground = GroundUnder(point);
    lab.log.L(fmt::format("MOUSE_TEST,{},{},{},{},me,{},{},ground,{}", F(lab.SrvNow()), mtN,
                          F(point.x), F(point.y), F2(own.x), F2(own.z),
                          ground ? F2(ground->x) + "," + F2(ground->z) : "-"));
    MouseWorldClick(point);
}

/// Two places in turn, and every third time the nearest foe.
Vec2 MpMouse::TestPoint() const {
    const MpPoint own = lab.hero.pred.Place();
    const Ent* foe =
        MpTargeting::NearestEnemy(lab.entities.ents, lab.link.myTeam, {own.x, 0.0f, own.z});
    if (mtN % 3 == 0 && foe != nullptr) {
        return Vec2(lab.scene.ScreenOf(foe->vis, 1.0f));
    }
    // Clicks 1 and 2 take the first and second place, click 3 the foe, click 4 the second place
    // again. If click 3 finds no foe, it falls back to the first place. On a screen of 1920 by
    // 1080 that is about (1306, 432).
    const Vec2 share = mtN % 2 == 1 ? Vec2(0.68f, 0.40f) : Vec2(0.30f, 0.62f);
    return share * Vec2(Screen::Size());
}

// ---- The ring

void MpGoalRing::Draw(float /*dt*/) {
    constexpr float kHeight = 0.08f;
    const MpMouse& mouse = *lab.Find<MpMouse>();
    // Made at the first walk, then kept and merely hidden between walks.
    if (!mvRing && mouse.mvHas) {
        mvRing = MpKit::GlowDisc(lab.scene.root, {.name = "mouseGoal", .color = {0.35f, 1, 0.45f}});
    }
    if (!mvRing) {
        return;
    }
    // The width swings between 0.70 and 1.00 about every 0.8 s, in unscaled time, so a change of
    // game speed does not alter it.
    const float width = 0.85f + 0.15f * std::sin(8 * Time::Unscaled());
    mvRing->SetActive(mouse.mvHas);
    mvRing->SetLocalPosition(lab.scene.G({mouse.mvGoal.x, kHeight, mouse.mvGoal.z}));
    mvRing->SetLocalScale({width, width, 1.0f});
}

}  // namespace Orvessa::Keepwright
