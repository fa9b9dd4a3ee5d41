/*
 * Provides the measures and the shadow with which filmed 3D figures are fitted into the 2D town:
 * its scale, its directions and the choice of whether figures cast silhouettes.
 */
#include "figures/figure_view.hpp"

#include "engine/math/directions.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/assets/painting.hpp"
#include "launch/option.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

namespace FigureView {

namespace {

/// Casts have silhouettes on phones and tablets too.
constexpr OnWhenOne CastsEverywhere{"-zarnherocast"};

constexpr float kBlobPixelsPerUnit = 100;
constexpr float kBlobDensity = 1.6f;

Ref<Texture> PaintBlob() {
    return PaintAlpha({128, 64}, [](Vec2 point) { return kBlobDensity * SoftDot(point); });
}

}  // namespace

const Ref<Sprite>& ShadowSprite() {
    // Painted at the first call and shared by all later ones. At 100 pixels per unit, 128 by 64
    // pixels make 1.28 by 0.64 units.
    static const auto sprite =
        std::make_shared<Sprite>(PaintBlob(), SpriteOptions{.pixelsPerUnit = kBlobPixelsPerUnit});
    return sprite;
}

float WorldPerMetre(float scaleMul) {
    return scaleMul * ZARN_TempArt::WorldPerPx() * PX_PER_M * ZARN_TempArt::CHAR_SCALE;
}

Vec2 OnGround(Vec2 screenStep) {
    // A view from 30 degrees above shows depth at half its length, since sin 30° is 0.5. A screen
    // step of (1, 0.5) is therefore (1, 1) on the ground, a true diagonal.
    return {screenStep.x, 2 * screenStep.y};
}

float YawOf(Vec2 screenDirection) {
    // Undoes the foreshortening first, or figures that walk diagonally would face too far
    // sideways.
    const Vec2 direction = OnGround(screenDirection);
    return HeadingOf(direction);
}

bool MobileNoCast() {
    return Platform().IsMobile() && !CastsEverywhere();
}

}  // namespace FigureView

Vec2 FigureLens::Feet() const {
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
