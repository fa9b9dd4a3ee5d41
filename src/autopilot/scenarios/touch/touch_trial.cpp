/*
 * Gives the touch cases their shared tools: the trial's setup, waits that end with the battle,
 * screen geometry, and readings of the hero, the HUD and the battle's counts. The readings fall
 * back to a neutral value when their source is absent, so cases can call them after the battle has
 * gone.
 */
#include "autopilot/scenarios/touch/touch_trial.hpp"

#include "autopilot/steps/combat_texts.hpp"
#include "combat/controls/picking.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

// Members are built in the order of their declaration, and crescent uses crescentSlot as an index,
// so crescentSlot must be declared first. Without the crescent an empty slot is stored and no
// index is used.
TouchTrial::TouchTrial(Autopilot& driver, const Data::Unit& hero)
    : run(driver),
      film(driver),
      crescentSlot(CrescentSlot(hero)),
      crescent(HasCrescent() ? hero.zarnSlots[crescentSlot] : Data::ZarnHeroSlot()),
      filledSlots(Count(hero.zarnSlots)) {}

CrescentAim CrescentAim::Best(const TouchTrial& trial) {
    const StraightAim best = McBestDir(trial.crescent);
    return {.button = TestPort::ButtonScreen(trial.crescentSlot),
            .direction = BattleDirToScreen(best.direction),
            .bestN = best.bestN};
}

// Calls act at once with an elapsed time near 0, then once per frame.
Steps EachFrame(float seconds, std::function<void(float elapsed)> act) {
    const float began = Time::Now();
    while (Time::Now() - began < seconds && !Probe::McOver()) {
        act(Time::Now() - began);
        co_await NextFrame();
    }
}

// The limit runs from the call but the result from began. With began at 10.0, a call at 10.1 and a
// longest of 1, it waits until 11.1, and a condition met at 10.3 gives 0.3. It gives -1 on timeout
// or when the battle ends.
StepsOf<float> SecondsUntil(Autopilot::Condition condition, float longest, float began) {
    const float limit = Time::Now() + longest;
    while (Time::Now() < limit && !Probe::McOver()) {
        if (condition()) {
            co_return Time::Now() - began;
        }
        co_await NextFrame();
    }
    co_return -1;
}

std::string Hundredths(float value) {
    return Format::Number(value, "0.00");
}

// Projects the hero's place and a point one direction away, so that subtracting them leaves only
// the direction as the camera shows it now.
Vec2 BattleDirToScreen(Vec2 direction) {
    const Vec2 hero = Probe::HeroPos();
    return Normalized(Combat::BattleToScreen(hero + direction) - Combat::BattleToScreen(hero));
}

// On a screen of 1920 by 1080, x must lie between 40 and 1880 and y between 40 and 1040, and the
// HUD must not cover the point.
bool OnScreenFree(Vec2 point) {
    constexpr float kMargin = 40;
    const Vec2 far = Screen::Size() - Vec2(kMargin);
    return point.x > kMargin && point.y > kMargin && point.x < far.x && point.y < far.y &&
           !ZARN_CombatHud::BlocksCamera(point);
}

int HeroIntent() {
    return Probe::HeroU() != nullptr ? Probe::HeroU()->zarnIntentB : -1;
}

bool HeroIsHeld() {
    const Battle::Unit* hero = Probe::HeroU();
    return hero != nullptr && (hero->zarnRoot > 0 || hero->zarnStun > 0);
}

bool HeroIsMoving() {
    return Probe::HeroU() != nullptr && Probe::HeroU()->moving;
}

bool HeroIsSteered() {
    const Battle::Unit* hero = Probe::HeroU();
    return hero != nullptr && (hero->zarnDirX != 0 || hero->zarnDirY != 0);
}

// Gives a reference to the live record, so a caller that wants a difference must copy the number
// before it acts.
const Combat::TouchRecord& TouchCounts() {
    static const Combat::TouchRecord kNothing;
    return ZARN_CombatHud::I ? ZARN_CombatHud::I->controls.link.record : kNothing;
}

int MoveResyncs() {
    return ZARN_CombatHud::I ? ZARN_CombatHud::I->controls.moves.MoveResyncs : 0;
}

int AutoTargets() {
    return Probe::Sim() ? Probe::Sim()->stats.zarnHeroAutoTargets : 0;
}

int BlockedSteps() {
    return Probe::Sim() ? Probe::Sim()->stats.zarnBlockedSteps : 0;
}

// Adds up all reasons: counts of 2 and 3 give 5.
int RejSum() {
    int sum = 0;
    if (const auto battle = Probe::Sim()) {
        for (const auto& [reason, count] : battle->stats.zarnRejects) {
            sum += count;
        }
    }
    return sum;
}

std::string RejStr() {
    const auto battle = Probe::Sim();
    const auto describe = [](const auto& entry) {
        return fmt::format("{}={}", entry.first, entry.second);
    };
    return battle ? JoinEach(battle->stats.zarnRejects, " ", describe) : "";
}

// Tries the given direction and then quarter turns, (1,0), (0,1), (-1,0), (0,-1), until the hero
// gets far enough. If all four fail, turns is 4 and the direction is the first one again. Pressing
// and releasing the stick is left to the caller.
StepsOf<FreeWay> FindFreeWay(const TouchTrial& trial, Vec2 direction, float seconds) {
    constexpr int kWays = 4;
    FreeWay way{.direction = direction};
    while (way.turns < kWays) {
        const Vec2 from = Probe::HeroPos();
        co_await trial.stick.Hold(way.direction, seconds);
        way.travel = Length(Probe::HeroPos() - from);
        if (HasRun(way.travel)) {
            break;
        }
        way.direction = {-way.direction.y, way.direction.x};
        ++way.turns;
    }
    co_return way;
}

}  // namespace Orvessa::Keepwright
