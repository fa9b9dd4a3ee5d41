#include "server/topics.hpp"
#include "server/war/musters.hpp"
#include "server/war/queue.hpp"
#include "server/war/seeds.hpp"
#include "server/war/war_room.hpp"

namespace Orvessa::Keepwright::Server {

void InstallWar(Realm& realm) {
    WarRulesOf(realm);  // a damaged table stops the start
    realm.State<RoomModes>().byName["kv"] = WarRoom::Open;
    InstallWarQueue(realm);
    AddWarSeeds(realm);
}

}  // namespace Orvessa::Keepwright::Server
