// Whole stronghold battles, played by the hero's own judgement, and what they bring.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

/// Keep it while a fight or its replay is on show: every frame then lasts as long as
/// `-zarnfightstep` says, so that it plays alike on any machine. Without the option, the frames are
/// as they were.
FixedStep FightFrames();

struct FightPlan {
    int stage = 1;
    std::string tag;         ///< ends the names of the shots
    bool wallShots = false;  ///< of the rampart, before the attack
    bool fullShots = false;  ///< of the panels and the fighters, with a series of frames
};

/// Later fights deploy up to 30 swordsmen and 14 archers.
void TakeLargeArmy(Autopilot& run);
/// From home: the hero, swordsmen and archers fight to the end. It leaves the loot on show.
Steps Fight(Autopilot& run, FightPlan plan);
/// From home and back: the hero fights alone for a while, and its damage is set against its attack.
Steps FightHeroOnly(Autopilot& run, int stage, std::string tag, float seconds);
/// Closes the chest that opens on each valuable drop, if any has come.
Steps PutChestAside();
/// From the loot panel: opens the bag and waits for the drops, unless it sets `lastNoDrop`.
Steps LootAndBag(Autopilot& run, std::string tag);

/// The defending master's figure; empty once he has fallen, or where there is none.
Handle<Node> MasterFigure();
/// The hero and the defending master both stand, at most that many cells apart.
bool MastersClose(float cells);
/// The point between the two, while `MastersClose`.
Vec3 Mid();

}  // namespace Orvessa::Keepwright
