// Films a phase, frame by frame, so that effects can be judged at leisure.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/scene/fixed_step.hpp"

namespace Orvessa::Keepwright {

class FrameGrabber {
public:
    /// The pictures are "cap_<name>/f00000.jpg" and so on.
    FrameGrabber(Autopilot& run, std::string_view name);

    /// Logs how far the film has come.
    void DfMark(std::string_view seg) const;
    int dfFrame() const { return series_.Count(); }

    bool dfCap = false;  ///< frames are saved

private:
    friend Steps DfCapture(std::shared_ptr<FrameGrabber> film);

    Autopilot& run_;
    FrameSeries series_;
};

/// Run it beside the phase. From then on, every frame lasts a thirtieth of a second.
Steps DfCapture(std::shared_ptr<FrameGrabber> film);

}  // namespace Orvessa::Keepwright
