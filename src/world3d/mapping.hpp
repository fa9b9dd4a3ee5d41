// How the 3D world lies under the 2D view.
#pragma once

#include <functional>
#include <optional>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// The height of the ground at a 3D point, in metres.
using GroundHeight = std::function<float(Vec3)>;

/// The 3D world counts in metres with y up; the grid's x runs along its x, the grid's y along its
/// z. A default mapping sends everything to the origin, and nothing back.
struct WorldMapping {
    /// What a mapping is worked out from, all in the 2D world.
    struct Grid {
        Vec3 origin;  ///< the corner of cell (0, 0)
        Vec3 stepX;
        Vec3 stepY;
        float worldPerPixel = 0;  ///< of the 2D art
        float cameraZ = 0;
    };
    static WorldMapping Of(const Grid& grid);

    /// With a depth as its z.
    Vec3 To2D(Vec3 point) const { return TransformPoint(T, point); }
    /// The point at that height which shows at the x and y of `point`.
    std::optional<Vec3> To3D(Vec3 point, float height = 0) const;
    /// The point of uneven ground that shows there.
    std::optional<Vec3> OntoGround(Vec3 point, const GroundHeight& ground) const;

    /// Not normalised.
    Vec2 ScreenDir(Vec3 direction) const { return TransformVector(T, direction); }
    /// The offset that shows as so many metres right and up, at the same depth.
    Vec3 ScreenVec(float dx, float dy) const;
    /// Of length 1.
    Vec3 TowardCam() const;

    /// A point of the grid, in cells.
    Vec3 Logical3D(Vec2 cells, float height = 0) const {
        return {cells.x * MPC, height, cells.y * MPC};
    }

    Vec3 O{0.0f};     ///< the 2D position of the corner of cell (0, 0)
    Vec3 X{0.0f};     ///< the 2D step of one cell along the grid's x
    Vec3 Y{0.0f};     ///< and along its y
    float theta = 0;  ///< how steeply the view looks down, in radians
    float S = 1;      ///< 2D world units for each metre
    float MPC = 1;    ///< metres for each cell
    Mat4 T{0.0f};     ///< from the 3D world to the 2D world
};

}  // namespace Orvessa::Keepwright
