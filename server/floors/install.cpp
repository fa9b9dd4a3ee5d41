/*
 * Makes the tower's floors known to the rooms, and builds a fight from a room's name.
 * InstallFloors checks the table, prepares the storage of provisions and registers OpenFloor.
 * OpenFloor has ReadKey take floor and account out of the name, and gives an empty room for a name
 * it cannot use.
 */
#include <algorithm>
#include <charconv>

#include "server/floors/floor_fight.hpp"
#include "server/rooms/rules.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct FloorKey {
    int floor = 0;
    AccountId account = 0;
};

/// "ttt3_42" is the third floor, and the room of account 42.
std::optional<FloorKey> ReadKey(std::string_view instance) {
    constexpr std::string_view kPrefix = "ttt";
    if (!instance.starts_with(kPrefix)) {
        return std::nullopt;
    }
    FloorKey key;
    const char* end = instance.data() + instance.size();
    const auto floor = std::from_chars(instance.data() + kPrefix.size(), end, key.floor);
    // The end is tested before the next character is read. "ttt3" stops there, "ttt_42" has no
    // number, and a number too large for an int sets ec.
    if (floor.ec != std::errc() || floor.ptr == end || *floor.ptr != '_') {
        return std::nullopt;
    }
    const auto account = std::from_chars(floor.ptr + 1, end, key.account);
    // The account must use up the rest, so "ttt3_42x" is refused.
    return account.ec == std::errc() && account.ptr == end ? std::optional(key) : std::nullopt;
}

/// The hero comes in in the middle, beside the apothecary.
RoomArena FloorArena(Realm& realm) {
    RoomArena arena = ArenaOf(RoomRulesOf(realm).townArena);
    arena.grid.SX.fill(arena.grid.CX);
    arena.grid.SZ.fill(arena.grid.CZ);
    return arena;
}

NewRoom OpenFloor(Realm& realm, const RoomKey& key) {
    const auto& rules = realm.tables.Get<TowerFightRules>("floors");
    const std::optional<FloorKey> named = ReadKey(key.instance);
    // Numbers such as 0 or -1 can be read from a name, but floors are looked up at floor - 1.
    if (!key.inWorld || !named || named->floor < 1 || named->floor > std::ssize(rules.floors)) {
        return {};
    }
    const auto& tower = realm.tables.Get<TowerRules>("tower");
    // A floor of 40 with a leastStrength of 60 is fought as 60.
    const FloorFight::Setup setup{
        .floor = named->floor,
        .strength = std::max(tower.floors.at(named->floor - 1).strength, rules.leastStrength),
        .account = named->account};
    return {.arena = FloorArena(realm),
            .mode = std::make_unique<FloorFight>(rules, setup),
            .teams = RoomTeams{{named->account, 0}}};
}

}  // namespace

void InstallFloors(Realm& realm) {
    realm.tables.Get<TowerFightRules>("floors");  // a damaged table stops the start
    Provisions::AddSchema(realm);
    realm.State<RoomModes>().byName[GameModes::kTower.key] = OpenFloor;
}

}  // namespace Orvessa::Keepwright::Server
