// The ground of the war of ten against ten, as the client walks on it and sees it.
#pragma once

#include <functional>
#include <memory>

#include "engine/render/assets/material.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/scene/node.hpp"
#include "sim/war_map/war_map.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {

/// What the ground's surface is made from. Both the baked map and a freshly grown one can give it.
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
    /// The range of the heights in `HeightTex`, and the metres that it covers.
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

/// Heights, flags and places come with `WarMap`; all are in metres from the map's corner.
class ZARN_KvGround final : public WarMap {
public:
    /// Null for a file that is no war map.
    static std::unique_ptr<ZARN_KvGround> Load(ByteView bytes);

    /// Whether there is water to speak of.
    bool KvWet(MpPoint at) const {
        constexpr float kPuddle = 0.15f;  // metres
        return HeightAt(at.x, at.z) < SeaLevel - kPuddle;
    }

    /// Shows the map, the land round it and the water below `parent`, in that order. The materials
    /// are the two below; the water's gets the heights of this ground.
    std::vector<Handle<Node>> Build(Handle<Node> parent, const Ref<Material>& terrain,
                                    const Ref<Material>& water, int layer) const;

private:
    explicit ZARN_KvGround(WarMap map) : WarMap(std::move(map)) {}
};

/// What the ground is painted with. With `photographs`, pictures that begin with "kv_ph_" come
/// before the usual ones, if there are any, and their normal maps ("kv_ph_rock_n") give them
/// relief.
Ref<Material> WarTerrainMaterial(bool photographs);
Ref<Material> WarWaterMaterial();

}  // namespace Orvessa::Keepwright
