/*
 * Converts points among battle cells, world and screen. The cell axes are measured through
 * Stage::SimToWorld at each call, so this code holds no projection of its own.
 */
#include "combat/controls/battle_coordinates.hpp"

#include "engine/render/camera.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

/// A world vector in cells along the grid's two axes; zero when they span no plane.
Vec2 LocalToBattle(Vec2 vector) {
    constexpr float kLeastArea = 1e-6f;
    const Vec3 origin = BattleToWorld({0, 0});
    const Vec2 x(BattleToWorld({1, 0}) - origin);
    const Vec2 y(BattleToWorld({0, 1}) - origin);
    const float area = x.x * y.y - x.y * y.x;
    if (std::abs(area) < kLeastArea) {
        return {0, 0};
    }
    // Solves vector = a * x + b * y. With x = (2, 1) and y = (-2, 1) the area is 4, and (0, 2)
    // gives (4, 4) / 4 = (1, 1).
    return Vec2(vector.x * y.y - vector.y * y.x, vector.y * x.x - vector.x * x.y) / area;
}

}  // namespace

Vec3 BattleToWorld(Vec2 point) {
    return Stage::SimToWorld({point.x, point.y});
}

Vec2 BattleToScreen(Vec2 point) {
    const Handle<Camera> camera = Camera::Main();
    return camera ? Vec2(camera->WorldToScreen(BattleToWorld(point))) : Vec2(0);
}

Vec2 ScreenToBattle(Vec2 point) {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return {0, 0};
    }
    // The depth reaches the plane z = 0: 10 for a camera at z = -10.
    const Vec3 world = camera->ScreenToWorld({point, -camera->GetNode()->Position().z});
    return LocalToBattle(Vec2(world - BattleToWorld({0, 0})));
}

Vec2 ScreenDirToBattle(Vec2 direction) {
    return LocalToBattle(direction);
}

}  // namespace Orvessa::Keepwright::Combat
