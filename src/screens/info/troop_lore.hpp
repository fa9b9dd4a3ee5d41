// What the information panel tells about each troop, in Vietnamese.
#pragma once

#include <array>
#include <string_view>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright {

struct TroopLore {
    Data::UnitID id = Data::UnitID::barbarian;
    std::string_view history;
    std::string_view trait;  ///< rich text
    std::string_view strengths;
    std::string_view weaknesses;
    std::string_view combination;
};

extern const std::array<TroopLore, 14> ZARN_TROOP_LORE;

}  // namespace Orvessa::Keepwright
