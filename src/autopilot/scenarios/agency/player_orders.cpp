/*
 * Plays a battle with a hero under orders and one with a hero left alone, and logs the same
 * figures for both so that they can be compared. In the first, one script with the run, the film,
 * the starting point and the crescent's slot passes through the steps. A typical step gives an
 * order, waits until it shows or the time is up, and logs the hero's target and intent. Automatic
 * control comes last, since the steps before it look at how the hero acts on orders.
 */
#include "autopilot/scenarios/agency/player_orders.hpp"

#include "autopilot/scenarios/agency/phases.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string_view PassOrFail(bool passed) {
    return passed ? "PASS" : "FAIL";
}

/// Four cells to the side of what the hero goes for, and one and a half back from it.
Vec2 PointAwayFrom(int building) {
    const Vec2 hero = Probe::HeroPos();
    // Without a living target the hero is taken to face along y.
    Vec2 toTarget(0, 1);
    if (Probe::McAlive(building)) {
        const auto& target = Probe::Sim()->_buildings[building];
        toTarget = Combat::ToVec(target.worldCenterPosition) - hero;
    }
    const Vec2 ahead = Normalized(toTarget);
    // From (0, 0) with the target at (0, 10), ahead is (0, 1) and the goal (-4, -1.5). Going there
    // cannot be mistaken for going on after the target.
    return hero + Vec2(-ahead.y, ahead.x) * 4.0f - ahead * 1.5f;
}

// The hero may have no goal before it takes an order as well as after it arrives, so callers wait
// a moment first.
Wait UntilArrived(float longest) {
    return UntilOrAfter(longest, [] { return !HeroMind::Now().hasGoal; });
}

// Reads a fallen building as well, but the index must not be negative.
float Health(int building) {
    return Probe::Sim()->_buildings[building].health;
}

constexpr float kOpening = 2.5f;
constexpr float kAloneSeconds = 24;

Steps Begin(Autopilot& run) {
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    if (Probe::HeroU() == nullptr) {
        run.Abort("PA: khong co tuong");
    }
}

/// The counts by which the two battles are compared.
void Close(Autopilot& run, float longestGap) {
    SaveLatencies(run);
    SaveSliceTrace(run);
    const ZARN_Agency::Decisions& player = ZARN_Agency::decisions;
    const Sim::Statistics& stats = Probe::NeedSim(run).stats;
    run.L(
        "AGENCY_METRICS {}: PLAYER_COMMAND_COUNT={} MANUAL_MOVES={} MANUAL_TARGET_CHANGES={} "
        "MANUAL_SKILL_CASTS={} AUTO_DECISION_COUNT(hero FindTargets)={} AUTO_SKILL_CASTS={} "
        "TIME_WITHOUT_PLAYER_DECISION(max gap)={}s first_decision_at={}s | srv moveTo={} attack={} "
        "arrivals={} blocked={}",
        run.phase, player.PlayerCmds, player.ManualMoves, player.ManualTargets,
        player.ManualSkillCasts, stats.zarnHeroAutoTargets, stats.zarnAutoCasts,
        Format::Number(longestGap, "0.0"), Format::Number(player.FirstDecision, "0.0"),
        stats.zarnMoveToCmds, stats.zarnAttackCmds, stats.zarnIntentArrivals,
        stats.zarnBlockedSteps);
    ZARN_AudioMix::TraceFlush();
}

std::string CrescentAutoCasts(const AgencyScript& script) {
    return script.crescentSlot < 0
               ? "-"
               : fmt::format("{}",
                             Probe::NeedSim(script.run).stats.zarnAutoBySlot[script.crescentSlot]);
}

std::string SecondsSince(float time) {
    return Format::Number(Time::Now() - time, "0.00");
}

Steps SwitchToAutomatic(const AgencyScript& script) {
    constexpr int kAutomatic = 0;
    // Stays bound to the live statistics, so later readings show what has been counted since; it
    // is only good while the battle exists.
    const Sim::Statistics& stats = Probe::NeedSim(script.run).stats;
    script.film.Mark("TO_AUTO");
    const int targetsBefore = stats.zarnHeroAutoTargets;
    const float began = Time::Now();
    TestPort::RawCmd({.type = Data::ZarnCmdType::kControlMode, .slot = kAutomatic});
    ZARN_Agency::Lat("INPUT_MODE_AUTO", -1, Data::ZarnCmdType::kControlMode);
    // The command takes time to reach the hero, so the log tells how long it took, with a limit of
    // 1 s.
    co_await UntilOrAfter(1, [] { return !Probe::HeroIsManual(); });
    script.run.L("TO_AUTO: manual={} sau {} s", Format::Bool(Probe::HeroIsManual()),
                 SecondsSince(began));

    script.film.Mark("AUTO_RUNNING");
    co_await Seconds(5);
    const HeroMind hero = HeroMind::Now();
    script.run.L("AUTO_RUNNING 5s: AI chon muc tieu {} lan, target={} intent={} hits={}",
                 stats.zarnHeroAutoTargets - targetsBefore, hero.target, hero.intent,
                 stats.zarnHeroHits);
}

