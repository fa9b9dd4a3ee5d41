// The player's troops in the prototype: how many may come, and what more can be bought.
#pragma once

#include <string>
#include <vector>

#include "core/ordered_map.hpp"
#include "data/unit.hpp"
#include "devtools/war_prototype/squad_fight.hpp"

namespace Orvessa::Keepwright {

class KharuArmy {
public:
    explicit KharuArmy(SquadFight& fight) : fight_(fight) {}

    /// Raises a squad of each trained kind, as far as there is room. `capacity` is in army slots.
    void Gather(std::span<const Data::Unit> units, int capacity);

    /// Adds one troop. Gives what to tell the player.
    std::string BuyOne(Data::UnitID kind);

    int SlotsOf(Data::UnitID kind) const;
    int Used() const;

    std::vector<Data::UnitID> owned;
    int cap = 0;
    std::string armyLog;

private:
    Squad* AddSquad(Data::UnitID kind, int count, int level);

    SquadFight& fight_;
    OrderedMap<Data::UnitID, int> hosOf_;
};

}  // namespace Orvessa::Keepwright
