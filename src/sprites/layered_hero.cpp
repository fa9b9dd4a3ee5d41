/*
 * Builds a hero's frames by painting separately drawn layers over one another. `LoadLayered` reads
 * the outfit from the visual's text, loads a sheet and a description for each unit, and passes
 * them to `Compose`, which collects a stack of patches for every direction and frame. `LayerAtlas`
 * packs the stacks into cells, paints them and cuts the sprites. Stack, cell, sprite and tip share
 * one index, so a frame that cannot be drawn keeps an empty cell. A layer that is missing is
 * skipped, but a missing order or body gives no frame set.
 */
#include "sprites/layered_hero.hpp"

#include <algorithm>
#include <map>
#include <vector>

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One layer's share of a frame.
struct LayerPatch {
    // Not owned: the layer's texture must live until the atlas is painted.
    const Bitmap* sheet = nullptr;
    FrameJ frame;
};

/// The patches of a frame; later ones cover earlier ones.
using LayerStack = std::vector<LayerPatch>;

/// A patch that lies outside its sheet, or a frame that the atlas has no room for, is left out
/// with a warning.
class LayerAtlas {
public:
    static constexpr int kWidth = 2048;

    // Takes the stacks by value because it removes patches from them.
    explicit LayerAtlas(std::vector<LayerStack> stacks);

    /// One for each stack, on a new texture, with its origin at the feet.
    std::vector<Ref<Sprite>> Sprites() const;
    /// For each stack, the solid pixel farthest from the chest, in units from the feet.
    std::vector<Vec2> Tips() const;

private:
    /// Gives every stack its cell, and returns the height that they need.
    int Pack(std::vector<LayerStack>& stacks);
    void Paint(const LayerPatch& patch, const FrameJ& cell);
    Vec2 TipOf(const FrameJ& cell) const;

    // In the order of the stacks; `Pack` fills it, and painting, sprites and tips rely on it.
    std::vector<FrameJ> cells_;  ///< each frame's place in the atlas and on the canvas
    Bitmap pixels_;
};

constexpr int kGap = 1;
// A frame of 2046 with a gap on both sides fills the 2048 exactly.
constexpr int kWidestFrame = LayerAtlas::kWidth - 2 * kGap;
constexpr FrameJ kEmptyBox{.w = 1, .h = 1};
constexpr Int2 kFeet{LayeredHero::VY_ANCHOR_X, LayeredHero::VY_ANCHOR_Y};
constexpr Vec2 kChest{160, 150};
constexpr int kSolidAlpha = 128;
// Looks at every second pixel in both directions, a quarter of the work, at the price of a tip
// that may be slightly off.
constexpr int kTipScanStep = 2;

/// Descriptions count rows from the top, and bitmaps from the bottom.
template <class Picture>
decltype(auto) FromTop(Picture& picture, int x, int y) {
    // In a bitmap 10 high, row 0 from the top is row 9 from the bottom.
    return picture.At(x, picture.Height() - 1 - y);
}

bool LiesOutsideSheet(const LayerPatch& patch) {
    const FrameJ& frame = patch.frame;
    // Written as a subtraction, so that a huge size in the description cannot overflow. The checks
    // for negative values come first and keep the subtraction itself in range.
    const bool isInside = frame.x >= 0 && frame.y >= 0 && frame.w >= 0 && frame.h >= 0 &&
                          frame.w <= patch.sheet->Width() - frame.x &&
                          frame.h <= patch.sheet->Height() - frame.y;
    if (!isInside) {
        Log::Warning("[ZARN] khung lop nam ngoai tam anh: {},{} {}x{}", frame.x, frame.y, frame.w,
                     frame.h);
    }
    return !isInside;
}

/// The box around a stack on the canvas; nothing when it is larger than `room`.
std::optional<FrameJ> BoxOf(const LayerStack& stack, Int2 room) {
    if (stack.empty()) {
        return kEmptyBox;
    }
    // Doubles hold the sums of extreme offsets and sizes without overflow. The limits start
    // reversed, so the first patch sets both.
    glm::dvec2 min(std::numeric_limits<double>::max());
    glm::dvec2 max = -min;
    for (const LayerPatch& patch : stack) {
        const glm::dvec2 corner(patch.frame.ox, patch.frame.oy);
        min = glm::min(min, corner);
        max = glm::max(max, corner + glm::dvec2(patch.frame.w, patch.frame.h));
    }
    const glm::dvec2 size = max - min;
    // Compared before the conversion to whole numbers, which a box beyond the range of an int
    // would not survive.
    if (size.x > room.x || size.y > room.y) {
        Log::Warning("[ZARN] khung ghep qua lon: {}x{}", size.x, size.y);
        return std::nullopt;
    }
    // Patches from 10 to 40 and from 25 to 65 give a box with an offset of 10 and a width of 55.
    return FrameJ{.w = ToInt(size.x), .h = ToInt(size.y), .ox = ToInt(min.x), .oy = ToInt(min.y)};
}

