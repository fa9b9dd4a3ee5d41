// The light that a sect hero's blade leaves behind in the 3D world, in the colour of its element.
#pragma once

#include <vector>

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/trail_samples.hpp"

namespace Orvessa::Keepwright {

class BladeRibbon {
public:
    static constexpr int kMaxSamples = 10;

    /// That of the player's hero.
    static Color RndElemColor();

    BladeRibbon() = default;
    BladeRibbon(const BladeRibbon&) = delete;
    ~BladeRibbon();

    /// Points are in the 3D world. The oldest sample gives way.
    void Add(const TrailSample& sample);
    /// In each frame of an attack.
    void Hold() { rFade_ = 1; }
    /// In each other frame.
    void RndTrailFade(float dt);
    void RndTrailBuild();

    /// For this frame, as another layer draws the slash.
    void Hide();

private:
    std::vector<TrailSample> samples_;
    float rFade_ = 0;
    Handle<MeshRenderer> ribbon_;  ///< made when there is first something to show
};

}  // namespace Orvessa::Keepwright
