// Spreads the numbers that land on one target in a burst.
#pragma once

#include <array>
#include <cstdint>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class FloatSlots {
public:
    static constexpr std::array<Vec2, 6> SLOT{{{-0.3f, 0},
                                               {0.42f, 0.34f},
                                               {-0.62f, 0.62f},
                                               {0.1f, 0.92f},
                                               {0.78f, 0.2f},
                                               {-0.95f, 0.3f}}};

    /// Names a target: the node that is followed, or else the half-unit cell of the point.
    static std::int64_t KeyOf(Vec3 at, Handle<Node> follow);
    /// The index in `SLOT` for the target's next main number.
    static int NextSlot(std::int64_t key);
    /// The slot of the main number that an element's number goes with; zero when there is none.
    static Vec2 LastMainSlot(Vec3 at, Handle<Node> follow);

    static inline int SlotUses = 0;
    static inline int SlotRecycles = 0;  ///< uses beyond the sixth of a burst
};

}  // namespace Orvessa::Keepwright
