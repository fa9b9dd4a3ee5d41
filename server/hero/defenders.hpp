// The figures that defend a town in person. A battle knows them as buildings.
#pragma once

#include "data/building.hpp"
#include "data/unit.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// A hero of this route as a defending master, with the first two of its striking skills.
/// Its place and id are left to the caller.
Data::Building MasterRecord(const Data::Unit& hero, std::string_view routeId);

/// Puts the owner's hero and the garrison on free cells around the hall, by the buildings' `x`
/// and `y`, and shares the town's destruction anew.
void AddDefenders(Realm& realm, AccountId owner, std::vector<Data::Building>& buildings);

}  // namespace Orvessa::Keepwright::Server
