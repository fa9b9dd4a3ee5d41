/*
 * Draws flat pictures in place of the template art of buildings. The scanner looks over the
 * buildings on show at intervals and attaches a tier skin where the tier map lists the kind. Each
 * skin then resolves its row every late update, changes its sprite only when the row's asset
 * changes, and is fitted to the footprint again each frame. The skin for added kinds picks its
 * picture once at the start, and shares the same fitting. ScanNow does nothing until Boot has made
 * the scanner.
 */
#include "home/buildings/tier_skin.hpp"

#include "base/building/building.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kUnderConstruction{0.75f, 0.75f, 0.75f, 0.9f};
/// How far toward the front corner of its footprint a picture's foot is lowered.
constexpr float kFootShare = 0.9f;

struct SkinFit {
    float span = 1;        ///< the world width that the body must have
    float bodyPixels = 1;  ///< its width in the art
    float drop = 0;        ///< of its pivot, below the middle of the footprint
};

/// The world extent of one step along the grid's x.
Vec2 CellStep(const BuildGrid& grid) {
    // The absolute value makes both parts positive, whichever way the axis runs on the screen, so
    // they can serve as sizes.
    return glm::abs(grid.CellToWorld(1, 0) - grid.CellToWorld(0, 0));
}

// Null both when the set does not load and when it has no frames, so callers need one test.
Ref<Sprite> FirstFrame(std::string_view visual) {
    const Ref<FrameSet> set = ZARN_TempArt::Load(visual, SpriteAction::kStand);
    return set && !set->frames.empty() ? set->frames.front() : nullptr;
}

// Sets scale, place, order and tint together. The picture hangs under the building's node, so the
// inherited scale is divided out: a wanted scale of 1.5 under a parent scaled by 2 becomes 0.75.
// The small floors prevent a division by zero. The order comes from the middle of the footprint,
// not from the lowered pivot, so `drop` does not change what covers what.
void Fit(SpriteRenderer& skin, const Building& building, SkinFit fit) {
    const Vec3 centre = CellCenter(building);
    const float scale = fit.span / std::max(fit.bodyPixels / FrameSet::kPixelsPerUnit, 0.01f);
    const Vec2 inherited = glm::max(glm::abs(Vec2(building.GetNode()->WorldScale())), 0.0001f);
    skin.GetNode()->SetLocalScale({scale / inherited, 1.0f});
    skin.GetNode()->SetPosition(centre - kUp * fit.drop);
    skin.sortingOrder = OrderOrLifted(building, ZARN_TempArt::Order(centre.y));
    skin.color = building.data().isConstructing ? kUnderConstruction : kWhite;
}

}  // namespace

void ZARN_TierSkin::LateUpdate() {
    if (!b) {
        return;
    }
    const int level = ZARN_VisualTier::LevelOf(b);
    const TierRow* row = ZARN_VisualTier::Resolve(b->data().id, level);
    if (!row) {
        // A missing row means that the kind has no rows at any level, so there is no use in asking
        // again each frame.
        SetEnabled(false);
        return;
    }
    // When the art is missing, Show returns before it changes anything. An earlier picture
    // therefore stays up, and the next frame tries again.
    if ((!sr || row->asset != shown) && !Show(*row, level)) {
        return;
    }
    if (const Handle<BuildGrid> grid = TownGrid()) {
        Place(*grid);
    }
}

bool ZARN_TierSkin::Show(const TierRow& row, int level) {
    const Ref<Sprite> picture = FirstFrame(row.asset);
    if (!picture) {
        return false;
    }
    if (!sr) {
        sr = Node::Create("~ZARN_TierSkin", GetNode())->Add<SpriteRenderer>();
    }
    sr->sprite = picture;
    description_ = ZARN_TempArt::Json(row.asset + "_st01");
    // A width of zero or less in the map counts as 1, which keeps the span positive.
    width = row.width > 0 ? row.width : 1;
    shown = row.asset;
    visual_ = row.visual;
    tier_ = row.tier;
    HideTemplateArt(*b);
    ZARN_W3DCity::HideNewArt(b);
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_TIER] {} db={} lv(server)={} lv(client)={} -> tier {} {} ({})",
                  Data::ToString(b->data().id), b->data().databaseID, level, b->level(), row.tier,
                  row.visual, row.asset);
    }
    return true;
}

