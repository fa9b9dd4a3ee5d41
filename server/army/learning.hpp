// What the troops have learned: which kinds a player may train, and to what level they rose.
#pragma once

#include <string_view>
#include <vector>

#include "data/army.hpp"
#include "data/initialization_data.hpp"
#include "net/wire/army.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

// ---- Kinds: the buildings unlock one, and then it is learned

void AddLearningSchema(Realm& realm);

/// By the levels of the hall and the barracks.
bool IsUnlocked(const Town& town, Data::UnitID kind);

/// The first two kinds need no learning.
bool HasLearned(Realm& realm, AccountId account, Data::UnitID kind);
/// For nothing, and whatever the town.
void Teach(Realm& realm, AccountId account, Data::UnitID kind);

ZarnTroopLabState TroopLabStateOf(const Town& town);
/// Pays for the kind of this name and learns it. The state tells how that went.
ZarnTroopLabState Learn(Town& town, std::string_view kindName);

// ---- Levels: the laboratory raises one kind at a time

void AddResearchSchema(Realm& realm);

/// 1 before any research. A research counts from the moment it ends.
int TroopLevel(Realm& realm, AccountId account, Data::UnitID kind);
/// As the player's game has it, which hears of the end of a research at its next sync.
int SyncedTroopLevel(Realm& realm, AccountId account, Data::UnitID kind);
/// For nothing, and whatever the laboratory.
void SetTroopLevel(Realm& realm, AccountId account, Data::UnitID kind, int level);

/// A record for each kind that was ever researched. It keeps its id, and its `level` is the one
/// that a running research started from.
std::vector<Data::Research> ResearchOf(Realm& realm, AccountId account);

ResearchStatus StartResearch(Town& town, Data::UnitID kind);

/// Closes a research whose time is up: grants its experience and raises `ArmyEvents::researched`.
void CloseEndedResearch(Town& town);

}  // namespace Orvessa::Keepwright::Server
