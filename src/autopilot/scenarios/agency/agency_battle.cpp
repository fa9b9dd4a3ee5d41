/*
 * Films two battles of the same hero side and logs the same metrics for both, so that a battle
 * left to the automatic play can be compared with one under scripted commands. Each resets the
 * decision counters, films from the opening on, ends the film and then writes its counts. The
 * commanded one passes a shared script object through its steps in a fixed order, so later steps
 * build on what earlier ones left.
 */
#include "autopilot/scenarios/agency/agency_script.hpp"
#include "autopilot/scenarios/agency/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency/agency.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kOpening = 2.5f;
constexpr float kAloneSeconds = 24;

// Clears the counters first, so that the metrics cover this battle alone. The hero is tested here
// because AgencyBattle reads its position right afterwards.
Steps Begin(Autopilot& run) {
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    if (Probe::HeroU() == nullptr) {
        run.Abort("PA: khong co tuong");
    }
}

/// The counts by which the two battles are compared.
void Close(Autopilot& run, float longestGap) {
    // The player's counts come from ZARN_Agency and the automatic ones from the simulation, so
    // this has to run while the simulation still exists.
    SaveLatencies(run);
    SaveSliceTrace(run);
    const ZARN_Agency::Decisions& player = ZARN_Agency::decisions;
    const Sim::Statistics& stats = Probe::NeedSim(run).stats;
    run.L(
        "AGENCY_METRICS {}: PLAYER_COMMAND_COUNT={} MANUAL_MOVES={} MANUAL_TARGET_CHANGES={} "
        "MANUAL_SKILL_CASTS={} AUTO_DECISION_COUNT(hero FindTargets)={} AUTO_SKILL_CASTS={} "
        "TIME_WITHOUT_PLAYER_DECISION(max gap)={}s first_decision_at={}s | srv moveTo={} attack={} "
        "arrivals={} blocked={}",
        run.phase, player.PlayerCmds, player.ManualMoves, player.ManualTargets,
        player.ManualSkillCasts, stats.zarnHeroAutoTargets, stats.zarnAutoCasts,
        Format::Number(longestGap, "0.0"), Format::Number(player.FirstDecision, "0.0"),
        stats.zarnMoveToCmds, stats.zarnAttackCmds, stats.zarnIntentArrivals,
        stats.zarnBlockedSteps);
    ZARN_AudioMix::TraceFlush();
}

// Gives "-" for a hero without the slot, which keeps that case apart from a real count of 0 and a
// negative index out of the array.
std::string CrescentAutoCasts(const AgencyScript& script) {
    return script.crescentSlot < 0
               ? "-"
               : fmt::format("{}",
                             Probe::NeedSim(script.run).stats.zarnAutoBySlot[script.crescentSlot]);
}

}  // namespace

Steps HeroAlone(Autopilot& run, Data::Unit /*hero*/) {
    co_await Begin(run);
    PresentationFilm film(run);
    film.Mark("AUTO");
    co_await Seconds(kOpening + kAloneSeconds);
    co_await film.End();
    // No command is given in this battle, so the gap is its whole filmed length, 2.5 + 24 = 26.5
    // s, and is passed in instead of being measured.
    Close(run, /*longestGap=*/kOpening + kAloneSeconds);
}

Steps AgencyBattle(Autopilot& run, Data::Unit hero) {
    co_await Begin(run);
    PresentationFilm film(run);
    AgencyScript script{.run = run,
                        .film = film,
                        .deployPoint = Probe::HeroPos(),
                        .crescentSlot = CrescentSlot(hero)};
    // A negative slot means that the hero has no such skill; script.crescent then keeps its
    // default.
    if (script.crescentSlot >= 0) {
        script.crescent = hero.zarnSlots[script.crescentSlot];
    }
    film.Mark("AUTO");
    co_await Seconds(kOpening);

    co_await MoveAway(script);
    co_await AttackAndChange(script);
    co_await HoldCrescent(script);
    co_await Retreat(script);
    co_await AttackToDeath(script);
    co_await HandOverAndRegain(script);

    film.Mark("END");
    co_await Seconds(1);
    run.L("SK24_AUTO_CASTS_TRONG_TRAN: {} (phai 0 khi TAY)", CrescentAutoCasts(script));
    co_await film.End();
    Close(run, ZARN_Agency::decisions.LongestGap);
}

}  // namespace Orvessa::Keepwright
