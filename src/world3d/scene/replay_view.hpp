// What a replay needs besides its scene.
#pragma once

#include <span>

#include "world3d/world_building.hpp"

namespace Orvessa::Keepwright {

class WorldScene;

struct Framing {
    Vec2 centre;
    float zoom = 0;
};

/// A view of the bulk of some points of the 2D world, which a few far ones do not widen.
std::optional<Framing> FramingOf(std::span<const Vec2> points, float aspect);

class ReplayView {
public:
    /// In every frame of a replay: frames its town once, and keeps the 3D view from being wiped.
    void Attend(WorldScene& scene, int replaySerial);

private:
    static void ReplayFocus();

    int replayFocused = -1;
    int replayCamFix = 0;
};

}  // namespace Orvessa::Keepwright
