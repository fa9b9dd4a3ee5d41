// Puts the meshes of a war map into the scene.
#pragma once

#include <functional>

#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "sim/war_map/war_map.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {

/// What the surface is made from. Both the baked map and a freshly grown one can give it.
class LandSurface {
public:
    float SizeX = 0.0f;  ///< metres
    float SizeZ = 0.0f;
    float Cell = 0.0f;
    float SeaLevel = 0.0f;
    const WarGrid<float>& heights;
    const std::vector<WarPoint>& plots;
    float plotRadius = 24.0f;
    /// How far a road has worn the ground, 0..1. `noise` frays its edge, and is 0 on average.
    std::function<float(MpPoint at, float noise)> wearAt;

    /// Squares of the grid, with their edges shared: row by row.
    std::vector<Ref<Mesh>> Tiles() const;
    /// Land and sea floor, far beyond the map's edges.
    Ref<Mesh> Outer() const;
    Ref<Mesh> Water() const;
    /// For the water's shader: the heights from -4 to 4 m in red, and in green, those within half a
    /// metre of the water.
    Ref<Texture> HeightTex() const;
    /// Its range, and the metres that it covers.
    Vec4 HeightRange() const { return {-4, 4, SizeX, SizeZ}; }

private:
    Ref<Mesh> Tile(int column, int row) const;
    Vec3 NormalOf(int ix, int iz) const;
    float HeightAt(float x, float z) const { return Interpolate(heights, x / Cell, z / Cell); }
    float OuterHeight(float x, float z) const;
    /// Each vertex's share of sand, forest, rock and dirt. Only the map itself has dirt.
    void Splat(MeshData& mesh, bool inner) const;
    float Dirt(MpPoint at, float noise) const;
};

/// The map's tiles ("KvChunk"), the land round them ("KvOuter") and the water ("KvWater").
std::vector<Handle<Node>> ShowLand(const LandSurface& surface, Handle<Node> parent,
                                   const Ref<Material>& terrain, const Ref<Material>& water,
                                   int layer);

}  // namespace Orvessa::Keepwright
