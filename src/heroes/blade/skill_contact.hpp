// When the three fixed skill clips strike.
#pragma once

#include <array>

namespace Orvessa::Keepwright {

/// Seconds into SK_A, SK_B and SK_C, for the model family in use.
std::array<float, 3> SK_CONTACT();

}  // namespace Orvessa::Keepwright
