/*
 * Translates army packets into calls of the training, brewing, research and learning rules, and
 * their results into answers. Kinds arrive as names and are parsed before a rule sees them, except
 * in the troop lab, where Learn parses the name itself. RouteArmyRequests ties each request id to
 * its handler.
 */
#include "server/army/requests.hpp"

#include <algorithm>

#include "server/army/learning.hpp"
#include "server/army/research.hpp"
#include "server/army/spells.hpp"
#include "server/army/troops.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void HandleTrain(Request& request) {
    const auto kind = Data::ParseEnum<Data::UnitID>(request.packet.ReadString());
    // An unknown name is answered without calling ApplyToTown.
    request.Answer(kind ? ApplyToTown(request, Train, *kind) : TrainStatus::UnknownKind);
}

void HandleCancelTraining(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    // The account comes from the request and not from the packet, which supplies just the item's
    // id.
    request.Answer(PlainStatusOf(CancelTraining(request.realm, request.account, id)));
}

void HandleBrew(Request& request) {
    const auto kind = Data::ParseEnum<Data::SpellID>(request.packet.ReadString());
    request.Answer(kind ? ApplyToTown(request, Brew, *kind) : BrewStatus::UnknownKind);
}

void HandleCancelBrewing(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    request.Answer(PlainStatusOf(CancelBrewing(request.realm, request.account, id)));
}

ResearchAnswer Research(Request& request, const ResearchRequest& wish) {
    // Refused before the name is parsed, since the name is read as a troop kind below.
    if (wish.type != Data::ResearchType::unit) {
        return {.status = ResearchStatus::OnlyTroops};
    }
    const auto kind = Data::ParseEnum<Data::UnitID>(wish.kind);
    ResearchAnswer answer;
    if (kind) {
        answer.status = ApplyToTown(request, StartResearch, *kind);
    }
    // Just a started research has a record to send. StartResearch has written the row by then, so
    // the list is read afterwards.
    if (answer.status == ResearchStatus::Started) {
        const std::vector<Data::Research> all = ResearchOf(request.realm, request.account);
        answer.research = *std::ranges::find(all, wish.kind, &Data::Research::globalID);
    }
    return answer;
}

void HandleResearch(Request& request) {
    request.Answer(Research(request, ReadLayout<ResearchRequest>(request.packet)));
}

void HandleTroopLab(Request& request) {
    const auto [operation, kind] = ReadLayout<TroopLabRequest>(request.packet);
    // Both branches give the same state type, but only Learn adds a result and a message to it.
    request.Answer(operation, operation == TroopLabOperation::Learn
                                  ? ApplyToTown(request, Learn, kind)
                                  : TroopLabStateOf(LoadTown(request.realm, request.account)));
}

}  // namespace

void RouteArmyRequests(Router& router) {
    router.On(RequestsID::TRAIN, HandleTrain);
    router.On(RequestsID::CANCELTRAIN, HandleCancelTraining);
    router.On(RequestsID::BREW, HandleBrew);
    router.On(RequestsID::CANCELBREW, HandleCancelBrewing);
    router.On(RequestsID::RESEARCH, HandleResearch);
    router.On(RequestsID::TROOPLAB, HandleTroopLab);
}

}  // namespace Orvessa::Keepwright::Server
