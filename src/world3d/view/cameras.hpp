// The two cameras of the 3D world, which follow the main one.
#pragma once

#include "core/periodic.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// Adds the camera that draws the 3D world, just before the main camera draws the 2D view on top.
/// Its view matrix holds the mapping, so it sees each point where the main camera sees that
/// point's 2D image. Its node is never turned: directions come from `Camera::View`.
class WorldCamera : public Component {
public:
    Handle<Camera> GetCamera() const { return cam3; }

    /// Stops the main camera from wiping the picture, and from seeing the 3D layers.
    void TakeMain();
    /// Lets it clear as it did. The 3D layers stay hidden from it.
    void ReleaseMain();

    /// False when the main camera has a perspective, which cannot be followed.
    bool SyncCamera(const WorldMapping& mapping) const;

private:
    void OnCreated() override;
    void PreR(Camera& camera);
    void PostR(Camera& camera);

    Handle<Camera> cam3;
    Handle<Camera> taken_;
    CameraClear mainClear = CameraClear::Color;
};

/// Draws 3D effects over the 2D sprites, but behind the buildings that stand in front of them. The
/// camera is made at the first request, and is on only while requests keep coming. Its depth buffer
/// starts with just those buildings that could hide an effect.
class EffectCamera {
public:
    /// Where the effects are, in the 2D world. Their renderer rewrites both lists in every frame.
    static inline std::vector<Rect> FxScreenRects;
    /// The farthest depth of each; an effect without one is hidden by whatever overlaps it.
    static inline std::vector<float> FxDepthMax;

    // For measurements.
    static inline int FxFrames = 0;
    static inline int DepthDraws = 0;  ///< in this frame
    static inline int DepthDrawsMax = 0;
    static inline int DepthCandidates = 0;

    explicit EffectCamera(Handle<Node> sceneRoot) : root_(sceneRoot) {}

    void Want();
    /// Once a frame, after `world` has followed the main camera.
    void Follow(Handle<Camera> world, const WorldMapping& mapping, bool shown);
    Handle<Camera> GetCamera() const { return camF; }

    Handle<Node> ground;  ///< never hides an effect

private:
    void Create();
    void FindOccluders();
    void BuildDepthNear(const WorldMapping& mapping);

    Handle<Node> root_;
    Handle<Camera> camF;
    Ref<Material> depthMat;
    std::vector<Handle<MeshRenderer>> occluders_;
    float wantedUntil_ = 0;
    Periodic scan_{.seconds = 2};
};

}  // namespace Orvessa::Keepwright
