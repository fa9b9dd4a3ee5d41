#pragma once

#include <string>

/// What there is to draw, a line each.
namespace Orvessa::Keepwright::SceneCensus {

/// Every enabled camera with its settings.
std::string DescribeCameras();
/// The render textures in memory, the big ones by name.
std::string DescribeRenderTextures();
/// How many renderers of each kind are seen, and the lights and particles.
std::string DescribeVisible();

}  // namespace Orvessa::Keepwright::SceneCensus
