/*
 * Films a battle and takes pictures of the skills as the hero uses them. AutoCastWatch waits for a
 * first cast, lets ManualTaps run, then hands over to WatchCasts, which goes round the filled
 * slots until 30 seconds are over or the hero is gone. A slot is pictured once; one that stays
 * idle is pressed by a simulated finger, and its cast is then pictured on a later round.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The pictures of a battle's film, and the seconds from one to the next.
constexpr IntegerOption FilmPictures{"-zarngifn", 60, 0};
constexpr NumberOption FilmStep{"-zarngifdt", 0.1f, 0};

/// The film starts before the manual casts.
constexpr OnWhenOne FilmsEarly{"-zarngifearly"};

constexpr float kFirstCastPatience = 12;
constexpr float kWatchSeconds = 30;
/// From then on, a slot that has not cast by itself is pressed.
constexpr float kPressAfter = 14;
constexpr int kFirstFinger = 500;

using Pictured = std::array<bool, Sim::kHeroSlots>;

void StartBattleFilm(Autopilot& run) {
    // At the defaults the film covers 60 times 0.1, or 6 seconds.
    StartFilm(run, TaggedName("gif"), FilmPictures(), FilmStep());
}

Steps PictureCast(Autopilot& run, int slot, Data::ZarnHeroSlot skill, float began) {
    constexpr float kShareOfWindUp = 0.9f;
    constexpr float kLeastWait = 0.12f;
    // Aims at the end of the wind-up: a cast time of 1 s waits 0.9 s, while one of 0.1 s would
    // give 0.09 and is raised to 0.12.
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
    // Taken before the tap, so that WaitCastResolved can tell the new cast from earlier ones.
    const int casts = Probe::C(slot);
    co_await TapAt(kFirstFinger + slot, TestPort::ButtonScreen(slot));
    co_await WaitCastResolved(run, slot, 3, casts);
}

StepsOf<Pictured> WatchCasts(Autopilot& run, Data::Unit hero) {
    Pictured pictured{};
    const float began = Time::Now();
    while (Time::Now() - began < kWatchSeconds && Stage::HeroNode() && Probe::HeroU()) {
        for (const int slot : FilledSlots(hero)) {
            if (pictured[slot]) {
                continue;
            }
            // The count is not compared with an earlier one, so a cast from before the watch, such
            // as a manual one, is pictured too.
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
    // A copy, because reading a missing event through operator[] inserts it with a count of 0.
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

}  // namespace

Steps AutoCastWatch(Autopilot& run, Data::Unit hero) {
    co_await UntilOrAfter(kFirstCastPatience, [] { return !Probe::Sim() || Probe::C(kO1) > 0; });
    // Read once, so that the two branches around the manual casts start the film a single time.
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

}  // namespace Orvessa::Keepwright
