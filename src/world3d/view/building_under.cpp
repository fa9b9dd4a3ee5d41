#include "world3d/view/building_under.hpp"

#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How far along the ray the box begins; nothing when the ray misses it.
std::optional<float> DistanceTo(const Bounds& box, const Ray& ray) {
    const Vec3 toMin = (box.Min() - ray.origin) / ray.direction;
    const Vec3 toMax = (box.Max() - ray.origin) / ray.direction;
    const Vec3 enters = glm::min(toMin, toMax);
    const Vec3 leaves = glm::max(toMin, toMax);
    const float first = std::max({enters.x, enters.y, enters.z});
    const float last = std::min({leaves.x, leaves.y, leaves.z});
    return first <= last ? std::optional(first) : std::nullopt;
}

/// Most of its space is empty, and the ground behind it is seen through it.
bool IsOpen(const Site& site) {
    return site.type == "FARM" || site.type == "GATE";
}

/// Over the site's cells. A roof narrows upwards, so its top is left out.
Bounds Body(const Site& site, const Bounds& model) {
    constexpr float kSolidHeight = 0.8f;
    const City& city = ZARN_W3DCity::Current();
    const Vec3 top = kUp * model.Max().y * kSolidHeight;
    return Bounds::Between(city.PointOf(site.foot.Min()), city.PointOf(site.foot.Max()) + top);
}

}  // namespace

Handle<Building> BuildingUnder(Vec2 screenPoint) {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (!camera || !ZARN_World3D::Shown()) {
        return {};
    }
    const Ray ray = camera->ScreenToRay(screenPoint);
    Handle<Building> nearest;
    float least = std::numeric_limits<float>::max();
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        const std::optional<Bounds> model =
            site.bld && !IsOpen(site) ? ShownBounds(site.go) : std::nullopt;
        const std::optional<float> distance =
            model ? DistanceTo(Body(site, *model), ray) : std::nullopt;
        if (distance && *distance < least) {
            least = *distance;
            nearest = site.bld;
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright
