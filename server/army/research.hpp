// The laboratory, which raises the level of one troop kind at a time.
#pragma once

#include <vector>

#include "data/initialization_data.hpp"
#include "net/wire/army.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

void AddResearchSchema(Realm& realm);

/// 1 before any research. A research counts from the moment it ends.
int TroopLevel(Realm& realm, AccountId account, Data::UnitID kind);
/// For nothing, and whatever the laboratory.
void SetTroopLevel(Realm& realm, AccountId account, Data::UnitID kind, int level);

/// A record for each kind that was ever researched. It keeps its id, and its `level` is the one
/// that a running research started from.
std::vector<Data::Research> ResearchOf(Realm& realm, AccountId account);

ResearchStatus StartResearch(Town& town, Data::UnitID kind);

/// Closes a research whose time is up: grants its experience and raises `ArmyEvents::researched`.
void CloseEndedResearch(Town& town);

}  // namespace Orvessa::Keepwright::Server
