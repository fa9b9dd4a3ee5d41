#include "autopilot/scenarios/touch/crescent_aim.hpp"

#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {

CrescentAim CrescentAim::Best(const TouchTrial& trial) {
    const StraightAim best = McBestDir(trial.crescent);
    return {.button = TestPort::ButtonScreen(trial.crescentSlot),
            .direction = BattleDirToScreen(best.direction),
            .bestN = best.bestN};
}

CastCounts CastCounts::Now() {
    const Handle<ZARN_CombatHud> hud = ZARN_CombatHud::I;
    return {.castsSent = HudCounters().castsSent,
            .castsAppliedAfterAck = hud ? hud->controls.casts.castsAppliedAfterAck : 0,
            .Sk24Releases = CrescentStats::Sk24Releases,
            .cancels = HudCancels()};
}

CastCounts CastCounts::Since(const CastCounts& before) const {
    return {.castsSent = castsSent - before.castsSent,
            .castsAppliedAfterAck = castsAppliedAfterAck - before.castsAppliedAfterAck,
            .Sk24Releases = Sk24Releases - before.Sk24Releases,
            .cancels = cancels - before.cancels};
}

bool CastCounts::IsOneCast() const {
    return castsSent == 1 && castsAppliedAfterAck == 1 && Sk24Releases == 1;
}

Steps UntilReleased(int releasesBefore) {
    co_await UntilOrAfter(3, [releasesBefore] {
        return CrescentStats::Sk24Releases != releasesBefore || Probe::McOver();
    });
}

}  // namespace Orvessa::Keepwright
