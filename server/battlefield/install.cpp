#include "server/battlefield/install.hpp"

#include "server/battlefield/battlefield.hpp"

namespace Orvessa::Keepwright::Server {

void InstallBattlefield(Realm& realm) {
    const auto& rules = realm.tables.Get<BattlefieldRules>("battlefield");
    const auto ground = std::make_shared<const BattlefieldGround>(
        GroundOf(realm.tables.Get<BattlefieldPlan>("battlefield_map")));
    realm.State<RoomModes>().byName["bf"] = [&rules, ground](Realm&, const RoomKey&) {
        return NewRoom{
            .arena = ground->arena,
            .mode = std::make_unique<Battlefield>(rules, ground->map, ground->arena.grid)};
    };
}

}  // namespace Orvessa::Keepwright::Server
