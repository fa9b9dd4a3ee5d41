#pragma once

#include <string>

#include "devtools/probes/camera_probe.hpp"
#include "devtools/probes/group_probe.hpp"

namespace Orvessa::Keepwright {

/// Logs every ten seconds where the frame time goes and what is on show. If it is asked to, it also
/// switches one part of the scene off at a time.
class ZARN_GpuDiag : public Component {
public:
    /// Makes the one probe, if it is asked for.
    static void Boot();

private:
    /// Sums over the frames since the last report, in milliseconds of the machine.
    struct Timings {
        double sMain = 0;     ///< the game's own work
        double sRender = 0;   ///< of that, handing the draws to the driver
        double sPresent = 0;  ///< waiting for the next frame
        double sGpu = 0;      ///< the graphics device's own; 0 where the driver does not tell
        double sCpu = 0;      ///< from frame to frame
        int n = 0;
    };

    void Start() override;
    void Update() override;
    void AddFrame();
    void Experiment();
    void Report();

    Timings timings_;
    double lastFrame_ = 0;  ///< in seconds of the machine
    float t0 = 0;           ///< of the last report, in unscaled time
    float probeT = 0;       ///< of the next step, in unscaled time
    std::string probeLabel;
    CameraProbe cameras_;
    GroupProbe groups_;
};

}  // namespace Orvessa::Keepwright
