/*
 * Replaces the art of each wall on show with a tile made of halves, a post or a gate, as its
 * neighbours require. A timer, or a direct call to RefreshNow, gathers the walls into a fresh
 * layout, derives one key per wall and compares it with the key of the tile that is there. Only a
 * changed key or a missing tile leads to a rebuild, so whatever affects the look has to be part of
 * the key.
 */
#include "home/walls/wall_autotile.hpp"

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/tiers/visual_tier.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<Handle<Building>> Walls() {
    std::vector<Handle<Building>> walls = BuildingsOnShow();
    std::erase_if(walls, [](const auto& each) { return each->id != Data::BuildingID::wall; });
    return walls;
}

Int2 CellOf(const Building& wall) {
    return {wall.currentX(), wall.currentY()};
}

}  // namespace

void ZARN_WallAutotile::Boot() {
    if (!_i) {
        _i = CreatePersistent<ZARN_WallAutotile>("~ZARN_WallAutotile");
    }
}

void ZARN_WallAutotile::RefreshNow() {
    if (const Handle<BuildGrid> grid = TownGrid(); grid && _i) {
        _i->Refresh(*grid);
    }
}

void ZARN_WallAutotile::Update() {
    // Unscaled time, so walls keep joining up while the game's clock is slowed or stopped.
    if (timer.IsDue(Time::Unscaled())) {
        RefreshNow();
    }
}

void ZARN_WallAutotile::Refresh(const BuildGrid& grid) {
    const std::vector<Handle<Building>> walls = Walls();
    WallLayout layout;
    // The layout has to be complete before the first joint is read, or walls listed early would
    // miss neighbours listed later.
    for (const Handle<Building>& wall : walls) {
        layout.Add(CellOf(*wall), IsGate(*wall));
    }
    std::erase_if(states, [](const auto& entry) { return !entry.first; });

    for (const Handle<Building>& wall : walls) {
        const int level = ZARN_VisualTier::LevelOf(wall);
        const TileKey key{.cell = CellOf(*wall),
                          .joint = layout.JointAt(CellOf(*wall), IsGate(*wall), grid.grid),
                          .level = level,
                          .family = ZARN_VisualTier::WallFamily(level),
                          .lift = OrderOrLifted(*wall, 0)};
        TileState& state = states[wall];
        if (state.root && state.key == key) {
            continue;
        }
        if (state.root) {
            state.root->DestroyNow();
        }
        state = {.key = key, .root = Build(*wall, key, grid)};
        ++rebuilds;
    }
}

Handle<Node> ZARN_WallAutotile::Build(const Building& wall, const TileKey& key,
                                      const BuildGrid& grid) {
    HideTemplateArt(wall);
    const Handle<Node> tile = Node::Create("~ZARN_WallTile", wall.GetNode());
    AddPieces(tile, key, grid);
    for (const Handle<Renderer>& piece : tile->GetAllInTree<Renderer>()) {
        piece->sortingOrder = OrderOrLifted(wall, piece->sortingOrder);
    }
    ZARN_W3DCity::HideNewArt(wall.GetNode());
    return tile;
}

void ZARN_WallAutotile::AddPieces(Handle<Node> tile, const TileKey& key, const BuildGrid& grid) {
    const Vec3 centre = grid.GetCenterPosition(key.cell.x, key.cell.y, 1, 1);
    const auto along = [&](Int2 axis) {
        const Vec3 step = grid.PointToWorld(axis) - grid.CellToWorld(0, 0);
        return WallPieces::Place{
            .tile = tile, .family = key.family, .centre = centre, .step = step};
    };

    if (const std::optional<GateRun>& run = key.joint.gate) {
        if (run->isFront) {
            WallPieces::Place place = along(run->axis);
            place.family = ZARN_VisualTier::GateFamily(key.level);
            // The front cell draws the whole run, so the centre moves from it to the run's middle:
            // for three cells with the front at the low end, (3 - 1) * 0.5 is one step up the
            // axis.
            place.centre += place.step * ((run->length - 1) * (run->frontIsMin ? 0.5f : -0.5f));
            pieces_.DrawGate(place);
        }
        // The other cells of the run get a tile without pieces. Its node still counts as a root,
        // so they are not built again at each refresh.
        return;
    }
    for (int side = 0; side < Count(WallJoint::kSides); ++side) {
        const Int2 toward = WallJoint::kSides[side];
        const bool alongX = toward.x != 0;
        // A wall that stands alone lies along x.
        if (key.joint.Joins(side) || (key.joint.mask == 0 && alongX)) {
            // The axis is made positive and the sign passed separately: side {0, -1} gives axis
            // {0, 1} and direction -1.
            pieces_.Half(along(glm::abs(toward)), alongX ? key.cell.x : key.cell.y,
                         toward.x + toward.y);
        }
    }
    if (key.joint.IsCorner()) {
        pieces_.Post(along({1, 0}));
    }
}

}  // namespace Orvessa::Keepwright
