/*
 * Gives the start and game scenes their index numbers.
 */
#pragma once

namespace Orvessa::Keepwright {

inline constexpr int kStartScene = 0;
inline constexpr int kGameScene = 1;

}  // namespace Orvessa::Keepwright
