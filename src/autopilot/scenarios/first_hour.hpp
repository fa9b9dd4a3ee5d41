#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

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

inline constexpr PhaseRow kFirstHourPhases[] = {
    {"create", CreateHero},          {"homewalls", MoveHomeWall}, {"battle1", FirstBattle},
    {"progress", RaiseSectAndSkill}, {"battle2", SecondBattle},   {"hero_stats", ViewHeroStats},
    {"bikip_view", ViewManuals},     {"verify", VerifyRestart},
};

}  // namespace Orvessa::Keepwright
