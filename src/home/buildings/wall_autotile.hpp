// Draws the walls of the flat view, joined to their neighbours.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>

#include "base/grid/build_grid.hpp"
#include "core/periodic.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/scene/node.hpp"
#include "home/town_on_show.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

// ---- How the cells of a town's walls join up

/// The gate cells in a line that one belongs to.
struct GateRun {
    Int2 axis{1, 0};
    int length = 1;
    bool frontIsMin = true;  ///< its low end is the one nearer the viewer
    bool isFront = false;    ///< this cell is the nearer end, which draws the gate

    bool operator==(const GateRun&) const = default;
};

/// What one wall cell has around it.
struct WallJoint {
    static constexpr Int2 kSides[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

    bool Joins(int side) const { return (mask >> side & 1) != 0; }
    bool IsCorner() const { return Joins(0) != Joins(1) && Joins(2) != Joins(3); }
    bool operator==(const WallJoint&) const = default;

    int mask = 0;  ///< a bit for each of `kSides` on which a wall or a gate stands
    std::optional<GateRun> gate{};
};

class WallLayout {
public:
    /// Replaces what the cell had.
    void Add(Int2 cell, bool gate) { isGate_[K(cell)] = gate; }
    bool Has(Int2 cell) const { return isGate_.contains(K(cell)); }

    WallJoint JointAt(Int2 cell, bool gate, const CellLayout& cells) const;

private:
    static std::int64_t K(Int2 cell) { return std::int64_t{100000} * cell.x + cell.y; }
    bool HasGate(Int2 cell) const;
    Int2 GateAxis(Int2 cell) const;
    GateRun RunThrough(Int2 cell, const CellLayout& cells) const;

    std::unordered_map<std::int64_t, bool> isGate_;
};

/// Cuts the pieces of a wall from its family's pictures, and shears them onto the grid. A piece
/// whose art is missing is left out. Equal pieces share their mesh and material.
class WallPieces {
public:
    static constexpr float VSCALE = 0.8f;  ///< the height of an art pixel against its width
    static constexpr float SINK = 14;      ///< art pixels by which a piece is lowered
    static constexpr float PX_PER_CELL = 64;

    struct Place {
        Handle<Node> tile;
        std::string family;
        Vec3 centre{0.0f};
        Vec3 step{0.0f};  ///< of one cell along the wall, in the world
    };

    /// From the middle of a cell to its edge; `direction` is 1 or -1, and `coordinate` is the
    /// cell's along the wall.
    void Half(const Place& place, int coordinate, int direction);
    void Post(const Place& place);
    void DrawGate(const Place& place);

private:
    struct Art {
        std::string key;
        Ref<const SetJ> set;
        Ref<Texture> sheet;
        float pixelsPerCell = PX_PER_CELL;
        Vec2 pixel{0.0f};  ///< in world units
        float shear = 0;   ///< which brings its base line onto the wall's axis
    };

    /// Pixels count from the top left of the frame.
    struct Cut {
        float left = 0;
        float right = 0;
        Vec2 pivot{0.0f};
    };

    static std::optional<Art> Load(const Place& place, std::string_view suffix);
    static Cut Whole(const SetJ& set);
    static MeshData Shape(const Art& art, const Cut& cut);
    void Quad(Handle<Node> tile, const Art& art, const Cut& cut, Vec3 pivot, int order);

    std::map<std::string, Ref<Material>> mats;
    std::map<std::pair<std::string, float>, Ref<Mesh>> meshes_;  ///< by art and left column
};

/// Every wall gets a tile in place of its own art, which is built again only when it would differ.
class ZARN_WallAutotile : public Component {
public:
    static void Boot();
    static void RefreshNow();

    /// The tiles built since the start.
    static inline int rebuilds = 0;

private:
    struct TileKey {
        Int2 cell{0};
        WallJoint joint;
        int level = 0;
        std::string family;
        int lift = 0;  ///< the sorting order of a wall that is being moved

        bool operator==(const TileKey&) const = default;
    };

    struct TileState {
        TileKey key;
        Handle<Node> root;
    };

    static inline Handle<ZARN_WallAutotile> _i;

    void Update() override;
    void Refresh(const BuildGrid& grid);
    Handle<Node> Build(const Building& wall, const TileKey& key, const BuildGrid& grid);
    void AddPieces(Handle<Node> tile, const TileKey& key, const BuildGrid& grid);

    Periodic timer{.seconds = 0.2f};
    std::map<Handle<Building>, TileState> states;
    WallPieces pieces_;
};

}  // namespace Orvessa::Keepwright
