// What the two ends compare in the request `VERSION`, beside the skill release fingerprint.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

inline constexpr int kProtocolVersion = 1;
/// The version of the game data that is compiled in.
inline constexpr std::string_view kDataVersion = "2026.10.30-1";

}  // namespace Orvessa::Keepwright