void ZARN_TierSkin::Place(const BuildGrid& grid) const {
    const Vec2 step = CellStep(grid);
    const bool centred = description_ && description_->anchorMode == "center";
    // A centred set may state its own footprint; otherwise the longer side of the building counts,
    // and at least one cell.
    const float cells = centred && description_->footprint >= 1
                            ? description_->footprint
                            : std::max({b->rows(), b->columns(), 1});
    // A square footprint spans its cells along both axes, hence the 2: with a step of 0.5, three
    // cells and a width of 1, the span is 3.
    SkinFit fit{.span = 2 * step.x * cells * width, .bodyPixels = sr->sprite->rect.width};
    // The stated body width replaces that of the whole picture, so empty margins do not make the
    // body come out too narrow.
    if (description_ && description_->bodyW > 0) {
        fit.bodyPixels = description_->bodyW;
    }
    if (!centred) {
        // With the anchor fix, a span of 4 lowers the pivot by 1. Without it, three cells with a
        // step of 0.25 in height lower it by 0.675.
        fit.drop = ZARN_VisualTier::AnchorFix() ? fit.span / 4 : kFootShare * step.y * cells;
    }
    Fit(*sr, *b, fit);
}

void ZARN_BuildingSkin::Start() {
    b = GetNode()->Get<Building>();
    if (!b || !ZARN_Buildings::IsZarn(b->id)) {
        SetEnabled(false);
        return;
    }
    HideTemplateArt(*b);
    // If the picture is missing, `sr` stays empty and LateUpdate returns early each frame.
    if (const Ref<Sprite> picture = FirstFrame(ZARN_Buildings::Visual(b->id))) {
        sr = Node::Create("~ZARN_BuildingSkin", GetNode())->Add<SpriteRenderer>(picture);
    }
}

void ZARN_BuildingSkin::LateUpdate() {
    constexpr float kSpread = 1.05f;
    const Handle<BuildGrid> grid = TownGrid();
    if (!sr || !grid) {
        return;
    }
    const Vec2 step = CellStep(*grid);
    // The width follows the columns and the drop follows the rows. Two columns with a step of 0.5
    // give a span of 2.1.
    Fit(*sr, *b,
        {.span = 2 * step.x * std::max(b->columns(), 1) * kSpread,
         .bodyPixels = sr->sprite->rect.width,
         .drop = kFootShare * step.y * b->rows()});
}

void ZARN_TierScanner::Boot() {
    if (!_i) {
        _i = CreatePersistent<ZARN_TierScanner>("~ZARN_TierScanner");
    }
}

void ZARN_TierScanner::ScanNow() {
    if (_i) {
        std::ranges::for_each(BuildingsOnShow(), Attach);
    }
}

void ZARN_TierScanner::Attach(Handle<Building> building) {
    if (!building) {
        return;
    }
    // The record's kind, since a guard borrows a tower's template.
    const Data::BuildingID kind = building->data().id;
    // GetOrAdd lets every scan meet the same building again and still leave it with one skin.
    // Walls are drawn by ZARN_WallAutotile instead.
    if (kind != Data::BuildingID::wall && kind != Data::BuildingID::guard &&
        ZARN_VisualTier::Has(kind)) {
        building->GetNode()->GetOrAdd<ZARN_TierSkin>();
    }
}

void ZARN_TierScanner::Update() {
    // Unscaled time keeps the scans at their pace when game time is slowed.
    if (timer.IsDue(Time::Unscaled())) {
        ScanNow();
    }
}

}  // namespace Orvessa::Keepwright
