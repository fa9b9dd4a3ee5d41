/*
 * Runs three battle phases against a live battle. AckCases sends five commands, and checks that
 * casts are played on this side just when the server accepts them. AutoCastWatch films a battle,
 * pictures the skills that are cast and presses the slots that stay idle. CastIntV1 stuns the hero
 * at four moments of its casts, logs what became of them and ends the program. Counters of the
 * simulation and the HUD tell them what happened, so a snapshot has to be taken before the command
 * it is meant to measure.
 */
#include <algorithm>

#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::ZarnCmdType::kCast;
using Format::Number;
using Slots = std::vector<Data::ZarnHeroSlot>;

// ---- A cast is played if, and only if, the server accepts it

struct Case {
    std::string name;
    Data::ZarnCmd command;
    // Decides what AckCase expects: acceptance with a cast and an effect, or a refusal with a
    // reason and neither of them.
    bool isValid = false;
    std::string shot{};
};

/// What a cast leaves behind on this side.
struct Traces {
    int casts = 0;
    int effects = 0;
    int hits = 0;
    int applied = 0;
    int dropped = 0;
};

// Call it while the battle and its HUD stand. The slot selects the casts alone; effects, hits and
// the channel's two counts are read without it.
Traces TracesOf(Autopilot& run, int slot) {
    const int hits = Probe::NeedSim(run).stats.zarnHeroHits;
    const Combat::CastChannel& channel = ZARN_CombatHud::I->controls.casts;
    return {.casts = Probe::C(slot),
            .effects = Probe::VfxPlays(),
            .hits = hits,
            .applied = channel.castsAppliedAfterAck,
            .dropped = channel.castsDroppedReject};
}

/// Gives 1 for a failed case, and otherwise 0.
StepsOf<int> AckCase(Autopilot& run, Case test) {
    const Combat::CommandCounters sent = HudCounters();
    const Traces before = TracesOf(run, test.command.slot);
    TestPort::RawCmd(test.command);
    co_await UntilAnswered(sent);
    const Combat::CommandCounters answered = HudCounters();
    const bool accepted = answered.acksOk > sent.acksOk;
    // An older refusal may still stand in lastReject, so a risen count has to show that it belongs
    // to this command.
    const std::string reason = answered.acksReject > sent.acksReject ? answered.lastReject : "";

    co_await Seconds(0.35f);
    if (!test.shot.empty()) {
        co_await run.Shot(test.shot);
    }
    co_await Seconds(0.9f);

    const Traces after = TracesOf(run, test.command.slot);
    const int casts = after.casts - before.casts;
    const int effects = after.effects - before.effects;
    // Silence from the server fails both kinds of case: a valid one lacks its acceptance, and the
    // others lack a reason. A refusal passes with any reason that is not empty; the log tells
    // which it was.
    const bool passed = test.isValid ? accepted && casts > 0 && effects > 0
                                     : !accepted && casts == 0 && effects == 0 && !reason.empty();
    run.L(
        "ACK_VFX {} | {} | o{} | server {} | ra chieu client +{} | VFX +{} | trung +{} | ap sau "
        "ACK +{} | bo +{}",
        passed ? "PASS" : "FAIL", test.name, test.command.slot + 1,
        accepted ? "NHAN" : "TU CHOI " + reason, casts, effects, after.hits - before.hits,
        after.applied - before.applied, after.dropped - before.dropped);
    co_return passed ? 0 : 1;
}

/// -1 when there is none.
int FirstSlotOf(const Slots& slots, int targetMode) {
    const auto found = std::ranges::find(slots, targetMode, &Data::ZarnHeroSlot::targetMode);
    return found != slots.end() ? static_cast<int>(found - slots.begin()) : -1;
}

/// A skill on the hero itself that costs more than the first slot's, or else the first such skill.
int CostlySelfSlot(const Slots& slots) {
    using Data::ZarnTarget::SELF;
    // Zero stands for no choice yet, and slot 0 sets the cost to beat whatever it targets. With
    // costs of 40, 20 and 30, the last two on the hero itself, nothing beats 40, so the fallback
    // gives slot 1, the first of that kind.
    int choice = 0;
    for (int slot = 1; slot < Count(slots); ++slot) {
        if (slots[slot].targetMode == SELF && slots[slot].cost > slots[choice].cost) {
            choice = slot;
        }
    }
    return choice > 0 ? choice : FirstSlotOf(slots, SELF);
}

