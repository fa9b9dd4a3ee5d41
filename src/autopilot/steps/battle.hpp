// Steps that lead into a stronghold battle, put the army on the field, and lead home again.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// From home into a running battle: the hero deployed, auto-cast off, that many barbarians sent to
/// draw the fire, and the camera following. A run that has failed by then ends before the
/// deployment.
Steps StartHeroBattle(Autopilot& run, int stage, int decoys);
/// Surrenders, logs the HUD's counters, takes the loot and waits for home, even in a failed run.
Steps EndBattle(Autopilot& run, std::string tag);
/// Waits up to `timeout` game seconds for `Probe::C(slot)` to pass `ok0`, and logs whether it did.
Steps WaitCastResolved(Autopilot& run, int slot, float timeout, int ok0);

// ---- What those are made of

/// The battle screen is on show.
bool InBattle();
/// The server has confirmed the start.
bool BattleStarted();
bool LootVisible();
/// The server has told how the battle went.
bool HasResult();
/// The battle screen shows how a raid has ended.
bool EndShown();

/// Opens the panel, and waits until it lists that stronghold, counted from 1.
Steps OpenStrongholds(Autopilot& run, int stage);
/// Presses its button, with `note` after the label, and waits for its town. A failed run ends.
Steps MarchOn(Autopilot& run, int stage, std::string note = "");
/// Waits for the town of a stronghold that has been asked for. A failed run ends.
Steps AwaitStronghold(Autopilot& run);
/// Both, and a moment in which the town is on show.
Steps EnterStronghold(Autopilot& run, int stage, std::string note = "");
/// The record that the server sent for this battle. Without one the run ends as failed.
Data::Unit BattleHero(Autopilot& run);
/// Selects the hero's card and deploys it on a cell of the home grid. False without the card.
bool PlaceHero(Int2 cell);
/// Places the hero, and waits for the server's start. Without the card the run ends as failed.
Steps DeployHero(Autopilot& run, Int2 cell);

struct RowShape {
    int length = 5;
    int step = -1;        ///< from one row to the next
    float pause = 0.06f;  ///< after each troop
};
/// Deploys up to `count` troops in rows, from `first` on. Gives the attempts made.
StepsOf<int> DeployRows(Data::UnitID kind, int count, Int2 first, RowShape rows = {});

/// Sets `camFollow`, and runs `FollowCam` beside the phase.
void StartFollowCam(Autopilot& run);
/// Ends the camera's following, and gives up unless the loot shows. Tells whether it gave up.
bool SurrenderUnlessOver(Autopilot& run);
Steps WaitForLoot(Autopilot& run);
/// Presses the loot panel's button after `pause` seconds, and waits for home.
Steps TakeLoot(Autopilot& run, float pause);
/// Gives the battle up unless it is over, takes the loot, and waits for home.
Steps GiveUpAndGoHome(Autopilot& run);

}  // namespace Orvessa::Keepwright
