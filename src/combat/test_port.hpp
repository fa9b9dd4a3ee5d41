// The combat HUD as a script sees it. Without a HUD, a hero or a valid index, an order does
// nothing and a question gets zero, false or -1. Positions are screen pixels from the bottom left.
//
// Counters are read from `ZARN_CombatHud::I->controls`.
#pragma once

#include <string>

#include "combat/controls/pointers.hpp"
#include "data/battle_report.hpp"

namespace Orvessa::Keepwright::Combat::TestPort {

// ---- Input

/// One frame of the left button. Only a scripted phase reads it.
void SimMouse(bool down, bool up, Vec2 position);
/// A finger, which stays where it is until it is given again.
void SimPointer(int id, Vec2 position, Ptr::Phase phase);
/// The finger vanishes without a release.
void SimPointerDrop(int id);
/// The slot's number key. Its aim follows the real mouse.
void SimKeyAim(int slot, bool down);

// ---- Commands

/// Unchecked. Gives its sequence number.
int RawCmd(const Data::ZarnCmd& command);
/// Stuns (1), roots (2), slows (3), drains (4) or wounds (5) the hero, where commands of the
/// developer count.
void DevStatus(int kind, int frames);
/// A cast along a battle direction. The second skips the HUD's check, to be refused later on.
bool CastDirDirect(int slot, Vec2 battleDir);
bool CastDirForce(int slot, Vec2 battleDir);
/// As a tap on the slot's button; false without a hero.
bool TestTap(int slot);

// ---- State

int CapCount();
int AimSlotNow();
int MobLock();
bool MobTempManual();
bool MobAutoPref();
std::string MobLastIntent();
float JoyMag();
float JoyRadiusPx();

// ---- Where things are

Vec2 ButtonScreen(int slot);
Vec2 AutoBadgeScreen(int slot);
Vec2 ToggleScreen();
Vec2 JoyScreen();
Vec2 CancelScreen();
Vec2 AttackScreen();
Vec2 TargetBtnScreen();
Vec2 BuildingScreen(int building);

// ---- Reports of one line

/// How much of the screen the controls cover, and where each lies.
std::string OcclusionReport();
/// The counters of the touch controls.
std::string MobStats();

}  // namespace Orvessa::Keepwright::Combat::TestPort
