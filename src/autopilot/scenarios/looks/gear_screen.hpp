#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

inline constexpr float kTwelfth = 1.0f / 12;

/// The preview's `ModInfo`; "null" without a preview.
std::string PreviewInfo();

/// Saves "cs_<tag>/0000.png" and so on, and "frames.csv" with what the hero was doing. Each frame
/// lasts `every` game seconds and gives a picture. Without a preview the run fails and goes on.
Steps CsRecord(Autopilot& run, std::string tag, float seconds, float every);

}  // namespace Orvessa::Keepwright
