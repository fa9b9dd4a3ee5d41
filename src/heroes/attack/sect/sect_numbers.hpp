// Holds the damage numbers of the player's sect hero until its attack lands.
#pragma once

#include <string_view>

#include "effects/numbers/held_numbers.hpp"

namespace Orvessa::Keepwright::SectNumbers {

/// True when the number was held or shown. The modular hero and the spear sect hold their own.
bool SectDeferNum(const HeldNumbers::Show& show);
/// Holds it behind the numbers; false when none is held.
bool SectDeferExtra(const HeldNumbers::Show& show);

/// The attack of that clip has landed.
void OnContact(std::string_view clipName);
/// Every frame: shows what has waited too long.
void SectNumTick();
/// Drops what is held.
void Clear();

// How the numbers fared.
inline int SectNumQueued = 0;
inline int SectNumOnContact = 0;
inline int SectNumTimeout = 0;
inline int SectNumJustAfter = 0;
inline int SectNumNoClip = 0;  ///< times that no attack came to release them

}  // namespace Orvessa::Keepwright::SectNumbers
