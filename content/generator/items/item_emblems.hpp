// The painted objects that item icons are made of.
#pragma once

#include "content/generator/kit/paint/emblem.hpp"

namespace Orvessa::Keepwright::Content::Paint::Items {

/// What a tier's gear is made of.
struct Materials {
    Colour metal;
    Colour cloth;  ///< also tassels and grips
    Colour trim;
    Colour gem;
};

// Weapons.
Emblem Sabre(const Materials& of);
Emblem Staff(const Materials& of);
Emblem Sword(const Materials& of);
Emblem Spear(const Materials& of);
Emblem Mace(const Materials& of);
Emblem Gauntlet(const Materials& of);
Emblem Knives(const Materials& of);
Emblem SleeveDarts(const Materials& of);
Emblem Token(const Materials& of);

// What is worn.
Emblem Armour(const Materials& of);
Emblem Gown(const Materials& of);
Emblem Helm(const Materials& of);
Emblem Hairpin(const Materials& of);
Emblem Boots(const Materials& of);
Emblem Belt(const Materials& of);
Emblem Bracer(const Materials& of);
Emblem Cloak(const Materials& of);
Emblem Necklace(const Materials& of);
Emblem FingerRing(const Materials& of);
Emblem Pendant(const Materials& of);
Emblem Sachet(const Materials& of);
Emblem Signet(const Materials& of);

// What is used up.
Emblem Flask(Colour colour, const Shape& sign);
Emblem Casket(Colour colour);
Emblem RolledScroll(Colour colour);
Emblem Pill(Colour colour);
Emblem Amulet();
Emblem Ingot(Colour colour, int grade);
Emblem Whetstone(Colour colour, int grade);

}  // namespace Orvessa::Keepwright::Content::Paint::Items
