// The hills of a battlefield, of which there are usually none, and the trees round its lanes.
#pragma once

#include "net/wire/battlefield/map.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {

/// A fortress stands on a plateau at either end, with a mound between them; beyond the field the
/// land rises to mountains.
struct BfTerrain {
    /// Whether battlefields have hills.
    static bool BfTerrainOn();
    /// As the launch options want it.
    static BfTerrain Of(const BfMap& map);

    float length = 0.0f;  ///< of the field, and its width
    float width = 0.0f;
    float hHill = 0.0f;  ///< the mound's height
    float hPlat = 0.0f;  ///< the plateaus' height

    float GroundY(float x, float z) const;

private:
    float PlateauAt(float x, float z) const;
    float BeyondAt(float x, float z) const;
};

/// The trees and shrubs round the lanes. They stand where nobody can walk: shrubs along the edge of
/// the field, then low trees, and tall ones behind those. The same map gives the same forest.
std::vector<MpKit::Plant> PlanBfForest(const BfMap& map, const ZarnMpGrid& grid, int most);

}  // namespace Orvessa::Keepwright
