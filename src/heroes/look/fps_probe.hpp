// In test mode, if it is asked for: the raw frame rate, logged every three seconds.
#pragma once

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// The log. Each line also says how many 3D heroes there were.
class Fps {
public:
    static bool Enabled();

    void Frame();

private:
    float seconds_ = 0;
    int frames_ = 0;
    float worst_ = 0;  ///< the longest frame, in seconds
};

class ZARN_FpsProbe : public Component {
public:
    /// Makes the one probe, if it is asked for, and lifts every cap on the frame rate.
    static void Ensure();

private:
    void Update() override { log_.Frame(); }

    Fps log_;
};

}  // namespace Orvessa::Keepwright
