// Ice in facets: boulders, splinters, crystals that grow from the ground.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// From its foot to its tip.
struct IceColors {
    Color foot;
    Color middle;
    Color tip;
    float middleAt = 0.55f;
};

/// `corners` holds three points for each triangle. None is shared, so that each facet catches the
/// light by itself.
MeshDef MakeIceDef(const std::string& name, const std::vector<Vec3>& corners,
                   const IceColors& colors);
MA MakeIce(Seq& fx, const MeshDef& ice);

}  // namespace Orvessa::Keepwright::Skills
