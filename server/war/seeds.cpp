#include "server/war/seeds.hpp"

#include "server/accounts/seeds.hpp"
#include "server/army/seeds.hpp"
#include "server/town/plans.hpp"

namespace Orvessa::Keepwright::Server {

void AddWarSeeds(Realm& realm) {
    realm.seeds.Add("warlord",
                    [](Realm& seeded) { GrowAccount(seeded, PlantPlayer(seeded), kMidGameHall); });
}

}  // namespace Orvessa::Keepwright::Server
