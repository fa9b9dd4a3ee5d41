/*
 * Films many figures with one camera into one shared texture. A caller takes a cell with Alloc,
 * stands its model at RoomPos, asks for a resolution with Want, shows the part that UV gives, and
 * returns the cell with Free. LateUpdate runs late in the frame, when poses and requests are in,
 * resizes the picture if needed and renders it once. New rows or another cell size bring a new
 * texture, so RT and UV have to be read afresh and not kept.
 */
#include "figures/troops/npc_3d_atlas.hpp"

#include <utility>

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_reports.hpp"
#include "figures/troops/troop_room.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Now and then saves the atlas as a picture, and logs its cells.
constexpr OnWhenOne DumpsAtlas{"-zarnnpcatlasdump"};

using TroopLens::VIEW_M;

constexpr Vec3 BASE{50000, 30000, 0};
constexpr float kCellMetres = VIEW_M * ZARN_Npc3DAtlas::GUT;
constexpr int kRowsAtATime = 2;
constexpr int kFramesBetweenDumps = 600;

// Pixels.
constexpr int kLongestSide = 8192;
constexpr int kStep = 64;
constexpr int kSmallest = 128;
constexpr int kLargestForFew = 512;
constexpr int kLargestForMany = 448;
constexpr int kFewFigures = 16;

/// In cells from the grid's bottom left.
Vec2 CenterOf(int cell) {
    // Cells count along the rows: cell 10 is column 2 of row 1, with its centre at (2.5, 1.5).
    return Vec2(cell % ZARN_Npc3DAtlas::COLS, cell / ZARN_Npc3DAtlas::COLS) + 0.5f;
}

/// The grid lies square to the camera.
Vec3 OnGrid(Vec2 cells, float depth = 0) {
    return BASE + FigureLens::ROT() * Vec3(cells * kCellMetres, depth);
}

}  // namespace

// The figures ask this as well when they draw, so their log lines and the saved picture belong to
// the same frame.
bool IsAtlasDumpDue() {
    return Time::FrameCount() % kFramesBetweenDumps == 0 && DumpsAtlas();
}

Handle<ZARN_Npc3DAtlas> ZARN_Npc3DAtlas::Get() {
    static Handle<ZARN_Npc3DAtlas> instance;
    if (!instance && On()) {
        instance = CreatePersistent<ZARN_Npc3DAtlas>("~ZARN_Npc3DAtlas");
    }
    return instance;
}

void ZARN_Npc3DAtlas::OnCreated() {
    camera_ = TroopLens::AddCamera(GetNode());
    Log::Info("[NPC3D] ATLAS bat: 1 camera cho moi linh 3D (o {} cot, le x{})", COLS, GUT);
}

int ZARN_Npc3DAtlas::Alloc() {
    if (used_.all()) {
        return -1;
    }
    int cell = 0;
    while (used_[cell]) {
        ++cell;
    }
    used_.set(cell);
    // Low cells are reused first, so the grid grows only when they are full. It never shrinks:
    // cell 0 brings two rows, cell 16 brings four.
    if (cell / COLS >= rows_) {
        rows_ = std::min(rows_ + kRowsAtATime, MAXROWS);
        Rebuild(pixels_);
    }
    return cell;
}

void ZARN_Npc3DAtlas::Free(int cell) {
    if (InRange(cell, used_)) {
        used_.reset(cell);
    }
}

Vec3 ZARN_Npc3DAtlas::RoomPos(int cell) {
    return OnGrid(CenterOf(cell)) - kUp * TroopLens::kLens.lookUp;
}

Rect ZARN_Npc3DAtlas::UV(int cell) const {
    const Vec2 grid(COLS, std::max(rows_, 1));
    // Leaves out the margin. Half a view is 0.4 of a cell, so cell 0 covers 0.1 to 0.9 of its
    // cell; with two rows that is 0.0125 to 0.1125 across and 0.05 to 0.45 up.
    const float halfView = 0.5f / GUT;
    return Rect::Between((CenterOf(cell) - halfView) / grid, (CenterOf(cell) + halfView) / grid);
}

void ZARN_Npc3DAtlas::LateUpdate() {
    // Cleared before the early return, so a request never carries over into a later frame.
    const int asked = std::exchange(wantedPixels_, 0);
    if (used_.none()) {
        return;
    }
    const int largest =
        std::min(Live() <= kFewFigures ? kLargestForFew : kLargestForMany, LargestPixels());
    // Steps of 64 keep small changes of zoom from rebuilding the texture: 300 becomes 320. Without
    // a request the present size stands.
    const int stepped = RoundToInt(static_cast<float>(asked > 0 ? asked : pixels_) / kStep) * kStep;
    if (const int wanted = Clamp(stepped, kSmallest, largest);
        TroopLens::HasDrifted(pixels_, wanted)) {
        Rebuild(wanted);
    }

    const ScopedTiming timing(troopStats.TkRender);
    camera_->Render();
    ++troopStats.RenderedN;
    if (IsAtlasDumpDue()) {
        Dump();
    }
}

int ZARN_Npc3DAtlas::LargestPixels() const {
    const float cells = static_cast<float>(std::max(rows_, COLS)) * GUT;
    // Keeps the longer side of the texture within the limit. Sixteen rows are 20 views high with
    // margins, which leaves 409 pixels each, rounded down to 384.
    return FloorToInt(kLongestSide / cells / kStep) * kStep;
}

void ZARN_Npc3DAtlas::Rebuild(int pixels) {
    pixels_ = std::min(pixels, LargestPixels());
    const int cell = RoundToInt(static_cast<float>(pixels_) * GUT);
    // A view of 256 makes cells of 320, so two rows need 2560 x 640.
    camera_->target = std::make_shared<RenderTexture>(cell * COLS, cell * rows_, TroopLens::kFilm);
    camera_->target->SetName("ZARN_Npc3DAtlas");

    const Vec2 grid(COLS, rows_);
    // The size is half the height seen, so the picture covers the grid exactly.
    camera_->orthographicSize = kCellMetres * grid.y / 2;
    camera_->fixedAspect = grid.x / grid.y;
    camera_->GetNode()->SetPosition(OnGrid(grid / 2.0f, -FigureLens::kDistance));
    Log::Info("[NPC3D] ATLAS {}x{} | o {} px | {} hang | {} linh", RT()->Width(), RT()->Height(),
              pixels_, rows_, Live());
}

void ZARN_Npc3DAtlas::Dump() const {
    const std::filesystem::path folder = TestRun::OutputFolder.Or(".");
    RT()->ReadBack().Save(folder / fmt::format("npc_atlas_{}.png", Time::FrameCount()));
    std::string cells;
    for (int cell = 0; cell < Count(used_); ++cell) {
        cells += used_[cell] ? fmt::format("{},", cell) : "";
    }
    Log::Info("[NPC3D] ATLAS DUMP f{} o dung: {}", Time::FrameCount(), cells);
}

}  // namespace Orvessa::Keepwright
