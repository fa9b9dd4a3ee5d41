/*
 * Answers the players' requests about their towns. A handler reads its fields from the packet,
 * passes them to ApplyToTown with the town function that does the work, and sends the result back
 * through Answer or AnswerWithState. Sync and ranking go without ApplyToTown. RouteTownRequests
 * ties each handler to its request id. Packet fields must be read in the order they were written,
 * which shapes how the handlers are laid out.
 */
#include "server/town/requests.hpp"

#include "server/hero/state.hpp"
#include "server/town/alterations.hpp"
#include "server/town/construction.hpp"
#include "server/town/layout.hpp"
#include "server/town/mines.hpp"
#include "server/town/ranking.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "server/town/store.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kRefused = 0;
constexpr int kDone = 1;

Cell ReadCell(Packet& packet) {
    // Braces evaluate from left to right, so x is read before y. Plain function arguments would
    // leave that order open.
    return {.x = packet.ReadInt(), .y = packet.ReadInt()};
}

// Any number other than that of War is taken as Home.
Layout ReadLayout(Packet& packet) {
    return packet.ReadInt() == static_cast<int>(Layout::War) ? Layout::War : Layout::Home;
}

void HandleSync(Request& request) {
    EditTown(request.realm, request.account,
             [](Town& town) { town.realm.State<TownEvents>().syncing.Raise(town); });
    // Loaded after the edit above, not before, so that the answer follows what the syncing event
    // did.
    request.Answer(kDone, LoadPlayer(request.realm, request.account));
}

// Translates the result of Move into a BuildStatus, so that both branches of HandleBuild answer in
// the same terms.
BuildStatus PlaceForWar(Town& town, std::int64_t id, Cell cell) {
    const MoveStatus status = Move(town, id, Layout::War, cell);
    if (status == MoveStatus::NoBuilding) {
        return BuildStatus::Unknown;
    }
    return status == MoveStatus::Moved ? BuildStatus::Started : BuildStatus::PlaceTaken;
}

void HandleBuild(Request& request) {
    request.packet.ReadString();  // the device
    const auto kind = Data::ParseEnum<Data::BuildingID>(request.packet.ReadString());
    const Cell cell = ReadCell(request.packet);
    const Layout layout = ReadLayout(request.packet);
    const std::int64_t placing = request.packet.ReadLong();
    // The fields are all read before this branch, whether it uses them or not. For war, `placing`
    // names a building the town already has and the kind is ignored; at home the kind decides and
    // `placing` is ignored.
    if (layout == Layout::War) {
        request.Answer(ApplyToTown(request, PlaceForWar, placing, cell));
    } else {
        request.Answer(kind ? ApplyToTown(request, Build, *kind, cell) : BuildStatus::Unknown);
    }
}

void HandleMove(Request& request) {
    // The id and the cell are read in statements of their own, because C++ does not fix the order
    // in which arguments are evaluated. Only the last field may be read inside the call.
    const std::int64_t id = request.packet.ReadLong();
    const Cell cell = ReadCell(request.packet);
    request.Answer(ApplyToTown(request, Move, id, ReadLayout(request.packet), cell), cell.x, cell.y,
                   id);
}

void HandleCollect(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    const Goods goods = ApplyToTown(request, Collect, id);
    // Nothing is raised when no goods moved, as for an empty mine or an id that is no mine.
    if (goods != Goods()) {
        request.realm.State<TownEvents>().collected.Raise(request.realm, request.account, goods);
    }
    request.Answer(id, goods.gold + goods.elixir + goods.dark);
}

void HandleUpgrade(Request& request) {
    request.Answer(ApplyToTown(request, Upgrade, request.packet.ReadLong()));
}

void HandleFinishNow(Request& request) {
    request.Answer(ApplyToTown(request, FinishNow, request.packet.ReadLong()));
}

void HandleBoost(Request& request) {
    request.Answer(ApplyToTown(request, Boost, request.packet.ReadLong()) ? kDone : kRefused);
}

void HandleGate(Request& request) {
    AnswerWithState(request, ApplyToTown(request, ToggleGate, request.packet.ReadLong()));
}

void HandleRemoveWall(Request& request) {
    // Kept out of the call below, so that the id is read before the flag.
    const std::int64_t id = request.packet.ReadLong();
    AnswerWithState(request, ApplyToTown(request, RemoveWall, id, request.packet.ReadBool()));
}

void HandleRotate(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    AnswerWithState(request, ApplyToTown(request, TurnDoor, id, request.packet.ReadInt()));
}

void HandleCancelWork(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    AnswerWithState(request, ApplyToTown(request, CancelWork, id, request.packet.ReadBool()));
}

void HandleBuyShield(Request& request) {
    const int pack = request.packet.ReadInt();
    if (ApplyToTown(request, BuyShield, pack)) {
        request.Answer(kDone, pack);
    } else {
        request.Answer(kRefused);
    }
}

void HandleBuyResources(Request& request) {
    const auto pack = static_cast<Data::BuyResourcePack>(request.packet.ReadInt());
    // The pack goes back either way, while HandleBuyShield sends it only on success.
    request.Answer(ApplyToTown(request, BuyResources, pack) ? kDone : kRefused, pack);
}

void HandleRanking(Request& request) {
    // The page may be any number, as RankingPage clamps it.
    request.Answer(RankingPage(request.realm, request.packet.ReadInt()));
}

}  // namespace

void RouteTownRequests(Router& router) {
    // Only this request is open to banned players; the record it answers with carries `banned`.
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

}  // namespace Orvessa::Keepwright::Server
