// The hero's skill slots, and what a button says of each.
#pragma once

#include <string>
#include <string_view>

#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright::Combat {

enum class BtnState { EMPTY, READY, COOLDOWN, NO_RESOURCE, INVALID_TARGET, DISABLED };

struct SlotStatus {
    BtnState state = BtnState::EMPTY;
    std::string_view tag{};  ///< why it cannot be cast; shown in place of its name
    float cooldownLeft = 0;
};

/// The charged crescent, which the player must time: it is never cast automatically.
inline constexpr std::string_view kCrescentSkill = "SKILL_SL_DAO_24";

/// Null for an empty slot, and for any other number.
const Data::ZarnHeroSlot* SlotOf(const Sim::Unit& hero, int slot);
inline bool Aimable(const Data::ZarnHeroSlot& skill) {
    return Data::ZarnTarget::NeedsAim(skill.targetMode);
}

/// The first two words, unless they would end on a link such as "of".
std::string ShortName(std::string_view name);

// Any number may be given. An unknown one has an empty name.
std::string_view TargetModeName(int mode);
std::string_view RejectName(int code);
std::string_view RejectText(int code);

}  // namespace Orvessa::Keepwright::Combat
