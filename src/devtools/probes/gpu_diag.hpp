#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/render/camera.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright {

/// Hides one part of the scene at a time, so that the timings show what each costs.
class GroupProbe {
public:
    static constexpr std::string_view GROUPS[] = {
        "ALL_ON",     "ground",        "houses",     "walls",     "props",     "veg_tree",
        "veg_bush",   "veg_grass",     "veg_bamboo", "veg_hs",    "veg_other", "vegetation",
        "characters", "planar_shadow", "particles",  "ALL_ON_END"};

    /// Shows all again, and hides the next part. The label says what is hidden; it is "DONE" once
    /// every part has had its turn.
    std::string GroupStep();

private:
    void Restore();
    int Hide(std::string_view group);
    /// Whether the renderer had planar shadows beside other materials.
    bool TakePlanarShadows(Handle<Renderer> renderer);

    int gStep = -1;
    std::vector<Handle<Renderer>> gOff;
    std::vector<std::pair<Handle<Renderer>, std::vector<Ref<Material>>>> gMats;  ///< as they were
};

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
