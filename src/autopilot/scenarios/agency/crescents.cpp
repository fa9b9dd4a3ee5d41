/*
 * Exercises the crescent in three ways: held back until it is worth casting, cast in a series with
 * a refused cast and a burst of presses in between, and pressed repeatedly at different stages of
 * one cast. The last two work through a CrescentTrial, which keeps the slot, the film and the aim.
 * Their checks take a snapshot of the running counts, act, wait, and look at the difference, so
 * the snapshot has to come before the first press. Holding works on the slot and the film of a
 * script that is already under way.
 */
#include "autopilot/scenarios/agency/phases.hpp"
#include "autopilot/scenarios/agency/player_orders.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/crescent_counts.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/presentation_film.hpp"
#include "autopilot/steps/tally.hpp"
#include "combat/agency.hpp"
#include "core/strings.hpp"
#include "data/army.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/time.hpp"
#include "heroes/crescent/crescent_log.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLongestHold = 11;
// Seconds that the skill must stand ready, time in which an automatic cast would show.
constexpr float kReadyForLongEnough = 4;

struct Hold {
    float began = 0;
    // Negative until the skill is first seen ready; the first time is then kept even if readiness
    // is lost.
    float readySince = -1;
    // The direction is the last that would strike something, while bestN is that of the newest
    // look.
    StraightAim aim{};
};

/// Ends when the crescent has long been ready and would strike two buildings or more.
StepsOf<Hold> HoldForBestAim(const AgencyScript& script) {
    Hold hold{.began = Time::Now()};
    while (Time::Now() - hold.began < kLongestHold && Probe::HeroU() != nullptr) {
        const StraightAim aim = McBestDir(script.crescent);
        // After a look that finds two buildings and one that finds none, bestN is 0 but the
        // direction is still that of the first, so the cast has somewhere to go.
        hold.aim.bestN = aim.bestN;
        if (aim.bestN > 0) {
            hold.aim = aim;
        }
        if (IsReady(script.crescentSlot)) {
            hold.readySince = hold.readySince < 0 ? Time::Now() : hold.readySince;
            // Ready at 3 s, the hold can end at 7 s at the earliest; ready at 8 s, it would need
            // until 12 s and the limit of 11 s ends it first.
            if (aim.bestN >= 2 && Time::Now() - hold.readySince >= kReadyForLongEnough) {
                break;
            }
        }
        co_await Seconds(0.25f);
    }
    co_return hold;
}

// The slot is used as an index, so it must not be negative.
int AutoCasts(const AgencyScript& script) {
    return Probe::NeedSim(script.run).stats.zarnAutoBySlot[script.crescentSlot];
}

/// Presses of the charged crescent in a fight, and what has become of them.
class CrescentTrial {
public:
    /// Without the hero or the skill the run ends as failed. `name` begins its lines.
    CrescentTrial(Autopilot& run, const Data::Unit& hero, std::string_view name);

    /// Keeps the hero fighting until the skill is ready, then aims at the nearest building.
    Steps Prepare();
    /// Gives whether the HUD let it through.
    bool Press() const;
    /// Sent past the HUD's own check, for the server to refuse.
    void Force() const;
    /// A press in each of so many frames.
    Steps PressEachFrame(int times) const;

    /// The end, with its traces.
    Steps End();

    CrescentCounts Counts() const { return CrescentCounts::Now(slot); }
    /// Casts that no player asked for.
    std::string AutoCasts() const;

    // Has to stay ahead of the film: members are built in this order, and the search for the slot
    // comes before the film is started.
    const int slot;
    PresentationFilm film;

private:
    Autopilot& run_;
    // Points along x until Prepare has aimed.
    Vec2 direction_{1, 0};
};

int SlotOrAbort(Autopilot& run, const Data::Unit& hero, std::string_view name) {
    if (Probe::HeroU() == nullptr) {
        run.Abort("{}: khong co tuong", name);
    }
    const int slot = CrescentSlot(hero);
    if (slot < 0) {
        run.Abort("{}: khong co Pha Gioi", name);
    }
    return slot;
}

/// The hero is sent to the nearest building, unless it has one to attack.
void KeepAttacking() {
    const int nearest = PaPick();
    // A living target is left alone, so that preparing a cast does not break off an attack.
    if (nearest >= 0 && !Probe::McAlive(Probe::HeroU()->zarnIntentB)) {
        ZARN_Agency::Attack(nearest, 0);
    }
}

Vec2 TowardNearest() {
    const int nearest = PaPick();
    if (nearest < 0) {
        return {1, 0};
    }
    const Battle::Building& building = Probe::Sim()->_buildings[nearest];
    // Keeps its full length: a hero at (2, 3) and a building at (5, 7) give (3, 4).
    return Combat::ToVec(building.worldCenterPosition) - Probe::HeroPos();
}

