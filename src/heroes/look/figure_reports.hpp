// For developers: what a figure's materials and picture really are.
#pragma once

#include <string>

#include "engine/render/assets/material.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A body material of the older families, simplified as `HeroSwitches::Dbg` asks; mostly itself.
Ref<Material> DebugMat(const Ref<Material>& material);

/// One line on the material and on every light of the scene; "null" without a material.
std::string DescribeMaterial(const Ref<Material>& material);
/// One line on the material of the figure's first skin, and on every light of the scene.
std::string DescribeNow(const HeroRig& rig);

/// Adds the figure's picture to the series, and gives "x,y,lag": where its right hand is in that
/// picture, and how many degrees its weapon trails. Empty without a picture, or when it cannot be
/// written.
std::string DumpRT(const HeroRig& rig, FrameSeries& pictures);

/// In test mode, if it is asked for: the raw frame rate, logged every three seconds. Each line also
/// says how many 3D heroes there were.
class Fps {
public:
    static bool Enabled();

    void Frame();

private:
    float seconds_ = 0;
    int frames_ = 0;
    float worst_ = 0;  ///< the longest frame, in seconds
};

class ZARN_FpsProbe : public Component {
public:
    /// Makes the one probe, if it is asked for, and lifts every cap on the frame rate.
    static void Ensure();

private:
    void Update() override { log_.Frame(); }

    Fps log_;
};

}  // namespace Orvessa::Keepwright
