// The 3D scene behind the 2D view. See docs/world3d.md.
#pragma once

#include <memory>

#include "engine/render/camera.hpp"
#include "launch/option.hpp"
#include "sim/battle.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

class WorldDirector;
class WorldScene;

/// Builds a 3D scene of whichever town is on show, and keeps it locked under the 2D view. It only
/// presents: nothing here changes a battle or speaks to the server. Every static may be called
/// while there is no instance.
class ZARN_World3D : public Component {
public:
    static constexpr int LAYER = 30;     ///< ground, buildings and plants
    static constexpr int FX_LAYER = 26;  ///< effects, which are drawn over the 2D sprites
    /// What the scene is built from (the camera, the 2D grounds) must update before this.
    static constexpr int kExecutionOrder = 100;

    /// Makes the instance, unless the options switch 3D off everywhere.
    static void Boot();

    // ---- The options

    /// Battles and replays are in 3D,
    static constexpr OnWhenOne On{"-zarnworld3d"};
    /// and so is the town.
    static constexpr OnWhenOne HomeOn{"-zarnhome3d"};
    /// Replays are, if battles are.
    static constexpr OnWhenOne ReplayOn{"-zarnreplay3d", true};
    /// Describes a replay's first sites in the log.
    static constexpr OnWhenOne ReplayDiag{"-zarnreplay3ddiag"};
    /// Planar shadows are wanted.
    static constexpr OnWhenOne ShadowsOn{"-zarnshadow"};

    // ---- What is there

    /// A scene is built, and not switched to the 2D view.
    static bool Shown();
    /// The scene that is built is the player's own town.
    static bool InHome();
    /// Figures can stand in it: it has a camera, and is `Shown` or `InHome`.
    static bool IsUp();
    static int Layer3D() { return LAYER; }
    static Handle<Camera> Cam3();
    static Handle<Camera> FxCam();
    /// Null while the replay viewer is up.
    static std::shared_ptr<Battle> LiveSim();

    /// Switches between the 3D view and the 2D view.
    static void SetShow(bool on);
    /// The developer's grid, footprints and targets.
    static void SetOverlay(bool on);
    /// Call it in every frame in which something is drawn on `FX_LAYER`.
    static void FxWant();
    /// Lights the scene by `worldWeather`.
    static void WeatherLight();

    // ---- Between the two views; see `WorldMapping`

    /// That of the last scene built.
    static const WorldMapping& Mapping();
    /// Unchanged without an instance.
    static Vec3 To2D(Vec3 point);
    /// Nothing without a scene. At height 0 the point follows `GroundH`.
    static std::optional<Vec3> To3D(Vec3 point, float height = 0);
    static Vec2 ScreenDir(Vec3 direction);
    static Vec3 ScreenVec(float dx, float dy);
    /// Zero without a scene.
    static Vec3 TowardCam();
    static float Mpc() { return Mapping().MPC; }
    static float WorldPerM() { return Mapping().S; }

    /// Set by a terrain while it is there; otherwise the ground is flat.
    static inline GroundHeight GroundH;

    ZARN_World3D();
    ~ZARN_World3D() override;

    int ExecutionOrder() const override { return kExecutionOrder; }

private:
    /// Null while nothing is built.
    static WorldScene* Scene();

    static inline Handle<ZARN_World3D> _i;

    void Update() override;
    void LateUpdate() override;
    void OnDestroyed() override;

    std::unique_ptr<WorldDirector> director_;
};

}  // namespace Orvessa::Keepwright
