// The four point lights that blows flash in the 3D world.
#pragma once

#include "engine/math/color.hpp"
#include "world3d/react/impact.hpp"

namespace Orvessa::Keepwright::Skills {

/// The light that an element gives.
Color ElCol(WorldImpact::El element);

/// One of the four. The newest flashes have them: a later one may take it over, and what its old
/// owner says is then ignored.
class FxLight {
public:
    /// Dark until its colour is set.
    static FxLight Take(Vec3 at, float range);

    void Set(Color color) const;

private:
    FxLight(int slot, int owner) : slot_(slot), owner_(owner) {}

    int slot_;
    int owner_;
};

}  // namespace Orvessa::Keepwright::Skills
