// The battlefield's shop, at the own spawn: its prices, and what one can carry.
#pragma once

#include "realtime/battlefield/match.hpp"

namespace Orvessa::Keepwright::BfShop {

inline constexpr int kPotionPrice = 90;
inline constexpr int kManaPrice = 75;
inline constexpr int kScrollPrice = 25;

inline constexpr int kMostBottles = 100;  ///< of a kind
inline constexpr int kMostScrolls = 1;

/// Whether it sells to a hero of that team.
inline bool IsNear(const BfMatch& match, int team, MpPoint hero) {
    constexpr float kReach = 6.5f;
    return Distance(match.map.camps.at(team).bfSpawn, hero) < kReach;
}

}  // namespace Orvessa::Keepwright::BfShop
