// What the tower needs of the hero.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The hero, as the tower sees them.
struct Climber {
    bool exists = false;
    int strength = 0;  ///< compared with the floors of server/tables/tower.json
    bool knockedOut = false;
};

/// What some whole minutes on one floor have earned.
struct IdleReward {
    int floor = 0;
    int minutes = 0;
    int silver = 0;
    int xp = 0;
};

/// Found at `realm.State<TowerEvents>()`.
struct TowerEvents {
    Listeners<Realm&, AccountId, Climber&> weighing;
    Listeners<Realm&, AccountId, const IdleReward&> rewarding;
    /// The hero was too weak for the floor, and is to be knocked out.
    Listeners<Realm&, AccountId> defeated;
};

}  // namespace Orvessa::Keepwright::Server
