/*
 * Opens a war from its setup, moves it on tick by tick and decides who has won. The constructor
 * lists the lords with their villages and then moves each one in; Replace uses the same MoveIn for
 * a newcomer. Advance runs the steps of a tick in a fixed order over the one shared War, and stops
 * short during the preparation or once there is a result. JudgeTheWar comes last and sets that
 * result.
 */
#include "server/war/simulation/war.hpp"

#include <algorithm>
#include <numeric>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr float kTick = ZarnMpCore::DT;
// A count of cells and not a time limit, so that the speed of the machine does not change the
// course of a war.
constexpr int kCellsATick = 6000;  ///< that the `WayFinder` looks at

void Raise(War& war, const Levy& levy, MpPoint at) {
    // Squad 0 means that none could be raised, and then there is nobody to form up.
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
    // Only cells that can be reached from the gate, so that no squad starts walled in. There must
    // be at least one, as the nearest is dereferenced below.
    const std::vector<int> free = war.ground.ReachedFrom(village.gate, village.team, kWholeVillage);
    const MpPoint middle = village.centre + WarPlot::kFirstView;
    std::vector<MpPoint> places;
    for (int squad = 0; squad < squads; ++squad) {
        // The last row may be shorter and is centred by its own length. Of 7 squads, the second
        // row holds 7 - 5 = 2, in columns -0.5 and 0.5, so they stand 2.25 m to either side of the
        // middle.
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
        // Whole degrees: 4 squads stand 90 apart, 7 stand 51 apart with a slightly wider last gap.
        // An empty garrison never gets here, so there is no division by 0.
        degrees += 360 / Count(muster.garrison);
        // No lord is named, so nobody commands the garrison; Replace finds it by its village.
        Raise(war,
              {.kind = recruits.kind,
               .level = lord.levels[recruits.kind],
               .men = recruits.men,
               .team = lord.team,
               .village = number},
              war.ground.CentreOf(war.ground.NearestOpen(post, lord.team)));
    }
}

// The order matters: RaiseTroops reads the levels set here, and needs the centre, the gate and the
// built ground that Settle leaves behind.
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
        // The rate is per minute and the tick in seconds: 600 a minute comes to 10 for each second
        // of ticks. Advance calls this only after the preparation.
        lord.gold += war.rules.gold.perMinute * kTick / kMinute;
    }
}

bool HasAHall(const War& war, int team) {
    return std::ranges::any_of(war.villages.all, [team](const Village& village) {
        return village.team == team && !village.fallen;
    });
}

// Once the result is set, Advance returns before it judges again, so the news of the end is given
// once.
void End(War& war, int winner, int reason) {
    war.result = {.winner = winner, .reason = reason};
    war.news.push_back({.type = BfCodes::BE_WIN, .a = winner, .b = reason});
}

/// Ends the war when a side has no hall left, or the time is up.
void JudgeTheWar(War& war) {
    // Halls are judged before the clock, so one that falls in the last tick still decides the war.
    const bool has0 = HasAHall(war, 0);
    const bool has1 = HasAHall(war, 1);
    if (!has0 || !has1) {
        const int survivor = has0 ? 0 : 1;
        // When both sides lost their last hall in the same tick, the two flags are equal and it is
        // a draw, whatever `survivor` says.
        End(war, has0 == has1 ? BfCodes::DRAW : survivor, BfCodes::BY_HALL);
        return;
    }
    if (!war.IsPreparing() && SecondsLeft(war) <= 0) {
        // These are whole percents, so a small lead is no lead: 39.8 and 40.2 both count as 40 and
        // give a draw.
        const int lost0 = DestroyedPercent(war, 0);
        const int lost1 = DestroyedPercent(war, 1);
        if (lost0 == lost1) {
            End(war, BfCodes::DRAW, BfCodes::BY_NOTHING);
        } else {
            End(war, lost0 < lost1 ? 0 : 1, BfCodes::BY_POINTS);
        }
    }
}

}  // namespace