CrescentTrial::CrescentTrial(Autopilot& run, const Data::Unit& hero, std::string_view name)
    : slot(SlotOrAbort(run, hero, name)), film(run), run_(run) {
    film.Mark("AUTO");
}

Steps CrescentTrial::Prepare() {
    // Comes first so that the hero fights while the skill recovers; the aim comes last so that it
    // fits where the hero then stands.
    KeepAttacking();
    co_await McWaitReady(slot, 15);
    co_await Seconds(0.4f);
    direction_ = TowardNearest();
}

bool CrescentTrial::Press() const {
    return TestPort::CastDirDirect(slot, direction_);
}

void CrescentTrial::Force() const {
    TestPort::CastDirForce(slot, direction_);
}

Steps CrescentTrial::PressEachFrame(int times) const {
    for (int press = 0; press < times; ++press) {
        // The answer is dropped: a press that the HUD stops still uses up its frame.
        Press();
        co_await NextFrame();
    }
}

Steps CrescentTrial::End() {
    film.Mark("END");
    co_await Seconds(1);
    co_await film.End();
    SaveLatencies(run_);
    SaveCrescentLog(run_);
}

std::string CrescentTrial::AutoCasts() const {
    const auto battle = Probe::Sim();
    return battle ? fmt::format("{}", battle->stats.zarnAutoBySlot[slot]) : "-";
}

/// During the cooldown the server refuses the cast, and the figure gives up the swing that it has
/// begun for it.
Steps RefusedCast(Autopilot& run, CrescentTrial& trial) {
    co_await Seconds(2.6f);
    trial.film.Mark("SK24_REJECT_TEST");
    // Taken after the wait, so that what the earlier cast set off in the meantime is not counted
    // here.
    const CrescentCounts before = trial.Counts();
    trial.Force();
    run.L("SK24LAT reject-test: gui thang khi dang hoi chieu");
    co_await Seconds(3);
    const CrescentCounts since = trial.Counts().Since(before);
    run.L(
        "SK24LAT reject-test: server tu choi +{} | release them {} (phai 0) | huy du doan {} (phai "
        "1)",
        since.refused, since.released, since.cancelled);
}

Steps SixPresses(Autopilot& run, CrescentTrial& trial) {
    co_await McWaitReady(trial.slot, 15);
    trial.film.Mark("SK24_SPAM_TEST");
    const CrescentCounts before = trial.Counts();
    co_await trial.PressEachFrame(6);
    co_await Seconds(3.5f);
    const CrescentCounts since = trial.Counts().Since(before);
    run.L(
        "SK24LAT spam: 6 lan bam -> gui {} | server nhan {} | release {} | lan trung chieu (sim) "
        "{}",
        since.sent, since.accepted, since.released, since.hits);
}

Steps Cast(Autopilot& run, CrescentTrial& trial, int number) {
    co_await trial.Prepare();
    trial.film.Mark(fmt::format("SK24_CAST_{}", number));
    run.L("SK24LAT cast {}: {}", number, trial.Press() ? "GUI" : "BI CHAN TAI CLIENT");
    co_await Seconds(0.35f);
    // The extra tests follow casts 3 and 5, when the skill has just been spent; the first makes
    // use of the cooldown, the second waits it out.
    if (number == 3) {
        co_await RefusedCast(run, trial);
    } else if (number == 5) {
        co_await SixPresses(run, trial);
    }
    co_await Seconds(2);
}

/// The cases to play, parted by commas: all unless given.
constexpr TextOption ChosenCases{"-zarnsk24cases"};

constexpr float kVerdictPatience = 3;

template <int times>
Steps Presses(CrescentTrial& trial, CrescentCounts /*before*/) {
    return trial.PressEachFrame(times);
}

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
    for (int cast = 0; cast < 2; ++cast) {
        trial.Force();
        co_await NextFrame();
    }
}

Steps AgainWhilePending(CrescentTrial& trial, CrescentCounts /*before*/) {
    // One frame is all that parts the first press from the repeats: four presses and two forced
    // casts in six frames.
    co_await trial.PressEachFrame(1);
    co_await Duplicates(trial);
}

Steps AgainAfterVerdict(CrescentTrial& trial, CrescentCounts before) {
    trial.Press();
    // Compares with the snapshot from before the press, since the running counts still hold the
    // verdicts of earlier cases.
    const auto isJudged = [&trial, before] {
        const CrescentCounts since = trial.Counts().Since(before);
        return since.accepted != 0 || since.refused != 0;
    };
    co_await AwaitAnswer(isJudged, kVerdictPatience);
    co_await Duplicates(trial);
}

Steps PressUntilReleased(CrescentTrial& trial, CrescentCounts before) {
    trial.Press();
    co_await AwaitAnswer([&trial, before] { return trial.Counts().released != before.released; },
                         kVerdictPatience);
}

Steps AgainAtRelease(CrescentTrial& trial, CrescentCounts before) {
    co_await PressUntilReleased(trial, before);
    co_await Duplicates(trial);
}

