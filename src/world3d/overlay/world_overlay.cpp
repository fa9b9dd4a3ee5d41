/*
 * Draws coloured lines over the 3D ground from two meshes under one node. The constructor fills
 * the first with the grid and the footprints, once. The second is refilled by DrawDynamic, with
 * the units of a battle, or by HomeGrid, with the outline of a building. Both write through a Pen,
 * which empties the mesh first, so of two calls in a row only the later one's lines remain. One
 * material serves both meshes, and the fade that HomeGrid sets therefore acts on the whole
 * overlay.
 */
#include "world3d/overlay/world_overlay.hpp"

#include "data/constants.hpp"
#include "world3d/hooks.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Metres above the ground.
constexpr float kGridHeight = 0.03f;
constexpr float kUnitHeight = 0.04f;
constexpr float kTopHeight = 0.05f;
constexpr float kStickHeight = 1.8f;

constexpr Color kFifthLine{0.2f, 0.9f, 1, 0.9f};
constexpr Color kGridLine{0.2f, 0.9f, 1, 0.35f};
constexpr Color kTick{1, 1, 1, 0.5f};
constexpr Color kWallFoot{1, 0.5f, 0.1f, 0.9f};
constexpr Color kBuildingFoot{1, 0.95f, 0.1f, 1};
constexpr Color kHero{1, 0.2f, 1, 1};
constexpr Color kTroop{0.2f, 1, 0.3f, 1};
constexpr Color kAim{1, 0.3f, 0.3f, 0.9f};
constexpr Color kRange{1, 0.6f, 0.6f, 0.5f};
constexpr Color kSelected{1, 0.84f, 0.42f, 0.9f};

// Cells.
constexpr Vec2 kHalfTick{0.06f, 0};
// Radii from the centre to a corner, so a hero's diamond is 1.1 cells across.
constexpr float kHeroDiamond = 0.55f;
constexpr float kTroopDiamond = 0.32f;
constexpr float kSelectedMargin = 0.15f;
constexpr float kOutlineStep = 0.02f;

constexpr int kOutlines = 3;
constexpr int kCircleSides = 24;
constexpr float kLeastGridAlpha = 0.01f;
// Brings the lines to full strength early: from an alpha of about 0.45 they no longer grow
// stronger.
constexpr float kGridAlphaGain = 2.2f;

/// Empties a mesh, and draws lines between points of the grid into it.
class Pen {
public:
    // Keeps references to the mesh's data and the mapping, so both must outlive the pen. Making a
    // pen already wipes the mesh, even if nothing is drawn afterwards.
    Pen(Mesh& mesh, const WorldMapping& mapping) : lines_(mesh.Edit()), mapping_(mapping) {
        lines_.Clear();
        lines_.topology = Topology::Lines;
    }

    void Line(Vec2 from, Vec2 to, float height, Color color) {
        AddPoint(from, height, color);
        AddPoint(to, height, color);
    }

    void Stick(Vec2 at, Color color) {
        AddPoint(at, 0, color);
        AddPoint(at, kStickHeight, color);
    }

    void Outline(const Rect& area, float height, Color color) {
        const std::array corners{area.Min(), Vec2(area.Right(), area.y), area.Max(),
                                 Vec2(area.x, area.Top())};
        // The remainder closes the outline: after corner 3 comes corner 0 again.
        for (std::size_t i = 0; i < corners.size(); ++i) {
            Line(corners[i], corners[(i + 1) % corners.size()], height, color);
        }
    }

    // Corner 0 lies on the grid's x axis, so four sides give a diamond and not an upright square.
    // The last corner has the angle of a full turn, which closes the shape.
    void Polygon(Vec2 centre, float radius, int sides, Color color) {
        const auto corner = [&](int index) {
            const float angle = 2 * kPi * static_cast<float>(index) / static_cast<float>(sides);
            return centre + Vec2(std::cos(angle), std::sin(angle)) * radius;
        };
        for (int i = 0; i < sides; ++i) {
            Line(corner(i), corner(i + 1), kUnitHeight, color);
        }
    }

private:
    void AddPoint(Vec2 cells, float height, Color color) {
        // The index is read before the point is added, so it is the new point's own. Line topology
        // pairs the indices, and points must therefore be added two at a time.
        lines_.indices.push_back(static_cast<std::uint32_t>(lines_.positions.size()));
        lines_.positions.push_back(mapping_.Logical3D(cells, height));
        lines_.colors.push_back(color);
    }

    MeshData& lines_;
    const WorldMapping& mapping_;
};

