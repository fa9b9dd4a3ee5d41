// The figures that defend a town in person. A battle knows them as buildings.
#pragma once

#include "data/army.hpp"
#include "data/building.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// A defender who leaves his post for an intruder, by a tag that says who he is.
/// The building's place, id and look are left to the caller.
Data::Building RoamingRecord(const Data::Unit& unit, int tag);

/// A hero of this route as a defending master, with the first two of its striking skills.
/// The building's place and id are left to the caller.
Data::Building MasterRecord(const Data::Unit& hero, std::string_view routeId);

/// Where those who defend a town await its attackers.
struct Posts {
    Cell hero;
    Cell troops;
    bool shootersLeave = false;    ///< for an intruder, as the others do
    bool troopsTogether = false;   ///< where no wall keeps them apart
    bool shootersAtWalls = false;  ///< those who stay do so beside a wall, where there is one
};

/// Puts the owner's hero and these troops on the free cells nearest to their posts, by the
/// buildings' `x` and `y`. They are no part of the town's destruction.
void StationDefenders(Realm& realm, AccountId owner, const std::vector<Data::Unit>& troops,
                      const Posts& posts, std::vector<Data::Building>& buildings);

/// The middle of the hall.
Cell HeartOf(const std::vector<Data::Building>& buildings);

/// Posts the hero and the garrison around the hall, its archers beside the walls, and shares the
/// town's destruction anew.
void AddDefenders(Realm& realm, AccountId owner, std::vector<Data::Building>& buildings);

}  // namespace Orvessa::Keepwright::Server
