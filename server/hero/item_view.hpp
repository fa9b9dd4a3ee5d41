// What a piece of gear gives, and any item as the screens show it.
#pragma once

#include "data/army.hpp"
#include "data/hero_item.hpp"
#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

struct GearStats {
    int attack = 0;
    int health = 0;
    int critPct = 0;
    int dodgePct = 0;
    // For the plus level, of all that the hero has.
    double heroAttackPct = 0.0;
    double heroHealthPct = 0.0;

    void Add(const GearStats& more);
};

// For these two, the item is gear.

/// The lines that the forge has left on it, or else those of its kind.
std::vector<AffixLine> LinesOf(const ItemKind& kind, const OwnedItem& item);
GearStats StatsOf(Realm& realm, const OwnedItem& item);

/// The item's own code, which players tell it by. Empty for a good that nobody owns yet.
std::string SerialOf(std::int64_t itemId);

/// Whether the hero's sect and route can use it.
bool Suits(const Hero& hero, const ItemKind& kind);

/// With the verdicts for this hero, who need not own the item.
ZarnItem ItemView(const Hero& hero, const Town& town, const OwnedItem& item);
/// Also says when it waits for room.
ZarnItem ItemView(const Hero& hero, const Town& town, const Receipt& receipt);

// ---- What the finest gear makes of the element of whoever wears it

/// Gives the hero's record what the worn weapon and armour are fine enough for.
void AddGearElement(const Hero& hero, Data::Unit& unit);

/// What a weapon's element does to what it strikes.
std::string_view EffectOfWeapon(int element);

/// The element that overcomes another one.
int OvercomerOf(int element);

}  // namespace Orvessa::Keepwright::Server
