/*
 * Decides for each damage number whether to show it now or hold it until the blade lands.
 * MxPresentHit queues it, OnContact releases the queue, and MxHitQTick releases it when no contact
 * comes in time. The queue and the time of the last contact are shared by the whole program, so
 * Clear must reset both.
 */
#include "heroes/attack/modular/mx_numbers.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/modular/mx_options.hpp"
#include "heroes/attack/modular/mx_stats.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright::MxNumbers {
namespace {

using namespace MxStats;

// Far enough in the past that no number counts as just after a contact before the first one.
constexpr float kNever = -99;

HeldNumbers mxHitQ;
float mxLastContactT = kNever;

}  // namespace

bool MxPresentHit(const HeldNumbers::Show& show, std::int64_t targetDb) {
    constexpr float kJustAfter = 0.12f;
    if (!HeroSwitches::MX_DOWN() || !HeroSwitches::On() || !HeroModels::SectCode().empty()) {
        return false;
    }
    ++MxDmgEvents;
    MxLogS(fmt::format("DMG_EVENT b{}", targetDb));
    if (!MxOptions::MX_DEFER() || !ZARN_Char3D::Hero()) {
        ++MxDmgNoDefer;
        show();
        MxLogS("DMG_NUMBER ngay (khong giu)");
    } else if (Time::Now() - mxLastContactT < kJustAfter) {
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
    // Counted before the release hands the numbers out.
    MxDmgAtContact += mxHitQ.Size();
    MxReleaseHits("cham");
}

void MxReleaseHits(std::string_view why) {
    mxHitQ.Release([&](const HeldNumbers::Show& show, float held) {
        // One number that fails to show is logged, and the exception does not leave the callback,
        // so the others still get their turn.
        try {
            show();
        } catch (const std::exception& error) {
            Log::Warning("[ZARN3D] MX so sat thuong loi {}", error.what());
        }
        MxLogS(fmt::format("DMG_NUMBER {} giu {:.3f}", why, held));
    });
}

void MxHitQTick() {
    // The oldest number decides for all: once it is overdue, younger ones are shown with it and
    // counted as timed out too.
    if (mxHitQ.Size() > 0 && mxHitQ.OldestAge() > MxOptions::MX_DEFER_MAX()) {
        MxDmgTimeout += mxHitQ.Size();
        MxReleaseHits("het han");
    }
}

void Clear() {
    mxHitQ.Clear();
    mxLastContactT = kNever;
}

}  // namespace Orvessa::Keepwright::MxNumbers