/// How often the hero changes its mind by itself.
StepsOf<int> CountFlips(int ordered) {
    constexpr float kWatched = 4;
    int flips = 0;
    int lastTarget = HeroMind::Now().target;
    for (const float end = Time::Now() + kWatched;
         Time::Now() < end && Probe::HeroU() != nullptr;) {
        const HeroMind hero = HeroMind::Now();
        // A change counts only while the intent is not the ordered building: with 4 ordered, going
        // from 4 to 6 under intent 4 is no flip, under intent 6 it is.
        flips += hero.target != lastTarget && hero.intent != ordered ? 1 : 0;
        lastTarget = hero.target;
        co_await NextFrame();
    }
    co_return flips;
}

}  // namespace

HeroMind HeroMind::Now() {
    const Battle::Unit* hero = Probe::HeroU();
    if (hero == nullptr) {
        return {};
    }
    return {.target = hero->target,
            .intent = hero->zarnIntentB,
            .hasGoal = hero->zarnHasGoal,
            .manual = hero->zarnManual};
}

Wait UntilFallen(int building, float longest) {
    // The hero's death ends the wait as well, since the order then has nobody to carry it out.
    return UntilOrAfter(
        longest, [building] { return !Probe::McAlive(building) || Probe::HeroU() == nullptr; });
}

Steps MoveAway(const AgencyScript& script) {
    // Read before the order, which is meant to clear it.
    const int autoTarget = HeroMind::Now().target;
    const Vec2 goal = PointAwayFrom(autoTarget);
    script.film.Mark("MOVE_TO");
    ZARN_Agency::MoveTo(goal);
    // About 4.27, the length of 4 to the side and 1.5 back; a hero at 3.1 half a second later and
    // without a target passes.
    const float startDistance = Distance(Probe::HeroPos(), goal);
    co_await Seconds(0.5f);

    const HeroMind hero = HeroMind::Now();
    // 99 keeps the log line whole when the hero is gone; the verdict asks for the hero itself.
    const float distance = Probe::HeroU() != nullptr ? Distance(Probe::HeroPos(), goal) : 99;
    const bool obeys = Probe::HeroU() != nullptr && hero.target < 0 && distance < startDistance;
    script.run.L(
        "OVERRIDE_MOVE: AI dang duoi {} -> bam dat: target={} goal={} khoang cach {} -> {} => {}",
        autoTarget, hero.target, Format::Bool(hero.hasGoal), Format::Number(startDistance, "0.00"),
        Format::Number(distance, "0.00"), PassOrFail(obeys));
    co_await Seconds(0.3f);
    co_await UntilArrived(3);
    co_await Seconds(0.4f);
}

Steps AttackAndChange(const AgencyScript& script) {
    Autopilot& run = script.run;
    const int first = PaPick(-1, /*farther=*/true);
    script.film.Mark("ATTACK_A");
    if (first >= 0) {
        ZARN_Agency::Attack(first, 0);
        run.L("ATTACK_A: chon {} ({})", first, Probe::KindOf(first));
    }
    co_await Seconds(0.3f);
    HeroMind hero = HeroMind::Now();
    run.L("ATTACK_A: sau 0,3 s intent={} target={} path={}", hero.intent, hero.target,
          Format::Bool(Probe::HeroU() != nullptr && Probe::HeroU()->path));
    // The hero need not bring it down: after 5 s the change of target comes in the middle of the
    // attack.
    co_await UntilFallen(first, 5);

    const int second = PaPick(first);
    script.film.Mark("CHANGE_TARGET");
    const int orderFrame = Probe::NeedSim(run).frameCount;
    if (second >= 0) {
        ZARN_Agency::Attack(second, 0);
    }
    // A building that has already fallen counts as well: the hero may have changed to it and
    // finished it between two looks. The index check keeps a missing building from passing as a
    // fallen one.
    const auto hasChanged = [second] {
        return HeroMind::Now().intent == second || (second >= 0 && !Probe::McAlive(second));
    };
    co_await UntilOrAfter(2, [=] { return hasChanged() || Probe::HeroU() == nullptr; });
    hero = HeroMind::Now();
    run.L("OVERRIDE_TARGET: doi sang {} (dang danh {}) sau {} khung sim, intent={} target={} => {}",
          second, first, Probe::NeedSim(run).frameCount - orderFrame, hero.intent, hero.target,
          PassOrFail(Probe::HeroU() != nullptr && hasChanged()));
    co_await UntilFallen(second, 5);
}

Steps Retreat(const AgencyScript& script) {
    script.film.Mark("RETREAT");
    ZARN_Agency::MoveTo(script.deployPoint);
    // Gives the order time to set a goal; otherwise the wait for arrival could end at once.
    co_await Seconds(0.3f);
    co_await UntilArrived(6);
    const Vec2 at = Probe::HeroPos();
    const bool isThere = Probe::HeroU() != nullptr;
    script.run.L(
        "RETREAT: ve {} -> dang o {} goal={}", Format::Vector(script.deployPoint, "0.0"),
        isThere ? fmt::format("{},{}", Format::Number(at.x, "0.0"), Format::Number(at.y, "0.0"))
                : "?",
        Format::Bool(HeroMind::Now().hasGoal));
    script.film.Mark("HOLD");
    co_await Seconds(1);
}

