#include "realtime/scene/scene.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "engine/math/directions.hpp"
#include "engine/ui/layout_rect.hpp"
#include "stage/view_push.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

Vec3 MpScene::G(Vec3 local) const {
    return groundY ? local + kUp * groundY(local.x, local.z) : local;
}

Vec3 MpScene::WP(Vec3 local) const {
    return root ? root->ToWorld(G(local)) : G(local);
}

Vec3 MpScene::P2(Vec3 local) const {
    Vec3 point = ZARN_World3D::To2D(WP(local));
    const Handle<UI_Main> home = UI_Main::instanse;
    point.z = home && home->_grid ? home->_grid->GetNode()->Position().z : 0.0f;
    return point;
}

float MpScene::U() const {
    return root ? root->WorldScale().x : 1.0f;
}

Vec3 MpScene::ScreenOf(Vec3 local, float up) const {
    if (!cam || !root) {
        return {0, 0, -1};
    }
    if (!inWorld) {
        return cam->WorldToScreen(WP(local) + kUp * up);
    }
    // The flat view has no height: it is lifted by as much as a metre of ground measures there.
    constexpr float kLeastPixels = 8.0f;
    constexpr float kLift = 1.15f;
    const Vec3 point = cam->WorldToScreen(P2(local));
    // The bed of a river beside a bridge must not count.
    const Vec3 beside = local + kForward;
    const Vec3 metreOn = cam->WorldToScreen(P2(beside + kUp * (G(local).y - G(beside).y)));
    const float metre = std::max(glm::length(metreOn - point), kLeastPixels);
    return {Stage::viewPush.AsSeen({point.x, point.y + metre * up * kLift}), 1.0f};
}

Vec2 MpScene::OnHud(Vec3 screen) const {
    return hud->Get<LayoutRect>()->ToLocal(Vec2(screen));
}

std::optional<Vec3> MpScene::GroundOf(Vec2 screen, Vec3 around) const {
    // Each step comes nearer on hills, and where the view has a depth. Whole steps would swing to
    // and fro on a steep slope.
    constexpr int kSteps = 16;
    constexpr float kStep = 0.5f;
    constexpr float kThere = 0.01f;  // metres
    std::optional<Vec3> ground = LevelGroundOf(screen, around);
    for (int step = 1; step < kSteps && ground; ++step) {
        const std::optional<Vec3> next = LevelGroundOf(screen, *ground);
        if (!next || Distance(*ground, *next) < kThere) {
            return next;
        }
        ground = Lerp(*ground, *next, kStep);
    }
    return ground;
}

std::optional<Vec3> MpScene::PointAt(Vec2 screen, Vec3 around) const {
    const std::optional<Vec3> ground = GroundOf(screen, around);
    const std::optional<Vec3> point = ground ? LevelGroundOf(screen, *ground) : std::nullopt;
    return point ? std::optional(*point + kUp * (G(*ground).y - G(*point).y)) : std::nullopt;
}

/// As if all ground were as high as there: a platform's edge must not count as a slope.
std::optional<Vec3> MpScene::LevelGroundOf(Vec2 screen, Vec3 around) const {
    if (!cam || !root) {
        return std::nullopt;
    }
    const Vec3 origin = ScreenOf(around, 0);
    const auto along = [&](Vec3 metre) {
        const Vec3 beside = around + metre;
        const float drop = G(around).y - G(beside).y;
        return Vec2(ScreenOf(beside + kUp * drop, 0) - origin);
    };
    const Vec2 alongX = along(kRight);
    const Vec2 alongZ = along(kForward);
    const auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
    const float area = cross(alongX, alongZ);
    if (origin.z <= 0.0f || std::abs(area) < 0.0001f) {
        return std::nullopt;
    }
    const Vec2 way = screen - Vec2(origin);
    return Vec3(around.x + cross(way, alongZ) / area, 0.0f, around.z + cross(alongX, way) / area);
}

/// Only the town's camera looks along a diagonal.
Vec2 MpScene::RightOfView() const {
    const Vec3 right = inWorld ? ZARN_World3D::ScreenVec(1, 0) : kRight;
    return glm::normalize(Vec2(right.x, right.z));
}

Vec2 MpScene::FromView(Vec2 way) const {
    const Vec2 right = RightOfView();
    return right * way.x + Vec2(-right.y, right.x) * way.y;
}

Vec2 MpScene::ToView(Vec2 way) const {
    const Vec2 right = RightOfView();
    return {glm::dot(way, right), glm::dot(way, Vec2(-right.y, right.x))};
}

// ---- Hilly ground

RoomGround::RoomGround(MpScene& scene, Height height) : scene_(scene) {
    scene.groundY = std::move(height);
    ZARN_World3D::GroundH = [&scene](Vec3 world) {
        return scene.root ? scene.WP(Level(scene.root->ToLocal(world))).y : 0.0f;
    };
}

RoomGround::~RoomGround() {
    scene_.groundY = nullptr;
    ZARN_World3D::GroundH = nullptr;
}

}  // namespace Orvessa::Keepwright
