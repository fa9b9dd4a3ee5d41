// The clock of the water palm, in seconds.
#pragma once

namespace Orvessa::Keepwright::Skills {

inline constexpr float T_ALIGN = 0.35f;
inline constexpr float T_FORM = 0.62f;
inline constexpr float T_RELEASE = 0.6666667f;
inline constexpr float T_FLIGHT = 0.2f;
inline constexpr float T_CONTACT = T_RELEASE + T_FLIGHT;
inline constexpr float T_END = 1.35f;
inline constexpr float HITSTOP = 0.05f;

}  // namespace Orvessa::Keepwright::Skills