/// On the grid, but beyond any skill's range.
Vec2 FarPoint(Vec2 hero) {
    constexpr float kOffset = 12;
    constexpr float kFarEnough = 8;
    const auto onGrid = [](Vec2 point) {
        return glm::clamp(point, 1.0f, static_cast<float>(Sim::kBattleGridSize - 1));
    };
    const Vec2 ahead = onGrid(hero + kOffset);
    // The clamp can shorten the way to the first point, so its distance is measured before it is
    // used. If the grid were 40 wide, a hero at (36, 36) would get (39, 39), 4.2 away, and the
    // point would become (24, 24), 17.0 away.
    return Distance(hero, ahead) < kFarEnough ? onGrid(hero - kOffset) : ahead;
}

/// Gives the number of failed cases.
StepsOf<int> PlayCases(Autopilot& run, Slots slots) {
    const Vec2 far = FarPoint(Probe::HeroPos());
    const std::string cells = Number(Distance(Probe::HeroPos(), far), "0.0");
    int ackFails = co_await AckCase(
        run, {.name = fmt::format("NGOAI TAM (vung tron xa {} o)", cells),
              .command = GroundCast(FirstSlotOf(slots, Data::ZarnTarget::CIRCLE), far),
              .shot = "ACK_REJECT_OUT_OF_RANGE"});

    // One command serves three cases and differs in b alone, so the refusal of the first and the
    // acceptance of the second come down to the target.
    Data::ZarnCmd strike{
        .type = kCast, .slot = FirstSlotOf(slots, Data::ZarnTarget::TARGET_ENEMY), .b = 99'999};
    ackFails += co_await AckCase(run, {.name = "MUC TIEU KHONG HOP LE (b=99999)",
                                       .command = strike,
                                       .shot = "ACK_REJECT_INVALID_TARGET"});
    // The simulation names a target at the last moment, as units come and go during the earlier
    // cases.
    strike.b = Probe::NeedSim(run).ZarnPeekTarget(strike.slot);
    ackFails += co_await AckCase(run, {.name = fmt::format("HOP LE (muc tieu {})", strike.b),
                                       .command = strike,
                                       .isValid = true,
                                       .shot = "ACK_ACCEPT_VALID"});
    // A fresh target leaves the cooldown from the accepted cast as the thing under test. Another
    // case put between the two would give that cooldown time to run out.
    strike.b = Probe::NeedSim(run).ZarnPeekTarget(strike.slot);
    ackFails += co_await AckCase(run, {.name = "HOI CHIEU (gui lai ngay)", .command = strike});

    TestPort::DevStatus(kDevDrain, /*frames=*/0);
    co_await Seconds(0.6f);
    const std::string power = Number(Probe::NeedHero(run).zarnResource, "0");
    // The drain has to come after the valid strike, which needs the resource. This skill sits in
    // another slot, so the strike's cooldown does not explain a refusal.
    ackFails +=
        co_await AckCase(run, {.name = fmt::format("THIEU NOI LUC (sau khi rut can, nl {})", power),
                               .command = {.type = kCast, .slot = CostlySelfSlot(slots)},
                               .shot = "ACK_REJECT_NO_RESOURCE"});
    co_return ackFails;
}

std::string DescribeSkill(const Data::ZarnHeroSlot& skill) {
    return fmt::format("{} tm={} cd={} tam={}", skill.skillId,
                       Combat::TargetModeName(skill.targetMode), Number(skill.cooldown),
                       Number(skill.castRange));
}

// ---- A hero that casts by itself, in pictures

/// The pictures of a battle's film, and the seconds from one to the next.
constexpr IntegerOption FilmPictures{"-zarngifn", 60, 0};
constexpr NumberOption FilmStep{"-zarngifdt", 0.1f, 0};

/// The film starts before the manual casts.
constexpr OnWhenOne FilmsEarly{"-zarngifearly"};

constexpr float kFirstCastPatience = 12;
constexpr float kWatchSeconds = 30;
/// From then on, a slot that has not cast by itself is pressed.
constexpr float kPressAfter = 14;
// Slot numbers are added to it, so slots 0 and 2 tap with fingers 500 and 502.
constexpr int kFirstFinger = 500;

using Pictured = std::array<bool, Sim::kHeroSlots>;

void StartBattleFilm(Autopilot& run) {
    StartFilm(run, TaggedName("gif"), FilmPictures(), FilmStep());
}

Steps PictureCast(Autopilot& run, int slot, Data::ZarnHeroSlot skill, float began) {
    constexpr float kShareOfWindUp = 0.9f;
    constexpr float kLeastWait = 0.12f;
    // Catches the skill shortly before it strikes: a cast time of 2 s waits 1.8 s. An instant
    // skill would wait 0 s, and gets 0.12 s instead.
    co_await Seconds(std::max(kShareOfWindUp * skill.castTime, kLeastWait));
    run.L("RA CHIEU o{} {} (t={}s) | {}", slot + 1, skill.name,
          Format::Number(Time::Now() - began, "0.0"), CoStat());
    const std::string name = TaggedName(fmt::format("skill{}", slot + 1));
    co_await run.Shot(name);
    co_await Seconds(0.35f);
    co_await run.Shot(name + "b");
}

Steps PressIdleSlot(Autopilot& run, int slot) {
    run.L("o{} chua tu dung -> bam TAY", slot + 1);
    const int casts = Probe::C(slot);
    co_await TapAt(kFirstFinger + slot, TestPort::ButtonScreen(slot));
    co_await WaitCastResolved(run, slot, 3, casts);
}

StepsOf<Pictured> WatchCasts(Autopilot& run, Data::Unit hero) {
    Pictured pictured{};
    const float began = Time::Now();
    // Checked once a round. Pictures and presses wait inside the round, so the watch can run past
    // 30 seconds.
    while (Time::Now() - began < kWatchSeconds && Stage::HeroNode() && Probe::HeroU()) {
        for (const int slot : FilledSlots(hero)) {
            if (pictured[slot]) {
                continue;
            }
            // Casts from before the watch count as well, so a slot used by the manual taps can be
            // pictured in the first round.
            if (Probe::C(slot) > 0) {
                pictured[slot] = true;
                co_await PictureCast(run, slot, hero.zarnSlots[slot], began);
            } else if (Time::Now() - began > kPressAfter && IsReady(slot)) {
                co_await PressIdleSlot(run, slot);
            }
        }
        co_await NextFrame();
    }
    co_return pictured;
}

void LogHudEvents(Autopilot& run) {
    using namespace Sim::HeroEvent;
    constexpr int kLifesteal = 11;
    auto events =
        ZARN_CombatHud::I ? ZARN_CombatHud::I->eventPresenter.counts : std::map<int, int>{};
    const Combat::CommandCounters count = HudCounters();
    run.L(
        "HUD su kien: doc/bong {} choang {} suy yeu {} troi {} khien {} hut mau {} tang toc {} hoi "
        "{} | lenh {} ok {} tu choi {} lech {}",
        events[kPoison] + events[kBurn], events[kStun], events[kWeaken], events[kRoot],
        events[kShield], events[kLifesteal], events[kMoveBuff], events[kAuraRegen], count.cmdsSent,
        count.acksOk, count.acksReject, count.ackMismatch);
}

// ---- Casts that a stun interrupts

/// When a stun reaches a cast, by the frame on which the skill strikes.
struct Moment {
    std::string_view name;
    int offset = 0;  ///< frames
    // Set, the offset counts from the frame of aiming; otherwise from the frame of the strike.
    bool fromNow = false;
};
constexpr Moment kMoments[] = {
    {"PREP+1", 1, true}, {"RA_LUC-1", -1}, {"RA_LUC", 0}, {"THU_CHIEU+5", 5}};

/// What the simulation counts of the hero's casts.
struct CastCounts {
    // Read when the object is made, so declaring a CastCounts is what takes the snapshot. Without
    // a battle both counts are 0.
    int interrupted = Probe::Sim() ? Probe::Sim()->stats.zarnIntStun : 0;
    int released = Probe::Sim() ? Probe::Sim()->stats.zarnResolved : 0;
};

/// Stuns the hero once in each of its casts, at one moment after the other.
class Stunner {
public:
    explicit Stunner(Autopilot& run) : run_(run) {}

    int Sent() const { return sent_; }

    // Expects a battle, as the pointer is followed at once. CastIntV1 checks for one right before
    // the call.
    Steps Tick() {
        const auto battle = Probe::Sim();
        if (battle->stats.zarnCastOk > lastCasts_ && !aimedAt_) {
            lastCasts_ = battle->stats.zarnCastOk;
            Aim(*battle);
        }
        // The command leaves one frame before the aimed one, or at once if that frame has passed.
        if (aimedAt_ && battle->frameCount >= *aimedAt_ - 1) {
            co_await Stun();
        }
    }

private:
    // Wraps round: after four stuns the fifth takes the first moment again, as 4 % 4 is 0.
    const Moment& Current() const { return kMoments[sent_ % std::size(kMoments)]; }

    void Aim(const Battle& battle) {
        const int hit = battle.ZarnNextHitFrame();
        if (hit > 0) {
            // With the cast noticed at frame 200 and the strike due at 215, the moments aim at
            // 201, 214, 215 and 220 in turn.
            aimedAt_ = (Current().fromNow ? battle.frameCount : hit) + Current().offset;
            run_.L("ra chieu khung {} -> khung trung {} | thu {} nham khung {}", battle.frameCount,
                   hit, Current().name, *aimedAt_);
        }
    }

    Steps Stun() {
        constexpr int kStun = 1;
        constexpr int kFrames = 6;
        constexpr float kPatience = 1.5f;
        // Has to be read before ++sent_, which moves Current() on to the next moment.
        const std::string_view name = Current().name;
        const CastCounts before;
        UI_Battle::instanse->ZarnSend(
            {.type = Data::ZarnCmdType::kDeveloperStatus, .slot = kStun, .b = kFrames});
        ++sent_;
        aimedAt_.reset();
        const int sentAt = Probe::Sim()->frameCount;
        // Ends early when a counter moves. If the battle goes away meanwhile, the counts read 0
        // and the wait runs out its 1.5 s.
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
        return now.interrupted > before.interrupted ? "BI NGAT"
               : now.released > before.released     ? "DA RA LUC"
                                                    : kUnchanged;
    }

    Autopilot& run_;
    // Starts at the present count, so that casts from before this object was made are not aimed
    // at.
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

Steps AckCases(Autopilot& run) {
    constexpr float kFirstCastPatience = 14;
    co_await EnterStronghold(run, 1);
    const Data::Unit hero = BattleHero(run);
    co_await Cam(run, Cell(22, 14), /*zoom=*/2, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
    StartFollowCam(run);
    // Its first cast shows that the hero has come within reach of something.
    co_await UntilOrAfter(kFirstCastPatience, [] { return !Probe::Sim() || Probe::C(kO1) > 0; });
    co_await TakeFullControl(run, hero);
    co_await Seconds(2.5f);

    run.L("O: {}", JoinEach(hero.zarnSlots, " | ", DescribeSkill));
    const int ackFails = co_await PlayCases(run, hero.zarnSlots);
    // Taken while the battle still stands. The slot has no bearing on the two totals that are
    // logged.
    const Traces total = TracesOf(run, kO1);
    // PlayCases has five cases, and this fixed 5/5 has to follow when one is added or removed.
    run.L("TD_ACK KET QUA: {} | tong ap sau ACK {} | tong bo {}",
          ackFails == 0 ? "5/5 PASS" : fmt::format("{} FAIL", ackFails), total.applied,
          total.dropped);

    co_await GiveUpAndGoHome(run);
}

Steps AutoCastWatch(Autopilot& run, Data::Unit hero) {
    co_await UntilOrAfter(kFirstCastPatience, [] { return !Probe::Sim() || Probe::C(kO1) > 0; });
    // Kept in a local, so that the film starts once, either before or after the manual casts.
    const bool filmsEarly = FilmsEarly();
    if (filmsEarly) {
        StartBattleFilm(run);
    }
    co_await ManualTaps(run, hero);
    if (!filmsEarly) {
        StartBattleFilm(run);
    }
    const Pictured pictured = co_await WatchCasts(run, hero);

    run.camFollow = false;
    run.L("KET TRAN THU: {}", CoStat());
    LogHudEvents(run);
    run.L("O DA RA CHIEU: {} / {} o co chieu",
          JoinEach(pictured, ",", [](bool done) { return done ? "1" : "0"; }),
          FilledSlots(hero).size());
}

Steps CastIntV1(Autopilot& run) {
    constexpr float kLongest = 50;
    co_await ArriveInTown(run, 2);
    ZARN_SliceClient::OpenStage(1);
    co_await run.Wait([] { return InBattle() && UI_Battle::instanse->ZarnPreBattle(); }, 20,
                      "mo cu diem 1", /*fatal=*/false);
    co_await Seconds(1.5f);
    PlaceHero({3, 1});
    co_await run.Wait(BattleStarted, 15, "tran bat dau", /*fatal=*/false);
    // Clears what an earlier battle left, since the loop below stops as soon as there is a result.
    ZARN_SliceClient::lastResult.reset();

    Stunner stunner(run);
    // Adds one frame's time per round; what passes while Stun waits inside Tick is not counted
    // towards the 50 seconds.
    for (float fought = 0; fought < kLongest && !HasResult() && Probe::Sim() && !Probe::Sim()->end;
         fought += Time::Delta()) {
        co_await stunner.Tick();
        co_await NextFrame();
    }
    co_await EndUnlessJudged(run, /*pause=*/1);
    LogCounts(run, stunner.Sent());
    co_await Seconds(2);
    if (InBattle()) {
        UI_Battle::instanse->ZarnCloseBattle();
    }
    co_await Until([until = Time::Now() + 10] { return HasResult() || Time::Now() >= until; });
    // Keeps an earlier failure, and adds one when fewer than four stuns went out. What the stuns
    // achieved is logged and not judged.
    run.failed = run.failed || stunner.Sent() < Count(kMoments);
    // Has to follow the line above, which settles the failure, and to come before the program
    // quits.
    LogVerdict(run);
    co_await Seconds(0.5f);
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
