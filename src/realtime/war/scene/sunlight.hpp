// The light of a war: warmer than the town's, with the shadows of clouds that pass over the land.
#pragma once

#include "engine/render/light.hpp"
#include "engine/render/texture.hpp"

namespace Orvessa::Keepwright {

/// While it exists, the town's sun shines so, and the picture's colours ignore the weather.
class KvSun {
public:
    KvSun();
    ~KvSun();
    KvSun(const KvSun&) = delete;

private:
    Handle<Light> sun_;
    Color kvSunCol0;  ///< the town's
    float kvSunI0 = 0.0f;
};

/// Patches of shade, which repeat without a seam.
const Ref<Texture>& KvCloudTex();
/// Once a frame.
void MoveClouds();

}  // namespace Orvessa::Keepwright
