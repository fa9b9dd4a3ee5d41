// Arrows that fly through the 3D world, in place of flat ones.
#pragma once

#include <string>
#include <vector>

#include "effects/shots/arrow_flight.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class ZARN_Arrow3D {
public:
    using Fly = ArrowFlight;

    static constexpr OnUnlessZero On{"-zarnarrow3d"};
    /// An arrow's length in metres.
    static constexpr NumberOption Len{"-zarnarrowlen", 1.25f};
    /// Prepares the model. What is missing is logged once, and arrows then stay flat.
    static bool Ready();
    /// A new arrow that points forward, so many units long. Empty when its content is missing.
    static Handle<Node> Model(Handle<Node> parent, float length);
    /// Hides the shot, which flies on unseen, if it is an arrow and the 3D world is shown.
    static void Hook(const Shot& shot);
    /// The height of the tallest building at a point of the 2D view.
    static float TopOf(Vec3 point, float fallback);

    /// Those that fly or stick.
    static std::vector<Handle<Fly>> Live();
    /// The counters, for the log.
    static std::string Line();

    static inline int Made = 0;
    static inline int TowerMade = 0;
    static inline int Impacts = 0;
    static inline int Stuck = 0;
    static inline int Skipped = 0;  ///< shots that were no arrows
};

}  // namespace Orvessa::Keepwright
