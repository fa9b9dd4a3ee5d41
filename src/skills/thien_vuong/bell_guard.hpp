#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// What the two looks of the sect's bell have in common: it goes with its hero, and comes and goes
/// softly. The skill gives its seconds in place of a size.
class BellGuard {
public:
    /// False once it is over. Then, and while `at` is empty, there is nothing to draw.
    bool Tick(Seq& fx);

    std::optional<Vec3> at;  ///< the ground under the hero
    float alpha = 0;
};

}  // namespace Orvessa::Keepwright::Skills
