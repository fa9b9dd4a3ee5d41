/*
 * Connects the town's rules to requests and to the events of other topics. A handler reads its
 * packet, has a rule such as Build or Collect run through ApplyToTown, and answers with a status
 * or with words. InstallTown sets up the schema and the routes, then listens for new accounts,
 * sign-ins and state descriptions, so that these get a town, the building rows and the town's
 * figures. In turn, syncing and collecting raise events of the town to which other topics can
 * listen.
 */
#include "server/accounts/account.hpp"
#include "server/frame/router.hpp"
#include "server/hero/state.hpp"
#include "server/topics.hpp"
#include "server/town/construction.hpp"
#include "server/town/economy.hpp"
#include "server/town/layout.hpp"
#include "server/town/plans.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

// ---- Requests: each is read, given to its rule and answered

void HandleSync(Request& request) {
    EditTown(request.realm, request.account,
             [](Town& town) { town.realm.State<TownEvents>().syncing.Raise(town); });
    // The player is loaded only after the listeners have run, so that the answer can show what
    // they changed, such as a payout.
    request.Answer(SyncAnswer{.status = PlainStatus::Done,
                              .player = LoadPlayer(request.realm, request.account)});
}

// A place in the war layout is asked for through the build request, so the result of the move must
// be put as a BuildStatus. Started here means only that the building was moved: no work begins and
// nothing is paid.
BuildStatus PlaceForWar(Town& town, std::int64_t id, Cell cell) {
    const MoveStatus status = Move(town, id, Layout::War, cell);
    if (status == MoveStatus::NoBuilding) {
        return BuildStatus::Unknown;
    }
    return status == MoveStatus::Moved ? BuildStatus::Started : BuildStatus::PlaceTaken;
}

void HandleBuild(Request& request) {
    const auto wish = ReadLayout<BuildRequest>(request.packet);
    const Cell cell{.x = wish.x, .y = wish.y};
    // For the war layout, `warPlacement` names a building that already stands, and `kind` is not
    // read.
    if (wish.layout == Layout::War) {
        request.Answer(ApplyToTown(request, PlaceForWar, wish.warPlacement, cell));
        return;
    }
    const auto kind = Data::ParseEnum<BuildingID>(wish.kind);
    // A kind that cannot be parsed is answered without touching the town.
    request.Answer(kind ? ApplyToTown(request, Build, *kind, cell) : BuildStatus::Unknown);
}

void HandleMove(Request& request) {
    const auto [building, x, y, layout] = ReadLayout<MoveRequest>(request.packet);
    const MoveStatus status = ApplyToTown(request, Move, building, layout, Cell{.x = x, .y = y});
    // The cell is the one asked for, even when the move was refused, so only the status tells
    // whether the building is there.
    request.Answer(MoveAnswer{.status = status, .x = x, .y = y, .building = building});
}

void HandleCollect(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    const Goods goods = ApplyToTown(request, Collect, id);
    // Listeners hear only of a collection that brought something; an empty mine or a full stock
    // raises nothing.
    if (goods != Goods()) {
        request.realm.State<TownEvents>().collected.Raise(request.realm, request.account, goods);
    }
    // A mine yields one currency and the others are 0, so the sum is simply its amount: 120 elixir
    // gives 0 + 120 + 0.
    request.Answer(CollectAnswer{.mine = id, .amount = goods.gold + goods.elixir + goods.dark});
}

void HandleUpgrade(Request& request) {
    request.Answer(ApplyToTown(request, Upgrade, request.packet.ReadLong()));
}

void HandleFinishNow(Request& request) {
    request.Answer(ApplyToTown(request, FinishNow, request.packet.ReadLong()));
}

void HandleBoost(Request& request) {
    const std::int64_t mine = request.packet.ReadLong();
    // Boost gives only true or false, so the reason is asked for separately. Boost makes the same
    // check itself and refuses when there is a reason. The words are string literals, so the view
    // stays valid after the town is gone. A boost refused for lack of gems, or because one is
    // running, gets the status alone.
    const std::string_view why = ApplyToTown(request, WhyNotBoost, mine);
    request.Answer(PlainStatusOf(ApplyToTown(request, Boost, mine)));
    if (!why.empty()) {
        AnswerWithState(request, why);
    }
}

void HandleGate(Request& request) {
    AnswerWithState(request, ApplyToTown(request, ToggleGate, request.packet.ReadLong()));
}

