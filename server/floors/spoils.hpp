// What the hero takes from a dead monster.
#pragma once

#include "net/wire/rooms/tower.hpp"
#include "server/floors/rules.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

struct Spoils {
    int silver = 0;
    int xp = 0;
    std::vector<Drop> drops;
    int tries = 1;  ///< for each drop
};

/// Gives them to the player's hero, and says what was found.
std::vector<TowerLoot> GiveSpoils(Realm& realm, AccountId account, const Spoils& spoils);

}  // namespace Orvessa::Keepwright::Server
