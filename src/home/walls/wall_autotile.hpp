// Draws the walls of the flat view, joined to their neighbours.
#pragma once

#include <map>

#include "core/periodic.hpp"
#include "home/town_on_show.hpp"
#include "home/walls/wall_layout.hpp"
#include "home/walls/wall_pieces.hpp"

namespace Orvessa::Keepwright {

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
