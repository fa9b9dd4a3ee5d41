// What a piece of gear gives, and any item as the screens show it.
#pragma once

#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

struct GearStats {
    int attack = 0;
    int health = 0;
    int critPct = 0;
    int dodgePct = 0;
};

/// `kind` is gear.
GearStats StatsOf(const ItemKind& kind, int roll);

/// With the verdicts for this hero, who need not own the item.
ZarnItem ItemView(const Hero& hero, const Town& town, const OwnedItem& item);

}  // namespace Orvessa::Keepwright::Server