Steps AgainInRecovery(CrescentTrial& trial, CrescentCounts before) {
    co_await PressUntilReleased(trial, before);
    // Moves the repeats 0.35 s behind the release; without it this case would equal
    // AgainAtRelease.
    co_await Seconds(0.35f);
    co_await Duplicates(trial);
}

struct SpamCase {
    std::string_view name;
    // The snapshot is handed in for the cases that wait for a change; the others leave it unnamed.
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
    // The name given is kept, not the table's, so the log shows what was asked for. It is a view
    // and must not outlive the string.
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
    // A cast with no hit list passes because the wave may miss, but one with two does not.
    // Refused, merged or ignored presses do not count against it.
    return since.accepted == 1 && since.simulated == 1 && since.committed == 1 &&
           since.released == 1 && since.hitLists < 2 && since.restarted == 0;
}

// Takes the name by value, so that the coroutine keeps its own copy across the waits.
Steps PlayCase(Autopilot& run, CrescentTrial& trial, Tally& checks, std::string name) {
    co_await trial.Prepare();
    trial.film.Mark("SPAM_" + name);
    // Prepare may wait long for the cooldown, so a snapshot before it could take in leftovers of
    // the case before.
    const CrescentCounts before = trial.Counts();
    co_await CaseOf(name).play(trial, before);
    co_await Seconds(3.2f);

    const CrescentCounts since = trial.Counts().Since(before);
    run.L(
        "SPAMCASE {}: gui {} | server NHAN {} tu choi {} | chieu mo phong {} | CHOT {} | NHA {} | "
        "dot trung {} | KHOI DONG LAI {} | du doan bo qua {} | gop {} | huy {} => {}",
        name, since.sent, since.accepted, since.refused, since.simulated, since.committed,
        since.released, since.hitLists, since.restarted, since.ignored, since.merged,
        since.cancelled, checks.Count(WasOneCast(since)));
}

}  // namespace

Steps HoldCrescent(const AgencyScript& script) {
    Autopilot& run = script.run;
    const bool hasSkill = script.crescentSlot >= 0;
    script.film.Mark("HOLD_SK24");
    const int autoBefore = hasSkill ? AutoCasts(script) : 0;
    // Without the skill nothing is waited for, and the log shows a hold of about 0 s.
    const Hold hold = hasSkill ? co_await HoldForBestAim(script) : Hold{.began = Time::Now()};
    const float ready = hold.readySince < 0 ? -1 : Time::Now() - hold.readySince;
    run.L(
        "HOLD_SK24: giu {} s (san sang tu {} s truoc), tu dung trong luc giu = {} (phai 0), huong "
        "trung {} muc tieu",
        Format::Number(Time::Now() - hold.began, "0.0"), Format::Number(ready, "0.0"),
        hasSkill ? fmt::format("{}", AutoCasts(script) - autoBefore) : "-", hold.aim.bestN);

    script.film.Mark("CAST_SK24");
    // The check comes first, so that a negative slot never reaches the cast.
    const bool sent = hasSkill && TestPort::CastDirDirect(script.crescentSlot, hold.aim.direction);
    run.L("CAST_SK24: {}", sent ? "OK" : "BI CHAN");
    co_await Seconds(2.5f);
}

Steps Sk24LatBattle(Autopilot& run, Data::Unit hero) {
    const int casts = ToInt(run.NumberOption("-zarnsk24latn", 8));
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    CrescentTrial trial(run, hero, "SK24LAT");
    co_await Seconds(2);

    const int sentBefore = trial.Counts().sent;
    // A battle that is over ends the series early, but the closing lines are still written.
    for (int number = 1; number <= casts && !Probe::McOver(); ++number) {
        co_await Cast(run, trial, number);
    }
    // End waits before the final counts are read, which gives the last cast time to be counted.
    co_await trial.End();
    const CrescentCounts all = trial.Counts();
    run.L(
        "SK24LAT xong: gui {} | server nhan {} tu choi {} | release {} huy {} cham {} | Pha Gioi "
        "tu dung {} (phai 0)",
        all.sent - sentBefore, all.accepted, all.refused, all.released, all.cancelled, all.impacts,
        trial.AutoCasts());
}

Steps Sk24SpamBattle(Autopilot& run, Data::Unit hero) {
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    CrescentTrial trial(run, hero, "SK24SPAM");
    co_await Seconds(2);

    Tally checks(run);
    for (const std::string& name : CasesToPlay()) {
        if (Probe::McOver()) {
            break;
        }
        co_await PlayCase(run, trial, checks, name);
    }
    co_await trial.End();
    run.L("SK24SPAM_RESULT {} | guard {} | Pha Gioi tu dung {} (phai 0)", checks.Counts(),
          Format::Bool(CrescentOptions::SK24GUARD()), trial.AutoCasts());
}

}  // namespace Orvessa::Keepwright
