/*
 * Fills a player record with random buildings from a fixed seed, so that each run gets the same
 * data.
 */
#include "tests/support/data/sample_player.hpp"

#include "core/random.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright::Data {

Player SamplePlayer(int buildingCount) {
    const std::vector<BuildingID> kinds = EnumValues<BuildingID>();
    // The draws share one sequence, so adding, removing or reordering a random field changes the
    // values of those after it.
    Random random(1);
    Player player{.id = 7, .gems = 120, .nowTime = DateTime::From({.year = 2026}, ZoneKind::Utc)};
    // Every third index, from 0, takes the next pick from the kinds, wrapping at their end; the
    // others are walls. Positions are drawn independently and may coincide. A count of 0 gives no
    // buildings and never reaches the division.
    for (int index = 0; index < buildingCount; ++index) {
        player.buildings.push_back({
            .id = index % 3 == 0 ? kinds[index % kinds.size()] : BuildingID::wall,
            .level = random.Range(1, 12),
            .databaseID = 1000 + index,
            .x = random.Range(0, gridSize),
            .y = random.Range(0, gridSize),
            .health = random.Range(100, 4000),
            .damage = random.Range(0.0f, 90.0f),
            .constructionTime = player.nowTime.AddSeconds(random.Range(-9000.0f, 0.0f)),
            .percentage = 1.0 / buildingCount,
        });
    }
    return player;
}

}  // namespace Orvessa::Keepwright::Data
