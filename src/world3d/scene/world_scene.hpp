// One built 3D scene.
#pragma once

#include "world3d/ground/ground.hpp"
#include "world3d/overlay/world_overlay.hpp"
#include "world3d/view/cameras.hpp"
#include "world3d/view/world_lights.hpp"

namespace Orvessa::Keepwright {

/// Cameras, lights, ground, overlay and city under one root. It is cleared by being destroyed.
class WorldScene {
public:
    /// Makes the root, the camera and the lights; `Fill` adds the town.
    WorldScene(const WorldMapping& mapping, bool home);
    ~WorldScene();
    WorldScene(const WorldScene&) = delete;
    WorldScene& operator=(const WorldScene&) = delete;

    void Fill(const WorldBuildings& buildings, GroundCache& cache);

    /// It dies with the engine's scene that it was built in.
    bool IsLost() const { return !root; }
    bool Shown() const { return show3D; }
    void SetShow(bool on);
    void SetOverlay(bool on);
    bool OverlayOn() const { return overlay; }
    /// Once a frame, after everything has moved.
    void Follow();

    const WorldMapping mapping;
    const bool homeMode;
    const Handle<Node> root;
    const Handle<WorldCamera> camera;
    WorldLights lights;
    EffectCamera effects;

private:
    void HideFlatGrounds(bool hidden) const;
    void TickShadows();

    Handle<Node> ground;
    std::optional<WorldOverlay> lines_;
    bool show3D = true;
    bool overlay = false;
    bool sunAligned = false;
    std::optional<float> censusAt;
};

}  // namespace Orvessa::Keepwright
