// The few ways in which a room shows that something was struck.
#pragma once

#include <string>
#include <string_view>

#include "engine/math/vectors.hpp"
#include "world3d/impact.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// Points, widths and radii are in metres of the room.
namespace MpFx {

/// A particle effect by its name, facing the camera. The town's scene has its own effects: there it
/// plays none.
void Efk(const ZARN_MpLab& lab, const std::string& name, Vec3 at, float scale);

void Dust(const ZARN_MpLab& lab, Vec3 at, float width);

struct Blow {
    std::string_view sect;  ///< of whoever strikes
    Vec3 from{0.0f};
    Vec3 at{0.0f};
    float radius = 0.0f;
    WorldImpact::Force force = WorldImpact::Force::LIGHT;
    std::string_view source;
};
/// Lets the scenery of the town answer a blow.
void React(const ZARN_MpLab& lab, const Blow& blow);

}  // namespace MpFx
}  // namespace Orvessa::Keepwright
