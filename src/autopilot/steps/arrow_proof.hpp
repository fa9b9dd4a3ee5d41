// Whether an arrow in flight really shows.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "effects/shots/arrow_flight.hpp"
#include "engine/render/frame_series.hpp"

namespace Orvessa::Keepwright {

/// Takes two pictures of one moment around an arrow: in "arrow_there" with its shaft, and in
/// "arrow_gone" without it. They are alike when nobody can see it.
class ArrowProof {
public:
    explicit ArrowProof(Autopilot& run);

    /// Of an arrow that flies well inside the screen. Does nothing without one. Game time stands
    /// still meanwhile, and then goes on at that pace.
    Steps Take(float pace);
    /// How many it has taken.
    int Count() const { return there_.Count(); }

private:
    Autopilot& run_;
    FrameSeries there_;
    FrameSeries gone_;
};

}  // namespace Orvessa::Keepwright
