/*
 * Builds the walls and gates of a town from its layout. WallsOf gathers the wall cells, which are
 * then sorted into gates and plain ones; an opening gets one gate for all its cells, and a plain
 * cell gets a piece for each direction in which its run goes. The map learns under each wall's
 * number which pieces it holds, so that they can be hidden when it falls.
 */
#include "realtime/war/village/village_walls.hpp"

#include <algorithm>

#include "world3d/city/city_parts.hpp"
#include "world3d/city/gates.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/wall_piece.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A cell of the layout's walls.
struct VillageWall {
    Int2 cell{0};
    int index = 0;  ///< among the walls
    int level = 1;
    bool gate = false;
};

/// The later of two walls on one cell counts.
std::vector<VillageWall> WallsOf(std::span<const Data::Building> layout) {
    std::vector<VillageWall> walls;
    int index = 0;
    for (const Data::Building& building : layout) {
        if (building.id != Data::BuildingID::wall) {
            continue;
        }
        // The number counts every wall of the layout, even one that is replaced on its cell. Walls
        // on cells A, A and B leave A with 1 and B with 2, so the numbers still fit the layout.
        const VillageWall wall{.cell = {building.x, building.y},
                               .index = index++,
                               .level = Clamp(building.level, 1, 8),
                               .gate = building.zarnTag == Data::BuildingTag::kGate};
        const auto earlier = std::ranges::find(walls, wall.cell, &VillageWall::cell);
        if (earlier == walls.end()) {
            walls.push_back(wall);
        } else {
            *earlier = wall;
        }
    }
    return walls;
}

/// Stands a piece on a point of the town's grid.
Handle<Node> Piece(Handle<Node> parent, const std::string& asset, Vec2 cell, bool alongX,
                   PieceSize size) {
    const Handle<Node> piece = AddKitPiece(parent, "wall_" + asset, asset, size);
    if (piece) {
        const MpPoint at = WarPlot::Local(cell.x, cell.y);
        piece->SetLocalPosition({at.x, 0, at.z});
        piece->SetLocalRotation(Yaw(alongX ? 0 : 90));
    }
    return piece;
}

// Tier kits grow by 0.1 a level, from 1.9 at level 1 to 2.6 at level 8. The others have three
// steps: 1.9 up to level 3, 2.2 up to level 7 and 2.6 above.
float GateHeight(const std::string& asset, int level) {
    if (AssetTable::IsTierKit(asset)) {
        return 1.9f + 0.1f * static_cast<float>(level - 1);
    }
    return level > 7 ? 2.6f : level >= 4 ? 2.2f : 1.9f;
}

Handle<Node> Gate(Handle<Node> parent, const GateOpening& opening, int level) {
    constexpr int kOverlap = 2;  // cells of wall that the gate reaches over, both ends together
    const std::string asset = KitLibrary::GateAsset(level);
    // Measured along the gate's own direction: an opening 3 cells wide along x gets a gate of 5.
    const int cells = (opening.alongX ? opening.foot.width : opening.foot.height) + kOverlap;
    return Piece(parent, asset, opening.foot.Center(), opening.alongX,
                 {static_cast<float>(cells) * WarPlot::CELL, GateHeight(asset, level)});
}

}  // namespace

ZARN_KvVillage::WallCount BuildVillageWalls(Handle<Node> parent,
                                            std::span<const Data::Building> layout,
                                            ZARN_KvVillage::WallMap* map) {
    // Each piece is 4% longer than its cell, so that neighbours run into each other and leave no
    // gap.
    constexpr float kOverlap = 1.04f;
    constexpr float kLower = 0.95f;  // than at home
    const std::vector<VillageWall> walls = WallsOf(layout);
    CellMask all;
    CellSet gates;
    CellSet plain;
    std::map<Int2, int, CellOrder> indexOf;
    for (const VillageWall& wall : walls) {
        // Gate cells are in this mask too, so the run of a wall beside a gate is worked out with
        // the gate's cell filled.
        all.Add(wall.cell);
        (wall.gate ? gates : plain).insert(wall.cell);
        indexOf[wall.cell] = wall.index;
    }

    ZARN_KvVillage::WallCount built;
    // Needs indexOf to be complete, which is why the walls are gone through twice: an opening
    // covers cells that the second loop has not reached yet. A cell without a wall would make at()
    // throw.
    const auto hold = [&](Int2 cell, Handle<Node> piece) {
        if (map) {
            map->Add(indexOf.at(cell), piece);
        }
    };
    for (const VillageWall& wall : walls) {
        if (wall.gate) {
            // A gate cell that is no longer in the set belongs to an opening that TakeOpening has
            // already dealt with. The first cell met thus decides the level of the whole gate.
            if (gates.contains(wall.cell)) {
                const GateOpening opening = TakeOpening(wall.cell, gates, plain);
                const Handle<Node> gate = Gate(parent, opening, wall.level);
                built.gates += gate ? 1 : 0;
                for (const Int2& cell : opening.cells) {
                    hold(cell, gate);
                }
            }
            continue;
        }
        const std::string asset = KitLibrary::WallAsset(wall.level);
        const PieceSize size{WarPlot::CELL * kOverlap,
                             kLower * AssetTable::WallHeight(wall.level, asset)};
        const WallRun run = WallRun::Through(wall.cell, all);
        // A corner gets two pieces, one for each direction, both held by the same wall. wallPieces
        // therefore counts pieces and not cells.
        for (const auto& [wanted, alongX] : {std::pair(run.alongX, true), {run.alongY, false}}) {
            if (wanted) {
                const Handle<Node> piece =
                    Piece(parent, asset, Vec2(wall.cell) + 0.5f, alongX, size);
                built.wallPieces += piece ? 1 : 0;
                hold(wall.cell, piece);
            }
        }
    }
    return built;
}

}  // namespace Orvessa::Keepwright
