/*
 * Hands the hero to automatic control, lets it act by itself for 5 s, then gives an attack order
 * and checks that it obeys again. The automatic stretch has to come first, because the target it
 * ends with is handed to the choice of the building to attack. Afterwards the hero is watched
 * frame by frame for changes of target that do not follow the order.
 */
#include "autopilot/scenarios/agency/agency_script.hpp"
#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency/agency.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string SecondsSince(float time) {
    return Format::Number(Time::Now() - time, "0.00");
}

Steps SwitchToAutomatic(const AgencyScript& script) {
    constexpr int kAutomatic = 0;
    // A reference, so that the count read after the 5 s is the current one; a copy would give a
    // difference of 0.
    const Sim::Statistics& stats = Probe::NeedSim(script.run).stats;
    script.film.Mark("TO_AUTO");
    const int targetsBefore = stats.zarnHeroAutoTargets;
    const float began = Time::Now();
    // The mode travels in the slot field.
    TestPort::RawCmd({.type = Data::ZarnCmdType::kControlMode, .slot = kAutomatic});
    ZARN_Agency::Lat("INPUT_MODE_AUTO", -1, Data::ZarnCmdType::kControlMode);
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
        // With building 7 ordered, a change from 3 to 5 counts if the intent is -1 but not while
        // it is still 7.
        flips += hero.target != lastTarget && hero.intent != ordered ? 1 : 0;
        lastTarget = hero.target;
        co_await NextFrame();
    }
    co_return flips;
}

}  // namespace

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
        // A hero that has died ends the wait, as it can no longer obey.
        return Probe::HeroU() == nullptr || (hero.manual && hero.intent == building);
    });
    const HeroMind hero = HeroMind::Now();
    script.run.L("MANUAL_REGAIN: lenh danh {} -> manual={} intent={} sau {} s", building,
                 Format::Bool(hero.manual), hero.intent, SecondsSince(began));
    const int flips = co_await CountFlips(building);
    script.run.L("MANUAL_HOLD 4s: AI gianh muc tieu {} lan (phai 0)", flips);
}

}  // namespace Orvessa::Keepwright
