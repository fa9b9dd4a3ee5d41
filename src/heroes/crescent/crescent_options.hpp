// The launch options of the charged crescent.
#pragma once

#include <string>
#include <string_view>

#include "launch/option.hpp"

namespace Orvessa::Keepwright {

struct CrescentOptions {
    static CrescentOptions Read();
    /// A press during a cast is ignored; without the guard it starts the cast again.
    static constexpr OnUnlessZero SK24GUARD{"-zarnsk24guard"};

    /// That part of the show is on: "charge", "proj", "impact", "react" or "audio".
    bool SkL(std::string_view layer) const;
    bool PROD24() const { return SK24VFX == 3; }
    /// The blade glows from the press on, and flares when the cast is certain.
    bool ChargesAtOnce() const { return SK24T == 2; }

    int SK24VFX = 3;     ///< the wave: 3 the lifted edge, 2 the streak, else the profile's missile
    int SK24T = 1;       ///< the timing of the charge
    float SK24ROLL = 0;  ///< degrees by which the blade turns about itself at the release
    std::string SK24L{};
};

}  // namespace Orvessa::Keepwright
