/*
 * Draws walls and gates from strips of art that are sheared to the grid's slope and joined to
 * their neighbours. Each refresh enters every wall on show in a new WallLayout, then gives each
 * wall a key of all that its look depends on, and rebuilds only the tiles whose key has changed.
 * The layout must be complete before the first joint is read, because a joint depends on the cells
 * around it. WallPieces loads the art and keeps materials and meshes for reuse. RefreshNow needs
 * Boot to have run and a town grid to exist.
 */
#include "home/buildings/wall_autotile.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/buildings/visual_tier.hpp"
#include "launch/device.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {

// ---- WallLayout

namespace {

constexpr Int2 kAlongX{1, 0};
constexpr Int2 kAlongY{0, 1};

}  // namespace

WallJoint WallLayout::JointAt(Int2 cell, bool gate, const CellLayout& cells) const {
    WallJoint joint;
    for (int side = 0; side < Count(WallJoint::kSides); ++side) {
        if (Has(cell + WallJoint::kSides[side])) {
            // Bit n stands for entry n of `kSides`: neighbours on sides 0 and 2 give 1 + 4 = 5.
            joint.mask |= 1 << side;
        }
    }
    if (gate) {
        joint.gate = RunThrough(cell, cells);
    }
    return joint;
}

bool WallLayout::HasGate(Int2 cell) const {
    const auto found = isGate_.find(K(cell));
    // Plain walls may be entered too, with false, so finding the cell is not enough.
    return found != isGate_.end() && found->second;
}

// Neighbouring gates decide first, so that a run agrees on its axis, and x is tried before y.
// Failing that, a neighbour along x gives x. A gate with no neighbours lies along y.
Int2 WallLayout::GateAxis(Int2 cell) const {
    for (const Int2 axis : {kAlongX, kAlongY}) {
        if (HasGate(cell + axis) || HasGate(cell - axis)) {
            return axis;
        }
    }
    return Has(cell + kAlongX) || Has(cell - kAlongX) ? kAlongX : kAlongY;
}

// Walks from the cell to both ends of the run. For gates at x 3, 4 and 5, each of the three finds
// 3 as the low end and 5 as the high end, so they agree on a single front cell.
GateRun WallLayout::RunThrough(Int2 cell, const CellLayout& cells) const {
    GateRun run{.axis = GateAxis(cell)};
    Int2 low = cell;
    for (; HasGate(low - run.axis); low -= run.axis) {
        ++run.length;
    }
    Int2 high = cell;
    for (; HasGate(high + run.axis); high += run.axis) {
        ++run.length;
    }
    // The front is the end lower on the screen; on a tie it is the low end.
    run.frontIsMin = cells.ToWorld(low).y <= cells.ToWorld(high).y;
    run.isFront = cell == (run.frontIsMin ? low : high);
    return run;
}

// ---- WallPieces

namespace {

// The step must have a part along the world's x, or this divides by zero.
float SlopeOf(Vec3 step) {
    return step.y / step.x;
}

}  // namespace

// Gives nothing unless the description, the sheet and at least one frame are there, so callers
// draw either a full piece or none.
std::optional<WallPieces::Art> WallPieces::Load(const Place& place, std::string_view suffix) {
    const std::string key = place.family + std::string(suffix);
    Art art{.key = key, .set = ZARN_TempArt::Json(key), .sheet = ZARN_TempArt::Tex(key)};
    if (!art.set || !art.sheet || art.set->frames.empty()) {
        return std::nullopt;
    }
    if (art.set->pxPerCell > 0) {
        art.pixelsPerCell = art.set->pxPerCell;
    }
    // The world size of one art pixel: a step of 0.5 across 100 pixels makes it 0.005 wide.
    // Heights are scaled by VSCALE besides.
    art.pixel = Vec2(1, VSCALE) * std::abs(place.step.x) / art.pixelsPerCell;
    // Only the difference between the grid's slope and the one already drawn in the art; it is 0
    // when they agree.
    art.shear = SlopeOf(place.step) - VSCALE * art.set->slopeQO;
    return art;
}

WallPieces::Cut WallPieces::Whole(const SetJ& set) {
    return {.right = static_cast<float>(set.frameW), .pivot = Vec2(set.postU, set.postV)};
}

// Draws half a tile, from the middle of the cell to its edge. `direction` is 1 or -1 along the
// grid's axis, so a straight wall takes two calls and an end takes one.
void WallPieces::Half(const Place& place, int coordinate, int direction) {
    constexpr int kHalfBias = -10;
    const auto art = Load(place, SlopeOf(place.step) > 0 ? "_rising" : "_falling");
    if (!art) {
        return;
    }
    const SetJ& set = *art->set;
    const float cell = art->pixelsPerCell;
    // Neighbouring cells show neighbouring tiles of the strip, from left to right.
    const int tiles = std::max(ToInt((static_cast<double>(set.u1) - set.u0) / cell), 1);
    const int wrapped = ToInt(Repeat(coordinate, tiles));
    // With four tiles, coordinate 6 wraps to tile 2. Where the axis runs leftward on the screen
    // the count is mirrored, which gives tile 1.
    const int tile = place.step.x > 0 ? wrapped : tiles - 1 - wrapped;
    const float middle = set.u0 + cell * (tile + 0.5f);
    // Turns a direction on the grid into one in the picture. For 100 pixels to a cell it is 50 to
    // the right or -50 to the left.
    const float reach = direction * Sign(place.step.x) * cell / 2;

    // If the strip starts at 10, tile 2 has its middle at 260, and its right half runs from 260 to
    // 310. The pivot sits on the art's sloping base line at that middle, so both halves meet
    // there.
    const Cut cut{.left = std::min(middle, middle + reach),
                  .right = std::max(middle, middle + reach),
                  .pivot = {middle, set.baseC - set.slopeQO * middle}};
    const Vec3 pivot = place.centre - kUp * SINK * art->pixel.y;
    // The order is taken at the middle of this half, not of the cell, so the two halves of a
    // sloping wall can sort differently against what stands near them.
    const float footY = pivot.y + reach / 2 * art->pixel.x * SlopeOf(place.step);
    Quad(place.tile, *art, cut, pivot, ZARN_TempArt::Order(footY, kHalfBias));
}

void WallPieces::Post(const Place& place) {
    constexpr int kPostBias = 2;
    if (auto art = Load(place, "_post")) {
        // A post stands upright, so the slope of the axis must not slant it.
        art->shear = 0;
        Quad(place.tile, *art, Whole(*art->set), place.centre - kUp * SINK * art->pixel.y,
             ZARN_TempArt::Order(place.centre.y, kPostBias));
    }
}

void WallPieces::DrawGate(const Place& place) {
    constexpr int kGateBias = 5;
    const float slope = SlopeOf(place.step);
    const auto art = Load(place, slope > 0 ? "_gate_rising" : "_gate_falling");
    if (!art) {
        return;
    }
    const SetJ& set = *art->set;
    // The sign follows the art's slope. A span of 200 pixels at 0.005 gives 0.5 or -0.5; when the
    // art slopes the same way as the grid, the pivot lands at the lower end of the gate either
    // way.
    const float halfSpan = art->pixel.x * set.spanPx / (set.slopeQO > 0 ? 2.0f : -2.0f);
    const Vec3 pivot = place.centre - Vec3(halfSpan, slope * halfSpan + SINK * art->pixel.y, 0);
    // The lower of the two points sets the order, whichever end the pivot is at.
    Quad(place.tile, *art, Whole(set), pivot,
         ZARN_TempArt::Order(std::min(pivot.y, place.centre.y), kGateBias));
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_GATE] {} axis {} center {} s={:.4f} h={:.2f} wallStep={:.2f}", art->key,
                  slope > 0 ? "rising" : "falling", Format::Vector(place.centre), art->pixel.x,
                  art->pixel.y * set.frameH, std::abs(place.step.x));
    }
}

// Cuts a rectangle out of the frame and shears it about the pivot. Picture rows count downward, so
// the height is subtracted and the texture's v is flipped. A corner 0.25 right of the pivot under
// a shear of 0.1 is raised by 0.025.
MeshData WallPieces::Shape(const Art& art, const Cut& cut) {
    const FrameJ& frame = art.set->frames.front();
    const float bottom = art.set->frameH;
    const Vec2 sheetSize(art.sheet->Width(), art.sheet->Height());
    MeshData quad;
    for (const Vec2 corner :
         {Vec2(cut.left, 0), {cut.right, 0}, {cut.right, bottom}, {cut.left, bottom}}) {
        const Vec2 offset = (corner - cut.pivot) * art.pixel;
        // The frame's own place in the sheet is added before dividing, since the cut is measured
        // within the frame.
        const Vec2 fromTop = (corner + Vec2(frame.x, frame.y)) / sheetSize;
        quad.positions.emplace_back(offset.x, art.shear * offset.x - offset.y, 0);
        quad.uvs.emplace_back(fromTop.x, 1 - fromTop.y);
    }
    quad.AddQuad(0, 1, 2, 3);
    return quad;
}

void WallPieces::Quad(Handle<Node> tile, const Art& art, const Cut& cut, Vec3 pivot, int order) {
    Ref<Material>& material = mats[art.key];
    if (!material) {
        material = Material::DefaultSprite()->Clone();
        material->SetMainTexture(art.sheet);
    }
    // The left edge tells the halves of one strip apart: for a middle of 260 and a cell of 100
    // they begin at 210 and 260.
    Ref<Mesh>& mesh = meshes_[{art.key, cut.left}];
    if (!mesh) {
        mesh = std::make_shared<Mesh>(Shape(art, cut));
    }
    const Handle<Node> node = Node::Create("~ZARN_WallQuad", tile);
    node->SetPosition(pivot);
    node->Add<MeshRenderer>(mesh, material)->sortingOrder = order;
}

// ---- ZARN_WallAutotile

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
    if (timer.IsDue(Time::Unscaled())) {
        RefreshNow();
    }
}

void ZARN_WallAutotile::Refresh(const BuildGrid& grid) {
    const std::vector<Handle<Building>> walls = Walls();
    WallLayout layout;
    for (const Handle<Building>& wall : walls) {
        layout.Add(CellOf(*wall), IsGate(*wall));
    }
    // Drops the entries of buildings that are gone; their tiles hung under those buildings' nodes.
    std::erase_if(states, [](const auto& entry) { return !entry.first; });

    for (const Handle<Building>& wall : walls) {
        const int level = ZARN_VisualTier::LevelOf(wall);
        // Whatever changes the drawing must be in this key, or the old tile stays. The joint
        // brings in the neighbours, and the lift is there because sorting orders are set only
        // while building.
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
            // The old tile goes before the new one is made, so the wall never carries both.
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
    // This has to follow AddPieces, since it adjusts the orders that the pieces were given.
    for (const Handle<Renderer>& piece : tile->GetAllInTree<Renderer>()) {
        piece->sortingOrder = OrderOrLifted(wall, piece->sortingOrder);
    }
    ZARN_W3DCity::HideNewArt(wall.GetNode());
    return tile;
}

void ZARN_WallAutotile::AddPieces(Handle<Node> tile, const TileKey& key, const BuildGrid& grid) {
    const Vec3 centre = grid.GetCenterPosition(key.cell.x, key.cell.y, 1, 1);
    const auto along = [&](Int2 axis) {
        // The world offset of one cell along the axis, free of where the grid's origin lies.
        const Vec3 step = grid.PointToWorld(axis) - grid.CellToWorld(0, 0);
        return WallPieces::Place{
            .tile = tile, .family = key.family, .centre = centre, .step = step};
    };

    if (const std::optional<GateRun>& run = key.joint.gate) {
        // One gate picture covers the whole run. The other cells get an empty tile, whose root
        // still marks them as built, and no gate cell draws wall halves or a post.
        if (run->isFront) {
            WallPieces::Place place = along(run->axis);
            place.family = ZARN_VisualTier::GateFamily(key.level);
            // Moves from the front cell to the middle of the run. With three gates that is one
            // full step, forward from the low end or back from the high end.
            place.centre += place.step * ((run->length - 1) * (run->frontIsMin ? 0.5f : -0.5f));
            pieces_.DrawGate(place);
        }
        return;
    }
    for (int side = 0; side < Count(WallJoint::kSides); ++side) {
        const Int2 toward = WallJoint::kSides[side];
        const bool alongX = toward.x != 0;
        // A wall that stands alone lies along x.
        if (key.joint.Joins(side) || (key.joint.mask == 0 && alongX)) {
            // The axis is passed as positive and the side as a separate sign, so both halves of a
            // wall use the same strip and the same tile of it.
            pieces_.Half(along(glm::abs(toward)), alongX ? key.cell.x : key.cell.y,
                         toward.x + toward.y);
        }
    }
    if (key.joint.IsCorner()) {
        // The axis matters only for the pixel size here, because Post clears the shear.
        pieces_.Post(along({1, 0}));
    }
}

}  // namespace Orvessa::Keepwright