// A counting sort of slots by square. With 2, 0 and 1 soldiers in three squares, the counts add up
// to the ends 2, 2, 3, and filling moves them back to 0, 2, 2. The extra last entry stays at the
// total, 3, so the last square has an end as well. The fallen who are not yet buried are included.
void Crowd::Place(const std::vector<Soldier>& soldiers) {
    std::ranges::fill(firsts_, 0);
    const auto squareOf = [this](const Soldier& soldier) {
        return RowOf(soldier.at.z) * columns_ + ColumnOf(soldier.at.x);
    };
    for (const Soldier& soldier : soldiers) {
        if (soldier.HoldsSlot()) {
            ++firsts_[squareOf(soldier)];
        }
    }
    // Each entry becomes the end of its square, and then moves back to its beginning.
    std::partial_sum(firsts_.begin(), firsts_.end(), firsts_.begin());
    slots_.resize(firsts_.back());
    // Filling runs from the back of each square, so going through the slots backwards leaves them
    // in rising order.
    for (int slot = static_cast<int>(soldiers.size()) - 1; slot >= 0; --slot) {
        if (soldiers[slot].HoldsSlot()) {
            slots_[--firsts_[squareOf(soldiers[slot])]] = slot;
        }
    }
}

// Takes the first plots in the map's order, and gives fewer than `count` if the side has no more.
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
    // If no village of the side stands, the lord's own is given although it has fallen. Of two
    // equally near, the lower number wins.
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
    // Lord and village are added in the same step, which gives them the same index. All are listed
    // before the first moves in.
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

// The mean over the villages, so a small town weighs as much as a large one. With one fallen and
// one at 700 of 1000, it is (1 + 0.3) / 2 = 65 percent. A fallen village counts as wholly
// destroyed, even if some of its buildings still stand.
int DestroyedPercent(const War& war, int team) {
    constexpr float kAll = 100.0f;
    float destroyed = 0.0f;
    int villages = 0;
    for (const Village& village : war.villages.all) {
        if (village.team == team) {
            ++villages;
            const int most = std::max(war.villages.MaxHealthOf(village), 1);
            const int left = village.fallen ? 0 : war.villages.HealthOf(village);
            destroyed += 1 - static_cast<float>(left) / static_cast<float>(most);
        }
    }
    return RoundToInt(destroyed / static_cast<float>(std::max(villages, 1)) * kAll);
}

// Counts down the present phase only. With 60 s of preparation and 600 s of battle, it gives 10 at
// second 50 and 600 at second 60.
double SecondsLeft(const War& war) {
    const Rules& rules = war.rules;
    const double end = war.IsPreparing() ? rules.preparationSeconds
                                         : rules.preparationSeconds + rules.battleSeconds;
    return war.result ? 0.0 : std::max(end - war.seconds, 0.0);
}

void Replace(War& war, int lord, const Muster& muster) {
    // Goes by slot and not through `men`, because Troops::Remove erases from that list but leaves
    // `soldiers` at its length. The old troops go before MoveIn raises the new ones.
    for (int slot = 0; slot < Count(war.troops.soldiers); ++slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        if (!soldier.HoldsSlot()) {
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
    // Runs in every tick, even during the preparation and after the end, unlike the steps below.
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
    // One lord in each tick spreads the work: with 20 lords, each has his turn every 20 ticks.
    KeepTogether(war, war.lordOnTurn);
    war.lordOnTurn = (war.lordOnTurn + 1) % Count(war.lords);
    // A fresh snapshot for the steps that follow; it does not change as soldiers move.
    war.crowd.Place(war.troops.soldiers);
    MoveSoldiers(war, kTick);
    ShootFromTowers(war, kTick);
    LookForWork(war, kTick);
    DriveCarts(war);
    CommandForBots(war);
    LeadGenerals(war);
    // Only now may slots be freed, as the steps above work with indices into `soldiers`. The
    // verdict follows, on the state that the whole tick has left.
    Bury(war);
    JudgeTheWar(war);
}

}  // namespace Orvessa::Keepwright::Server::Kharu
