#pragma once

#include <array>

#include "engine/render/light.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// The sun that lights the town, the rig that lights the figures, and the light from all around.
class WorldLights {
public:
    explicit WorldLights(Handle<Node> sceneRoot);

    /// Turns the sun so that shadows fall to the lower right of the screen.
    void AlignSun(const WorldMapping& mapping);
    /// Takes colours, strengths and the sun's height from `worldWeather`.
    void ApplyWeather() const;

private:
    void PointSun() const;

    float sunYaw = -35;
    std::array<Handle<Light>, 3> charRig;  ///< key, fill and rim
    Handle<Light> sun;
};

}  // namespace Orvessa::Keepwright
