// The war's section of `ROOM_JOINED`, after the tag.
#pragma once

#include "net/wire/battlefield/map.hpp"

namespace Orvessa::Keepwright {

struct WarMapHead {
    static constexpr std::uint8_t kTag = 220;

    std::int32_t seed = 0;    ///< of the land, which names its file
    std::uint8_t active = 0;  ///< plots of each side that are played

    static auto Fields(auto& head) { return std::tie(head.seed, head.active); }
};
// A `BfMap` follows: its structures are the halls, one for each played plot, numbered from 1.

}  // namespace Orvessa::Keepwright
