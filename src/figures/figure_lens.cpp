/*
 * Places an orthographic camera that looks down at a figure, and works out where the feet land in
 * its square picture.
 */
#include "figures/figure_lens.hpp"

namespace Orvessa::Keepwright {

Vec2 FigureLens::Feet() const {
    // Seen at 30 degrees, heights shrink by cos 30°: with side 2 and lookUp 0.9 the feet are at
    // 0.5 - 0.39 = 0.11.
    return {0.5f, 0.5f - lookUp * std::cos(kPitch * kDegToRad) / side};
}

Handle<Camera> FigureLens::AddCamera(Handle<Node> node, int layer) const {
    const Handle<Camera> camera = node->Add<Camera>();
    camera->SetEnabled(false);
    camera->orthographic = true;
    camera->orthographicSize = side / 2;
    camera->fixedAspect = 1.0f;
    camera->background = kClear;
    camera->layers = LayerBit(layer);
    camera->nearPlane = 0.05f;
    camera->farPlane = 60;
    node->SetLocalPose(kUp * lookUp - ROT() * kForward * kDistance, ROT(), Vec3(1.0f));
    return camera;
}

}  // namespace Orvessa::Keepwright
