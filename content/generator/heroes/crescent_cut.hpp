// The modular hero's charged slash.
#pragma once

#include "content/generator/kit/rig/motion.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// Holds the sabre high while it gathers light, and then cuts half a circle. The game makes the
/// wave from the tip's path between frame 18 and its fastest moment, so this clip draws the wave.
Motion CrescentCut(const Pose& rest);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
