// Single pictures of set scenes, which later builds can be compared with.
#pragma once

#include "autopilot/recording/camera_moves.hpp"

namespace Orvessa::Keepwright {

/// Frames a second while a still is posed for, so that each build shows the same moment.
inline constexpr float kGoldenStep = 1.0f / 60;

/// "golden" in the output folder.
std::filesystem::path GoldenDir(const Autopilot& run);

/// Saves "GOLDEN_<tag>_<name>.png" there.
Steps GoldenShot(Autopilot& run, std::string tag, std::string name);

struct GoldenScene {
    std::string name;
    CameraShot shot;
    float settle = 1.5f;          ///< game seconds before the picture
    bool worldLabelsOff = false;  ///< hides the canvases in the world too
};

/// Holds the camera on the scene without the HUD, and then takes its picture.
Steps GoldenPose(Autopilot& run, std::string tag, GoldenScene scene);

}  // namespace Orvessa::Keepwright
