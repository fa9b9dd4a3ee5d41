/*
 * Sends stuns at chosen frames of the hero's casts, and logs whether the cast was interrupted or
 * still struck. CastIntV1 opens a battle and calls Stunner::Tick from frame to frame; Tick notices
 * a new cast in the simulation's counters, Aim picks the frame, and Stun sends the command and
 * waits for a counter to move. The phase fails when fewer stuns went out than there are moments;
 * their outcomes are logged and not judged.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/arrival.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// When a stun reaches a cast, by the frame on which the skill strikes.
struct Moment {
    std::string_view name;
    // Counted from the strike, or from the frame of aiming when fromNow is set.
    int offset = 0;  ///< frames
    bool fromNow = false;
};
constexpr Moment kMoments[] = {
    {"PREP+1", 1, true}, {"RA_LUC-1", -1}, {"RA_LUC", 0}, {"THU_CHIEU+5", 5}};

/// What the simulation counts of the hero's casts.
struct CastCounts {
    // The initialisers read the simulation at construction, so a plain CastCounts object is a
    // snapshot of that instant; without a battle both are 0.
    int interrupted = Probe::Sim() ? Probe::Sim()->stats.zarnIntStun : 0;
    int released = Probe::Sim() ? Probe::Sim()->stats.zarnResolved : 0;
};

/// Stuns the hero once in each of its casts, at one moment after the other.
class Stunner {
public:
    explicit Stunner(Autopilot& run) : run_(run) {}

    int Sent() const { return sent_; }

    Steps Tick() {
        const auto battle = Probe::Sim();
        // A cast that begins while a stun is pending stays unrecorded here, and is looked at after
        // that stun.
        if (battle->stats.zarnCastOk > lastCasts_ && !aimedAt_) {
            lastCasts_ = battle->stats.zarnCastOk;
            Aim(*battle);
        }
        // Goes out a frame ahead of the aim; >= also catches an aimed frame that has already
        // passed.
        if (aimedAt_ && battle->frameCount >= *aimedAt_ - 1) {
            co_await Stun();
        }
    }

private:
    const Moment& Current() const { return kMoments[sent_ % std::size(kMoments)]; }

    void Aim(const Battle& battle) {
        // Without a coming strike the cast is passed over, as Tick has already counted it.
        const int hit = battle.ZarnNextHitFrame();
        if (hit > 0) {
            // For a cast noticed at frame 100 that strikes at 112, the four moments aim at 101,
            // 111, 112 and 117.
            aimedAt_ = (Current().fromNow ? battle.frameCount : hit) + Current().offset;
            run_.L("ra chieu khung {} -> khung trung {} | thu {} nham khung {}", battle.frameCount,
                   hit, Current().name, *aimedAt_);
        }
    }

    Steps Stun() {
        constexpr int kStun = 1;
        constexpr int kFrames = 6;
        constexpr float kPatience = 1.5f;
        // Kept before sent_ grows, because Current() then names the next moment.
        const std::string_view name = Current().name;
        const CastCounts before;
        UI_Battle::instanse->ZarnSend(
            {.type = Data::ZarnCmdType::kDeveloperStatus, .slot = kStun, .b = kFrames});
        ++sent_;
        aimedAt_.reset();
        const int sentAt = Probe::Sim()->frameCount;
        for (float waited = 0; waited < kPatience && Outcome(before) == kUnchanged;
             waited += Time::Delta()) {
            co_await NextFrame();
        }
        run_.L("  {} gui tai khung {} -> {} (khung {})", name, sentAt, Outcome(before),
               Probe::Sim() ? Probe::Sim()->frameCount : -1);
    }

    static constexpr std::string_view kUnchanged = "khong doi";

    static std::string_view Outcome(const CastCounts& before) {
        const CastCounts now;
        // An interruption goes before a release when both counters have moved.
        return now.interrupted > before.interrupted ? "BI NGAT"
               : now.released > before.released     ? "DA RA LUC"
                                                    : kUnchanged;
    }

    Autopilot& run_;
    int lastCasts_ = Probe::Sim() ? Probe::Sim()->stats.zarnCastOk : 0;
    std::optional<int> aimedAt_;
    int sent_ = 0;
};

void LogCounts(Autopilot& run, int stuns) {
    const auto battle = Probe::Sim();
    const Sim::Statistics stats = battle ? battle->stats : Sim::Statistics();
    run.L(
        "CLIENT SIM: ra chieu {} ngat choang {} ngat chet {} ra luc {} khung {} [{}] | lenh choang "
        "{} | client cat clip {}",
        stats.zarnCastOk, stats.zarnIntStun, stats.zarnIntDead, stats.zarnResolved,
        battle ? battle->frameCount : -1, stats.zarnCastLog, stuns, SkillRelease::SkInterrupted);
}

}  // namespace

Steps CastIntV1(Autopilot& run) {
    constexpr float kLongest = 50;
    co_await ArriveInTown(run, 2);
    ZARN_SliceClient::OpenStage(1);
    co_await run.Wait([] { return InBattle() && UI_Battle::instanse->ZarnPreBattle(); }, 20,
                      "mo cu diem 1", /*fatal=*/false);
    co_await Seconds(1.5f);
    PlaceHero({3, 1});
    co_await run.Wait(BattleStarted, 15, "tran bat dau", /*fatal=*/false);
    ZARN_SliceClient::lastResult.reset();

    Stunner stunner(run);
    // Frames that pass while Stun waits inside Tick are not added up here, so the fight may last
    // longer than kLongest.
    for (float fought = 0; fought < kLongest && !HasResult() && Probe::Sim() && !Probe::Sim()->end;
         fought += Time::Delta()) {
        co_await stunner.Tick();
        co_await NextFrame();
    }
    co_await EndUnlessJudged(run);
    LogCounts(run, stunner.Sent());
    co_await Seconds(2);
    if (InBattle()) {
        UI_Battle::instanse->ZarnCloseBattle();
    }
    // The deadline is fixed when the lambda is made, 10 seconds from now.
    co_await Until([until = Time::Now() + 10] { return HasResult() || Time::Now() >= until; });
    if (stunner.Sent() < Count(kMoments)) {
        run.Fail("FAIL: chi choang {} lan", stunner.Sent());
    }
}

}  // namespace Orvessa::Keepwright
