// Films of the hero at work, frame by frame, each with a table of what the battle did meanwhile.
#pragma once

#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// How the figure keeps up with the simulation, and what the frames cost.
Steps PerfBattle(Autopilot& run, Data::Unit hero);
/// Two seconds around a press of each skill.
Steps SkillAuditBursts(Autopilot& run, Data::Unit hero);
/// The charged crescent, from several sides of a defending hero.
Steps Sk24Bursts(Autopilot& run, Data::Unit hero);
/// A walk, a fight and four skills.
Steps ReelBattle(Autopilot& run, Data::Unit hero);
/// Every kind of damage number, on boards in the town and then in a battle.
Steps RunDamageFeedback(Autopilot& run);

inline constexpr PhaseRow kRecordingPhases[] = {
    {"co_perf",
     [](Autopilot& run) {
         return RunCombat(run, PerfBattle, {.count = 8, .option = "-zarnperfn"});
     }},
    {"co_skillaudit",
     [](Autopilot& run) { return RunCombat(run, SkillAuditBursts, {.count = 2}); }},
    {"co_sk24", [](Autopilot& run) { return RunCombat(run, Sk24Bursts, {}); }},
    {"co_reel", [](Autopilot& run) { return RunCombat(run, ReelBattle, {}); }},
    {"df_flow", RunDamageFeedback},
};

}  // namespace Orvessa::Keepwright
