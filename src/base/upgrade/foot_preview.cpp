/*
 * Shows whether the selected building has room for the larger footprint of its next level. While a
 * relevant panel is open, Update gets the size from NextSize and the obstacles from Fits, passes
 * the cells to the overlay and lets Blink pulse the buildings in the way. The overlay is rebuilt
 * only when its signature changes, but the pulse is recoloured at every update. HasRoom and
 * ChecklistLine answer the same question for a database id, without drawing.
 */
#include "base/upgrade/foot_preview.hpp"

#include <algorithm>

#include "base/building/building_look.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_building_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/constants.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "session/player.hpp"
#include "stage/stage.hpp"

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
    const int right = block.x + block.columns;
    const int top = block.y + block.rows;
    return {grid.CellToWorld(block.x, block.y), grid.CellToWorld(right, block.y),
            grid.CellToWorld(right, top), grid.CellToWorld(block.x, top)};
}

void Quad(MeshData& mesh, const Corners& corners, Color color) {
    // Taken before the corners are added, so it is the index of the first of them.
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
        // The order is set only at creation, so a layer has to come with the same one on every
        // call.
        layer->sortingOrder = order;
    }
    layer->mesh = std::make_shared<Mesh>(std::move(mesh));
    layer->GetNode()->SetActive(true);
}

// Growth in one direction is enough, as from 3×3 to 4×3. The zero size that NextSize gives when
// there is no next level does not count as growth.
bool Grows(const Building& building, Int2 size) {
    return size.x > building.columns() || size.y > building.rows();
}

// The building's cell stays fixed, so it grows towards higher x and y: going from 3 to 4 columns
// at x 10, it takes columns 10 to 13.
Footprint Grown(const Building& building, Int2 size) {
    return {.x = building.currentX(), .y = building.currentY(), .rows = size.y, .columns = size.x};
}

bool IsWanted() {
    const Handle<UI_BuildingOptions> options = UI_BuildingOptions::instanse;
    const bool open = Stage::IsOpen(Stage::Panel::BuildingUpgrade) ||
                      (options && options->_elements->ActiveSelf());
    // Update goes on to read the grid of UI_Main without a further test, so its presence is part
    // of the condition.
    return open && Building::selectedInstanse && UI_Main::instanse;
}

/// Only the skins that higher layers have put on the building take the colour.
void Tint(Handle<Building> building, Color color) {
    if (!building) {
        return;
    }
    building->mark = color;
    for (const Handle<Renderer>& renderer : building->GetNode()->GetAllInTree<Renderer>()) {
        const Handle<Node> node = renderer->GetNode();
        // Sprites need only the short prefix, while other renderers, such as meshes, must belong
        // to a wall skin. The building's mark is set in either case.
        if (node->Name().starts_with(node->Get<SpriteRenderer>() ? "~ZARN" : "~ZARN_Wall")) {
            renderer->color = color;
        }
    }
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
            if (x >= Data::gridSize || y >= Data::gridSize ||
                std::ranges::count(blocked, cell) > 0) {
                Cell(upper, grid, cell, kBlockedCell);
            } else {
                Cell(lower, grid, cell, colors.freeCell);
            }
        }
    }
    const Corners corners = CornersOf(grid, footprint);
    // The modulo joins the last corner to the first and closes the outline.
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

void ZARN_FootPreview::Boot() {
    if (!_i) {
        _i = CreatePersistent<ZARN_FootPreview>("~ZARN_FootPreview");
    }
}

Int2 ZARN_FootPreview::NextSize(Handle<Building> building) {
    if (!building || !Player::instanse) {
        return Int2(0);
    }
    const auto* next = Player::instanse->GetServerBuilding(building->id, building->level() + 1);
    // No row for the level above means that the building cannot grow, which callers see as a zero
    // size.
    return next != nullptr ? Int2(next->columns, next->rows) : Int2(0);
}

