// How the monsters of a tower floor look and move.
#pragma once

#include "realtime/marks/overhead_bars.hpp"
#include "realtime/tower/monster.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

namespace MonsterFigures {

/// Makes the figure when there is none yet, and puts it where the server had the monster a moment
/// ago.
void Draw(const ZARN_MpLab& lab, TMon& monster, float dt);
void TttAttackAnim(TMon& monster);
/// A soldier who has died leaves a body.
void Remove(TMon& monster, bool died);

/// Metres, at full health.
float RingWidth(const TMon& monster);
/// The health bar over its head.
MpOverheadBars::Bar BarOf(const TMon& monster);

}  // namespace MonsterFigures
}  // namespace Orvessa::Keepwright
