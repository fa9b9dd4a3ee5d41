// The camera work of films and stills.
#pragma once

#include <functional>
#include <span>
#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "base/grid/build_grid.hpp"
#include "data/building.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/vectors.hpp"
#include "launch/option.hpp"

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

/// The zoom of the whole town. Otherwise it suits the town's size.
inline constexpr NumberOption VillageZoom{"-zarnvillage"};

/// Where a town's buildings stand. Points are in the 2D world, and zooms are the camera
/// controller's.
struct TownFraming {
    Vec3 hall{0.0f};    ///< the middle of the town hall
    Vec3 ecoC{0.0f};    ///< the middle of the mines and their storages
    int buildings = 0;  ///< all but walls and obstacles
    Bounds bounds{};    ///< around the middles of those, and the hall
    float fit = 0;      ///< the zoom that shows the bounds with a margin

    /// Halfway from the hall to the middle of the town, which may lie all on one side of its hall.
    Vec3 Heart() const { return Lerp(hall, bounds.center, 0.5f); }
    /// So many times `fit`, held to a range.
    float Zoom(float times, float closest, float farthest) const {
        return Clamp(fit * times, closest, farthest);
    }
};

TownFraming FrameTown(std::span<const Data::Building> town, const BuildGrid& grid, float aspect);
/// The main camera's width for a height of 1, or that of a wide screen.
float FilmedAspect();
/// The player's own, as the main camera would show it.
TownFraming FrameOwnTown();

}  // namespace Orvessa::Keepwright