void HandleRemoveWall(Request& request) {
    const auto [building, confirmed] = ReadLayout<RemovalRequest>(request.packet);
    AnswerWithState(request, ApplyToTown(request, RemoveWall, building, confirmed));
}

void HandleRotate(Request& request) {
    const auto [building, side] = ReadLayout<TurnRequest>(request.packet);
    AnswerWithState(request, ApplyToTown(request, TurnDoor, building, side));
}

void HandleCancelWork(Request& request) {
    const auto [building, confirmed] = ReadLayout<RemovalRequest>(request.packet);
    // An unconfirmed request is passed on too, as the rule itself refuses it and has the words for
    // that.
    AnswerWithState(request, ApplyToTown(request, CancelWork, building, confirmed));
}

void HandleBuyShield(Request& request) {
    const int pack = request.packet.ReadInt();
    const bool isBought = ApplyToTown(request, BuyShield, pack);
    request.Answer(ShieldAnswer{.status = PlainStatusOf(isBought), .pack = pack});
}

void HandleBuyResources(Request& request) {
    const int pack = request.packet.ReadInt();
    const bool isBought =
        ApplyToTown(request, BuyResources, static_cast<Data::BuyResourcePack>(pack));
    request.Answer(ResourceAnswer{.status = PlainStatusOf(isBought), .pack = pack});
}

void HandleRanking(Request& request) {
    request.Answer(RankingPage(request.realm, request.packet.ReadInt()));
}

void RouteTownRequests(Router& router) {
    // A banned account may still sync, and so receive its player. The other routes keep the
    // router's default access.
    router.On(RequestsID::SYNC, HandleSync, Access::EvenBanned);
    router.On(RequestsID::BUILD, HandleBuild);
    router.On(RequestsID::REPLACE, HandleMove);
    router.On(RequestsID::COLLECT, HandleCollect);
    router.On(RequestsID::UPGRADE, HandleUpgrade);
    router.On(RequestsID::INSTANTBUILD, HandleFinishNow);
    router.On(RequestsID::BOOST, HandleBoost);
    router.On(RequestsID::GATE, HandleGate);
    router.On(RequestsID::REMOVEWALL, HandleRemoveWall);
    router.On(RequestsID::ROTATE, HandleRotate);
    router.On(RequestsID::CANCELBUILD, HandleCancelWork);
    router.On(RequestsID::BUYSHIELD, HandleBuyShield);
    router.On(RequestsID::BUYRESOURCE, HandleBuyResources);
    router.On(RequestsID::PLAYERSRANK, HandleRanking);
}

// ---- What the town adds to other topics

void FoundTown(Realm& realm, AccountId account) {
    // The town must be created first, since the edit that lays out the starter buildings needs one
    // to work on.
    CreateTown(realm, account);
    EditTown(realm, account, LayOutStarterTown);
}

void DescribeTown(const Town& town, ZarnState& state) {
    state.townHallLevel = town.HallLevel();
    // This is the highest level in the hall's table, not what this town has reached.
    state.thMax = KindOf(town.realm, BuildingID::townhall).levels;
    state.voDuongLevel = town.LevelOf(BuildingID::voduong);
    state.tangKinhLevel = town.LevelOf(BuildingID::tangkinh);
    state.donThuLevel = town.LevelOf(BuildingID::donthu);
    state.wallCount = town.Count(BuildingID::wall);
    state.wallCap = WallCap(town.HallLevel());
    // Asked for even when the hall is at its top level, so WallCap must cope with a level one
    // beyond the table.
    state.wallCapNext = WallCap(town.HallLevel() + 1);
}

}  // namespace

void InstallTown(Realm& realm) {
    AddTownSchema(realm);
    RouteTownRequests(realm.router);

    AccountEvents& accounts = realm.State<AccountEvents>();
    accounts.created.Add(FoundTown);
    // The rows and the snow setting are read once, at installation, and kept in the listener. Each
    // sign-in gets a copy of them, without going through the tables again.
    accounts.signingIn.Add([rows = BuildingRows(realm), snow = TownRulesOf(realm).snow](
                               Realm&, AccountId, Initialization& initialization) {
        initialization.data.serverBuildings = rows;
        initialization.data.zarnSnow = snow;
    });
    realm.State<StateEvents>().describing.Add(DescribeTown);
}

}  // namespace Orvessa::Keepwright::Server
