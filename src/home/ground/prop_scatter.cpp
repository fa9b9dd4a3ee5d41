/*
 * Decides which props grow in which cells of a ground, and where in the cell they stand. Each
 * layout starts from a fixed seed, walks its cells in a set order and draws a kind for each; where
 * a kind with a sprite comes up, the layouts with pictures go on to draw its place, size and
 * mirroring. These draws share one sequence, so one more or less shifts what follows. PrepareInner
 * lays out the home's grid as if it were empty, and Uncovered filters that without drawing, so a
 * prop comes back exactly where it was.
 */
#include "home/ground/prop_scatter.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "home/ground/ground_mask.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

// ---- PropAtlas

namespace {

// A name added here needs its enumerator at the same position, and one more list in byKind_, which
// has six.
constexpr std::string_view kNames[] = {"tree", "bush", "rock", "tuft", "flower", "stone"};
constexpr Color kTreeTint{0.92f, 0.94f, 0.9f, 1};

/// The world size of one unit of a prop's sprite.
float PropScale() {
    return ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit * 0.95f;
}

// A negative width mirrors the sprite about its pivot, so the foot stays put.
Vec2 ScaleOf(const Prop& prop) {
    return Vec2(prop.flip ? -1 : 1, 1) * prop.scale * PropScale();
}

// A missing file and one that cannot be parsed both give nothing, which LoadProps treats alike.
std::optional<PJson> ReadDescription() {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("ZARN_VS/vs_props");
    try {
        return file ? std::optional(Data::FromJson<PJson>(file->text)) : std::nullopt;
    } catch (const Data::RecordError&) {
        return std::nullopt;
    }
}

using enum PropKind;

}  // namespace

std::string_view NameOf(PropKind kind) {
    return kNames[static_cast<int>(kind)];
}

void AddStandingProp(Handle<Node> root, std::string_view prefix, const Prop& prop, int bias) {
    const Handle<Node> node = Node::Create(std::string(prefix).append(NameOf(prop.kind)), root);
    node->SetLocalPose({prop.foot, 0.0f}, Quat(), {ScaleOf(prop), 1.0f});
    const auto picture = node->Add<SpriteRenderer>(prop.sprite);
    picture->sortingOrder = ZARN_TempArt::Order(prop.foot.y, bias);
    picture->color = prop.kind == PropKind::Tree ? kTreeTint : kWhite;
}

