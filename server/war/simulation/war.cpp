#include "server/war/simulation/war.hpp"

#include <algorithm>
#include <numeric>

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
    if (const int squad = war.troops.Raise(levy, war.figures[levy.kind].at(levy.level), at)) {
        FormUp(war, squad);
    }
}

/// Where the first squads stand: in rows where the player looks, or as near as there is a way out.
std::vector<MpPoint> FirstPlaces(const War& war, int number, int squads) {
    constexpr float kWholeVillage = 75.0f;
    constexpr int kInARow = 5;
    constexpr float kApart = 4.5f;
    const Village& village = war.villages.all[number];
    const std::vector<int> free = war.ground.ReachedFrom(village.gate, village.team, kWholeVillage);
    const MpPoint middle = village.centre + WarPlot::kFirstView;
    std::vector<MpPoint> places;
    for (int squad = 0; squad < squads; ++squad) {
        const int inRow = std::min(squads - squad / kInARow * kInARow, kInARow);
        const auto column = static_cast<float>(squad % kInARow) - static_cast<float>(inRow - 1) / 2;
        const auto row = static_cast<float>(squad / kInARow);
        const MpPoint place = middle + MpPoint{column, -row} * kApart;
        places.push_back(war.ground.CentreOf(*std::ranges::min_element(
            free, {}, [&](int cell) { return Distance(war.ground.CentreOf(cell), place); })));
    }
    return places;
}

/// Those who are to march stand where the player looks, and the garrison round the hall.
void RaiseTroops(War& war, int number, const Muster& muster) {
    constexpr float kRoundTheHall = 6.0f;
    const Lord& lord = war.lords[number];
    const Village& village = war.villages.all[number];
    const std::vector<MpPoint> places = FirstPlaces(war, number, Count(muster.trained));
    for (int squad = 0; squad < Count(places); ++squad) {
        const Recruits& recruits = muster.trained[squad];
        Raise(war,
              {.kind = recruits.kind,
               .level = lord.levels[recruits.kind],
               .men = recruits.men,
               .team = lord.team,
               .lord = number},
              places[squad]);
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

void Crowd::Place(const std::vector<Soldier>& soldiers) {
    std::ranges::fill(firsts_, 0);
    const auto squareOf = [this](const Soldier& soldier) {
        return RowOf(soldier.at.z) * columns_ + ColumnOf(soldier.at.x);
    };
    for (const Soldier& soldier : soldiers) {
        if (soldier.IsAlive()) {
            ++firsts_[squareOf(soldier)];
        }
    }
    // Each entry becomes the end of its square, and then moves back to its beginning.
    std::partial_sum(firsts_.begin(), firsts_.end(), firsts_.begin());
    slots_.resize(firsts_.back());
    for (int slot = static_cast<int>(soldiers.size()) - 1; slot >= 0; --slot) {
        if (soldiers[slot].IsAlive()) {
            slots_[--firsts_[squareOf(soldiers[slot])]] = slot;
        }
    }
}

std::vector<int> PlayedPlots(const WarMap& map, int team, int count) {
    std::vector<int> plots;
    for (int plot = 0; plot < Count(map.Plots) && Count(plots) < count; ++plot) {
        if (map.PlotTeam[plot] == team) {
            plots.push_back(plot);
        }
    }
    return plots;
}

int HomeOf(const War& war, int lord) {
    const Village& own = war.villages.all[lord];
    if (!own.fallen) {
        return lord;
    }
    int home = lord;
    float nearest = 1e9f;
    for (int number = 0; number < Count(war.villages.all); ++number) {
        const Village& village = war.villages.all[number];
        const float distance = Distance(village.centre, own.centre);
        if (village.team == own.team && !village.fallen && distance < nearest) {
            home = number;
            nearest = distance;
        }
    }
    return home;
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
    KeepTogether(war, war.lordOnTurn);
    war.lordOnTurn = (war.lordOnTurn + 1) % Count(war.lords);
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
