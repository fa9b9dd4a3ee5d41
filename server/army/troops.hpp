// A player's troops and spells, ready and in the making.
#pragma once

#include <vector>

#include "data/army.hpp"
#include "net/wire/army.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<ArmyEvents>()`. What time brings about is told at the owner's next sync.
struct ArmyEvents {
    Listeners<Realm&, AccountId, Data::UnitID> trained;
    Listeners<Realm&, AccountId, Data::UnitID> learned;
    /// With the level reached.
    Listeners<Realm&, AccountId, Data::UnitID, int> researched;
};

/// The table of both.
void AddArmySchema(Realm& realm);

// ---- Troops, in the camps and in training

/// Every one has its kind's level of research, whenever it was trained.
std::vector<Data::Unit> TroopsOf(Realm& realm, AccountId account);

/// The places in the camps that no troop has or waits for.
int FreeHousing(const Town& town);

/// A troop takes its room in the camps from the moment it is queued.
TrainStatus Train(Town& town, Data::UnitID kind);
bool CancelTraining(Realm& realm, AccountId account, std::int64_t id);
/// Makes all troops ready now. False when none was in training.
bool FinishTraining(Realm& realm, AccountId account);

/// Uses up a troop that is ready. False when the player has no such one.
bool TakeTroop(Realm& realm, AccountId account, std::int64_t id);
/// Ready at once, for nothing, and whether or not the camps have room.
void GiveTroops(Realm& realm, AccountId account, Data::UnitID kind, int count);

/// Raises `ArmyEvents::trained` for each troop that has become ready.
void AnnounceTrained(Realm& realm, AccountId account);

// ---- Spells. The laboratory does not raise them: all are of level 1.

/// Each with its `server` row, ready for a battle.
std::vector<Data::Spell> SpellsOf(Realm& realm, AccountId account);

BrewStatus Brew(Town& town, Data::SpellID kind);
bool CancelBrewing(Realm& realm, AccountId account, std::int64_t id);

/// Uses up a spell that is ready. False when the player has no such one.
bool TakeSpell(Realm& realm, AccountId account, std::int64_t id);
/// Ready at once, for nothing, and whether or not there is room.
void GiveSpell(Realm& realm, AccountId account, Data::SpellID kind);

}  // namespace Orvessa::Keepwright::Server
