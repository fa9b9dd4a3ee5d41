/*
 * Keeps a player's spells as items of one `Queue`, made anew for each call from the realm, the
 * account and `Queue::Of::Spells`. `SpellsOf` turns those items into full records, `FreeRoom`
 * subtracts their places from the factory's, and `Brew` checks that remainder before it pays and
 * adds an item. The other functions pass an id or a kind straight on to the queue.
 */
#include "server/army/spells.hpp"

#include "data/progression.hpp"
#include "server/army/queue.hpp"
#include "server/army/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

// `SpellsOf` and `Brew` share this, so a spell is priced at the level at which it is shown.
constexpr int kSpellLevel = 1;

Queue QueueOf(Realm& realm, AccountId account) {
    return {realm, account, Queue::Of::Spells};
}

// Spells still brewing count as well. `GiveSpell` asks for no room, so this can fall below 0:
// three one-place spells in 2 places give -1, and `Brew` refuses another.
int FreeRoom(const Town& town) {
    int free = town.Housing(BuildingID::spellfactory);
    for (const Data::Spell& spell : SpellsOf(town.realm, town.account)) {
        free -= spell.housing;
    }
    return free;
}

}  // namespace

std::vector<Data::Spell> SpellsOf(Realm& realm, AccountId account) {
    std::vector<Data::Spell> spells;
    for (const Queue::Item& item : QueueOf(realm, account).Items()) {
        const auto row = SpellRow(realm, static_cast<Data::SpellID>(item.kind), kSpellLevel);
        spells.push_back({.databaseID = item.id,
                          .id = row.id,
                          .level = row.level,
                          .hosing = row.housing,
                          .brewed = item.done,
                          .ready = item.done,
                          .brewTime = item.seconds,
                          .brewedTime = static_cast<float>(item.secondsDone),
                          .housing = row.housing,
                          .server = row});
    }
    return spells;
}

BrewStatus Brew(Town& town, Data::SpellID id) {
    const SpellKind* kind = FindSpellKind(town.realm, id);
    if (!kind) {
        return BrewStatus::UnknownKind;
    }
    if (!Data::IsSpellUnlocked(id, town.LevelOf(BuildingID::spellfactory),
                               town.LevelOf(BuildingID::darkspellfactory))) {
        return BrewStatus::Locked;
    }
    if (kind->housing > FreeRoom(town)) {
        return BrewStatus::NoRoom;
    }
    const Goods price = kind->cost.At(kSpellLevel);
    // Paying is the last check, so a refusal for kind, lock or room costs nothing.
    if (!town.Spend(price)) {
        return BrewStatus::NoResources;
    }
    QueueOf(town.realm, town.account).Add(static_cast<int>(id), kind->seconds, price);
    return BrewStatus::Queued;
}

bool CancelBrewing(Realm& realm, AccountId account, std::int64_t id) {
    return QueueOf(realm, account).Cancel(id);
}

bool TakeSpell(Realm& realm, AccountId account, std::int64_t id) {
    return QueueOf(realm, account).Take(id);
}

void GiveSpell(Realm& realm, AccountId account, Data::SpellID kind) {
    QueueOf(realm, account).AddDone(static_cast<int>(kind));
}

}  // namespace Orvessa::Keepwright::Server
