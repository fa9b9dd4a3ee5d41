/*
 * Takes running totals from the HUD, the simulation and the crescent's log, and sets one such
 * reading against another. `Now` before and after a phase, then `Since` on the later reading,
 * gives what happened in between.
 */
#include "autopilot/steps/crescent_counts.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "combat/combat_hud.hpp"
#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {
namespace {

// `Since` subtracts just what is listed here: a field left out would keep its running total in the
// difference.
constexpr int CrescentCounts::* kAllCounts[] = {
    &CrescentCounts::aimsCancelled, &CrescentCounts::sent,      &CrescentCounts::accepted,
    &CrescentCounts::refused,       &CrescentCounts::merged,    &CrescentCounts::simulated,
    &CrescentCounts::hits,          &CrescentCounts::hitLists,  &CrescentCounts::hitTargets,
    &CrescentCounts::committed,     &CrescentCounts::released,  &CrescentCounts::impacts,
    &CrescentCounts::cancelled,     &CrescentCounts::restarted, &CrescentCounts::ignored};

}  // namespace

CrescentCounts CrescentCounts::Now(int slot) {
    CrescentCounts now{.simulated = Probe::C(slot),
                       .hits = Probe::Sim() ? Probe::Sim()->stats.zarnCastHits : 0,
                       .committed = CrescentStats::Sk24Commits,
                       .released = CrescentStats::Sk24Releases,
                       .impacts = CrescentStats::Sk24Impacts,
                       .cancelled = CrescentStats::Sk24Cancels,
                       .restarted = CrescentStats::Sk24Restarts,
                       .ignored = CrescentStats::Sk24PredictIgnored};
    // Without a HUD its seven counts stay 0, so such a reading, set against an earlier one with
    // `sent` at 5, gives -5.
    if (const Handle<ZARN_CombatHud> hud = ZARN_CombatHud::I) {
        const Combat::CastChannel& casts = hud->controls.casts;
        now.aimsCancelled = hud->controls.aim.cancels;
        now.sent = casts.counters.castsSent;
        now.accepted = casts.castsAppliedAfterAck;
        now.refused = casts.castsDroppedReject;
        now.merged = casts.sk24Coalesced;
        now.hitLists = hud->castPresenter.heroSkills.sk24HitLists;
        now.hitTargets = hud->castPresenter.heroSkills.sk24HitTargets;
    }
    return now;
}

CrescentCounts CrescentCounts::Since(const CrescentCounts& before) const {
    // Starts from a copy of the later reading: 7 sent now and 5 before leave 2.
    CrescentCounts since = *this;
    for (int CrescentCounts::* const count : kAllCounts) {
        since.*count -= before.*count;
    }
    return since;
}

}  // namespace Orvessa::Keepwright
