// Tells the player, once in a battle, how a hero who waits for orders fights by itself again.
#pragma once

#include <optional>

#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Combat {

/// An order by pointing leaves the hero under manual control, and so idle once it is carried out.
class IdleReminder {
public:
    /// Every frame of a battle, with whether the hero will fight by itself soon anyway.
    void Tick(const Sim::Unit& hero, bool isBorrowed);

private:
    std::optional<float> idleSince_;  ///< game time
    bool isDone_ = false;
};

}  // namespace Orvessa::Keepwright::Combat
