#include "autopilot/scenarios/agency/agency_script.hpp"
#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency/agency.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string_view PassOrFail(bool passed) {
    return passed ? "PASS" : "FAIL";
}

/// Four cells to the side of what the hero goes for, and one and a half back from it.
Vec2 PointAwayFrom(int building) {
    const Vec2 hero = Probe::HeroPos();
    Vec2 toTarget(0, 1);
    if (Probe::McAlive(building)) {
        const auto& target = Probe::Sim()->_buildings[building];
        toTarget = Combat::ToVec(target.worldCenterPosition) - hero;
    }
    const Vec2 ahead = Normalized(toTarget);
    return hero + Vec2(-ahead.y, ahead.x) * 4.0f - ahead * 1.5f;
}

Wait UntilArrived(float longest) {
    return UntilOrAfter(longest, [] { return !HeroMind::Now().hasGoal; });
}

float Health(int building) {
    return Probe::Sim()->_buildings[building].health;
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
    return UntilOrAfter(
        longest, [building] { return !Probe::McAlive(building) || Probe::HeroU() == nullptr; });
}

Steps MoveAway(const AgencyScript& script) {
    const int autoTarget = HeroMind::Now().target;
    const Vec2 goal = PointAwayFrom(autoTarget);
    script.film.Mark("MOVE_TO");
    ZARN_Agency::MoveTo(goal);
    const float startDistance = Distance(Probe::HeroPos(), goal);
    co_await Seconds(0.5f);

    const HeroMind hero = HeroMind::Now();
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
    co_await UntilFallen(first, 5);

    const int second = PaPick(first);
    script.film.Mark("CHANGE_TARGET");
    const int orderFrame = Probe::NeedSim(run).frameCount;
    if (second >= 0) {
        ZARN_Agency::Attack(second, 0);
    }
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

    const Vec2 deathPoint = Probe::HeroPos();
    const int autoTargets = Probe::NeedSim(run).stats.zarnHeroAutoTargets;
    HeroMind hero = HeroMind::Now();
    run.L("TARGET_DEAD: {} hp {} | ngay sau: target={} intent={} manual={}", building,
          building >= 0 ? Format::Number(Health(building), "0") : "-", hero.target, hero.intent,
          Format::Bool(hero.manual));
    script.film.Mark("AFTER_DEATH_WAIT");
    co_await Seconds(2.5f);
    hero = HeroMind::Now();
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

}  // namespace Orvessa::Keepwright