ZARN_FootPreview::Fit ZARN_FootPreview::Fits(Handle<Building> building, Int2 size) {
    const Footprint grown = Grown(*building, size);
    Fit fit;
    for (const Handle<Building>& other : UI_Main::instanse->_grid->buildings) {
        if (!other || other == building) {
            continue;
        }
        // A building with a size of zero still takes up one cell.
        const Footprint taken =
            Grown(*other, {std::max(other->columns(), 1), std::max(other->rows(), 1)});
        if (!taken.Overlaps(grown)) {
            continue;
        }
        // For a block growing to 4×4 at (10, 10) and a 2×2 neighbour at (13, 12), the neighbour is
        // one hit and the shared cells are (13, 12) and (13, 13).
        fit.hit.push_back(other);
        for (int x = grown.x; x < grown.x + grown.columns; ++x) {
            for (int y = grown.y; y < grown.y + grown.rows; ++y) {
                if (taken.Contains({x, y})) {
                    fit.cells.emplace_back(x, y);
                }
            }
        }
    }
    // Leaving the grid makes the answer false even with no building hit. A block that ends exactly
    // at gridSize still fits.
    fit.fits = fit.hit.empty() && grown.x >= 0 && grown.y >= 0 &&
               grown.x + grown.columns <= Data::gridSize && grown.y + grown.rows <= Data::gridSize;
    return fit;
}

bool ZARN_FootPreview::HasRoom(std::int64_t databaseID) {
    const Handle<Building> building = UI_Main::instanse->_grid->GetBuilding(databaseID);
    const Int2 size = NextSize(building);
    // An unknown building, a missing next level and an unchanged size all count as having room.
    // The order matters, as Grows and Fits dereference the building.
    return !building || !Grows(*building, size) || Fits(building, size).fits;
}

std::string ZARN_FootPreview::ChecklistLine(std::int64_t databaseID) {
    const Handle<Building> building = UI_Main::instanse->_grid->GetBuilding(databaseID);
    const Int2 size = NextSize(building);
    if (!building || !Grows(*building, size)) {
        return "";
    }
    const std::string change = fmt::format("Kích thước {}×{} → {}×{}", building->columns(),
                                           building->rows(), size.x, size.y);
    return HasRoom(databaseID)
               ? "<color=#8FE07A>" + change + " (đủ khoảng trống)</color>"
               : "<color=#F07060>" + change +
                     " — Không đủ khoảng trống. Hãy di chuyển công trình xung quanh.</color>";
}

void ZARN_FootPreview::Update() {
    const Handle<Building> selected = Building::selectedInstanse;
    const Int2 size = IsWanted() ? NextSize(selected) : Int2(0);
    if (!selected || !Grows(*selected, size)) {
        Hide();
        return;
    }
    Fit fit = Fits(selected, size);
    fits = fit.fits;
    // Fits runs at every update, but the meshes are rebuilt only when the position, the new size,
    // the number of blocked cells or the verdict differs.
    const std::string signature =
        fmt::format("{},{},{},{},{},{}", selected->currentX(), selected->currentY(), size.x, size.y,
                    fit.cells.size(), fits);
    if (signature != sig) {
        sig = signature;
        overlay_.Build(*UI_Main::instanse->_grid, Grown(*selected, size), fit.cells, fits);
        blockedCells = Count(fit.cells);
        blockers = Count(fit.hit);
        if (ZARN_Device::TestMode()) {
            Log::Info("[ZARN_FOOT] xem truoc {}x{} -> {}x{} vua={} o chan {} cong trinh chan {}",
                      selected->columns(), selected->rows(), size.x, size.y, Format::Bool(fits),
                      blockedCells, blockers);
        }
    }
    showing = true;
    Blink(std::move(fit.hit));
}

void ZARN_FootPreview::Hide() {
    if (showing) {
        showing = false;
        // Hiding leaves the old meshes in place, so the signature must go too. Otherwise,
        // selecting the same building again would match it, skip the rebuild and leave the overlay
        // hidden.
        sig.clear();
        Blink({});
        overlay_.Hide();
    }
}

void ZARN_FootPreview::Blink(std::vector<Handle<Building>> buildings) {
    constexpr float kRadiansPerSecond = 6;
    constexpr Color kAlarm{1.0f, 0.35f, 0.3f, 1.0f};
    // The previous set is reset first, so a building that no longer blocks loses its tint; an
    // empty list therefore ends the blinking. Tint skips handles that have become empty since the
    // last update.
    for (const Handle<Building>& building : blinking) {
        Tint(building, kWhite);
    }
    blinking = std::move(buildings);
    // Maps the sine from -1..1 to 0..1, so the colour swings from white to the full alarm colour
    // and back in 2π / 6, about 1.05 seconds.
    const float pulse = std::sin(kRadiansPerSecond * Time::Unscaled()) * 0.5f + 0.5f;
    for (const Handle<Building>& building : blinking) {
        Tint(building, Lerp(kWhite, kAlarm, pulse));
    }
}

}  // namespace Orvessa::Keepwright
