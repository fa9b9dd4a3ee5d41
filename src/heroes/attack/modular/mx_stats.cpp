/*
 * Collects counters and timings of the modular swing and writes its events to the trace.
 * MxPerfBegin and MxPerfEnd bracket the measured work of a frame, and the Stat functions turn the
 * totals into text. Events go to SliceCsv as rows that share one layout.
 */
#include "heroes/attack/modular/mx_stats.hpp"

#include <fmt/format.h>

#include "core/clock.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/trace_log.hpp"

namespace Orvessa::Keepwright::MxStats {
namespace {

// One start time for all, so measurements cannot nest, and each MxPerfEnd needs its own
// MxPerfBegin before it.
double perfBegan = 0;

}  // namespace

void MxPerfBegin() {
    perfBegan = Clock::MachineSeconds();
}

void MxPerfEnd(int particles, int trailVertices) {
    const double milliseconds = (Clock::MachineSeconds() - perfBegan) * 1000;
    ++MxPerfFrames;
    MxPerfMsSum += milliseconds;
    MxPerfMsMax = std::max(MxPerfMsMax, milliseconds);
    MxPerfPartSum += particles;
    MxPerfPartMax = std::max(MxPerfPartMax, particles);
    MxPerfTrailVMax = std::max(MxPerfTrailVMax, trailVertices);
}

std::string MxStat() {
    // The material counts are printed in the order of MxMat, so a change to that enum must be
    // followed here.
    return fmt::format(
        "bat dau {} du doan {} tieu {} mo coi {} cho dung {} bo {} cat {} hoa lai {}"
        " | cham {} phan ung {} khong muc tieu {} | vat lieu thit/vai {} go {} da {} kim {}",
        MxStarts, MxPredicted, MxConsumed, MxOrphans, MxDeferred, MxDropped, MxCuts, MxRestarts,
        MxContacts, MxReacts, MxNoTarget, MxMatCount[0], MxMatCount[1], MxMatCount[2],
        MxMatCount[3]);
}

std::string MxPerfStat() {
    // At least 1, so the averages are 0 rather than a division by zero before the first frame; the
    // frame count itself is printed unchanged.
    const double frames = std::max(MxPerfFrames, 1);
    return fmt::format(
        "perf lop trinh dien (SliceTick+accent+FX) tb {:.3f} ms, max {:.2f} ms"
        " | hat tb {:.1f} max {} | dinh vet max {} | {} khung"
        " | so: su kien {} o cham {} ngay-sau-cham {} het han {} khong giu {}",
        MxPerfMsSum / frames, MxPerfMsMax, static_cast<double>(MxPerfPartSum) / frames,
        MxPerfPartMax, MxPerfTrailVMax, MxPerfFrames, MxDmgEvents, MxDmgAtContact, MxDmgJustAfter,
        MxDmgTimeout, MxDmgNoDefer);
}

void MxEv(float attackTime, std::string_view event) {
    // The columns are the mark, seconds into the attack, the event and the scene's time, as in
    // "#MX,0.250,CHAM,12.500".
    SliceCsv.AppendLine(fmt::format("#MX,{:.3f},{},{:.3f}", attackTime, event, Time::Now()));
}

void MxLogS(std::string_view event) {
    // The -1 fills the attack time's column for events that are logged without one.
    SliceCsv.AppendLine(fmt::format("#MX,-1,{},{:.3f}", event, Time::Now()));
}

}  // namespace Orvessa::Keepwright::MxStats
