/*
 * Keeps the skill back until it has been ready for 4 s and would strike two buildings, or until 11
 * s are over or the hero is gone, and then casts it along the last aim that would strike
 * something. Automatic casts are counted from before the hold to after it, as there must be none
 * while the player holds the skill back.
 */
#include "autopilot/scenarios/agency/agency_script.hpp"
#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLongestHold = 11;
constexpr float kReadyForLongEnough = 4;

struct Hold {
    float began = 0;
    // -1 stands for never seen ready.
    float readySince = -1;
    StraightAim aim{};
};

/// Ends when the crescent has long been ready and would strike two buildings or more.
StepsOf<Hold> HoldForBestAim(const AgencyScript& script) {
    Hold hold{.began = Time::Now()};
    while (Time::Now() - hold.began < kLongestHold && Probe::HeroU() != nullptr) {
        const StraightAim aim = McBestDir(script.crescent);
        // Set even when it is 0, so the log tells what the newest aim would strike; the direction
        // is replaced only by one that strikes something.
        hold.aim.bestN = aim.bestN;
        if (aim.bestN > 0) {
            hold.aim = aim;
        }
        if (IsReady(script.crescentSlot)) {
            hold.readySince = hold.readySince < 0 ? Time::Now() : hold.readySince;
            if (aim.bestN >= 2 && Time::Now() - hold.readySince >= kReadyForLongEnough) {
                break;
            }
        }
        // Looks about four times a second, so the hold may run past its limit by about one look.
        co_await Seconds(0.25f);
    }
    co_return hold;
}

int AutoCasts(const AgencyScript& script) {
    return Probe::NeedSim(script.run).stats.zarnAutoBySlot[script.crescentSlot];
}

}  // namespace

Steps HoldCrescent(const AgencyScript& script) {
    Autopilot& run = script.run;
    const bool hasSkill = script.crescentSlot >= 0;
    script.film.Mark("HOLD_SK24");
    const int autoBefore = hasSkill ? AutoCasts(script) : 0;
    const Hold hold = hasSkill ? co_await HoldForBestAim(script) : Hold{.began = Time::Now()};
    const float ready = hold.readySince < 0 ? -1 : Time::Now() - hold.readySince;
    run.L(
        "HOLD_SK24: giu {} s (san sang tu {} s truoc), tu dung trong luc giu = {} (phai 0), huong "
        "trung {} muc tieu",
        Format::Number(Time::Now() - hold.began, "0.0"), Format::Number(ready, "0.0"),
        hasSkill ? fmt::format("{}", AutoCasts(script) - autoBefore) : "-", hold.aim.bestN);

    script.film.Mark("CAST_SK24");
    const bool sent = hasSkill && TestPort::CastDirDirect(script.crescentSlot, hold.aim.direction);
    run.L("CAST_SK24: {}", sent ? "OK" : "BI CHAN");
    co_await Seconds(2.5f);
}

}  // namespace Orvessa::Keepwright
