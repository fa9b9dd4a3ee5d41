// What other topics hear of the army.
#pragma once

#include "data/kinds.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<ArmyEvents>()`. What time brings about is told at the owner's next sync.
struct ArmyEvents {
    Listeners<Realm&, AccountId, Data::UnitID> trained;
    Listeners<Realm&, AccountId, Data::UnitID> learned;
    /// With the level reached.
    Listeners<Realm&, AccountId, Data::UnitID, int> researched;
};

}  // namespace Orvessa::Keepwright::Server