// Quads are added in drawing order, so sorting by falling y puts the lower, nearer props last and
// on top. Props at equal heights keep their given order. Each prop needs a sprite, so markers
// cannot be passed.
MeshData FlatMesh(std::vector<Prop> props) {
    std::ranges::stable_sort(props, std::greater(), [](const Prop& prop) { return prop.foot.y; });
    MeshData mesh;
    for (const Prop& prop : props) {
        const Rect area = prop.sprite->LocalRect();
        const Rect uv = prop.sprite->UvRect();
        const Vec2 scale = ScaleOf(prop);
        const std::uint32_t first = mesh.positions.size();
        for (const Vec2 corner : {Vec2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
            mesh.positions.emplace_back(prop.foot + (area.Min() + area.Size() * corner) * scale, 0);
            mesh.uvs.push_back(uv.Min() + uv.Size() * corner);
        }
        mesh.AddQuad(first, first + 1, first + 2, first + 3);
    }
    return mesh;
}

std::optional<PropAtlas> PropAtlas::LoadProps(std::string_view logTag) {
    const std::optional<PJson> description = ReadDescription();
    PropAtlas props;
    props.atlas = ZARN_Res::Load<Texture>("ZARN_VS/vs_props_atlas");
    if (!description || !props.atlas) {
        Log::Warning("{} thieu vs_props", logTag);
        return std::nullopt;
    }
    for (const PFrame& frame : description->frames) {
        props.Add(frame);
    }
    return props;
}

void PropAtlas::Add(const PFrame& frame) {
    const auto* name = std::ranges::find(kNames, frame.cat);
    const bool fits = frame.x >= 0 && frame.y >= 0 && frame.w > 0 && frame.h > 0 &&
                      frame.w <= atlas->Width() - frame.x && frame.h <= atlas->Height() - frame.y;
    if (name == std::end(kNames) || !fits) {
        return;
    }
    const Vec2 corner(frame.x, atlas->Height() - frame.y - frame.h);
    // The foot's row counts from the top and the pivot from the bottom: a footY of 90 in a frame
    // 100 high gives 0.1. The clamp keeps a row outside the frame at its edge.
    const SpriteOptions options{
        .rect = Rect::Between(corner, corner + Vec2(frame.w, frame.h)),
        .pivot = {0.5f, Clamp01(1 - static_cast<float>(frame.footY) / frame.h)}};
    byKind_[name - kNames].push_back(std::make_shared<Sprite>(atlas, options));
}

Ref<Sprite> PropAtlas::Pick(PropKind kind, Random& random) const {
    const std::vector<Ref<Sprite>>& sprites = byKind_[static_cast<int>(kind)];
    return sprites.empty() ? nullptr : sprites[random.Range(0, Count(sprites))];
}

// ---- Layouts

namespace {

constexpr int kRingSeed = 5151;
constexpr float kTrodden = 0.3f;  ///< nothing grows on more dirt than this

/// The least size of a prop, and how much larger it may be drawn.
struct Sizes {
    float least = 1;
    float spread = 0;
};
// Without a spread, Settled makes no draw for the size. Giving trees one would shift all that is
// drawn after the first tree.
constexpr Sizes kTreeSizes{};
constexpr Sizes kLumpSizes{.least = 0.72f, .spread = 0.16f};
constexpr Sizes kHerbSizes{.least = 0.9f, .spread = 0.16f};
constexpr Sizes kInnerSizes{.least = 0.7f, .spread = 0.14f};

Sizes SizesOf(PropKind kind) {
    if (kind == Tree) {
        return kTreeSizes;
    }
    return IsFlat(kind) ? kHerbSizes : kLumpSizes;
}

/// A random place in the cell, in the world.
Vec2 CellPos(const CellLayout& cells, Int2 cell, Random& random) {
    constexpr float kJitter = 0.7f;
    // Braces evaluate from left to right, so x is drawn before y.
    const Vec2 draws{random.Value(), random.Value()};
    return cells.ToWorld(Vec2(cell) + 0.5f + (draws - 0.5f) * kJitter);
}

/// Draws its place, its size and whether it is mirrored.
Prop Settled(Prop prop, Sizes sizes, const CellLayout& cells, Random& random) {
    prop.foot = CellPos(cells, prop.cell, random);
    prop.scale = sizes.spread > 0 ? sizes.least + random.Value() * sizes.spread : sizes.least;
    prop.flip = random.Chance(0.5f);
    return prop;
}

// Goes through a whole column before moving on to the next x. That order decides which draws a
// cell gets, so changing it would rearrange the layouts.
std::vector<Int2> CellsOf(MaskArea area) {
    std::vector<Int2> cells;
    for (int x = area.first; x < area.first + area.cells; ++x) {
        for (int y = area.first; y < area.first + area.cells; ++y) {
            cells.emplace_back(x, y);
        }
    }
    return cells;
}

struct RingCell {
    /// The bound, or none for a cell nearer the grid than that.
    float From(int least, float bound) const { return distance >= least ? bound : 0; }

    Int2 cell;
    int distance = 0;      ///< 1 beside the grid
    bool inFront = false;  ///< what is tall there would hide the town
};

std::vector<RingCell> RingCells() {
    constexpr int kRingCells = 14;
    constexpr int kLast = Data::gridSize - 1;
    std::vector<RingCell> ring;
    for (const Int2 cell : CellsOf({-kRingCells, Data::gridSize + 2 * kRingCells})) {
        // The larger of the distances along the two axes, and 0 or less inside the grid: x -3 with
        // y -7 gives 7.
        const int distance = std::max({-cell.x, cell.x - kLast, -cell.y, cell.y - kLast});
        if (distance > 0) {
            // In front means past the last cell on neither axis, so the corner with low x and high
            // y counts as behind.
            ring.push_back({cell, distance, cell.x <= kLast && cell.y <= kLast});
        }
    }
    return ring;
}

/// A kind is chosen when a draw is below its bound, and below no earlier one.
struct PropOdds {
    PropKind kind;
    float below = 0;
};

// The bounds are running totals: with Tuft at 0.05 and Flower at 0.07, a flower has a chance of
// 0.02. A bound of 0 rules a kind out and leaves its share to the next.
std::optional<PropKind> ChooseProp(float draw, std::initializer_list<PropOdds> odds) {
    for (const PropOdds& each : odds) {
        if (draw < each.below) {
            return each.kind;
        }
    }
    return std::nullopt;
}

// In front, larger props keep their distance: a draw of 0.1 gives a tuft at distance 1 and a bush
// from 2 on, and trees start at 5. Behind, trees may stand right beside the grid. From 0.36 up the
// cell stays bare.
std::optional<PropKind> RingProp(const RingCell& at, float draw) {
    return ChooseProp(draw, {{Tree, at.inFront ? at.From(5, 0.06f) : 0.075f},
                             {Bush, at.From(at.inFront ? 2 : 1, 0.13f)},
                             {Rock, at.From(2, 0.145f)},
                             {Tuft, 0.3f},
                             {Flower, 0.345f},
                             {Stone, 0.36f}});
}

std::optional<PropKind> RingMarker(const RingCell& at, float draw) {
    // The bound is 0 up to distance 4, 0.08 from 5 and 0.14 from 8, so a draw of 0.1 gives a bush
    // at 6 and a tree at 9.
    const float frontTrees = std::max(at.From(5, 0.08f), at.From(8, 0.14f));
    return ChooseProp(draw, {{Tree, at.inFront ? frontTrees : 0.12f},
                             {Bush, at.From(at.inFront ? 2 : 1, 0.19f)},
                             {Rock, at.From(2, 0.205f)},
                             {Tuft, 0.36f},
                             {Flower, 0.4f},
                             {Stone, 0.415f}});
}

std::optional<PropKind> BattleProp(Int2 cell, float draw, const TakenCells& taken,
                                   const MaskLayer& dirt) {
    const int low = std::min(cell.x, cell.y);
    const int high = std::max(cell.x, cell.y);
    if (low < 0 || high >= kBattleCells) {
        // The first cells outside the battle grid, at -1 and at kBattleCells, get no trees. A draw
        // of 0.05 gives a bush there and a tree farther out.
        const bool wild = low < -1 || high > kBattleCells;
        return ChooseProp(draw, {{Tree, wild ? 0.09f : 0},
                                 {Bush, 0.15f},
                                 {Rock, 0.17f},
                                 {Tuft, 0.29f},
                                 {Flower, 0.33f}});
    }
    const auto kind =
        ChooseProp(draw, {{Tuft, 0.085f}, {Flower, 0.105f}, {Stone, 0.125f}, {Bush, 0.14f}});
    // Bushes keep two cells away from what is taken; the flat kinds may grow right beside it.
    const bool inTheWay = dirt.At(cell) >= kTrodden || (kind == Bush && taken.AnyWithin(cell, 2));
    return inTheWay ? std::nullopt : kind;
}

}  // namespace

// A bare cell takes one draw and a filled one several, so the layout depends on the odds and on
// which kinds have frames. ScatterMarkers shares the seed but not the odds or the draws, so its
// places differ from these.
std::vector<Prop> ScatterRing(const PropAtlas& atlas, const CellLayout& cells) {
    Random random(kRingSeed);
    std::vector<Prop> props;
    for (const RingCell& at : RingCells()) {
        const std::optional<PropKind> kind = RingProp(at, random.Value());
        if (const Ref<Sprite> sprite = kind ? atlas.Pick(*kind, random) : nullptr) {
            props.push_back(Settled({*kind, sprite, at.cell}, SizesOf(*kind), cells, random));
        }
    }
    return props;
}

std::vector<Prop> ScatterMarkers(const CellLayout& cells) {
    Random random(kRingSeed);
    std::vector<Prop> markers;
    for (const RingCell& at : RingCells()) {
        const std::optional<PropKind> kind = RingMarker(at, random.Value());
        // Drawn even for a cell that stays bare, so that each cell uses three draws and its place
        // does not depend on the odds.
        const Vec2 foot = CellPos(cells, at.cell, random);
        if (kind) {
            markers.push_back({.kind = *kind, .cell = at.cell, .foot = foot});
        }
    }
    return markers;
}

std::vector<Prop> PrepareInner(const PropAtlas& atlas, const CellLayout& cells) {
    constexpr int kInnerSeed = 6262;
    constexpr float kWidestInner = 90;  // pixels
    Random random(kInnerSeed);
    std::vector<Prop> props;
    for (const Int2 cell : CellsOf({.cells = Data::gridSize})) {
        const auto kind = ChooseProp(random.Value(), {{Tuft, 0.05f}, {Flower, 0.07f}});
        const Ref<Sprite> sprite = kind ? atlas.Pick(*kind, random) : nullptr;
        // A sprite that is too wide is dropped after its pick, and the cell stays empty; no other
        // is tried.
        if (sprite && sprite->rect.width <= kWidestInner) {
            props.push_back(Settled({*kind, sprite, cell}, kInnerSizes, cells, random));
        }
    }
    return props;
}

std::vector<Prop> Uncovered(std::vector<Prop> props, const std::vector<Plot>& plots,
                            const GroundMask& mask) {
    constexpr float kPaved = 0.2f;
    const TakenCells taken(mask.area, plots);
    // Paving has the lower limit: a cell with 0.25 of both dirt and paving loses its prop to the
    // paving alone.
    std::erase_if(props, [&](const Prop& prop) {
        return taken.Has(prop.cell) || mask.dirt.At(prop.cell) > kTrodden ||
               mask.pave.At(prop.cell) > kPaved;
    });
    return props;
}

std::vector<Prop> ScatterProps(const PropAtlas& atlas, const CellLayout& cells,
                               const std::vector<Plot>& plots, const GroundMask& mask) {
    constexpr int kBattleSeed = 4242;
    const TakenCells taken(mask.area, plots);
    Random random(kBattleSeed);
    std::vector<Prop> props;
    for (const Int2 cell : CellsOf(mask.area)) {
        // Skipped before any draw, so moving one building can change the props of the cells that
        // come later.
        if (taken.Has(cell)) {
            continue;
        }
        const std::optional<PropKind> kind = BattleProp(cell, random.Value(), taken, mask.dirt);
        if (const Ref<Sprite> sprite = kind ? atlas.Pick(*kind, random) : nullptr) {
            // As a flat kind a stone would get the herbs' 0.9 to 1.06; on a battle's ground it is
            // sized like a rock, 0.72 to 0.88.
            const Sizes sizes = kind == Stone ? kLumpSizes : SizesOf(*kind);
            props.push_back(Settled({*kind, sprite, cell}, sizes, cells, random));
        }
    }
    return props;
}

}  // namespace Orvessa::Keepwright
