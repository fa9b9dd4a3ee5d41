// Holds the damage numbers of the player's modular hero until its blade lands.
#pragma once

#include <cstdint>
#include <string_view>

#include "effects/numbers/held_numbers.hpp"

namespace Orvessa::Keepwright::MxNumbers {

/// True when the number was held or shown; false for any other hero.
bool MxPresentHit(const HeldNumbers::Show& show, std::int64_t targetDb);
/// Holds it behind the numbers; false when none is held.
bool MxDeferExtra(const HeldNumbers::Show& show);

/// The blade has landed.
void OnContact();
/// Shows all that is held, and logs why.
void MxReleaseHits(std::string_view why);
/// Every frame: shows what has waited too long.
void MxHitQTick();
/// Drops what is held.
void Clear();

}  // namespace Orvessa::Keepwright::MxNumbers
