// Builds trails and waves: rows of vertices, joined into bands.
#pragma once

#include <initializer_list>

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa {

struct RibbonVertex {
    Vec3 at{0};
    Color color = kWhite;
    Vec2 uv{0};
};

/// With `Both` every triangle is there twice, once for each winding.
enum class RibbonSides { One, Both };

/// Adds one strip to a mesh; a second builder on the same mesh adds another.
///
///     RibbonBuilder strip(ClearRibbon(*renderer), RibbonSides::Both);
///     for (const TrailRow& row : SmoothTrail(samples, 4)) {
///         strip.Row({{row.tip, steel}, {row.Across(0.3f), kClear}});
///     }
class RibbonBuilder {
public:
    RibbonBuilder(MeshData& mesh, RibbonSides sides) : mesh_(mesh), sides_(sides) {}

    /// The vertices across the strip, joined to the row before. Every row has equally many.
    void Row(std::initializer_list<RibbonVertex> across);

private:
    void JoinLastRows(std::uint32_t width);

    MeshData& mesh_;
    RibbonSides sides_;
    int rows_ = 0;
};

struct RibbonPlace {
    std::string name;
    Handle<Node> parent{};
    int layer = 0;
};

/// A node at the world's origin with an empty mesh of its own, so that vertices are world points.
Handle<MeshRenderer> MakeRibbon(const RibbonPlace& place, Ref<Material> material);

/// Empties its mesh, and gives it to be filled again.
MeshData& ClearRibbon(MeshRenderer& ribbon);

}  // namespace Orvessa
