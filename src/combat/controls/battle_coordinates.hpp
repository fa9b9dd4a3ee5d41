// Between the screen, the 2D world and the cells of the battle on show, border included.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::Combat {

Vec3 BattleToWorld(Vec2 point);
// Both give (0, 0) without a main camera.
Vec2 BattleToScreen(Vec2 point);
Vec2 ScreenToBattle(Vec2 point);
/// Only the direction of the result counts.
Vec2 ScreenDirToBattle(Vec2 direction);

}  // namespace Orvessa::Keepwright::Combat
