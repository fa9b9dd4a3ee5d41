/*
 * Writes the counters that the blade code raises to the log, as two summary lines. Each line has
 * its own timer, so callers may ask in every frame. Nothing here resets a counter, so a line
 * covers the whole process so far.
 */
#include "heroes/blade/blade_stats.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {

void BladeStats::RndSummary() {
    if (!rndSumT.IsDue(Time::Now())) {
        return;
    }
    using Ground = ZARN_RndSurface;
    Log::Info(
        "[RND01] TONG kin {} (giu cu {}) dung {} | cham {} bo-som {} | vet {} khung"
        " | tay cam sua {} khung (dinh tay <0,12: truoc {} sau {}), min truoc {} sau {}"
        " | ra chieu {} khung, vua di {} nen vung {}"
        " | dat uot ghi {} o-dinh {} bang/uot {} bang/kho {} hoi {}",
        KinDerived, KinFallback, KinUsed, RndContacts, RndContactEarly, RndTrailFrames,
        RndGripFixes, GripStuckBefore, GripStuckAfter, Format::Number(GripBeforeMin, "0.00"),
        Format::Number(GripAfterMin, "0.00"), CastFrames, CastWalkFrames, WindupFastFrames,
        Ground::WetWrites, Ground::PeakCells, Ground::FrostOnWet, Ground::FrostNoWet,
        Ground::SteamOnWet);
}

void BladeStats::LogCastWalk() {
    // Zero frames are ruled out first, which keeps the percentage below from dividing by 0 and
    // leaves the timer unasked until there is something to tell. With 30 walking frames out of 120
    // it prints 25.0.
    if (CastFrames == 0 || !cwLogT.IsDue(Time::Now())) {
        return;
    }
    Log::Info(
        "[CASTWALK] ra chieu {} khung, vua di {} ({}%) | chieu truoc ra luc {}"
        " · don thuong truoc cham {} · sau {} | truot {} m",
        CastFrames, CastWalkFrames, Format::Number(100.0 * CastWalkFrames / CastFrames, "0.0"),
        CwSkillWindup, CwAtkWindup, CwAfter, Format::Number(CwMeters, "0.0"));
}

}  // namespace Orvessa::Keepwright
