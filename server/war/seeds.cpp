/*
 * Registers a seed that plants "midgame" first and then grants a player's town as much as its
 * whole capacity.
 */
#include "server/war/seeds.hpp"

#include "server/accounts/seeds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

void AddWarSeeds(Realm& realm) {
    realm.seeds.Add("warlord", [](Realm& seeded) {
        seeded.seeds.Plant("midgame");
        EditTown(seeded, PlantPlayer(seeded), [](Town& town) { town.Grant(town.Capacity()); });
    });
}

}  // namespace Orvessa::Keepwright::Server