void DrawGrid(Pen& pen) {
    constexpr int kFirst = -Data::battleGridOffset;
    constexpr int kEnd = Data::gridSize + Data::battleGridOffset;
    // Runs up to and including the end, because a row of cells has one more line than cells. The
    // test for every fifth line also holds below zero, as -5 % 5 is 0.
    for (int i = kFirst; i <= kEnd; ++i) {
        const Color color = i % 5 == 0 ? kFifthLine : kGridLine;
        pen.Line(Vec2(i, kFirst), Vec2(i, kEnd), kGridHeight, color);
        pen.Line(Vec2(kFirst, i), Vec2(kEnd, i), kGridHeight, color);
    }
    for (int x = kFirst; x < kEnd; ++x) {
        for (int y = kFirst; y < kEnd; ++y) {
            const Vec2 middle = Vec2(x, y) + 0.5f;
            pen.Line(middle - kHalfTick, middle + kHalfTick, kGridHeight, kTick);
        }
    }
}

// Marks the unit itself in any case, but draws the aim line and the range only with a valid
// target.
void DrawUnit(Pen& pen, const Battle& battle, const Sim::Unit& unit, bool isHero) {
    const Vec2 at = TownCells(unit.position);
    const Color color = isHero ? kHero : kTroop;
    pen.Polygon(at, isHero ? kHeroDiamond : kTroopDiamond, /*sides=*/4, color);
    pen.Stick(at, color);
    if (!InRange(unit.target, battle._buildings)) {
        return;
    }
    pen.Line(at, TownCells(battle._buildings[unit.target].worldCenterPosition), kTopHeight, kAim);
    // Without a range, the circle would shrink to a point.
    if (unit.unit.attackRange > 0) {
        pen.Polygon(at, unit.unit.attackRange, kCircleSides, kRange);
    }
}

}  // namespace

WorldOverlay::WorldOverlay(Handle<Node> sceneRoot, const WorldMapping& mapping,
                           const WorldBuildings& buildings)
    : mapping_(mapping),
      overlayRoot(Node::Create("~ZARN_W3D_overlay", sceneRoot)),
      lineMat(Material::DefaultSprite()->Clone()),
      dynLines(std::make_shared<Mesh>()) {
    overlayRoot->SetLayer(ZARN_World3D::LAYER);
    // The lines pass every depth test, so ground and buildings can't cover them, and they write no
    // depth that could hide what is drawn later.
    lineMat->SetDepth(Comparison::Always, /*write=*/false);

    const auto fixedLines = std::make_shared<Mesh>();
    Pen pen(*fixedLines, mapping);
    DrawGrid(pen);
    for (const WorldBuilding& entry : buildings) {
        pen.Outline(entry.Cells(), kGridHeight, entry.IsWall() ? kWallFoot : kBuildingFoot);
    }
    AddWorldMesh("~ZARN_W3D_gridlines", overlayRoot, fixedLines, lineMat);
    // Added once, still empty; the drawing methods refill this mesh and create no new nodes.
    AddWorldMesh("~ZARN_W3D_units", overlayRoot, dynLines, lineMat);
}

void WorldOverlay::DrawDynamic() const {
    const std::shared_ptr<Battle> battle = ZARN_World3D::LiveSim();
    // Returns before a pen is made, so the mesh keeps the lines it had.
    if (!battle) {
        return;
    }
    Pen pen(*dynLines, mapping_);
    const int hero = battle->ZarnHeroIndex();
    // Counts by index, dead units included, because the hero is known by its index in the full
    // list.
    for (int i = 0; i < Count(battle->_units); ++i) {
        if (battle->_units[i].IsAlive()) {
            DrawUnit(pen, *battle, battle->_units[i], i == hero);
        }
    }
}

void WorldOverlay::HomeGrid(bool show3D) const {
    WorldHooks::HomeGrid grid = WorldHooks::homeGrid();
    const bool visible = show3D && grid.alpha > kLeastGridAlpha;
    SetShown(visible);
    if (!visible) {
        return;
    }
    // An alpha of 0.3 gives 0.66, and one of 0.5 gives 1.1, which is clamped to 1.
    lineMat->SetMainColor(kWhite.WithAlpha(Clamp01(kGridAlphaGain * grid.alpha)));

    const Handle<Building> selected = Building::selectedInstanse;
    // A footprint from the hook goes first. The selected building stands in only when there is
    // none, and not if it is marked scout.
    if (grid.foot.width <= 0 && selected && !selected->scout) {
        grid.foot = WorldBuilding{.building = selected}.Cells().Expanded(kSelectedMargin);
        grid.footColor = kSelected;
    }
    Pen pen(*dynLines, mapping_);
    // Three outlines, each 0.02 cells inside the one before, read as one thicker line. Without a
    // footprint nothing is drawn, and the new pen has already removed the last outline.
    for (int i = 0; i < kOutlines && grid.foot.width > 0; ++i) {
        pen.Outline(grid.foot.Expanded(-kOutlineStep * static_cast<float>(i)), kTopHeight,
                    grid.footColor);
    }
}

}  // namespace Orvessa::Keepwright
