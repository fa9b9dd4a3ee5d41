/*
 * Turns the layout of a town into models on a plot and keeps the records by which they are later
 * thinned out with distance or knocked down. `Build` places the buildings first and notes each in
 * the LOD list and the building list, then raises the walls and gates, which register in the
 * `WallMap`. From then on `LodTick` picks what each model shows, and `Fall` takes away wall pieces
 * as their walls are lost. The places in the building list and the numbers of the walls both
 * follow the layout's order, so that order has to be kept.
 */
#include "realtime/war/land/kv_village.hpp"

#include <algorithm>

#include "engine/platform/platform_facts.hpp"
#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "world3d/city/gates.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/walls.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The most detailed level that a village shows, 0 to 2. It is 1 on small devices.
constexpr NumberOption FinestLod{"-zarnkvminlod"};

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
        // The index counts each wall of the layout, even one that a later wall on its cell
        // replaces. Walls on cells A, B, A get 0, 1, 2; the list then holds A with 2 and B with 1,
        // and number 0 holds no piece.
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
    // An empty handle is handed on to the caller, which leaves it out of its count; `WallMap::Add`
    // skips it too.
    const Handle<Node> piece = AddKitPiece(parent, "wall_" + asset, asset, size);
    if (piece) {
        const MpPoint at = WarPlot::Local(cell.x, cell.y);
        piece->SetLocalPosition({at.x, 0, at.z});
        piece->SetLocalRotation(YawTurn(alongX ? 0 : 90));
    }
    return piece;
}

float GateHeight(const std::string& asset, int level) {
    if (AssetTable::IsTierKit(asset)) {
        return 1.9f + 0.1f * static_cast<float>(level - 1);
    }
    return level > 7 ? 2.6f : level >= 4 ? 2.2f : 1.9f;
}

Handle<Node> Gate(Handle<Node> parent, const GateOpening& opening, int level) {
    constexpr int kOverlap = 2;  // cells of wall that the gate reaches over, both ends together
    const std::string asset = KitLibrary::GateAsset(level);
    // An opening three cells long gets a gate five cells long, centred on the opening, so it
    // reaches one cell past either end.
    const int cells = (opening.alongX ? opening.foot.width : opening.foot.height) + kOverlap;
    return Piece(parent, asset, opening.foot.Center(), opening.alongX,
                 {static_cast<float>(cells) * WarPlot::CELL, GateHeight(asset, level)});
}

