/*
 * Moves points between the level ground of the effects and the land seen at the same pixel.
 */
#include "world3d/fx_ground.hpp"

#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

std::optional<Vec3> FxGround::ToFlat(Vec3 point, float height) {
    return ZARN_World3D::Cam3() ? ZARN_World3D::Mapping().To3D(point, height) : std::nullopt;
}

Vec3 FxGround::OntoLand(Vec3 flat) {
    constexpr float kBefore = 0.3f;  // metres towards the camera, or slopes would cut marks off
    if (!ZARN_World3D::GroundH) {
        return flat;
    }
    const Vec3 foot(flat.x, 0, flat.z);
    // Goes to the screen and back to find the land there; if that fails, the level point serves.
    const Vec3 onLand = ZARN_World3D::To3D(ZARN_World3D::To2D(foot)).value_or(foot);
    return onLand + kUp * flat.y + ZARN_World3D::TowardCam() * kBefore;
}

}  // namespace Orvessa::Keepwright