Steps AttackToDeath(const AgencyScript& script) {
    Autopilot& run = script.run;
    const int building = PaPick();
    script.film.Mark("ATTACK_TO_DEATH");
    if (building >= 0) {
        ZARN_Agency::Attack(building, 0);
        run.L("ATTACK_TO_DEATH: chon {} ({}) hp {}", building, Probe::KindOf(building),
              Format::Number(Health(building), "0"));
    }
    co_await UntilFallen(building, 14);

    // Where the hero stands when the wait for the fall ends; under the player's hand it should
    // still be there 2.5 s later.
    const Vec2 deathPoint = Probe::HeroPos();
    const int autoTargets = Probe::NeedSim(run).stats.zarnHeroAutoTargets;
    HeroMind hero = HeroMind::Now();
    run.L("TARGET_DEAD: {} hp {} | ngay sau: target={} intent={} manual={}", building,
          building >= 0 ? Format::Number(Health(building), "0") : "-", hero.target, hero.intent,
          Format::Bool(hero.manual));
    script.film.Mark("AFTER_DEATH_WAIT");
    co_await Seconds(2.5f);
    hero = HeroMind::Now();
    // -1 tells a dead hero from one that has not moved.
    const float moved = Probe::HeroU() != nullptr ? Distance(deathPoint, Probe::HeroPos()) : -1;
    run.L(
        "AFTER_DEATH_2.5s: di chuyen {} o (TAY: phai ~0, khong tu duoi), AI chon muc tieu them {}, "
        "target={} manual={}",
        Format::Number(moved, "0.00"), Probe::NeedSim(run).stats.zarnHeroAutoTargets - autoTargets,
        hero.target, Format::Bool(hero.manual));

    const int next = PaPick(building);
    script.film.Mark("RETARGET");
    if (next >= 0) {
        ZARN_Agency::Attack(next, 0);
        run.L("RETARGET: nguoi choi chon {} ({})", next, Probe::KindOf(next));
    }
    co_await Seconds(3.5f);
}

Steps HeroAlone(Autopilot& run, Data::Unit /*hero*/) {
    co_await Begin(run);
    PresentationFilm film(run);
    film.Mark("AUTO");
    co_await Seconds(kOpening + kAloneSeconds);
    co_await film.End();
    // No order is given, so the whole 26.5 s count as the longest gap.
    Close(run, /*longestGap=*/kOpening + kAloneSeconds);
}

Steps AgencyBattle(Autopilot& run, Data::Unit hero) {
    // Has to come first: it resets the agency state and ends the run if there is no hero, whose
    // position is read below.
    co_await Begin(run);
    PresentationFilm film(run);
    // Refers to the run and the film and is itself passed by reference, so it has to live here
    // until the last step is done.
    AgencyScript script{.run = run,
                        .film = film,
                        .deployPoint = Probe::HeroPos(),
                        .crescentSlot = CrescentSlot(hero)};
    // Without the skill the battle goes on, and HoldCrescent logs the cast as stopped.
    if (script.crescentSlot >= 0) {
        script.crescent = hero.zarnSlots[script.crescentSlot];
    }
    film.Mark("AUTO");
    co_await Seconds(kOpening);

    // Begins after the hero has had 2.5 s to choose a target of its own, for the order to
    // override.
    co_await MoveAway(script);
    co_await AttackAndChange(script);
    co_await HoldCrescent(script);
    co_await Retreat(script);
    co_await AttackToDeath(script);
    co_await HandOverAndRegain(script);

    film.Mark("END");
    co_await Seconds(1);
    run.L("SK24_AUTO_CASTS_TRONG_TRAN: {} (phai 0 khi TAY)", CrescentAutoCasts(script));
    co_await film.End();
    Close(run, ZARN_Agency::decisions.LongestGap);
}

Steps HandOverAndRegain(const AgencyScript& script) {
    co_await SwitchToAutomatic(script);

    const int building = PaPick(HeroMind::Now().target, /*farther=*/true);
    script.film.Mark("MANUAL_REGAIN");
    const float began = Time::Now();
    if (building >= 0) {
        ZARN_Agency::Attack(building, 0);
    }
    co_await UntilOrAfter(2, [building] {
        const HeroMind hero = HeroMind::Now();
        // Both must hold: manual control alone does not show that the new order was taken.
        return Probe::HeroU() == nullptr || (hero.manual && hero.intent == building);
    });
    const HeroMind hero = HeroMind::Now();
    script.run.L("MANUAL_REGAIN: lenh danh {} -> manual={} intent={} sau {} s", building,
                 Format::Bool(hero.manual), hero.intent, SecondsSince(began));
    const int flips = co_await CountFlips(building);
    script.run.L("MANUAL_HOLD 4s: AI gianh muc tieu {} lan (phai 0)", flips);
}

}  // namespace Orvessa::Keepwright
