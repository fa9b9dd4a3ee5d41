// The shop beside each team's spawn on the battlefield, as both ends know it.
#pragma once

namespace Orvessa::Keepwright::BfShop {

/// What heroes buy for supplies.
struct Goods {
    int price = 0;
    int most = 0;  ///< that one can carry
};
inline constexpr Goods kPotion{.price = 90, .most = 100};
inline constexpr Goods kMana{.price = 75, .most = 100};
inline constexpr Goods kScroll{.price = 25, .most = 1};

inline constexpr float kReach = 6.5f;      ///< metres from the spawn
inline constexpr int kManaCooldown = 360;  ///< ticks

}  // namespace Orvessa::Keepwright::BfShop
