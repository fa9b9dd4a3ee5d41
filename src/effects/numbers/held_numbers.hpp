// Damage numbers that wait until the blow of the player's hero is seen to land.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Damage numbers that wait for the blade, and the feedback that must follow them. An action must
/// hold what it needs by handles. One that throws does not stop the others.
class HeldNumbers {
public:
    using Show = std::function<void()>;
    /// Shows one number that has been held for so many seconds.
    using Presenter = std::function<void(const Show&, float held)>;

    void Hold(Show show);
    /// False when no number is held: the caller then acts at once.
    bool HoldExtra(Show show);
    /// The numbers, oldest first, then the extras. What they offer meanwhile is held anew.
    void Release(const Presenter& present);
    /// Drops everything unshown.
    void Clear();

    int Size() const { return static_cast<int>(numbers_.size()); }
    /// Seconds for which the oldest number has been held; 0 without one.
    float OldestAge() const;

private:
    struct Number {
        float time = 0;
        Show show;
    };

    std::vector<Number> numbers_;
    std::vector<Show> extras_;
};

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

/// Whoever can keep the numbers of the player's hero back until its blow is seen to land.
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
