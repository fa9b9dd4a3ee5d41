#include "server/accounts/account.hpp"
#include "server/hero/state.hpp"
#include "server/topics.hpp"
#include "server/town/alterations.hpp"
#include "server/town/plans.hpp"
#include "server/town/requests.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

void FoundTown(Realm& realm, AccountId account) {
    CreateTown(realm, account);
    EditTown(realm, account, LayOutStarterTown);
}

void DescribeTown(const Town& town, ZarnState& state) {
    state.townHallLevel = town.HallLevel();
    state.thMax = KindOf(town.realm, BuildingID::townhall).levels;
    state.voDuongLevel = town.LevelOf(BuildingID::voduong);
    state.tangKinhLevel = town.LevelOf(BuildingID::tangkinh);
    state.donThuLevel = town.LevelOf(BuildingID::donthu);
    state.wallCount = town.Count(BuildingID::wall);
    state.wallCap = WallCap(town.HallLevel());
    state.wallCapNext = WallCap(town.HallLevel() + 1);
}

}  // namespace

void InstallTown(Realm& realm) {
    AddTownSchema(realm);
    RouteTownRequests(realm.router);

    AccountEvents& accounts = realm.State<AccountEvents>();
    accounts.created.Add(FoundTown);
    accounts.signingIn.Add([rows = BuildingRows(realm), snow = TownRulesOf(realm).snow](
                               Realm&, AccountId, Initialization& initialization) {
        initialization.data.serverBuildings = rows;
        initialization.data.zarnSnow = snow;
    });
    realm.State<StateEvents>().describing.Add(DescribeTown);
}

}  // namespace Orvessa::Keepwright::Server
