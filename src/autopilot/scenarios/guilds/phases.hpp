// Clans: how they are founded and renamed, their war, and their boss.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// What it takes to found a clan, and what its war screen says of a new one.
Steps GuildV1(Autopilot& run);
/// Which new names a clan may take.
Steps GuildRenameV1(Autopilot& run);
/// Pictures for the guide's pages on clans.
Steps GuideShotsV1(Autopilot& run);

/// Visits an enemy base, attacks it twice, and is refused the third time.
Steps GwarAttackV1(Autopilot& run);
/// A leader picks twenty members and registers them.
Steps GwarPick20V1(Autopilot& run);
/// The map of a war of twenty against twenty.
Steps GwarMap20V1(Autopilot& run);
/// Nobody may look at the enemy while the teams gather.
Steps GwarTapketV1(Autopilot& run);
/// What is left on show of a war that was won.
Steps GwarLastV1(Autopilot& run);
/// One fight against the clan's boss.
Steps GbossV1(Autopilot& run);

/// They log verdicts of their own.
inline constexpr PhaseRow kGuildPhases[] = {
    {"guild_v1", GuildV1, Verdict::ByPhase},
    {"guildrename", GuildRenameV1, Verdict::ByPhase},
    {"guideshots", GuideShotsV1, Verdict::ByPhase},
    {"gwar_attack", GwarAttackV1, Verdict::ByPhase},
    {"gwar_pick20", GwarPick20V1, Verdict::ByPhase},
    {"gwar_map20", GwarMap20V1, Verdict::ByPhase},
    {"gwar_tapket", GwarTapketV1, Verdict::ByPhase},
    {"gwar_last", GwarLastV1, Verdict::ByPhase},
    {"gboss", GbossV1, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
