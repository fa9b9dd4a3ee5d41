// What the finest gear makes of the element of whoever wears it.
#pragma once

#include "data/unit.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// Gives the hero's record what the worn weapon and armour are fine enough for.
void AddGearElement(const Hero& hero, Data::Unit& unit);

/// What a weapon's element does to what it strikes.
std::string_view EffectOfWeapon(int element);

/// The element that overcomes another one.
int OvercomerOf(int element);

/// The sentence about this that a piece's description ends with, or nothing.
std::string DescribeElement(const Hero& hero, const ItemKind& kind);

}  // namespace Orvessa::Keepwright::Server
