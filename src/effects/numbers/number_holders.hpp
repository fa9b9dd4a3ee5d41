// Keeps the numbers of the player's hero back until its blow is seen to land.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "effects/numbers/held_numbers.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// One damage number that is about to be shown.
struct HeroNumber {
    HeldNumbers::Show show;
    bool isSkill = false;
    std::string skillId{};      ///< empty for a plain blow, or when only the hero knows it
    std::int64_t targetId = 0;  ///< the building's database id
    std::optional<Vec3> at{};   ///< where the target stands, in the 2D view
};

/// Someone who can hold numbers, each for as long as its own motion needs. Any part may be missing.
struct NumberHolder {
    /// True when the number has been taken: held, or shown because its blow has just landed.
    std::function<bool(const HeroNumber&)> offer{};
    /// Keeps the showing of what must follow a held number; false while none is held.
    std::function<bool(const HeldNumbers::Show&)> offerExtra{};
    /// Every frame of a battle: shows what has waited too long.
    std::function<void()> tick{};
    /// The battle has closed: drops what is held.
    std::function<void()> clear{};
};

namespace NumberHolders {

/// The order in which they are asked.
enum class Place { Spear, MoveTimeline, WaterPalm, ModularHero, SectHero };

/// Each place has one holder.
void Set(Place place, NumberHolder holder);

// Both give false when nobody took it: the caller then shows it at once.
bool Offer(const HeroNumber& number);
bool OfferExtra(const HeldNumbers::Show& show);

void Tick();
void Clear();

}  // namespace NumberHolders
}  // namespace Orvessa::Keepwright
