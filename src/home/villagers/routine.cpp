/*
 * Moves a town's people on by one step. LiveOn sets the step length, ticks the doors, and then
 * takes each living person through Think, which runs the handler for their state, Move, which
 * walks along the path, and FollowStep, which measures and turns. The handlers share the timer `t`
 * and its limit `dur`: Settle starts a stay on the spot, and crowd.Go sets someone walking. Work
 * leads to carrying and delivering or to a break at the plaza, and a wipe or meal is laid over
 * work or idling without a state of its own.
 */
#include "home/villagers/routine.hpp"

#include <algorithm>

#include "home/doors/action_world.hpp"
#include "home/doors/test_drive.hpp"
#include "home/villagers/alarm.hpp"
#include "home/villagers/jobs.hpp"
#include "home/villagers/path_search.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

// ---- Pastimes

namespace {

/// Meals and breaks come often, to be looked at.
constexpr OnWhenOne LifeDemo{"-zarnlifedemo"};

constexpr std::string_view kTrades[] = {"WORKER", "FARMER", "BLACKSMITH", "PORTER"};

// Matches any list while no weather is active.
bool IsWeather(std::initializer_list<WeatherKind> kinds) {
    return !worldWeather.Active || std::ranges::count(kinds, worldWeather.Now) > 0;
}

/// People only take breaks while they would be at work.
bool DayWork() {
    using enum WeatherKind;
    return IsWeather({CLEAR, DUSK, MORNING, SNOW});
}

bool SweatWeather() {
    using enum WeatherKind;
    return IsWeather({CLEAR, DUSK, MORNING});
}

/// Puts the pastime's clip in the place of the work. False when the body does not know it.
bool Begin(Civ& civ, LifeMode mode, const std::string& key) {
    // The clip is looked up before anything is changed, so a refusal leaves the person as they
    // were.
    const Ref<AnimationClip> clip = civ.body ? civ.body->Knows(key) : nullptr;
    if (!clip) {
        return false;
    }
    civ.lifeMode = mode;
    civ.act = C_WORK;
    civ.actT = 0;
    civ.SwapWork(clip);
    return true;
}

/// By luck, and never in danger, someone sits down to a bowl of rice. True when they do.
bool StartMeal(Crowd& crowd, Civ& civ) {
    // The cheap refusals come first and Begin last, as it is the step that changes the person.
    if (!AmbientLifeOn() || civ.IsGuard() || crowd.Danger() ||
        !crowd.random.Chance(LifeDemo() ? 0.9f : 0.32f) || !Begin(civ, LifeMode::Meal, "EAT")) {
        return false;
    }
    // The state stays as it is. Socialise sees the new limit and ends the meal like any other
    // stay, after 11 to 17 s.
    civ.dur = crowd.random.Range(11.0f, 17.0f);
    civ.t = 0;
    return true;
}

/// By luck, and never in danger, someone who works wipes their brow. True when they do.
bool StartWipe(Crowd& crowd, Civ& civ) {
    constexpr float kShortest = 2.6f;
    if (!AmbientLifeOn() || !DayWork() || crowd.Danger() || civ.lifeMode != LifeMode::None ||
        std::ranges::count(kTrades, civ.kind) == 0 ||
        !crowd.random.Chance(LifeDemo() ? 0.7f : 0.3f) || !Begin(civ, LifeMode::Wiping, "WIPE")) {
        return false;
    }
    // Work ends the wipe at this time. A clip shorter than 2.6 s is held until then.
    civ.lifeUntil = crowd.now + std::max(civ.workClip->length, kShortest);
    civ.cues.sweatDrops += 5;
    return true;
}

/// Tools raise dust, and warm work makes one sweat.
void LifeWorkFx(Crowd& crowd, Civ& civ) {
    if (!AmbientLifeOn()) {
        return;
    }
    const bool breaksGround = civ.Is("WORKER") || civ.Is("FARMER");
    if (breaksGround && civ.workClip && crowd.now >= civ.dustT) {
        // The next dust waits for one run of the clip, or half a second if that is longer.
        civ.dustT = crowd.now + std::max(civ.workClip->length, 0.5f);
        civ.cues.dust = true;
    }
    SweatNow(crowd, civ, {3, 6}, crowd.random.Range(2, 4));
}

}  // namespace

// Leaves the state and its timer alone; Work gives the person a new stint itself.
void EndLife(Civ& civ) {
    civ.lifeMode = LifeMode::None;
    civ.SwapWork(civ.baseWork);
}

void SweatNow(Crowd& crowd, Civ& civ, Vec2 pause, int drops) {
    if (AmbientLifeOn() && SweatWeather() && crowd.now >= civ.sweatT) {
        // One timer serves both work and carrying, so someone who sweated at work does not sweat
        // again at once on the way.
        civ.sweatT = crowd.now + crowd.random.Range(pause.x, pause.y);
        civ.cues.sweatDrops += drops;
    }
}