Color32 Over(Color32 source, Color32 below) {
    if (source.a == 0) {
        return below;
    }
    // These shortcuts copy the colour exactly, without rounding. Past them both alphas are above
    // 0, so the division by `alpha` below is sound.
    if (source.a == 255 || below.a == 0) {
        return source;
    }
    const float sourceShare = source.a / 255.0f;
    const float belowShare = below.a / 255.0f * (1.0f - sourceShare);
    const float alpha = sourceShare + belowShare;
    const auto mix = [&](std::uint8_t Color32::* channel) {
        // The colours are not premultiplied, so each is weighted by its share of the alpha. A
        // channel of 200 at alpha 51 over an opaque 100 gives 0.2 * 200 + 0.8 * 100, about 120.
        return static_cast<std::uint8_t>(
            (sourceShare * (source.*channel) + belowShare * (below.*channel)) / alpha);
    };
    return {mix(&Color32::r), mix(&Color32::g), mix(&Color32::b),
            static_cast<std::uint8_t>(alpha * 255.0f)};
}

LayerAtlas::LayerAtlas(std::vector<LayerStack> stacks) {
    for (LayerStack& stack : stacks) {
        // Done before packing, so that a bad patch neither widens its frame's box nor is read by
        // `Paint`, which checks no bounds.
        std::erase_if(stack, LiesOutsideSheet);
    }
    // `Pack` has to run first: it gives the bitmap its height and fills `cells_` for the painting
    // below.
    pixels_ = Bitmap(kWidth, Pack(stacks));
    for (int i = 0; i < Count(stacks); ++i) {
        for (const LayerPatch& patch : stacks[i]) {
            Paint(patch, cells_[i]);
        }
    }
}

// Fills rows from left to right; a row is as high as its tallest cell, and the next one starts
// below it.
int LayerAtlas::Pack(std::vector<LayerStack>& stacks) {
    Int2 cursor(kGap);
    int rowHeight = 0;
    for (LayerStack& stack : stacks) {
        // Reckons with the worst case, that the cell opens a new row. Near the limit this can
        // refuse a frame that would still have fitted into the current row.
        const int heightLeft = Bitmap::kMaxSide - (cursor.y + rowHeight + 2 * kGap);
        const std::optional<FrameJ> box = BoxOf(stack, {kWidestFrame, heightLeft});
        if (!box) {
            // Nothing of a refused frame is painted, but it still gets a cell of 1 by 1, which
            // keeps later indexes in step.
            stack.clear();
        }
        FrameJ cell = box.value_or(kEmptyBox);
        // At x = 2000 a cell 60 wide would need 2061 pixels, so it moves to the start of the next
        // row.
        if (cursor.x + cell.w + kGap > kWidth) {
            cursor = {kGap, cursor.y + rowHeight + kGap};
            rowHeight = 0;
        }
        cell.x = cursor.x;
        cell.y = cursor.y;
        cells_.push_back(cell);
        cursor.x += cell.w + kGap;
        rowHeight = std::max(rowHeight, cell.h);
    }
    return cursor.y + rowHeight + kGap;
}

void LayerAtlas::Paint(const LayerPatch& patch, const FrameJ& cell) {
    const FrameJ& frame = patch.frame;
    // Offsets are on the canvas, and their difference is the place within the cell: a cell at 100
    // with offset 10 takes a patch with offset 25 at 115.
    const Int2 corner(cell.x + (frame.ox - cell.ox), cell.y + (frame.oy - cell.oy));
    for (int row = 0; row < frame.h; ++row) {
        for (int column = 0; column < frame.w; ++column) {
            Color32& below = FromTop(pixels_, corner.x + column, corner.y + row);
            // Reads what earlier patches left there, so the order of the stack decides what covers
            // what.
            below = Over(FromTop(*patch.sheet, frame.x + column, frame.y + row), below);
        }
    }
}

std::vector<Ref<Sprite>> LayerAtlas::Sprites() const {
    SetJ layout;
    layout.anchorX = kFeet.x;
    layout.anchorY = kFeet.y;
    layout.frames = cells_;
    // The layout describes the finished atlas as if it were an ordinary sheet, so the usual
    // cutting code can serve. The cells keep their canvas offsets, which line the frames up on the
    // shared feet.
    return CutFrameSet(layout, std::make_shared<Texture>(pixels_))->frames;
}

