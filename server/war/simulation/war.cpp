#include "server/war/simulation/war.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/carts.hpp"
#include "server/war/simulation/commanders.hpp"
#include "server/war/simulation/damage.hpp"
#include "server/war/simulation/fighting.hpp"
#include "server/war/simulation/generals.hpp"
#include "server/war/simulation/marching.hpp"
#include "server/war/simulation/orders.hpp"
#include "server/war/simulation/outcome.hpp"
#include "server/war/simulation/sieges.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr float kTick = ZarnMpCore::DT;
constexpr int kCellsATick = 6000;  ///< that the `WayFinder` looks at

void Raise(War& war, const Levy& levy, MpPoint at) {
    war.troops.Raise(levy, war.figures[levy.kind].at(levy.level), at);
}

/// Those who are to march stand before the gate, and the garrison round the hall.
void RaiseTroops(War& war, int number, const Muster& muster) {
    constexpr float kRoundTheHall = 6.0f;
    const Lord& lord = war.lords[number];
    const Village& village = war.villages.all[number];
    for (const Recruits& recruits : muster.trained) {
        Raise(war,
              {.kind = recruits.kind,
               .level = lord.levels[recruits.kind],
               .men = recruits.men,
               .team = lord.team,
               .lord = number},
              MusterPlace(war, number));
    }
    int degrees = 0;
    for (const Recruits& recruits : muster.garrison) {
        const MpPoint post = village.centre + ZarnMpCore::DirectionOf(degrees) * kRoundTheHall;
        degrees += 360 / Count(muster.garrison);
        Raise(war,
              {.kind = recruits.kind,
               .level = lord.levels[recruits.kind],
               .men = recruits.men,
               .team = lord.team,
               .village = number},
              war.ground.CentreOf(war.ground.NearestOpen(post, lord.team)));
    }
}

void MoveIn(War& war, int number, const Muster& muster) {
    Lord& lord = war.lords[number];
    lord.levels = muster.levels;
    lord.cap = muster.cap;
    lord.gold = muster.gold;
    Settle(war.villages, war.ground, number, WarPlot::Of(war.map, lord.plot), muster.town);
    RaiseTroops(war, number, muster);
}

void EarnGold(War& war) {
    constexpr double kMinute = 60.0;
    for (Lord& lord : war.lords) {
        lord.gold += war.rules.gold.perMinute * kTick / kMinute;
    }
}

}  // namespace

std::vector<int> PlayedPlots(const WarMap& map, int team, int count) {
    std::vector<int> plots;
    for (int plot = 0; plot < Count(map.Plots) && Count(plots) < count; ++plot) {
        if (map.PlotTeam[plot] == team) {
            plots.push_back(plot);
        }
    }
    return plots;
}

War::War(const WarMap& onMap, Setup setup, std::uint64_t seed)
    : map(onMap),
      rules(setup.rules),
      figures(std::move(setup.figures)),
      random(seed),
      ground(onMap),
      ways(ground),
      crowd(onMap) {
    for (const int team : {0, 1}) {
        for (const int plot : PlayedPlots(map, team, rules.teamSize)) {
            lords.push_back({.team = team, .plot = plot});
            villages.all.push_back({.team = team});
        }
    }
    for (int lord = 0; lord < Count(lords); ++lord) {
        MoveIn(*this, lord, setup.musters.at(lord));
    }
    PlanCarts(*this);
}

void Replace(War& war, int lord, const Muster& muster) {
    for (int slot = 0; slot < Count(war.troops.soldiers); ++slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        if (!soldier.IsAlive()) {
            continue;
        }
        const Squad& squad = war.troops.squads[soldier.squad];
        if (squad.lord == lord || squad.village == lord) {
            TakeOff(war, slot);
        }
    }
    MoveIn(war, lord, muster);
}

void Advance(War& war) {
    war.seconds += kTick;
    PassTime(war.troops, kTick);
    if (war.result) {
        return;
    }
    war.ways.Search(kCellsATick);
    TakeWays(war);
    if (war.IsPreparing()) {
        return;
    }
    EarnGold(war);
    war.crowd.Place(war.troops.soldiers);
    MoveSoldiers(war, kTick);
    ShootFromTowers(war, kTick);
    LookForWork(war, kTick);
    DriveCarts(war);
    CommandForBots(war);
    LeadGenerals(war);
    Bury(war);
    JudgeTheWar(war);
}

}  // namespace Orvessa::Keepwright::Server::Kharu
