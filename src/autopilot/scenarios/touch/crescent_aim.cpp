/*
 * Finds the aim for the thumb and tells whether a gesture became exactly one cast, for the touch
 * cases that share them.
 */
#include "autopilot/scenarios/touch/crescent_aim.hpp"

#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {

CrescentAim CrescentAim::Best(const TouchTrial& trial) {
    const StraightAim best = McBestDir(trial.crescent);
    // The battle's direction is turned into the screen's, because the thumb is dragged in pixels.
    return {.button = TestPort::ButtonScreen(trial.crescentSlot),
            .direction = BattleDirToScreen(best.direction),
            .bestN = best.bestN};
}

bool IsOneCast(const CrescentCounts& since) {
    return since.sent == 1 && since.accepted == 1 && since.released == 1;
}

Steps UntilReleased(int releasesBefore) {
    // The end of the battle also ends the wait.
    co_await UntilOrAfter(3, [releasesBefore] {
        return CrescentStats::Sk24Releases != releasesBefore || Probe::McOver();
    });
}

}  // namespace Orvessa::Keepwright