std::vector<Vec2> LayerAtlas::Tips() const {
    std::vector<Vec2> tips;
    for (const FrameJ& cell : cells_) {
        tips.push_back(TipOf(cell));
    }
    return tips;
}

Vec2 LayerAtlas::TipOf(const FrameJ& cell) const {
    Vec2 tip(kFeet);
    // Below any real distance, so the first solid pixel counts even if it lies on the chest. A
    // cell without one keeps the feet as its tip and gives (0, 0).
    float farthest = -1;
    for (int row = 0; row < cell.h; row += kTipScanStep) {
        for (int column = 0; column < cell.w; column += kTipScanStep) {
            const Vec2 onCanvas = Vec2(cell.ox, cell.oy) + Vec2(column, row);
            const float reach = LengthSquared(onCanvas - kChest);
            // The distance is tested first, so a pixel is read only when it could win. Of equally
            // distant pixels the first found stays.
            if (reach > farthest &&
                FromTop(pixels_, cell.x + column, cell.y + row).a >= kSolidAlpha) {
                farthest = reach;
                tip = onCanvas;
            }
        }
    }
    // Canvas rows grow downward and units upward, hence the reversed y: a tip 20 rows above the
    // feet comes out positive.
    return Vec2(tip.x - kFeet.x, kFeet.y - tip.y) / static_cast<float>(FrameSet::kPixelsPerUnit);
}

}  // namespace

namespace LayeredHero {

namespace {

constexpr int kDirections = 8;
constexpr int kBodyUnit = 5;
constexpr int kArmourRows = 40;

// Tells which number of the outfit picks the row of each unit. This is only the loading list; the
// painting order comes from the order description.
constexpr struct {
    int unit;
    int Outfit::* row;
} kUnits[] = {{0, &Outfit::helm},   {1, &Outfit::helm},   {kBodyUnit, &Outfit::armour},
              {6, &Outfit::armour}, {7, &Outfit::armour}, {8, &Outfit::weapon},
              {9, &Outfit::weapon}};

struct Layer {
    Ref<const SetJ> description;
    Ref<Texture> sheet;
};

/// The layers of one action of one hero, by unit.
class Layers {
public:
    Layers(std::string prefix, std::string suffix)
        : prefix_(std::move(prefix)), suffix_(std::move(suffix)) {}

    // The key joins all parts: unit 5 in row 3 gives the prefix, then `U5_R3_`, then the suffix. A
    // failed load leaves the map as it was.
    bool Load(int unit, int row) {
        const std::string key = fmt::format("{}U{}_R{}_{}", prefix_, unit, row, suffix_);
        const Ref<const SetJ> description = ZARN_TempArt::Json(key);
        const Ref<Texture> sheet = description ? ZARN_TempArt::Tex(key) : nullptr;
        if (!sheet) {
            return false;
        }
        // The layers are blended pixel by pixel here, so a texture without readable pixels is of
        // no use.
        if (sheet->Pixels().IsEmpty()) {
            Log::Warning("[ZARN] lop khong doc duoc (isReadable) {}", key);
            return false;
        }
        byUnit_[unit] = {description, sheet};
        return true;
    }

    /// Without a body of its own, the hero wears the first armour that there is.
    bool EnsureBody(std::string_view visual) {
        if (byUnit_.contains(kBodyUnit)) {
            return true;
        }
        // Tries rows 0 to 39 in turn and stops at the first that loads, so the choice is the same
        // every time.
        for (int row = 0; row < kArmourRows; ++row) {
            if (Load(kBodyUnit, row)) {
                Log::Warning("[ZARN] thieu lop than {} {} -> muon giap R{}", visual, suffix_, row);
                return true;
            }
        }
        Log::Warning("[ZARN] thieu lop than {} {}", visual, suffix_);
        return false;
    }

    bool IsEmpty() const { return byUnit_.empty(); }

