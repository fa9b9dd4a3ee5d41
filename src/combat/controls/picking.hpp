// Which enemy lies under a point. Every enemy is a building of the simulation; -1 is none.
#pragma once

#include <string>

#include "engine/math/vectors.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Combat {

// ---- Between the screen, the 2D world and the cells of the battle on show, border included

Vec3 BattleToWorld(Vec2 point);
// Both give (0, 0) without a main camera.
Vec2 BattleToScreen(Vec2 point);
Vec2 ScreenToBattle(Vec2 point);
/// Only the direction of the result counts.
Vec2 ScreenDirToBattle(Vec2 direction);

/// It stands, and is of a kind that can be attacked.
bool Alive(const Battle& sim, int building);
/// In a word or two, for orders and the attack button.
std::string NameOf(const Battle& sim, int building);
/// Where it is drawn, in the 2D world and on the screen: masters walk on between two steps of the
/// battle, and in a melee a garrison's soldiers stand beside their places.
Vec3 FeetOf(const Battle& sim, int building);
Vec2 FeetOnScreen(const Battle& sim, int building);

/// By its square on the ground, at a battle point.
int GroundPick(const Battle& sim, Vec2 point);
/// By its upright shape, at a screen point. Figures win over buildings, and those over walls. A
/// mouse does not mean a figure that a building hides.
int ScreenPick(const Battle& sim, Vec2 point);

enum class Walls { Count, Ignored };
/// Whether a tap that picks it is meant for it, and not for the ground. What stands behind an
/// ignored wall does not take its tap.
bool TakesTap(const Battle& sim, int building, Walls walls);

}  // namespace Orvessa::Keepwright::Combat
