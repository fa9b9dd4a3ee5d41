/*
 * Finds what a ray meets first in the 3D town, by testing it against boxes and triangles.
 * `BuildingUnder` sets the nearest mesh of the city's sites against the nearest wall from
 * `WallAt`, while `DistanceToModel` tests a single model. Distances are multiples of the ray's
 * direction, so they can be compared only between tests of the same ray. A miss is the largest
 * float, which lets a plain minimum pick the nearest hit.
 */
#include "world3d/view/building_under.hpp"

#include "base/home/ui_main.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "world3d/city/asset_table.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kMiss = std::numeric_limits<float>::max();

/// Of the side at which the ray enters, in lengths of its direction.
float DistanceTo(const Bounds& box, const Ray& ray) {
    // If the direction is zero on an axis and the origin lies between that axis's planes, the two
    // quotients are infinities of opposite sign and limit nothing.
    const Vec3 toMin = (box.Min() - ray.origin) / ray.direction;
    const Vec3 toMax = (box.Max() - ray.origin) / ray.direction;
    const Vec3 enters = glm::min(toMin, toMax);
    const Vec3 leaves = glm::max(toMin, toMax);
    const float entry = std::max({enters.x, enters.y, enters.z});
    // The ray is in the box from its last entry to its first exit. Entries at 2, 4 and 3 with
    // exits at 9, 6 and 7 give a hit at 4; an exit at 3 would make it a miss.
    return entry <= std::min({leaves.x, leaves.y, leaves.z}) ? entry : kMiss;
}

/// In lengths of the ray's direction, along it.
float DistanceTo(Vec3 a, Vec3 b, Vec3 c, const Ray& ray) {
    const Vec3 along = b - a;
    const Vec3 across = c - a;
    const Vec3 normal = Cross(along, across);
    const float slope = Dot(normal, ray.direction);
    // The distance to the triangle's plane. For a ray parallel to it the slope is zero, and the
    // result is infinite or not a number, which the inside test rejects.
    const float distance = Dot(normal, a - ray.origin) / slope;
    const Vec3 hit = ray.origin + ray.direction * distance - a;
    // Twice the areas that the point cuts off, as shares of the triangle's.
    const float area = LengthSquared(normal);
    // For a = (0, 0, 0), b = (2, 0, 0), c = (0, 2, 0) and a hit at (0.5, 1, 0), `area` is 16, u is
    // 4 / 16 = 0.25 and v is 8 / 16 = 0.5. Their sum is 0.75, so the point is inside.
    const float u = Dot(Cross(hit, across), normal) / area;
    const float v = Dot(Cross(along, hit), normal) / area;
    const bool isInside = u >= 0 && v >= 0 && u + v <= 1;  // false for a degenerate triangle
    // The sign of `slope` is not looked at, so a triangle counts from both of its sides.
    return isInside && distance > 0 ? distance : kMiss;
}

float DistanceTo(const MeshRenderer& part, const Ray& ray) {
    // Moving one ray into the mesh's space saves moving every vertex into the world.
    const Mat4 toMesh = InverseAffine(part.GetNode()->WorldMatrix());
    // Its direction keeps the length that the matrix gives it, so distances stay comparable.
    const Ray inMesh{.origin = TransformPoint(toMesh, ray.origin),
                     .direction = TransformVector(toMesh, ray.direction)};
    float least = kMiss;
    // The box is a cheap first test that spares the loop over the triangles. Its distance is not
    // used, only whether it was hit.
    if (part.mesh && DistanceTo(part.mesh->LocalBounds(), inMesh) < kMiss) {
        const MeshData& data = part.mesh->Data();
        for (std::size_t i = 0; i + 2 < data.indices.size(); i += 3) {
            const auto corner = [&](std::size_t at) {
                return data.positions[data.indices[i + at]];
            };
            least = std::min(least, DistanceTo(corner(0), corner(1), corner(2), inMesh));
        }
    }
    return least;
}

/// Up to the height at which one takes it for the wall, and not for what stands behind.
Bounds BoxOf(const City& city, const Building& wall) {
    constexpr float kShare = 2.0f / 3;
    // Levels below 1 are looked up as level 1.
    const int level = std::max(wall.data().level, 1);
    const float height = kShare * AssetTable::WallHeight(level, KitLibrary::WallAsset(level));
    const Vec2 cell(wall.currentX(), wall.currentY());
    // The box covers one cell: for cell (4, 7) it reaches to the point of (5, 8), raised by two
    // thirds of the wall's height, so 2 for a wall of 3.
    const Vec3 top = city.PointOf(cell + 1.0f) + kUp * height;
    return Bounds::Between(city.PointOf(cell), top);
}

}  // namespace

Handle<Building> BuildingUnder(Vec2 screenPoint) {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (!camera || !ZARN_World3D::Shown()) {
        return {};
    }
    const Ray ray = camera->ScreenToRay(screenPoint);
    Handle<Building> nearest;
    float least = kMiss;
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        if (!site.bld) {
            continue;
        }
        for (const Handle<MeshRenderer>& part : site.go->GetAllInTree<MeshRenderer>()) {
            if (const float distance = DistanceTo(*part, ray); distance < least) {
                least = distance;
                nearest = site.bld;
            }
        }
    }
    const WallInView wall = WallAt(ray);
    // At equal distances the mesh wins. When both miss, neither is less than the other and the
    // empty `nearest` is returned.
    return wall.distance < least ? wall.wall : nearest;
}

WallInView WallAt(const Ray& ray) {
    WallInView nearest;
    const City& city = ZARN_W3DCity::Current();
    for (const WallCell& wall : city.wallCells) {
        // Health comes from the simulation's index and the building from the grid's cell. A wall
        // without health yields an empty handle, and the check below also drops a cell that now
        // holds something else.
        const Handle<Building> building = BattleHealth(wall.simIndex) > 0
                                              ? UI_Main::instanse->_grid->GetBuildingAt(wall.cell)
                                              : Handle<Building>();
        if (!building || building->id != Data::BuildingID::wall) {
            continue;
        }
        const float distance = DistanceTo(BoxOf(city, *building), ray);
        if (distance < nearest.distance) {
            nearest = {.wall = building, .distance = distance};
        }
    }
    return nearest;
}

std::optional<float> DistanceToModel(const Node& model, const Ray& ray) {
    float least = kMiss;
    for (const Handle<MeshRenderer>& part : model.GetAllInTree<MeshRenderer>()) {
        least = part->Enabled() ? std::min(least, DistanceTo(*part, ray)) : least;
    }
    return least < kMiss ? std::optional(least) : std::nullopt;
}

}  // namespace Orvessa::Keepwright