/// Builds the walls and gates of a town on the war map. `map`, if there is one, learns which wall
/// of the layout holds up which piece.
ZARN_KvVillage::WallCount BuildVillageWalls(Handle<Node> parent,
                                            std::span<const Data::Building> layout,
                                            ZARN_KvVillage::WallMap* map) {
    // Pieces are 4 % longer than a cell, so that neighbours in a run reach into each other and
    // show no gap.
    constexpr float kOverlap = 1.04f;
    constexpr float kLower = 0.95f;  // than at home
    const std::vector<VillageWall> walls = WallsOf(layout);
    CellMask all;
    CellSet gates;
    CellSet plain;
    std::map<Int2, int, CellOrder> indexOf;
    for (const VillageWall& wall : walls) {
        // Gate cells count here as well, so a wall's run is worked out with the gates beside it
        // and not only with plain walls.
        all.Add(wall.cell);
        (wall.gate ? gates : plain).insert(wall.cell);
        indexOf[wall.cell] = wall.index;
    }

    ZARN_KvVillage::WallCount built;
    // A gate is registered once for each cell of its opening, so it takes the fall of all those
    // walls to hide it. `at` throws for a cell that is no wall of the layout.
    const auto hold = [&](Int2 cell, Handle<Node> piece) {
        if (map) {
            map->Add(indexOf.at(cell), piece);
        }
    };
    for (const VillageWall& wall : walls) {
        if (wall.gate) {
            // `gates` is asked again at each gate wall, so a cell that has left the set with an
            // earlier opening does not build a second gate.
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
        // A cell whose wall runs both ways gets two crossed pieces. Both are held by the same wall
        // and fall with it, but they count as two in `wallPieces`.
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

}  // namespace

ZARN_KvVillage::WallCount ZARN_KvVillage::Build(Handle<Node> parent,
                                                std::span<const Data::Building> layout,
                                                const Records& records, bool withWalls) {
    for (const Data::Building& building : layout) {
        if (building.id == Data::BuildingID::wall || building.id == Data::BuildingID::obstacle) {
            continue;
        }
        const int level = std::max(building.level, 1);
        const Handle<Node> model = KitLibrary::IconModel(building.id, level, parent);
        if (model) {
            FitFoot(model, building.columns, building.rows);
            // Position is the middle of the footprint: a building at x = 10 with 3 columns stands
            // at 11.5 cells.
            const MpPoint at =
                WarPlot::Local(static_cast<float>(building.x) + 0.5f * building.columns,
                               static_cast<float>(building.y) + 0.5f * building.rows);
            model->SetLocalPosition({at.x, 0, at.z});
            AddLod(model, building.id == Data::BuildingID::townhall, records.lods);
        }
        // Recorded even without a model. The told health is matched to this list by position, so
        // leaving an entry out would shift the health of all buildings after it.
        if (records.buildings) {
            records.buildings->push_back({.t = model, .id = building.id, .level = level});
        }
    }
    return withWalls ? BuildVillageWalls(parent, layout, records.walls) : WallCount{};
}

// Takes the smaller of the two ratios, so the model keeps its proportions and stays within the
// footprint both ways. Three cells leave it 2.76 cells of room. The least size keeps a model with
// empty bounds from causing a division by zero.
void ZARN_KvVillage::FitFoot(Handle<Node> model, int columns, int rows) {
    constexpr float kFill = 0.92f;
    constexpr float kLeastSize = 0.01f;
    // Measured within the model, whose plot may be turned.
    const Vec3 size = glm::max(LocalBounds(model).Size() * model->LocalScale(), kLeastSize);
    const Vec2 room = Vec2(std::max(columns, 1), std::max(rows, 1)) * (CELL * kFill);
    model->SetLocalScale(model->LocalScale() * std::min(room.x / size.x, room.y / size.z));
}

void ZARN_KvVillage::AddLod(Handle<Node> building, bool hall, std::vector<Lod>& lods) {
    Lod lod{.t = building, .hall = hall};
    for (const auto& renderer : building->GetAllInTree<Renderer>(Inactive::Include)) {
        const std::string& name = renderer->GetNode()->Name();
        (IsLod(name, 1) ? lod.r1 : IsLod(name, 2) ? lod.r2 : lod.r0).push_back(renderer);
    }
    // The order matters: `r1` is filled first, so a model with no coarser parts at all gets `r0`
    // for all three levels instead of vanishing at a distance.
    lod.r1 = lod.r1.empty() ? lod.r0 : lod.r1;
    lod.r2 = lod.r2.empty() ? lod.r1 : lod.r2;
    // `cur` starts at -2, which is no level, so this first call takes effect. The model shows its
    // coarsest parts until `LodTick` chooses.
    lod.Set(2);
    lods.push_back(std::move(lod));
}

void ZARN_KvVillage::Lod::Set(int level) {
    if (std::exchange(cur, level) == level) {
        return;
    }
    const auto enable = [](const std::vector<Handle<Renderer>>& renderers, bool enabled) {
        for (const Handle<Renderer>& renderer : renderers) {
            if (renderer) {
                renderer->SetEnabled(enabled);
            }
        }
    };
    const std::vector<Handle<Renderer>>* const levels[] = {&r0, &r1, &r2};
    // All lists are switched off before one is switched on, because they may share renderers
    // through the fallback in `AddLod`. `kHidden` picks no list, so everything stays off.
    for (const auto* renderers : levels) {
        enable(*renderers, false);
    }
    if (InRange(level, levels)) {
        enable(*levels[level], true);
    }
}

void ZARN_KvVillage::LodTick(std::vector<Lod>& lods, Vec3 camera, float unit) {
    constexpr float kNear = 70;
    constexpr float kMiddle = 160;
    constexpr float kFar = 320;
    constexpr float kFarOfHall = 5000;
    const bool small = Platform().IsMobile() || ZARN_WebEnv::Touch();
    const float finestAsked = FinestLod.Or(small ? 1.0f : 0.0f);
    const int finest = Clamp(RoundToInt(finestAsked), 0, 2);
    for (Lod& lod : lods) {
        if (!lod.t) {
            continue;
        }
        // World distance becomes metres here: 50 units at 0.5 units to the metre are 100 m, which
        // gives level 1. The lower bound keeps a zero `unit` from dividing.
        const float metres = glm::distance(lod.t->Position(), camera) / std::max(unit, 0.0001f);
        if (metres >= (lod.hall ? kFarOfHall : kFar)) {
            lod.Set(Lod::kHidden);
        } else {
            // Higher numbers are coarser, so `max` makes `finest` a limit on detail: with 1, a
            // building 30 m away shows level 1, and one 200 m away still shows 2.
            lod.Set(std::max(finest, metres < kNear ? 0 : metres < kMiddle ? 1 : 2));
        }
    }
}

void ZARN_KvVillage::WallMap::Add(int wall, Handle<Node> piece) {
    // Empty pieces are left out, so a wall in `byIdx` has at least one entry, and `Standing`
    // relies on that when it calls `front`.
    if (piece) {
        byIdx[wall].push_back(piece);
        ++refs[piece];
    }
}

std::optional<Vec3> ZARN_KvVillage::WallMap::Fall(int wall) {
    // Taking the entry out makes a second fall of the same wall do nothing; otherwise the counts
    // would drop twice and a shared gate would go too early.
    const auto fallen = byIdx.extract(wall);
    std::optional<Vec3> place;
    if (!fallen) {
        return place;
    }
    for (const Handle<Node>& piece : fallen.mapped()) {
        if (piece) {
            place = piece->Position();
            // A gate held by three walls goes from 3 to 2 to 1 and stays up, and is hidden at 0.
            // The place is returned even while the piece still stands.
            piece->SetActive(--refs[piece] > 0);
        }
    }
    return place;
}

std::vector<Vec3> ZARN_KvVillage::WallMap::Standing() const {
    std::vector<Vec3> places;
    for (const auto& [wall, pieces] : byIdx) {
        // A gate's place appears once for each standing wall that holds it. A wall whose first
        // piece has been destroyed gives none.
        if (pieces.front()) {
            places.push_back(pieces.front()->Position());
        }
    }
    return places;
}

std::vector<Handle<Node>> ZARN_KvVillage::WallMap::Pieces() const {
    std::vector<Handle<Node>> found;
    for (const auto& [piece, walls] : refs) {
        // Counts that have reached zero stay in `refs`, so fallen pieces have to be filtered out
        // here.
        if (piece && walls > 0) {
            found.push_back(piece);
        }
    }
    return found;
}

}  // namespace Orvessa::Keepwright
