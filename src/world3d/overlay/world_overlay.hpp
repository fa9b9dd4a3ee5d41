// Lines on the 3D ground.
#pragma once

#include "engine/math/vectors.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "sim/state/geometry.hpp"
#include "world3d/mapping.hpp"
#include "world3d/world_building.hpp"

namespace Orvessa::Keepwright {

/// A point of the simulation on the town's grid, which has no border.
inline Vec2 TownCells(Sim::BattleVector2 point) {
    const Sim::BattleVector2 inTown = Sim::WithoutBorder(point);
    return {inTown.x, inTown.y};
}

/// The grid and the footprints, and over them lines that are drawn anew in every frame.
class WorldOverlay {
public:
    WorldOverlay(Handle<Node> sceneRoot, const WorldMapping& mapping,
                 const WorldBuildings& buildings);

    void SetShown(bool shown) const { overlayRoot->SetActive(shown); }
    /// The live battle's units, with their targets and ranges.
    void DrawDynamic() const;
    /// At home the grid fades with the 2D build grid, and outlines the building in hand.
    void HomeGrid(bool show3D) const;

private:
    WorldMapping mapping_;
    Handle<Node> overlayRoot;
    Ref<Material> lineMat;
    Ref<Mesh> dynLines;
};

}  // namespace Orvessa::Keepwright