    /// What to paint for one frame, from the bottom layer up.
    LayerStack StackOf(std::string_view order, int direction, int frame) const {
        LayerStack stack;
        for (const std::string& unit : Strings::Split(order, ',')) {
            // Text that is no number becomes -1, which no unit uses, and is skipped like a unit
            // that was not loaded.
            const auto layer = byUnit_.find(Parse::Int(unit).value_or(-1));
            if (layer == byUnit_.end()) {
                continue;
            }
            if (const FrameJ* patch = LayerFrame(*layer->second.description, direction, frame)) {
                stack.push_back({.sheet = &layer->second.sheet->Pixels(), .frame = *patch});
            }
        }
        return stack;
    }

private:
    std::string prefix_;
    std::string suffix_;
    std::map<int, Layer> byUnit_;
};

// Needs at least one entry in `order.orders`, which `LoadLayered` checks.
Ref<FrameSet> Compose(const Layers& layers, const SetJ& order, bool withTips) {
    const int framesPerDirection = std::max(order.fpd, 1);
    std::vector<LayerStack> stacks;
    for (int direction = 0; direction < kDirections; ++direction) {
        for (int frame = 0; frame < framesPerDirection; ++frame) {
            // The number of stacks so far is the index of the next frame. When there are fewer
            // orders than frames, the last one serves for the rest: with 8 orders for 24 frames,
            // frames 8 to 23 use order 7.
            const int entry = std::min(Count(stacks), Count(order.orders) - 1);
            stacks.push_back(layers.StackOf(order.orders[entry], direction, frame));
        }
    }
    const LayerAtlas atlas(std::move(stacks));
    const auto set = std::make_shared<FrameSet>();
    set->dirs = kDirections;
    set->fpd = framesPerDirection;
    set->frames = atlas.Sprites();
    if (withTips) {
        set->tips = atlas.Tips();
    }
    return set;
}

}  // namespace

std::optional<Outfit> ParseVy(std::string_view visual) {
    if (!ZARN_TempArt::IsVy(visual)) {
        return std::nullopt;
    }
    Outfit outfit;
    const std::map<char, int*> rows{
        {'a', &outfit.armour}, {'h', &outfit.helm}, {'w', &outfit.weapon}};
    // The words may come in any sequence: `:w2:a3` sets the weapon to 2 and the armour to 3 and
    // leaves the helm at its default. Unknown letters and words without a number are passed over,
    // and a repeated letter takes its last value.
    for (const std::string& word : Strings::Words(visual.substr(visual.find(':')), ":")) {
        const std::optional<int> number = Parse::Int(word.substr(1));
        if (number && rows.contains(word.front())) {
            *rows.at(word.front()) = *number;
        }
    }
    return outfit;
}

// A row that the table lacks or leaves blank falls back on a fixed answer, so the result is never
// empty.
std::string Family(const std::string& prefix, int weaponRow) {
    const Ref<const SetJ> families = ZARN_TempArt::Json(prefix + "FAMILY");
    if (families && InRange(weaponRow, families->rows) && !families->rows[weaponRow].empty()) {
        return families->rows[weaponRow];
    }
    return weaponRow == 0 ? "f" : "m";
}

// The result points into `layer` and lives no longer than its frames.
const FrameJ* LayerFrame(const SetJ& layer, int direction, int frame) {
    const std::int64_t framesPerDirection = std::max(layer.fpd, 1);
    // The frame wraps within the layer's own count, so a short layer repeats under a longer
    // action: with 4 frames per direction, direction 2 and frame 6 give 2 + 8 = 10. The 64-bit
    // type keeps the product from overflowing.
    const std::int64_t index = frame % framesPerDirection + direction * framesPerDirection;
    if (!InRange(index, layer.frames)) {
        return nullptr;
    }
    const FrameJ& found = layer.frames[index];
    // Both sides must be tiny; a strip 1 wide and 5 high is still painted.
    const bool isPlaceholder = found.w <= 1 && found.h <= 1;
    return isPlaceholder ? nullptr : &found;
}

Ref<FrameSet> LoadLayered(std::string_view visual, std::string_view action,
                          std::span<const int> onlyUnits) {
    const std::optional<Outfit> outfit = ParseVy(visual);
    if (!outfit) {
        return nullptr;
    }
    const std::string prefix =
        visual.starts_with(ZARN_TempArt::VYPF) ? "TEMP_VY_PLAYERF_" : "TEMP_VY_PLAYER_";
    const std::string suffix = fmt::format("{}_{}", Family(prefix, outfit->weapon), action);
    const Ref<const SetJ> order = ZARN_TempArt::Json(prefix + "ORDER_" + suffix);
    if (!order || order->orders.empty()) {
        return nullptr;
    }

    // Without a list of units the whole hero is built. With one, only those layers are painted,
    // and the set gets tips as well.
    const bool isWhole = onlyUnits.empty();
    Layers layers(prefix, suffix);
    for (const auto& [unit, row] : kUnits) {
        if (isWhole || std::ranges::count(onlyUnits, unit) > 0) {
            // The result is ignored on purpose here: a layer that fails to load is simply not
            // painted.
            layers.Load(unit, (*outfit).*row);
        }
    }
    // A whole hero must have a body, if only a borrowed one, while a partial one needs just one of
    // its layers.
    if ((isWhole && !layers.EnsureBody(visual)) || layers.IsEmpty()) {
        return nullptr;
    }
    return Compose(layers, *order, !isWhole);
}

}  // namespace LayeredHero

}  // namespace Orvessa::Keepwright
