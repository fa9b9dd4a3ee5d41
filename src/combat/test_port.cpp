/*
 * Lets a test drive the combat HUD and read back its state. Input enters at different depths: as
 * simulated mouse and pointers, as aiming keys and taps, or as commands that skip the aiming. The
 * readers report captures, aim, modes and where controls lie on the screen. All of it works on the
 * current HUD; without one, input does nothing and the readers give a neutral value such as false,
 * -1 or zero.
 */
#include "combat/test_port.hpp"

#include "combat/combat_hud.hpp"
#include "combat/controls/picking.hpp"
#include "combat/diagnostics.hpp"

namespace Orvessa::Keepwright::Combat::TestPort {
namespace {

// A reference to the handle, not a copy, so a HUD that is replaced between calls is picked up.
const Handle<ZARN_CombatHud>& hud = ZARN_CombatHud::I;

// A hero implies a HUD, which is why callers that have tested this for null use `hud` without
// testing it again.
const Sim::Unit* Hero() {
    return hud ? hud->controls.link.Hero() : nullptr;
}

Vec2 ScreenOf(Handle<LayoutRect> control) {
    return control ? control->WorldRect().Center() : Vec2(0);
}

// Needs a HUD. The direction is normalised, so (3, 4) is sent as (0.6, 0.8), and it is also stored
// as the last direction of movement.
void CastAlong(int slot, Vec2 battleDir, std::string_view path) {
    Data::ZarnCmd cast{.type = Data::ZarnCmdType::kCast, .slot = slot};
    hud->controls.moves.lastBattleDir = Normalized(battleDir);
    SetDirection(cast, Normalized(battleDir));
    hud->controls.casts.Send(cast, path);
}

}  // namespace

void SimMouse(bool down, bool up, Vec2 position) {
    if (hud) {
        hud->source.simMouse = MouseStroke{.down = down, .up = up, .pos = position};
    }
}

void SimPointer(int id, Vec2 position, Ptr::Phase phase) {
    if (hud) {
        hud->source.Simulate({.id = id, .pos = position, .phase = phase});
    }
}

void SimPointerDrop(int id) {
    if (hud) {
        // The pointer simply vanishes from the list, with no closing phase simulated for it.
        std::erase_if(hud->source.simPtrs, [id](const Ptr& pointer) { return pointer.id == id; });
    }
}

void SimKeyAim(int slot, bool down) {
    if (Hero() == nullptr) {
        return;
    }
    if (down) {
        hud->controls.aim.KeyDown(slot, *Hero());
    } else {
        hud->controls.aim.KeyUp(slot, *Hero());
    }
}

int RawCmd(const Data::ZarnCmd& command) {
    return hud ? hud->controls.link.send(command) : -1;
}

void DevStatus(int kind, int frames) {
    // The command has no fields of its own for this: the slot carries the kind of status and `b`
    // its length in frames.
    RawCmd({.type = Data::ZarnCmdType::kDeveloperStatus, .slot = kind, .b = frames});
}

bool CastDirDirect(int slot, Vec2 battleDir) {
    // True means that the cast passed the check and was sent, not that the battle has accepted it.
    if (Hero() == nullptr || !hud->controls.casts.PreCheck(*Hero(), slot)) {
        return false;
    }
    CastAlong(slot, battleDir, "TEST_HUONG");
    return true;
}

// Skips PreCheck, so a cast that the HUD would hold back is sent all the same.
bool CastDirForce(int slot, Vec2 battleDir) {
    if (Hero() == nullptr) {
        return false;
    }
    CastAlong(slot, battleDir, "TEST_TU_CHOI");
    return true;
}

bool TestTap(int slot) {
    if (Hero() == nullptr) {
        return false;
    }
    hud->controls.aim.Tap(*Hero(), slot);
    return true;
}

int CapCount() {
    return hud ? Count(hud->pointers.Captures()) : 0;
}

int AimSlotNow() {
    return hud ? hud->controls.aim.aimSlot : -1;
}

int MobLock() {
    return hud ? hud->controls.targeting.lockB : -1;
}

bool MobTempManual() {
    return hud && hud->controls.mode.tempManual;
}

bool MobAutoPref() {
    return hud && hud->controls.mode.autoPref;
}

std::string MobLastIntent() {
    return hud ? hud->controls.link.record.lastIntent : "";
}

float JoyMag() {
    return hud ? Length(hud->pointers.joyVec) : 0;
}

float JoyRadiusPx() {
    return hud ? HudView::JOY_R * hud->view.Scale() : 0;
}

Vec2 ButtonScreen(int slot) {
    // (0, 0) stands for no HUD, a slot out of range and a control that does not exist, so a test
    // cannot tell these apart by the result.
    return hud && InRange(slot, hud->view.btns) ? ScreenOf(hud->view.btns[slot].rt) : Vec2(0);
}

Vec2 AutoBadgeScreen(int slot) {
    return hud && InRange(slot, hud->view.btns) ? ScreenOf(hud->view.btns[slot].autoRt) : Vec2(0);
}

Vec2 ToggleScreen() {
    return hud ? ScreenOf(hud->view.toggleRt) : Vec2(0);
}

Vec2 JoyScreen() {
    return hud ? ScreenOf(hud->view.joyBase) : Vec2(0);
}

Vec2 CancelScreen() {
    return hud ? ScreenOf(hud->view.cancelRt) : Vec2(0);
}

Vec2 AttackScreen() {
    return hud ? ScreenOf(hud->view.touch.atkRt) : Vec2(0);
}

Vec2 TargetBtnScreen() {
    return hud ? ScreenOf(hud->view.touch.tgtRt) : Vec2(0);
}

Vec2 BuildingScreen(int building) {
    const Battle* sim = hud ? hud->controls.link.sim.get() : nullptr;
    // The HUD may be there before a battle is, so both the battle and the index are tested.
    if (sim == nullptr || !InRange(building, sim->_buildings)) {
        return {0, 0};
    }
    return FeetOnScreen(*sim, building);
}

std::string OcclusionReport() {
    return ZARN_CombatHud::Visible() ? DescribeOcclusion(hud->view, hud->controls.link.record)
                                     : "HUD an";
}

std::string MobStats() {
    // Without a HUD an empty record is described, so the report keeps its usual form.
    return DescribeCounters(hud ? hud->controls.link.record : TouchRecord{});
}

}  // namespace Orvessa::Keepwright::Combat::TestPort
