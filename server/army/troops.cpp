#include "server/army/troops.hpp"

#include "server/army/events.hpp"
#include "server/army/learning.hpp"
#include "server/army/queue.hpp"
#include "server/army/research.hpp"
#include "server/army/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

Queue QueueOf(Realm& realm, AccountId account) {
    return {realm, account, Queue::Of::Troops};
}

}  // namespace

std::vector<Data::Unit> TroopsOf(Realm& realm, AccountId account) {
    std::vector<Data::Unit> troops;
    for (const Queue::Item& item : QueueOf(realm, account).Items()) {
        const auto kind = static_cast<Data::UnitID>(item.kind);
        Data::Unit troop = TroopRecord(realm, kind, TroopLevel(realm, account, kind));
        troop.databaseID = item.id;
        if (!item.done) {
            // It stays `trained`: that has the client ask for a sync the moment its time is up.
            troop.ready = false;
            troop.trainedTime = static_cast<float>(item.secondsDone);
        }
        troops.push_back(std::move(troop));
    }
    return troops;
}

int FreeHousing(const Town& town) {
    int free = town.Housing(Data::BuildingID::armycamp);
    for (const Data::Unit& troop : TroopsOf(town.realm, town.account)) {
        free -= troop.hosing;
    }
    return free;
}

TrainStatus Train(Town& town, Data::UnitID kind) {
    Realm& realm = town.realm;
    if (!FindTroopKind(realm, kind)) {
        return TrainStatus::UnknownKind;
    }
    if (!IsUnlocked(town, kind)) {
        return TrainStatus::Locked;
    }
    if (!HasLearned(realm, town.account, kind)) {
        return TrainStatus::NotLearned;
    }
    const Data::ServerUnit row = TroopRow(realm, kind, TroopLevel(realm, town.account, kind));
    if (row.housing > FreeHousing(town)) {
        return TrainStatus::CampsFull;
    }
    const Goods price{.elixir = row.requiredElixir};
    if (!town.Spend(price)) {
        return TrainStatus::NoResources;
    }
    QueueOf(realm, town.account).Add(static_cast<int>(kind), row.trainTime, price);
    return TrainStatus::Queued;
}

bool CancelTraining(Realm& realm, AccountId account, std::int64_t id) {
    return QueueOf(realm, account).Cancel(id);
}

bool FinishTraining(Realm& realm, AccountId account) {
    return QueueOf(realm, account).FinishAll();
}

bool TakeTroop(Realm& realm, AccountId account, std::int64_t id) {
    AnnounceTrained(realm, account);
    return QueueOf(realm, account).Take(id);
}

void GiveTroops(Realm& realm, AccountId account, Data::UnitID kind, int count) {
    for (int given = 0; given < count; ++given) {
        QueueOf(realm, account).AddDone(static_cast<int>(kind));
    }
}

void AnnounceTrained(Realm& realm, AccountId account) {
    for (const int kind : QueueOf(realm, account).NewlyDone()) {
        realm.State<ArmyEvents>().trained.Raise(realm, account, static_cast<Data::UnitID>(kind));
    }
}

}  // namespace Orvessa::Keepwright::Server
