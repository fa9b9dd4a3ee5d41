// What the finest gear makes of the element of whoever wears it.
#pragma once

#include "data/army.hpp"
#include "data/hero_item.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// Gives the hero's record what the worn weapon and armour are fine enough for.
void AddGearElement(const Hero& hero, Data::Unit& unit);

/// What a weapon's element does to what it strikes.
std::string_view EffectOfWeapon(int element);

/// The element that overcomes another one.
int OvercomerOf(int element);

/// Adds what a piece is fine enough for to its view, as the last of its lines.
void DescribeElement(const Hero& hero, const ItemKind& kind, ZarnItem& view);

}  // namespace Orvessa::Keepwright::Server
