// For developers: what a figure's materials and picture really are.
#pragma once

#include <string>

#include "engine/render/frame_series.hpp"
#include "engine/render/material.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A body material of the older families, simplified as `HeroSwitches::Dbg` asks; mostly itself.
Ref<Material> DebugMat(const Ref<Material>& material);

/// One line on the material and on every light of the scene; "null" without a material.
std::string DescribeMaterial(const Ref<Material>& material);
/// The same for the figure's first skin.
std::string DescribeNow(const HeroRig& rig);

/// Adds the figure's picture to the series, and gives "x,y,lag": where its right hand is in that
/// picture, and how many degrees its weapon trails. Empty without a picture, or when it cannot be
/// written.
std::string DumpRT(const HeroRig& rig, FrameSeries& pictures);

}  // namespace Orvessa::Keepwright
