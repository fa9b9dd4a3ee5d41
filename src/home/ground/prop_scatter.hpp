// Where props grow. The draws are seeded and in a fixed order, so a layout never changes.
#pragma once

#include <array>
#include <optional>
#include <span>

#include "base/grid/build_grid.hpp"
#include "core/random.hpp"
#include "data/record.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "home/ground/ground_mask.hpp"

namespace Orvessa::Keepwright {

// ---- The trees, bushes, rocks, tufts, flowers and stones that are scattered over a flat ground

/// A picture in the atlas. Rows count from the top.
struct PFrame {
    std::string cat;
    int x = 0;
    int y = 0;
    int w = 0;
    int h = 0;
    int footY = 0;  ///< the row of the frame that the prop stands on
};
RECORD(PFrame, cat, x, y, w, h, footY);

struct PJson {
    int atlasW = 0;
    int atlasH = 0;
    std::vector<PFrame> frames;
};
RECORD(PJson, atlasW, atlasH, frames);

enum class PropKind { Tree, Bush, Rock, Tuft, Flower, Stone };

/// Its category in the atlas, and the end of its node's name.
std::string_view NameOf(PropKind kind);
/// It lies on the ground, and need not be sorted among the buildings.
inline bool IsFlat(PropKind kind) {
    return kind >= PropKind::Tuft;
}

struct Prop {
    PropKind kind = PropKind::Tree;
    Ref<Sprite> sprite{};  ///< none for a marker
    Int2 cell{0};
    Vec2 foot{0.0f};  ///< in the world
    float scale = 1;
    bool flip = false;
};

/// A node named by the prefix and the kind. The 3D town plants its own at the same place.
void AddStandingProp(Handle<Node> root, std::string_view prefix, const Prop& prop, int bias = 0);
/// All of them as one mesh, the nearer over the farther.
MeshData FlatMesh(std::vector<Prop> props);

class PropAtlas {
public:
    /// Nothing, and a warning under that tag, when the description or the picture is missing or
    /// unreadable. Frames that are empty or reach outside the picture are skipped.
    static std::optional<PropAtlas> LoadProps(std::string_view logTag);

    /// Null, without a draw, for a kind that has no frames.
    Ref<Sprite> Pick(PropKind kind, Random& random) const;

    Ref<Texture> atlas;

private:
    void Add(const PFrame& frame);

    std::array<std::vector<Ref<Sprite>>, 6> byKind_;
};

/// The props around the home's grid.
std::vector<Prop> ScatterRing(const PropAtlas& atlas, const CellLayout& cells);
/// The places of the props around the home's grid, without pictures: the 3D town still has to know
/// where to plant.
std::vector<Prop> ScatterMarkers(const CellLayout& cells);
/// Small props inside the grid, wherever the buildings may stand.
std::vector<Prop> PrepareInner(const PropAtlas& atlas, const CellLayout& cells);
/// Those of the props that no building, path or paving covers.
std::vector<Prop> Uncovered(std::vector<Prop> props, const std::vector<Plot>& plots,
                            const GroundMask& mask);

/// The props over the whole ground of a battle.
std::vector<Prop> ScatterProps(const PropAtlas& atlas, const CellLayout& cells,
                               const std::vector<Plot>& plots, const GroundMask& mask);

}  // namespace Orvessa::Keepwright
