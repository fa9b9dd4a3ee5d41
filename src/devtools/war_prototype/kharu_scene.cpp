#include "devtools/war_prototype/kharu_scene.hpp"

namespace Orvessa::Keepwright {

std::optional<Vec3> KharuScene::GroundUnder(Vec2 screenPoint) const {
    constexpr float kStep = 1.5f;
    constexpr float kFarthest = 2600;
    const ZARN_KvTerrain& land = field.terrain;
    const Ray ray = cam->ScreenToRay(screenPoint);
    for (float distance = 0; distance < kFarthest; distance += kStep) {
        const Vec3 place = ray.origin + ray.direction * distance - ORIGIN;
        const bool onMap =
            place.x >= 0 && place.z >= 0 && place.x <= land.SizeX && place.z <= land.SizeZ;
        if (onMap && place.y <= std::max(GroundAt(place.x, place.z), land.SeaLevel)) {
            return place;
        }
    }
    return std::nullopt;
}

}  // namespace Orvessa::Keepwright
