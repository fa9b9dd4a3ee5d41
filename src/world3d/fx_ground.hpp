// The ground by which 3D effects count.
#pragma once

#include <optional>

#include "engine/math/vectors.hpp"

/// Effects count as on level ground, from their first point to their last. The view has no
/// perspective, so on hills that point of level ground serves which shows at the same pixel.
namespace Orvessa::Keepwright::FxGround {

/// For all that is drawn on `FX_LAYER`. On level ground it is `ZARN_World3D::To3D`, and like that
/// gives nothing without a scene.
std::optional<Vec3> ToFlat(Vec3 point, float height = 0);

/// Takes a point from `ToFlat` to the land that shows there, for a mark among the scenery.
Vec3 OntoLand(Vec3 flat);

}  // namespace Orvessa::Keepwright::FxGround
