/*
 * Draws a footprint on the build grid as coloured cells with an outline. Build sorts the cells
 * into two meshes, adds the outline to the upper one, and passes both to Set, which creates a
 * renderer on first use and afterwards only replaces its mesh. Hide keeps the renderers for the
 * next Build, where Set switches them on again.
 */
#include "base/upgrade/foot_overlay.hpp"

#include <algorithm>

#include "base/building/building_look.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kUnderBuildings = -30500;
constexpr int kOverBuildings = 29500;

struct Verdict {
    Color freeCell;
    Color outline;
};
constexpr Verdict kFits{.freeCell = {0.45f, 0.95f, 0.40f, 0.45f},
                        .outline = {0.50f, 1.0f, 0.45f, 0.95f}};
constexpr Verdict kDoesNotFit{.freeCell = {1.0f, 0.30f, 0.25f, 0.42f},
                              .outline = {1.0f, 0.30f, 0.25f, 0.95f}};
constexpr Color kBlockedCell{1.0f, 0.12f, 0.08f, 0.60f};

using Corners = std::array<Vec3, 4>;

Corners CornersOf(const BuildGrid& grid, const Footprint& block) {
    // The far sides are where the next cells begin: a block at x 5 with 3 columns ends at 8. The
    // corners run round the rim in order, as Quad and the outline loop need.
    const int right = block.x + block.columns;
    const int top = block.y + block.rows;
    return {grid.CellToWorld(block.x, block.y), grid.CellToWorld(right, block.y),
            grid.CellToWorld(right, top), grid.CellToWorld(block.x, top)};
}

void Quad(MeshData& mesh, const Corners& corners, Color color) {
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec3& corner : corners) {
        mesh.positions.push_back(corner);
        mesh.colors.push_back(color);
    }
    mesh.AddQuad(first, first + 1, first + 2, first + 3);
}

void Cell(MeshData& mesh, const BuildGrid& grid, Int2 cell, Color color) {
    constexpr float kInset = 0.04f;
    Corners corners = CornersOf(grid, {.x = cell.x, .y = cell.y});
    const Vec3 middle = (corners[0] + corners[2]) / 2.0f;
    // Each corner moves 4% of the way to the middle, which is 2% of the cell's width, so
    // neighbouring cells are parted by a gap of 4%.
    for (Vec3& corner : corners) {
        corner += kInset * (middle - corner);
    }
    Quad(mesh, corners, color);
}

void Edge(MeshData& mesh, Vec3 from, Vec3 to, Color color) {
    constexpr float kHalfWidth = 0.035f;
    const Vec3 along = Normalized(to - from);
    const Vec3 across = Vec3(-along.y, along.x, 0.0f) * kHalfWidth;
    Quad(mesh, {from - across, to - across, to + across, from + across}, color);
}

void Set(Handle<MeshRenderer>& layer, const char* name, int order, MeshData mesh) {
    if (!layer) {
        layer = Node::Create(name)->Add<MeshRenderer>(nullptr, Material::DefaultSprite());
        layer->sortingOrder = order;
    }
    layer->mesh = std::make_shared<Mesh>(std::move(mesh));
    layer->GetNode()->SetActive(true);
}

}  // namespace

void FootOverlay::Build(const BuildGrid& grid, const Footprint& footprint,
                        std::span<const Int2> blocked, bool fits) {
    const Verdict& colors = fits ? kFits : kDoesNotFit;
    MeshData lower;
    MeshData upper;
    for (int x = footprint.x; x < footprint.x + footprint.columns; ++x) {
        for (int y = footprint.y; y < footprint.y + footprint.rows; ++y) {
            const Int2 cell(x, y);
            // Cells past the far edges count as blocked without being in the list: a block two
            // columns wide at gridSize - 1 has its second column at gridSize.
            if (x >= Data::gridSize || y >= Data::gridSize ||
                std::ranges::count(blocked, cell) > 0) {
                Cell(upper, grid, cell, kBlockedCell);
            } else {
                Cell(lower, grid, cell, colors.freeCell);
            }
        }
    }
    const Corners corners = CornersOf(grid, footprint);
    for (std::size_t i = 0; i < corners.size(); ++i) {
        Edge(upper, corners[i], corners[(i + 1) % corners.size()], colors.outline);
    }
    Set(mr, "~ZARN_FootPreview_mesh", kUnderBuildings, std::move(lower));
    Set(mrOver, "~ZARN_FootPreview_over", kOverBuildings, std::move(upper));
}

void FootOverlay::Hide() {
    ShowIfPresent(mr, false);
    ShowIfPresent(mrOver, false);
}

}  // namespace Orvessa::Keepwright
