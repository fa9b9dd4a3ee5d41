// A player's own town on its plot of the war map.
#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>

#include "core/lookup.hpp"
#include "data/building.hpp"
#include "engine/render/renderer.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// The caller makes a node on the plot, builds the town below it, and keeps the records while the
/// node lives.
class ZARN_KvVillage {
public:
    static constexpr float CELL = WarPlot::CELL;

    /// What a building shows near, farther off and far away.
    struct Lod {
        static constexpr int kHidden = -1;

        void Set(int level);

        Handle<Node> t;
        std::vector<Handle<Renderer>> r0;
        std::vector<Handle<Renderer>> r1;
        std::vector<Handle<Renderer>> r2;
        bool hall = false;  ///< seen from everywhere
        int cur = -2;       ///< the level that shows
    };

    /// One building, in the order of the layout.
    struct Bld {
        Handle<Node> t;  ///< empty when the kit has no model for it
        Data::BuildingID id{};
        int level = 1;
        int hp = 100;  ///< percent
        bool dead = false;
        float hitT = 0;  ///< when it was last seen to be hit

        // Its name tag, which the war sets.
        bool tagOk = false;
        Vec3 tagTop{0};
    };

    /// The server names fallen walls by their place among the layout's walls.
    class WallMap {
    public:
        void Add(int wall, Handle<Node> piece);
        /// Hides the pieces that no standing wall holds any more. Gives the place of the last of
        /// them, or nothing for a wall that is unknown or has fallen before.
        std::optional<Vec3> Fall(int wall);
        /// A place of each wall that stands.
        std::vector<Vec3> Standing() const;
        /// All that is left of them.
        std::vector<Handle<Node>> Pieces() const;

    private:
        std::map<int, std::vector<Handle<Node>>> byIdx;
        std::map<Handle<Node>, int> refs;  ///< how many standing walls hold a piece
    };

    /// What to fill while a village is built; all but `lods` may be left out.
    struct Records {
        std::vector<Lod>& lods;
        std::vector<Bld>* buildings = nullptr;
        WallMap* walls = nullptr;
    };

    /// How many pieces of the town's walls were built.
    struct WallCount {
        int wallPieces = 0;
        int gates = 0;
    };
    static WallCount Build(Handle<Node> parent, std::span<const Data::Building> layout,
                           const Records& records, bool withWalls);

    /// Once a frame. `unit` is world units to a metre.
    static void LodTick(std::vector<Lod>& lods, Vec3 camera, float unit);

    /// Scales a model until it fills its footprint.
    static void FitFoot(Handle<Node> model, int columns, int rows);

private:
    static void AddLod(Handle<Node> building, bool hall, std::vector<Lod>& lods);
};

/// A player's village in a war: how it stands, as far as the client knows.
struct WarVillage {
    /// Null when it has none that can be seen.
    const ZARN_KvVillage::Bld* TownHall() const {
        return FindWhere(blds, [](const ZARN_KvVillage::Bld& building) {
            return building.id == Data::BuildingID::townhall && building.t;
        });
    }

    std::string kvOwner;  ///< whose it is; what a player has written
    bool mine = false;

    Handle<Node> base;   ///< on the plot, once the land stands
    Handle<Node> ruins;  ///< what is left of fallen buildings
    bool isBuilt = false;
    std::vector<ZARN_KvVillage::Bld> blds;  ///< without walls
    ZARN_KvVillage::WallMap walls;

    bool kvFallen = false;                 ///< with its town hall
    std::set<int> kvWallDown;              ///< all walls that have fallen
    std::vector<std::uint8_t> healthTold;  ///< as in `WarBuildingsTail`, for when it is built anew
};

}  // namespace Orvessa::Keepwright
