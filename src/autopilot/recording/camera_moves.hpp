// The camera work of films and stills.
#pragma once

#include <functional>
#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// What the town's camera shows. The point is in the 2D world, and the zoom the controller's.
struct CameraShot {
    Vec3 point{0.0f};
    float zoom = 0;
};

/// Between two shots, slow at both ends.
CameraShot Ease(const CameraShot& from, const CameraShot& to, float t);
/// Glides to the shot. Once a frame, the camera holds it or follows something.
void Aim(const CameraShot& shot);
/// Shows it at once.
void CutTo(const CameraShot& shot);

/// One take of a film.
struct CameraMove {
    std::string kind;  ///< for the shot log
    CameraShot from;
    CameraShot to;
    float seconds = 0;
};

/// Cuts to where the move begins, notes that in the shot log of the film `file`, and plays it.
Steps Move(Autopilot& run, std::string file, CameraMove move, std::function<void()> perFrame = {});

}  // namespace Orvessa::Keepwright
