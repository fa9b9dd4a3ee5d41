/*
 * Counts what swings, contacts and damage numbers do, writes such events to the trace, and holds
 * back damage numbers until the blade lands. MxPresentHit shows a number at once or queues it; a
 * contact, a release by the swing's code or the age limit in MxHitQTick then empties the queue.
 * The queue and the time of the last contact are single values shared by all callers, and Clear
 * resets both.
 */
#include "heroes/attack/mx_numbers.hpp"

#include <fmt/format.h>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
using namespace MxStats;

namespace MxStats {

namespace {

// There is one start time only, so each MxPerfEnd needs its own MxPerfBegin before it, and pairs
// cannot be nested.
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
    return fmt::format(
        "bat dau {} du doan {} tieu {} mo coi {} cho dung {} bo {} cat {} hoa lai {}"
        " | cham {} phan ung {} khong muc tieu {} | vat lieu thit/vai {} go {} da {} kim {}",
        MxStarts, MxPredicted, MxConsumed, MxOrphans, MxDeferred, MxDropped, MxCuts, MxRestarts,
        MxContacts, MxReacts, MxNoTarget, MxMatCount[0], MxMatCount[1], MxMatCount[2],
        MxMatCount[3]);
}

std::string MxPerfStat() {
    // At least 1, so that a report before the first measured frame does not divide by zero.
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
    SliceCsv.AppendLine(fmt::format("#MX,{:.3f},{},{:.3f}", attackTime, event, Time::Now()));
}

void MxLogS(std::string_view event) {
    SliceCsv.AppendLine(fmt::format("#MX,-1,{},{:.3f}", event, Time::Now()));
}

}  // namespace MxStats

namespace MxNumbers {

namespace {

// Far enough back that no contact seems recent: even at time 0 the difference is 99 s, against a
// window of 0.12 s.
constexpr float kNever = -99;

HeldNumbers mxHitQ;
float mxLastContactT = kNever;

}  // namespace

bool MxPresentHit(const HeldNumbers::Show& show, std::int64_t targetDb) {
    constexpr float kJustAfter = 0.12f;
    if (!HeroSwitches::MX_DOWN() || !HeroSwitches::On() || !HeroModels::FighterCode().empty()) {
        return false;
    }
    ++MxDmgEvents;
    MxLogS(fmt::format("DMG_EVENT b{}", targetDb));
    if (!MxOptions::MX_DEFER() || !ZARN_Char3D::Hero()) {
        ++MxDmgNoDefer;
        show();
        MxLogS("DMG_NUMBER ngay (khong giu)");
    } else if (Time::Now() - mxLastContactT < kJustAfter) {
        // The simulated blow came slightly after the blade. With a contact at 5.00 s, a number at
        // 5.08 s appears at once, while one at 5.15 s is held.
        ++MxDmgJustAfter;
        show();
        MxLogS("DMG_NUMBER ngay (cham vua xong)");
    } else {
        mxHitQ.Hold(show);
    }
    return true;
}

bool MxDeferExtra(const HeldNumbers::Show& show) {
    return mxHitQ.HoldExtra(show);
}

void OnContact() {
    mxLastContactT = Time::Now();
    // Counted before the release, which empties the queue.
    MxDmgAtContact += mxHitQ.Size();
    MxReleaseHits("cham");
}

void MxReleaseHits(std::string_view why) {
    mxHitQ.Release([&](const HeldNumbers::Show& show, float held) {
        // Caught for each number separately, so one that fails does not keep the others from being
        // shown.
        try {
            show();
        } catch (const std::exception& error) {
            Log::Warning("[ZARN3D] MX so sat thuong loi {}", error.what());
        }
        MxLogS(fmt::format("DMG_NUMBER {} giu {:.3f}", why, held));
    });
}

void MxHitQTick() {
    // The oldest number decides for all: with a limit of 0.8 s, one held for 0.81 s takes along
    // another held for 0.1 s.
    if (mxHitQ.Size() > 0 && mxHitQ.OldestAge() > MxOptions::MX_DEFER_MAX()) {
        MxDmgTimeout += mxHitQ.Size();
        MxReleaseHits("het han");
    }
}

void Clear() {
    mxHitQ.Clear();
    mxLastContactT = kNever;
}

}  // namespace MxNumbers

}  // namespace Orvessa::Keepwright
