// Where the room lies in the 3D scene and on the screen.
#pragma once

#include <functional>
#include <optional>

#include "engine/math/vectors.hpp"
#include "engine/render/camera.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

/// Points of the room are in metres: x along the arena, y up, z across it. The origin is the middle
/// of the open arena, or a corner of the town.
class MpScene {
public:
    Handle<Node> root;   ///< the room's points are in its space; made by whatever draws the arena
    Handle<Camera> cam;  ///< shows it
    Handle<Node> hud;    ///< the room's own canvas
    bool inWorld = false;
    /// The height of the ground; flat without it. Set by whoever shapes the ground.
    std::function<float(float x, float z)> groundY;

    /// Raised by the ground under it.
    Vec3 G(Vec3 local) const;
    /// In the 3D world, over the ground; unchanged without a room.
    Vec3 WP(Vec3 local) const;
    /// In the 2D view of the town.
    Vec3 P2(Vec3 local) const;
    /// Units of the 3D world for each metre of the room.
    float U() const;

    /// In pixels, `up` metres above the point. Its z is below 0 behind the camera.
    Vec3 ScreenOf(Vec3 local, float up) const;
    /// A point of the screen in the room's canvas, from its middle.
    Vec2 OnHud(Vec3 screen) const;
    /// The ground under a point of the screen, sought from `around`, which must be in view.
    std::optional<Vec3> GroundOf(Vec2 screen, Vec3 around) const;
    /// The point that is seen exactly there. It lies on the ground, or near it: where the ground
    /// leaps, as beside a bridge, a point of the screen may show none.
    std::optional<Vec3> PointAt(Vec2 screen, Vec3 around) const;

    /// Turns a way over the ground, as the player sees it (x to the right, y away from him), into
    /// one along the room's x and z, and back.
    Vec2 FromView(Vec2 way) const;
    Vec2 ToView(Vec2 way) const;

private:
    std::optional<Vec3> LevelGroundOf(Vec2 screen, Vec3 around) const;
    /// The room's way that runs to the right on the screen; 1 long.
    Vec2 RightOfView() const;
};

/// While one exists, the room and the 3D world both stand on its ground.
class RoomGround {
public:
    using Height = std::function<float(float x, float z)>;

    /// `scene` must have a root.
    RoomGround(MpScene& scene, Height height);
    ~RoomGround();
    RoomGround(const RoomGround&) = delete;

private:
    MpScene& scene_;
};

// Between points of the room and those of its floor.

inline MpPoint OnFloor(Vec3 point) {
    return {point.x, point.z};
}

inline Vec3 InRoom(MpPoint point) {
    return {point.x, 0.0f, point.z};
}

}  // namespace Orvessa::Keepwright
