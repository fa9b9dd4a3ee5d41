/*
 * Packs into a player's snapshot what that player has not yet been told of the villages. For each
 * village told_ keeps the version, the number of fallen walls and the times of the last reports,
 * and Write compares these with the war. A layout goes first, then the fallen walls, and health
 * once there was time to build. A new version of a village starts this sequence over.
 */
#include "server/war/village_reports.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "net/wire/rooms/war.hpp"

namespace Orvessa::Keepwright::Server {

using Kharu::House;
using Kharu::Village;
using Kharu::War;

namespace {

std::uint8_t HealthByte(const War& war, const House& house) {
    constexpr double kJustNow = 0.5;  // seconds
    if (!house.Stands()) {
        return WarBuildingsTail::kDestroyed;
    }
    // Rounds up and stays at 1 or more, so a house that stands with 3 of 800 health does not read
    // as 0. The percentage fills seven bits at most, and kJustHit has to be a bit outside them.
    const int percent = Clamp(CeilToInt(100 * house.health / house.maxHealth), 1, 100);
    const int hit = war.seconds - house.hitAt < kJustNow ? WarBuildingsTail::kJustHit : 0;
    return static_cast<std::uint8_t>(percent | hit);
}

}  // namespace

void VillageReports::Write(const War& war, const std::vector<VillageTitle>& titles, int mine,
                           Packet& snapshot) {
    constexpr double kBetweenReports = 0.3;  // seconds, while a village is under attack
    constexpr double kToBuild = 1.0;  // seconds; before that the health of a village is ignored
    constexpr int kTicksOfATurn = 3;
    const int count = Count(war.villages.all);
    told_.resize(count);
    const auto isNew = [&](int village) {
        return told_[village].version != titles[village].version;
    };
    // A village is much to read and to build, so there is one in each tick.
    for (int i = 0; i < count; ++i) {
        // With 6 villages and the player's own at 2, the order is 2, 3, 4, 5, 0, 1.
        const int village = (mine + i) % count;
        if (isNew(village)) {
            WriteLayout(war, titles[village], village, village == mine, snapshot);
            break;
        }
    }
    // The turn passes on in every third tick, so each of 6 villages comes up once in 18 ticks,
    // even in peace.
    const bool isTurn = ++ticks_ % kTicksOfATurn == 0;
    next_ = isTurn ? (next_ + 1) % count : next_;
    for (int village = 0; village < count; ++village) {
        // Walls and health mean nothing without the layout. One that was written just above is no
        // longer new, so its walls follow in the same packet.
        if (isNew(village)) {
            continue;
        }
        WriteWalls(war, village, snapshot);
        const Told& told = told_[village];
        const bool isBuilt = war.seconds > told.layout + kToBuild;
        // Health older than the layout has not been told for it yet. After that an attack makes
        // news: with health told at 20.0 and an attack at 20.1, the next report waits until 20.3
        // has passed.
        const bool isNews =
            told.health < told.layout || (war.villages.all[village].attackedAt > told.health &&
                                          war.seconds > told.health + kBetweenReports);
        if (isBuilt && (isNews || (isTurn && village == next_))) {
            WriteHealth(war, village, snapshot);
        }
    }
}

void VillageReports::WriteLayout(const War& war, const VillageTitle& title, int number, bool isMine,
                                 Packet& snapshot) {
    WarPlotTail tail{.plot = static_cast<std::uint8_t>(war.lords[number].plot),
                     .name = title.name,
                     .mine = isMine};
    for (const Data::Building& building : war.villages.all[number].layout) {
        tail.buildings.push_back({.id = static_cast<std::uint8_t>(building.id),
                                  .level = static_cast<std::uint8_t>(building.level),
                                  .x = static_cast<std::uint8_t>(building.x),
                                  .y = static_cast<std::uint8_t>(building.y),
                                  .columns = static_cast<std::uint8_t>(building.columns),
                                  .rows = static_cast<std::uint8_t>(building.rows),
                                  .zarnTag = static_cast<std::uint8_t>(building.zarnTag)});
    }
    tail.Write(snapshot);
    // Replacing the whole record also sets the walls to 0 and the health to long ago, so both are
    // told again for the new layout.
    told_[number] = {.version = title.version, .layout = war.seconds};
}

void VillageReports::WriteWalls(const War& war, int number, Packet& snapshot) {
    const std::vector<int>& fallen = war.villages.all[number].fallenWalls;
    // The loop below moves this stored count on. It serves as an index into fallenWalls, so that
    // list may only grow at its end; what exceeds kMost waits for the next tick.
    int& told = told_[number].walls;
    if (told >= Count(fallen)) {
        return;
    }
    const int end = std::min(Count(fallen), told + WarWallsTail::kMost);
    WarWallsTail tail{.plot = static_cast<std::uint8_t>(war.lords[number].plot)};
    for (; told < end; ++told) {
        tail.fallen.push_back(static_cast<std::int16_t>(fallen[told]));
    }
    tail.Write(snapshot);
}

void VillageReports::WriteHealth(const War& war, int number, Packet& snapshot) {
    WarBuildingsTail tail{.plot = static_cast<std::uint8_t>(war.lords[number].plot)};
    // The bytes carry no number of a house, so their order alone tells which one is meant.
    for (const int house : war.villages.all[number].buildings) {
        tail.buildings.push_back(HealthByte(war, war.villages.houses[house]));
    }
    tail.Write(snapshot);
    told_[number].health = war.seconds;
}

}  // namespace Orvessa::Keepwright::Server
