// Holds the damage numbers of the player's spearman until the spear is seen to strike.
#pragma once

#include "effects/numbers/held_numbers.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright::SpearNumbers {

/// Whether a figure is the battle's hero.
bool IsPlayer(Handle<ZARN_Char3D> hero);
/// The battle's hero, if that is a spearman whose clips have events.
Handle<ZARN_Char3D> PlayerTv();

/// True when it was held, or shown because its blow has just landed.
bool DeferNum(const HeroNumber& number);
/// Holds it behind the numbers of normal attacks; false when there is none.
bool DeferExtra(const HeldNumbers::Show& show);

/// An event of the player's clips. A contact shows the numbers that wait for it.
void NumEvent(std::string_view event);
/// A skill of the player's was cut short: shows its numbers.
void CutSkill(std::string_view skillId);
/// Every frame: shows what has waited too long.
void NumTick();
/// Drops everything.
void Clear();

}  // namespace Orvessa::Keepwright::SpearNumbers
