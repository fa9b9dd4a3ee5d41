/*
 * Saves pictures of moving things from their left side, through a camera of its own that draws
 * into a texture. The camera's node lives as long as the object, and WayAlongGround supplies the
 * level direction that Film expects.
 */
#include "autopilot/scenarios/town_life/side_camera.hpp"

namespace Orvessa::Keepwright {

SideCamera::SideCamera(Int2 pixels, LayerMask layers)
    : camera_(Node::Create("~TEST_sidecam")->Add<Camera>()) {
    // Disabled, so it draws only when Film calls Render.
    camera_->SetEnabled(false);
    camera_->target = std::make_shared<RenderTexture>(pixels.x, pixels.y);
    camera_->layers = layers;
    camera_->background = {0.62f, 0.74f, 0.86f, 1};
    camera_->orthographic = true;
}

SideCamera::~SideCamera() {
    Destroy(camera_->GetNode());
}

void SideCamera::Film(Autopilot& run, Vec3 middle, Vec3 way, float size,
                      const std::filesystem::path& file) const {
    constexpr float kDistance = 25;
    // For a way of (0, 0, 1) this is (1, 0, 0), so the camera stands at x - 25 and looks along +x.
    const Vec3 right = Cross(kUp, way);
    camera_->GetNode()->SetPosition(middle - right * kDistance);
    camera_->GetNode()->SetRotation(LookRotation(right));
    camera_->orthographicSize = size;
    camera_->Render();
    if (!camera_->target->ReadBack().Save(file)) {
        run.Abort("FAIL khong ghi duoc {}", file.string());
    }
}

Vec3 WayAlongGround(Vec3 move, Vec3 otherwise) {
    constexpr float kStandsStill = 0.000001f;
    const Vec3 along(move.x, 0, move.z);
    // Compares squared lengths: the limit stands for a move of 0.001.
    return Normalized(LengthSquared(along) < kStandsStill ? otherwise : along);
}

}  // namespace Orvessa::Keepwright
