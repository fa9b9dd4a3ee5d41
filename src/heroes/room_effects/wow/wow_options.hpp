// The launch options of the charged crescent's staging.
#pragma once

#include <string>
#include <vector>

namespace Orvessa::Keepwright {

/// Read when it is made.
struct WowOptions {
    WowOptions();

    /// The staging is on, and so is that part of it: "anticip", "release", "travel", "contact",
    /// "world" or "hero".
    bool WL(std::string_view part) const;
    bool IsSecondLook() const { return WOWV >= 2; }

    bool WOW;
    std::vector<std::string> WOWL;
    bool CLOSEFIX;  ///< a target next to the hero gets smaller effects, behind it
    int WOWV;
};

}  // namespace Orvessa::Keepwright
