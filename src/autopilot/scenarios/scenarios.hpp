// The phases that play the game's own loop: a newcomer's first hour, raids, and the army.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

// ---- The first hour: one account, a process for each, in this order

/// A new account joins the first sect.
Steps CreateHero(Autopilot& run);
/// Drags one wall a cell along, and counts the tiles that are built again.
Steps MoveHomeWall(Autopilot& run);
/// Takes the first stronghold, and wears its armour.
Steps FirstBattle(Autopilot& run);
Steps RaiseSectAndSkill(Autopilot& run);
Steps SecondBattle(Autopilot& run);
/// The sheet of the hero's attributes is open and filled.
Steps ViewHeroStats(Autopilot& run);
/// The library's manuals, its pages, and one manual studied.
Steps ViewManuals(Autopilot& run);
/// Logs what the server has kept.
Steps VerifyRestart(Autopilot& run);

// ---- Raids

/// The countdown before a raid, and each of its buttons.
Steps RunPreBattle(Autopilot& run);
/// The report of a raid suffered while away leads to revenge.
Steps RunAway(Autopilot& run);
/// So does the list of reports.
Steps RunRevenge(Autopilot& run);

// ---- The army

/// The game outlives every button of the siege engines' cards.
Steps RunTrainSiege(Autopilot& run);

/// Plays the one of the following that has the phase's name, if any.
Steps RunSiege(Autopilot& run);
/// "sg_train": a catapult and a ballista are trained.
Steps TrainSiegeEngines(Autopilot& run);
/// "sg_battle": they break the test town's wall and one of its defences.
Steps SiegeBattle(Autopilot& run);
/// "troop_lab": a kind is learned, the academy built, a research started and a quest claimed.
Steps TourTroopLab(Autopilot& run);
/// "ns_train": nine kinds are trained; then the army's and the sect's panels.
Steps TrainEveryKind(Autopilot& run);
/// "pv2": a skill breaks through to level 10; then the shop, the academy and the hall.
Steps TourProgression(Autopilot& run);
/// "pv2_vis": a picture of each kind of building.
Steps ShootBuildings(Autopilot& run);

}  // namespace Orvessa::Keepwright
