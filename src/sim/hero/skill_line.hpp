// What lies in the way of a skill that strikes along a line.
#pragma once

#include "data/hero_slot.hpp"
#include "sim/state/building.hpp"

namespace Orvessa::Keepwright::Sim {

/// A straight cast: a strip as long and as wide as its skill says.
struct SkillLine {
    BattleVector2 from;
    BattleVector2 direction;  ///< of length 1

    /// The middle of the building comes as near to the strip as half its own size.
    bool Reaches(const Building& building, const Data::ZarnHeroSlot& skill) const;
};

}  // namespace Orvessa::Keepwright::Sim
