// Trails and waves that are built anew in every frame: where a blade has been, the smooth curve
// through those places, and the bands of vertices along it.
#pragma once

#include <initializer_list>
#include <span>
#include <vector>

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa {

/// The blade at one moment.
struct TrailSample {
    /// The point that lies that share of the way from `tip` to `inner`, or beyond either.
    Vec3 Across(float share) const { return LerpUnclamped(tip, inner, share); }
    /// 1 when new, 0 at the end of its life.
    float Freshness() const { return Clamp01(1 - age / life); }

    Vec3 tip{0};
    Vec3 inner{0};
    float age = 0;
    float strength = 1;  ///< how fast the blade moved, by its owner's measure
    float life = 1;
};

/// A place on or between the samples. Its life is that of the sample before it.
struct TrailRow : TrailSample {
    int sample = 0;   ///< the one at or before it
    float along = 0;  ///< 0 at the oldest sample, 1 at the newest
};

/// The uniform Catmull-Rom point at `u` of the way from `from` to `to`.
Vec3 CR(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float u);

/// `steps` rows from each sample to the next, oldest first, and a last one on the newest.
std::vector<TrailRow> SmoothTrail(std::span<const TrailSample> samples, int steps);

/// Drops those that grow older than their life.
void AgeTrail(std::vector<TrailSample>& samples, float seconds);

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
