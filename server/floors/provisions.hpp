// The bottles that a player carries from one visit of the tower to the next.
#pragma once

#include "server/floors/rules.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

struct Provisions {
    int potions = 0;
    int mana = 0;

    static void AddSchema(Realm& realm);
    static Provisions Load(Realm& realm, AccountId account, const TowerFightRules& rules);
    void Store(Realm& realm, AccountId account) const;
};

}  // namespace Orvessa::Keepwright::Server
