// Cameras draw the renderers of some layers into the screen or a render texture, and post effects
// rework their pictures.
#pragma once

#include "core/signal.hpp"
#include "engine/math/rect.hpp"
#include "engine/render/assets/render_texture.hpp"
#include "engine/render/record/camera_view.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

enum class CameraClear { Color, DepthOnly, Nothing };

struct Ray {
    Vec3 origin;
    Vec3 direction;  ///< of length 1
};

/// A draw that a camera makes before its own, whatever the renderer's layer: a depth pre-pass.
struct EarlyDraw {
    Handle<Renderer> renderer;
    Ref<Material> material;
    int subMesh = 0;
};

/// Looks along its node's forward axis. An enabled camera draws every frame.
class Camera : public Component, public Roster<Camera> {
public:
    /// The first enabled camera with `isMain`, or none.
    static Handle<Camera> Main();
    /// Raised for every camera before it culls; the last moment to move things or fill meshes.
    static inline Signal<Camera&> preCull;
    /// Raised for every camera after it has drawn.
    static inline Signal<Camera&> postRender;

    /// Draws into `target` now, enabled or not. Without a target nothing happens.
    void Render();

    PixelRect TargetArea() const;
    /// The part of its target that it fills, in pixels.
    PixelRect PixelArea() const;
    float Aspect() const;
    /// World to view space; see camera_view.hpp for its axes.
    Mat4 ViewMatrix() const;
    Mat4 ProjectionMatrix() const;
    CameraView View() const;

    // Viewport points run 0..1 and screen points in pixels, both from the bottom left. Their z is
    // the distance in front of the camera.
    Vec3 WorldToViewport(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ViewportToWorld(Vec3 point) const;
    Vec3 ScreenToWorld(Vec3 point) const;
    /// Starts on the near plane.
    Ray ScreenToRay(Vec2 point) const;

    bool isMain = false;
    float depth = 0;  ///< cameras draw from the lowest to the highest
    CameraClear clear = CameraClear::Color;
    Color background{0, 0, 0, 1};
    LayerMask layers = kAllLayers;
    Rect viewport{0, 0, 1, 1};
    Ref<RenderTexture> target;  ///< none: the screen

    bool orthographic = false;
    float orthographicSize = 5;  ///< half the height in view
    float fieldOfView = 60;      ///< vertical, in degrees
    float nearPlane = 0.3f;
    float farPlane = 1000;
    std::optional<float> fixedAspect;
    std::optional<Mat4> explicitView;
    std::optional<Mat4> explicitProjection;

    std::vector<EarlyDraw> earlyDraws;

private:
    /// In doubles: a float is too coarse for a camera that stands far out.
    glm::dmat4 PreciseViewMatrix() const;
};

/// Reworks a camera's finished picture, from the camera's own node. Cameras share their target, so
/// it also grades the cameras before.
class PostEffect : public Component, public Roster<PostEffect> {
public:
    /// Fills `destination` from `source` with `Graphics::Blit`. Called only when pixels are made,
    /// so keep timers in `Update`.
    virtual void Apply(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination) = 0;
};

}  // namespace Orvessa
