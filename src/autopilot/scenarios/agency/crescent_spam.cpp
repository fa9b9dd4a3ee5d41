/*
 * Plays cases of repeated presses and judges whether a single cast came of them. A case takes a
 * snapshot of the counts, starts a cast, repeats the press at one stage of it and waits for the
 * effects to settle; the difference from the snapshot gives the verdict. The cases share one
 * trial, and with it the battle and the skill's cooldown, so a case begins by waiting until the
 * skill is ready.
 */
#include "autopilot/scenarios/agency/crescent_trial.hpp"
#include "autopilot/scenarios/agency/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency/agency.hpp"
#include "core/strings.hpp"
#include "heroes/crescent/crescent_options.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The cases to play, parted by commas: all unless given.
constexpr TextOption ChosenCases{"-zarnsk24cases"};

constexpr float kVerdictPatience = 3;

// The table holds plain function pointers without room for a number, so the count of presses is a
// template argument.
template <int times>
Steps Presses(CrescentTrial& trial, CrescentCounts /*before*/) {
    return trial.PressEachFrame(times);
}

// A cycle takes three frames, two with the key down and one after it is let go, so the three
// cycles last nine.
Steps HoldKeyThrice(CrescentTrial& trial, CrescentCounts /*before*/) {
    for (int cycle = 0; cycle < 3; ++cycle) {
        TestPort::SimKeyAim(trial.slot, /*down=*/true);
        co_await NextFrame();
        co_await NextFrame();
        TestPort::SimKeyAim(trial.slot, /*down=*/false);
        co_await NextFrame();
    }
}

/// Three presses, and two that pass the HUD's check.
Steps Duplicates(CrescentTrial& trial) {
    co_await trial.PressEachFrame(3);
    // The HUD may stop the three presses, so these two make sure that repeats are sent on to the
    // server.
    for (int cast = 0; cast < 2; ++cast) {
        trial.Force();
        co_await NextFrame();
    }
}

Steps AgainWhilePending(CrescentTrial& trial, CrescentCounts /*before*/) {
    co_await trial.PressEachFrame(1);
    co_await Duplicates(trial);
}

Steps AgainAfterVerdict(CrescentTrial& trial, CrescentCounts before) {
    trial.Press();
    // A refusal ends the wait as well as an acceptance, and once the patience has run out the
    // repeats follow without either.
    co_await UntilOrAfter(kVerdictPatience, [&trial, before] {
        const CrescentCounts since = trial.Counts().Since(before);
        return since.accepted != 0 || since.refused != 0;
    });
    co_await Duplicates(trial);
}

Steps PressUntilReleased(CrescentTrial& trial, CrescentCounts before) {
    trial.Press();
    co_await UntilOrAfter(kVerdictPatience,
                          [&trial, before] { return trial.Counts().released != before.released; });
}

Steps AgainAtRelease(CrescentTrial& trial, CrescentCounts before) {
    co_await PressUntilReleased(trial, before);
    co_await Duplicates(trial);
}

Steps AgainInRecovery(CrescentTrial& trial, CrescentCounts before) {
    co_await PressUntilReleased(trial, before);
    co_await Seconds(0.35f);
    co_await Duplicates(trial);
}

struct SpamCase {
    std::string_view name;
    Steps (*play)(CrescentTrial& trial, CrescentCounts before);
};

constexpr SpamCase kCases[] = {
    {"P2", Presses<2>},
    {"P5", Presses<5>},
    {"P10", Presses<10>},
    {"KEY_HOLD_RELEASE_x3", HoldKeyThrice},
    {"DUP_DURING_PENDING", AgainWhilePending},
    {"DUP_AFTER_ACK", AgainAfterVerdict},
    {"DUP_DURING_RELEASE", AgainAtRelease},
    {"DUP_DURING_RECOVERY", AgainInRecovery},
};

/// An unknown name plays the last case.
SpamCase CaseOf(const std::string& name) {
    const auto known = std::ranges::find(kCases, name, &SpamCase::name);
    // The result's name is a view of the caller's string, so the result must not outlive it.
    return {name, known != std::end(kCases) ? known->play : AgainInRecovery};
}

std::vector<std::string> CasesToPlay() {
    if (const std::string chosen = ChosenCases(); !chosen.empty()) {
        return Strings::Split(chosen, ',');
    }
    std::vector<std::string> all;
    for (const SpamCase& each : kCases) {
        all.emplace_back(each.name);
    }
    return all;
}

/// However often it was pressed, there was one cast.
bool WasOneCast(const CrescentCounts& since) {
    // Zero hit lists pass too, since a wave may strike nothing. Five presses with one accepted,
    // simulated, committed and released cast pass, however many were refused or merged.
    return since.accepted == 1 && since.simulated == 1 && since.committed == 1 &&
           since.released == 1 && since.hitLists < 2 && since.restarted == 0;
}

StepsOf<bool> PlayCase(Autopilot& run, CrescentTrial& trial, std::string name) {
    co_await trial.Prepare();
    trial.film.Mark("SPAM_" + name);
    const CrescentCounts before = trial.Counts();
    co_await CaseOf(name).play(trial, before);
    // Late effects of a repeat, such as a second release, must still fall inside the counts.
    co_await Seconds(3.2f);

    const CrescentCounts since = trial.Counts().Since(before);
    run.L(
        "SPAMCASE {}: gui {} | server NHAN {} tu choi {} | chieu mo phong {} | CHOT {} | NHA {} | "
        "dot trung {} | KHOI DONG LAI {} | du doan bo qua {} | gop {} | huy {} => {}",
        name, since.sent, since.accepted, since.refused, since.simulated, since.committed,
        since.released, since.hitLists, since.restarted, since.ignored, since.merged,
        since.cancelled, WasOneCast(since) ? "PASS" : "FAIL");
    co_return WasOneCast(since);
}

}  // namespace

Steps Sk24SpamBattle(Autopilot& run, Data::Unit hero) {
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    CrescentTrial trial(run, hero, "SK24SPAM");
    co_await Seconds(2);

    int played = 0;
    int passed = 0;
    for (const std::string& name : CasesToPlay()) {
        if (Probe::McOver()) {
            break;
        }
        // Counted only once the battle is known to go on: if it ends after three cases that
        // passed, the result reads 3/3 and not 3/8.
        ++played;
        passed += co_await PlayCase(run, trial, name) ? 1 : 0;
    }
    co_await trial.End();
    run.L("SK24SPAM_RESULT {}/{} | guard {} | Pha Gioi tu dung {} (phai 0)", passed, played,
          Format::Bool(CrescentOptions::SK24GUARD()), trial.AutoCasts());
}

}  // namespace Orvessa::Keepwright
