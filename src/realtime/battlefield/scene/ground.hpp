// The painted ground of a battlefield: roads along the lanes, ruts, mud, and the paved forts.
#pragma once

#include "engine/render/bitmap.hpp"
#include "net/wire/battlefield/map.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

/// Two pictures of weights for the ground's shader, over a square with a margin round the field.
struct BfGroundPaint {
    static constexpr int kSide = 512;        ///< texels
    static constexpr float kMargin = 24.0f;  ///< metres

    /// Without a grid all ground is as dense as under trees.
    BfGroundPaint(const BfMap& map, const ZarnMpGrid* grid);

    float side = 0.0f;  ///< metres
    Bitmap first{kSide, kSide};
    Bitmap second{kSide, kSide};
};

/// Puts it under the room's root.
void BfGround(const MpScene& scene, const BfMap& map, const ZarnMpGrid* grid);

}  // namespace Orvessa::Keepwright
