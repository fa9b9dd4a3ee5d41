/*
 * Builds small wars with round numbers for the tests, and lets time pass in them. A test makes a
 * War from LevelLand and SmallWar, places troops with RaiseSquad and then moves it on with Play.
 * The first plot and the first muster belong to lord 0, the second ones to lord 1, so their order
 * has to agree.
 */
#include "tests/server/war/small_war.hpp"

#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr int kHallCell = 20;

}  // namespace

WarMap LevelLand(bool hasRiver) {
    constexpr float kCell = 2.0f;
    constexpr MpPoint kFord{80, 10};
    WarMap map{.SizeX = 160, .SizeZ = 80, .Cell = kCell, .SeaLevel = 0};
    // One height at each end of a cell, hence one more than there are cells: 160 / 2 + 1 and 80 /
    // 2 + 1.
    map.H = WarGrid<float>(81, 41);
    map.F = WarGrid<std::uint8_t>(81, 41);
    for (int iz = 0; iz < map.NZ(); ++iz) {
        for (int ix = 0; ix < map.NX(); ++ix) {
            const MpPoint at{kCell * static_cast<float>(ix), kCell * static_cast<float>(iz)};
            const bool isRiver = hasRiver && std::abs(at.x - kFord.x) < 5;
            const bool isFord = std::abs(at.z - kFord.z) < 5;
            // With a river, {80, 10} is ford at -0.3, {80, 20} is deep at -1.5, and {74, 10} is
            // dry at 2, being 6 metres from the middle of the river.
            map.H.At(ix, iz) = !isRiver ? 2.0f : isFord ? -0.3f : -1.5f;
        }
    }
    map.Plots = {{40, 2, 40}, {120, 2, 40}};
    map.PlotTeam = {0, 1};
    map.Fords = {kFord};
    return map;
}

std::vector<Data::Building> LoneHall() {
    return {Samples::House(Data::BuildingID::townhall, kHallCell, kHallCell, 4, 1000)};
}

std::vector<Data::Building> WalledHall(bool hasGate) {
    std::vector<Data::Building> town = Samples::WallRing(kHallCell - 3, kHallCell + 6);
    for (Data::Building& wall : town) {
        // True for the wall at cell (20, 17) alone, so there is one gate at most.
        const bool isInTheMiddle = wall.x == kHallCell && wall.y == kHallCell - 3;
        wall.zarnTag = hasGate && isInTheMiddle ? Data::BuildingTag::kGate : 0;
    }
    town.push_back(LoneHall().front());
    return town;
}

Setup SmallWar(std::vector<Data::Building> town, std::vector<Data::Building> enemyTown) {
    Setup setup{.rules = {.teamSize = 1, .battleSeconds = 600, .squads = 3}};
    // Far beyond the 600 seconds of battle, so no cart sets out unless a test changes this.
    setup.rules.cart.firstSeconds = 1e6;
    for (std::vector<Figures>& levels : setup.figures) {
        // Two entries, so that level 1, which the musters get below, is a valid index.
        levels.assign(2, {.health = 100, .damage = 10, .reload = 1, .speed = 4});
    }
    const Muster muster{.gold = 1000, .cap = 20};
    for (auto& buildings : {town, enemyTown}) {
        setup.musters.push_back(muster);
        setup.musters.back().town = buildings;
        setup.musters.back().levels.fill(1);
    }
    return setup;
}

int RaiseSquad(War& war, int lord, MpPoint at) {
    // The kind is left at its default, and the figures are those of kind 0 at level 1.
    return war.troops.Raise({.men = 6, .team = war.lords[lord].team, .lord = lord},
                            war.figures[0].at(1), at);
}

void Play(War& war, double seconds) {
    // Time moves in whole steps, so it may run past the end by part of one. Once there is a
    // result, nothing moves any more.
    for (const double end = war.seconds + seconds; war.seconds < end && !war.result;) {
        for (Lord& lord : war.lords) {
            // Cleared before each step, so that no lord enters one as a bot, whatever was set in
            // between.
            lord.isBot = false;
        }
        Advance(war);
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
