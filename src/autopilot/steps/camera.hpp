// Steps that find places in the town and film them, with or without what lies over them.
#pragma once

#include <string>
#include <vector>

#include "autopilot/driver/autopilot.hpp"
#include "engine/math/vectors.hpp"
#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright {

/// The zoom that goes with `HomeCam`.
inline constexpr float HOME_ZOOM = 8.2f;

/// The world point for a wide shot of the town.
Vec3 HomeCam();
/// The world point in the middle of a cell.
Vec3 Cell(int x, int y);

/// Lets the camera glide there, also nearer than players may come.
void PointCamera(Vec3 point, float zoom);
/// Does so, and waits `settle` real seconds for it to arrive.
Steps Cam(Autopilot& run, Vec3 point, float zoom, float settle);
/// Keeps the camera on the hero while `camFollow` is set and a battle shows. Run it beside a phase.
Steps FollowCam(Autopilot& run);

/// Saves "<name>/f000.jpg" and so on, `every` so many game seconds.
Steps GifFrames(Autopilot& run, std::string name, int count, float every);
/// Saves "gif/<prefix>_00.png" and so on, `every` so many game seconds.
Steps Burst(Autopilot& run, std::string prefix, int count, float every);
/// Runs `GifFrames` beside the phase.
void StartFilm(Autopilot& run, std::string name, int count, float every);

/// Shows or hides every canvas over the world. With `worldToo`, also those that stand in it, and
/// its texts.
void HudVisible(bool show, bool worldToo);

/// For pictures of the world alone: every overlay that is on show stays hidden while this lives.
class HiddenHud {
public:
    HiddenHud();
    ~HiddenHud();
    HiddenHud(const HiddenHud&) = delete;
    HiddenHud& operator=(const HiddenHud&) = delete;

private:
    std::vector<Handle<Canvas>> hidden_;
};

}  // namespace Orvessa::Keepwright
