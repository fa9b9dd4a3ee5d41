/*
 * Answers the tower's requests and pays idling heroes when a town syncs. Both go through the
 * constructor of Idling, which pays out the due minutes, so an answer's state is taken after that
 * pay.
 */
#include "server/topics.hpp"
#include "server/tower/idling.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void HandleTower(Request& request) {
    const auto operation = static_cast<TowerOperation>(request.packet.ReadInt());
    const int floor = request.packet.ReadInt();
    Idling idling(request.realm, request.account);
    if (operation == TowerOperation::StartIdling) {
        request.Answer(operation, idling.Start(floor));
    } else if (operation == TowerOperation::StopIdling) {
        request.Answer(operation, idling.Stop());
    } else {
        // Any other number lands here, and gets the state without a change of floor.
        request.Answer(operation, idling.State());
    }
}

/// Rewards come in while the panel is closed, too.
void PayOutIdling(Town& town) {
    // The constructor does the paying, and the object is not needed afterwards.
    const Idling settled(town.realm, town.account);
}

}  // namespace

void InstallTower(Realm& realm) {
    realm.tables.Get<TowerRules>("tower");  // a damaged table stops the start
    Idling::AddSchema(realm);
    realm.router.On(RequestsID::TOWER, HandleTower);
    realm.State<TownEvents>().syncing.Add(PayOutIdling);
}

}  // namespace Orvessa::Keepwright::Server
