#include "server/army/requests.hpp"

#include <algorithm>

#include "server/army/learning.hpp"
#include "server/army/research.hpp"
#include "server/army/spells.hpp"
#include "server/army/troops.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kRefused = 0;
constexpr int kDone = 1;

void HandleTrain(Request& request) {
    const auto kind = Data::ParseEnum<Data::UnitID>(request.packet.ReadString());
    request.Answer(kind ? ApplyToTown(request, Train, *kind) : TrainStatus::UnknownKind);
}

void HandleCancelTraining(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    request.Answer(CancelTraining(request.realm, request.account, id) ? kDone : kRefused);
}

void HandleBrew(Request& request) {
    const auto kind = Data::ParseEnum<Data::SpellID>(request.packet.ReadString());
    request.Answer(kind ? ApplyToTown(request, Brew, *kind) : BrewStatus::UnknownKind);
}

void HandleCancelBrewing(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    request.Answer(CancelBrewing(request.realm, request.account, id) ? kDone : kRefused);
}

void HandleResearch(Request& request) {
    if (request.packet.ReadInt() != static_cast<int>(Data::ResearchType::unit)) {
        request.Answer(ResearchStatus::OnlyTroops);
        return;
    }
    const auto kind = Data::ParseEnum<Data::UnitID>(request.packet.ReadString());
    const ResearchStatus status =
        kind ? ApplyToTown(request, StartResearch, *kind) : ResearchStatus::UnknownKind;
    if (status != ResearchStatus::Started) {
        request.Answer(status);
        return;
    }
    const std::vector<Data::Research> research = ResearchOf(request.realm, request.account);
    request.Answer(status,
                   *std::ranges::find(research, Data::ToString(*kind), &Data::Research::globalID));
}

void HandleTroopLab(Request& request) {
    const auto operation = static_cast<TroopLabOperation>(request.packet.ReadInt());
    const std::string kindName = request.packet.ReadString();
    request.Answer(operation, operation == TroopLabOperation::Learn
                                  ? ApplyToTown(request, Learn, kindName)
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
