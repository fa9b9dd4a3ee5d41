#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/render/camera.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright {

/// Switches the cameras off one at a time, then all of them, then the interface and the
/// anti-aliasing too, so that the timings show what each costs.
class CameraProbe {
public:
    /// The label says what is off; it is "DONE_ALL_ON" once everything is as it was.
    std::string ProbeStep();

private:
    void Begin();
    std::string SwitchOff(int step);
    /// Nothing but a black screen.
    void Blank();
    void HideInterface();
    void Restore();

    int probeStep = -1;
    std::string probeLabel;                 ///< stays when the camera to switch off is gone
    std::vector<Handle<Camera>> probeCams;  ///< lowest depth first
    Handle<Camera> blankCam;
    std::vector<Handle<Canvas>> offCanvas;
    std::optional<int> aa0;  ///< the anti-aliasing to give back
};

}  // namespace Orvessa::Keepwright
