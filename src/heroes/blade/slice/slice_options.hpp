// The launch options of the slice layer.
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

enum class TrailMode { Narrow = 1, Wide = 2, WideWithSparks = 3 };

struct SliceOptions {
    /// For a figure that has a core sequence.
    static SliceOptions Read();

    /// Whether the sub-layer is on: "trail", "contact", "react", "audio", "target" or "cam".
    bool SL(std::string_view word) const;

    std::string SLICE;     ///< the sub-layers, between commas
    float SLICE_ROLL = 0;  ///< degrees by which the weapon turns about its blade
    float ROLL_IN = 0;     ///< seconds before the contact
    float ROLL_OUT = 0;    ///< seconds after the follow-through
    TrailMode TRAILMODE = TrailMode::Wide;
};

}  // namespace Orvessa::Keepwright
