// Which troop kinds a player may train: the buildings unlock a kind, and then it is learned.
#pragma once

#include <string_view>

#include "data/army.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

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

}  // namespace Orvessa::Keepwright::Server
