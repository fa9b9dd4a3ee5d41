#pragma once

namespace Orvessa::Keepwright::Stage {

/// The seconds by which the fight on show is fought, for what has to end with a blow or a status.
/// Too few frames slow a battle down, and a heavy blow slows only the game's own time.
/// Between steps, and once a battle has ended, it follows game time; in a room the server's.
float FightTime();

}  // namespace Orvessa::Keepwright::Stage