void GoToWork(Crowd& crowd, Civ& civ) {
    crowd.Go(civ, St::TRAVEL_TO_WORK, WorkSpot(crowd, civ));
}

void GoToPlaza(Crowd& crowd, Civ& civ) {
    crowd.Go(civ, St::SOCIAL_IDLE, Plaza(crowd, civ));
}

// ---- The daily round

namespace {

constexpr Vec2 kStint{6, 9};

/// Does something on the spot.
void Settle(Civ& civ, St state, float seconds, CivClip clip) {
    // Both clocks start again: the handlers compare `t` with `dur`, and an old `t` could end the
    // new stay at once.
    civ.st = state;
    civ.t = 0;
    civ.dur = seconds;
    civ.act = clip;
    civ.actT = 0;
}

float Stint(Crowd& crowd) {
    return crowd.random.Range(kStint.x, kStint.y);
}

void GoHome(const Crowd& crowd, Civ& civ) {
    crowd.Go(civ, St::RETURN_HOME, civ.home->doorOut);
}

/// To work, or to the plaza without any.
void SetOut(Crowd& crowd, Civ& civ) {
    if (IsAlive(civ.work)) {
        GoToWork(crowd, civ);
    } else {
        GoToPlaza(crowd, civ);
    }
}

void TravelToWork(Crowd& crowd, Civ& civ) {
    // The workplace may have gone while they were on the way. A new job is sought first, and the
    // plaza is for those who still have none.
    if (!IsAlive(civ.work)) {
        AssignJob(crowd.town, civ);
    }
    if (!IsAlive(civ.work)) {
        GoToPlaza(crowd, civ);
    } else if (civ.Arrived()) {
        Settle(civ, St::WORK, Stint(crowd), C_WORK);
        civ.FaceTo(civ.work->foot.Center());
    }
}

/// A smith hammers for a while, and then looks at what he has made.
void Forge(Crowd& crowd, Civ& civ) {
    constexpr float kRound = 9;
    constexpr float kFirstBlow = 2.2f;
    constexpr float kLastBlow = 7.5f;
    const float moment = Repeat(civ.t, kRound);
    const bool hammers = moment >= kFirstBlow && moment < kLastBlow;
    civ.act = hammers ? C_WORK : C_IDLE;
    if (!hammers || !civ.workClip) {
        return;
    }
    // Numbers the blows within a round, and a new number makes one sound. With a clip of 1 s,
    // moment 4.5 is 2.3 clips after the first blow and so belongs to blow 2. The bound of 0.3 s
    // keeps a very short clip from ringing without pause.
    const int blow = ToInt((moment - kFirstBlow) / std::max(civ.workClip->length, 0.3f));
    if (blow != civ.hammerT) {
        civ.hammerT = blow;
        crowd.sounds.push_back({.name = "city_anvil", .cell = civ.pos, .volume = 0.55f});
    }
}

void EndStint(Crowd& crowd, Civ& civ) {
    constexpr float kPickUpSeconds = 1.1f;
    constexpr int kStintsBetweenBreaks = 3;
    // A wipe puts off the end of the stint: Work gives a shorter stint after it and then comes
    // here again.
    if (StartWipe(crowd, civ)) {
        return;
    }
    if (IsAlive(civ.deliver)) {
        Settle(civ, St::PICKUP, kPickUpSeconds, C_PICK);
    } else if (++civ.loops % kStintsBetweenBreaks == 0) {
        GoToPlaza(crowd, civ);
    } else {
        civ.t = 0;
        civ.dur = Stint(crowd);
    }
}

void Work(Crowd& crowd, Civ& civ) {
    if (!IsAlive(civ.work)) {
        GoHome(crowd, civ);
        return;
    }
    // During a wipe the forge, the dust and the end of the stint all rest, so that nothing else
    // starts before EndLife.
    if (civ.lifeMode == LifeMode::None) {
        if (civ.Is("BLACKSMITH")) {
            Forge(crowd, civ);
        }
        LifeWorkFx(crowd, civ);
        if (civ.t >= civ.dur) {
            EndStint(crowd, civ);
        }
    } else if (crowd.now >= civ.lifeUntil) {
        EndLife(civ);
        // The old stint had already run out, so without a new one EndStint would follow in the
        // next step.
        civ.t = 0;
        civ.dur = crowd.random.Range(5.0f, 8.0f);
    }
}

void PickUp(Crowd& crowd, Civ& civ) {
    constexpr float kLifted = 0.55f;
    // The load shows from 55% of the time on, with 1.1 s after about 0.6 s, and then stays.
    civ.carrying = civ.carrying || civ.t >= kLifted * civ.dur;
    if (civ.t < civ.dur) {
        return;
    }
    if (IsAlive(civ.deliver)) {
        // The lane moves the spot along x, so people with different lanes head for different
        // points.
        crowd.Go(civ, St::CARRY, civ.deliver->doorOut + Vec2(civ.lane, 0));
    } else {
        civ.carrying = false;
        GoToWork(crowd, civ);
    }
}

void Carry(Crowd& crowd, Civ& civ) {
    constexpr float kSetDownSeconds = 1;
    SweatNow(crowd, civ, {4, 7}, /*drops=*/2);
    // The receiver is gone: the load is dropped and a new job sought before setting out, as
    // GoToWork asks for the place of work.
    if (!IsAlive(civ.deliver)) {
        civ.carrying = false;
        AssignJob(crowd.town, civ);
        GoToWork(crowd, civ);
    } else if (civ.Arrived()) {
        Settle(civ, St::DELIVER, kSetDownSeconds, C_DROP);
        civ.FaceTo(civ.deliver->foot.Center());
    }
}

void Deliver(Crowd& crowd, Civ& civ) {
    constexpr int kDeliveriesBetweenBreaks = 4;
    // The load disappears halfway through setting it down and cannot come back here.
    civ.carrying = civ.carrying && civ.t < 0.5f * civ.dur;
    if (civ.t < civ.dur) {
        return;
    }
    // Every fourth count leads to the plaza: from 3 the counter goes to 4, and 4 % 4 is 0.
    if (++civ.loops % kDeliveriesBetweenBreaks == 0) {
        GoToPlaza(crowd, civ);
    } else {
        GoToWork(crowd, civ);
    }
}

void Socialise(Crowd& crowd, Civ& civ) {
    constexpr float kHomeChance = 0.4f;
    if (!civ.Arrived()) {
        return;
    }
    // A limit of 0 or less marks someone who has just arrived. Either the meal or the talk then
    // sets a real one, so this choice is made once for a visit.
    if (civ.dur <= 0) {
        if (!StartMeal(crowd, civ)) {
            Settle(civ, St::SOCIAL_IDLE, crowd.random.Range(4.0f, 8.0f), C_TALK);
        }
    } else if (civ.t >= civ.dur) {
        // Luck is drawn only for those without work. The rest go through SetOut, which sends the
        // jobless to the plaza again.
        if (!IsAlive(civ.work) && crowd.random.Chance(kHomeChance)) {
            GoHome(crowd, civ);
        } else {
            SetOut(crowd, civ);
        }
    }
}

void ReturnHome(Crowd& crowd, Civ& civ) {
    // Enter may refuse, and is then asked again in the next step.
    if (civ.Arrived() && crowd.Enter(civ, civ.home)) {
        Settle(civ, St::HOME, crowd.random.Range(3.0f, 6.0f), C_IDLE);
        // Only someone whose home has a door is hidden. Without one they stay in sight in front of
        // the house.
        civ.awInside = crowd.doors && crowd.doors->DoorOf(civ.home);
        civ.hidden = civ.awInside;
    }
}

/// Without a door that opens for them, people wait before their house. In danger nobody inside
/// lines up to leave, for others want to come in.
void StayHome(Crowd& crowd, Civ& civ) {
    if (civ.t < civ.dur) {
        return;
    }
    // The timer is not reset, so this is asked in each step until the danger is over. ReturnHome
    // sets awInside only where crowd.doors exists, so it is used here without a check.
    if (civ.awInside && civ.hidden && crowd.Danger()) {
        crowd.doors->Drop(civ);
        return;
    }
    // Two separate checks, so that someone whom ExitBuilding lets out sets off in the same step.
    // Until it does, they stay in and ask again.
    if (civ.awInside) {
        civ.awInside = !crowd.doors->ExitBuilding(crowd, civ, civ.home);
    }
    if (!civ.awInside) {
        SetOut(crowd, civ);
    }
}

void StepRoutine(Crowd& crowd, Civ& civ) {
    switch (civ.st) {
        case St::HOME:
            StayHome(crowd, civ);
            break;
        case St::TRAVEL_TO_WORK:
            TravelToWork(crowd, civ);
            break;
        case St::WORK:
            Work(crowd, civ);
            break;
        case St::PICKUP:
            PickUp(crowd, civ);
            break;
        case St::CARRY:
            Carry(crowd, civ);
            break;
        case St::DELIVER:
            Deliver(crowd, civ);
            break;
        case St::SOCIAL_IDLE:
            Socialise(crowd, civ);
            break;
        case St::RETURN_HOME:
            ReturnHome(crowd, civ);
            break;
        // The states of an alarm are handled together in the shelter code.
        case St::ALERT:
        case St::FLEE:
        case St::SHELTERED:
        case St::RETURN_TO_ROUTINE:
            StepShelter(crowd, civ);
            break;
    }
}

/// Metres a second.
float WalkingSpeed(const Civ& civ) {
    if (civ.st == St::FLEE) {
        return 3.1f;
    }
    // A villager who carries walks at 1.05 * 0.92, about 0.97. Flight ignores both the load and
    // the kind.
    return (civ.st == St::CARRY ? 1.05f : 1.3f) * (civ.Is("VILLAGER") ? 0.92f : 1);
}

void CountStep(const TownMap& town, Vec2 place) {
    if (ZARN_Device::TestMode()) {
        ++walkCounts.WallSamples;
        walkCounts.WallHits += town.IsWallCell(CellAt(place));
    }
}

void WalkOn(const Crowd& crowd, Civ& civ, float pace) {
    // The way for this step in cells: at 1.3 m/s, with a step of 0.1 s and 2 m to a cell, it is
    // 0.065.
    float budget = pace * WalkingSpeed(civ) * civ.speedMul * crowd.step / crowd.town.metresPerCell;
    const auto mustWait = [&] { return crowd.doors && crowd.doors->IsAtDoor(civ); };
    // What is left after reaching a point goes to the next one, so corners cost no distance: with
    // 0.5 to go and a point 0.2 away, 0.3 remain. Falling short makes the budget negative and ends
    // the loop. The door is asked again after each point.
    while (budget > 0 && !civ.Arrived() && !mustWait()) {
        const Vec2 target = civ.path[civ.pi];
        const float distance = Distance(civ.pos, target);
        civ.pos = MoveTowards(civ.pos, target, budget);
        civ.pi += distance <= budget;
        budget -= distance;
        CountStep(crowd.town, civ.pos);
    }
}

/// Takes note of how far someone has come in this step, and turns them that way.
void FollowStep(const Crowd& crowd, Civ& civ) {
    constexpr float kStanding = 0.05f;  // metres a second
    constexpr float kTurnSpeed = 600;   // degrees a second
    const Vec2 step = civ.pos - civ.lastPos;
    const float metres = Length(step) * crowd.town.metresPerCell;
    civ.walkDist += metres;
    // Below this pace the heading is kept, since a tiny step has no reliable direction. At a step
    // of 0.1 s the bound is 5 mm, and a turn is at most 60 degrees.
    if (metres > kStanding * crowd.step) {
        civ.yaw = MoveTowardsAngle(civ.yaw, HeadingOf(step), kTurnSpeed * crowd.step);
    }
}

void Move(Crowd& crowd, Civ& civ) {
    float pace = 1;
    // Hold is asked last, and so only about someone in sight who still has some way to go.
    const bool stays =
        civ.hidden || civ.Arrived() || (crowd.doors && crowd.doors->Hold(crowd, civ, pace));
    if (!stays) {
        WalkOn(crowd, civ, pace);
    }
}

void Think(Crowd& crowd, Civ& civ) {
    civ.t += crowd.step;
    civ.actT += crowd.step;
    // The order decides who is in charge: sparrers and guards have their own duties, and a test
    // that drives someone keeps them from the daily round.
    if (civ.Is("SPARRER")) {
        Spar(crowd, civ);
    } else if (civ.IsGuard()) {
        Guard(crowd, civ);
    } else if (!crowd.test || !crowd.test->Drive(crowd, civ)) {
        StepRoutine(crowd, civ);
        const bool canLook = civ.st == St::WORK || civ.st == St::SOCIAL_IDLE;
        // Comes after the handler, so that it wins over the direction the handler chose.
        if (canLook && crowd.now < civ.scaredUntil) {
            civ.FaceTo(crowd.ThreatDir(civ.pos));
        }
    }
}

}  // namespace

void LiveOn(Crowd& crowd, float seconds) {
    // Set before all else, because the timers and the walking read it.
    crowd.step = seconds;
    if (crowd.doors) {
        crowd.doors->Tick(crowd);
    } else if (crowd.test) {
        crowd.test->MonitorBaseline(crowd);
    }
    for (Civ& civ : crowd.civs) {
        // Cues last for one step and are cleared for the dead as well, or their last ones would be
        // seen again and again.
        civ.cues = {};
        civ.lastPos = civ.pos;
        if (!civ.deadT) {
            Think(crowd, civ);
            Move(crowd, civ);
            FollowStep(crowd, civ);
            // Asked last, when the place for this step is settled.
            civ.reach = crowd.doors ? crowd.doors->ReachOf(civ) : std::nullopt;
        }
    }
}

}  // namespace Orvessa::Keepwright
