#include "realtime/battlefield/scene/terrain.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "launch/option.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne HasHills{"-zarnbfterrain"};

/// Metres, where there are hills.
constexpr NumberOption MoundHeight{"-zarnbfhill", 1.6f};
constexpr NumberOption PlateauHeight{"-zarnbfplateau", 2.6f};

// A fortress's plateau.
constexpr float kPlateauDepth = 30.0f;
constexpr float kPlateauFrom = 21.0f;
constexpr float kPlateauTo = 72.0f;
constexpr float kSlope = 14.0f;

constexpr float kFoothills = 34.0f;  ///< from the field's edge to the full height

/// How far a number lies outside a range.
float Beyond(float value, float low, float high) {
    return std::max({low - value, value - high, 0.0f});
}

}  // namespace

bool BfTerrain::BfTerrainOn() {
    return HasHills();
}

BfTerrain BfTerrain::Of(const BfMap& map) {
    const BfTerrain terrain{
        .length = map.bfL, .width = map.bfW, .hHill = MoundHeight(), .hPlat = PlateauHeight()};
    Log::Info("[BF] DIA HINH BAT: cao nguyen {} m, doi {} m", terrain.hPlat, terrain.hHill);
    return terrain;
}

float BfTerrain::PlateauAt(float x, float z) const {
    const float aside = Beyond(z, kPlateauFrom, kPlateauTo);
    const float nearEnd = Beyond(x, 0.0f, kPlateauDepth);
    const float farEnd = Beyond(x, length - kPlateauDepth, length);
    const float away = glm::length(Vec2(std::min(nearEnd, farEnd), aside));
    return (1.0f - SmoothStep(0, 1, away / kSlope)) * hPlat;
}

/// Low hills toward the camera, which looks over them, and ridges on the other sides.
float BfTerrain::BeyondAt(float x, float z) const {
    const float away = glm::length(Vec2(Beyond(x, 0, length), Beyond(z, 0, width)));
    if (away <= 0.0f) {
        return 0.0f;
    }
    const float rise = SmoothStep(0, 1, away / kFoothills);
    const float lumps = PerlinNoise(0.03f * x + 2, 0.03f * z + 8);
    if (z < 0.0f) {
        return rise * (4.0f * lumps + 3.0f);
    }
    const float ridge = 1.0f - std::abs(2.0f * PerlinNoise(0.018f * x + 9, 0.018f * z + 4) - 1.0f);
    return rise * ((0.4f * lumps + 0.6f) * ridge * 26.0f + 10.0f);
}

float BfTerrain::GroundY(float x, float z) const {
    const Vec2 toMound = Vec2(x, z) - Vec2(length, width) / 2.0f;
    const float mound =
        std::exp(-toMound.x * toMound.x / 648 - toMound.y * toMound.y / 968) * hHill;
    const float ripple = (PerlinNoise(0.045f * x + 3.7f, 0.045f * z + 1.3f) - 0.5f) * 0.7f;
    return PlateauAt(x, z) + mound + ripple + BeyondAt(x, z);
}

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
