/*
 * Dresses a hero from separate layer sheets. The visual's name gives the rows to wear, the
 * weapon's row gives the family, and family and action together name both the drawing order and
 * the layer files. `Layers` gathers the sheets, `Compose` asks it for a stack per frame, and
 * `LayerAtlas` paints them into a single picture. A null result tells the caller to find another
 * set.
 */
#include "sprites/frames/layered_hero.hpp"

#include <algorithm>
#include <map>

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "sprites/frames/layer_atlas.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright::LayeredHero {
namespace {

constexpr int kDirections = 8;
constexpr int kBodyUnit = 5;
constexpr int kArmourRows = 40;

// Several units share one outfit row, so changing the helm swaps units 0 and 1 together. The
// member pointer lets `LoadLayered` read the right row without a case for each unit.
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

    bool Load(int unit, int row) {
        // Example: unit 5, row 3, family "m" and action "st01" give "TEMP_VY_PLAYER_U5_R3_m_st01".
        const std::string key = fmt::format("{}U{}_R{}_{}", prefix_, unit, row, suffix_);
        const Ref<const SetJ> description = ZARN_TempArt::Json(key);
        const Ref<Texture> sheet = description ? ZARN_TempArt::Tex(key) : nullptr;
        if (!sheet) {
            return false;
        }
        // Layers are blended on the processor, so a texture without readable pixels is no use even
        // if it loaded.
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
        // The lowest row that loads wins, so the choice is the same each time.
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
            // Unreadable text becomes -1, which no unit uses, so it is skipped just like a unit
            // that was not loaded.
            const auto layer = byUnit_.find(Parse::Int(unit).value_or(-1));
            if (layer == byUnit_.end()) {
                continue;
            }
            if (const FrameJ* patch = LayerFrame(*layer->second.description, direction, frame)) {
                // Points into a sheet that `byUnit_` keeps alive, so the `Layers` object must
                // outlive the painting. `Compose` paints at once, within the atlas constructor.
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

Ref<FrameSet> Compose(const Layers& layers, const SetJ& order, bool withTips) {
    const int framesPerDirection = std::max(order.fpd, 1);
    std::vector<LayerStack> stacks;
    for (int direction = 0; direction < kDirections; ++direction) {
        for (int frame = 0; frame < framesPerDirection; ++frame) {
            // The number of stacks so far equals direction * frames + frame, which is the entry
            // wanted. A short list repeats its last order: with 8 entries, stack 20 uses entry 7.
            // The list must not be empty, which `LoadLayered` checks.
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

// The words after the first colon each carry a letter and a number: "a3" sets the armour row to 3.
// Unknown letters and unreadable numbers are passed over, leaving the outfit's default. `IsVy` has
// to vouch for the colon, since `substr` throws without one.
std::optional<Outfit> ParseVy(std::string_view visual) {
    if (!ZARN_TempArt::IsVy(visual)) {
        return std::nullopt;
    }
    Outfit outfit;
    const std::map<char, int*> rows{
        {'a', &outfit.armour}, {'h', &outfit.helm}, {'w', &outfit.weapon}};
    for (const std::string& word : Strings::Words(visual.substr(visual.find(':')), ":")) {
        const std::optional<int> number = Parse::Int(word.substr(1));
        if (number && rows.contains(word.front())) {
            *rows.at(word.front()) = *number;
        }
    }
    return outfit;
}

// A missing file, a row outside the list and an empty entry all lead to the fixed rule: "f" for
// weapon row 0, "m" for the rest.
std::string Family(const std::string& prefix, int weaponRow) {
    const Ref<const SetJ> families = ZARN_TempArt::Json(prefix + "FAMILY");
    if (families && InRange(weaponRow, families->rows) && !families->rows[weaponRow].empty()) {
        return families->rows[weaponRow];
    }
    return weaponRow == 0 ? "f" : "m";
}

const FrameJ* LayerFrame(const SetJ& layer, int direction, int frame) {
    const std::int64_t framesPerDirection = std::max(layer.fpd, 1);
    // Wraps within the layer's own length, so a shorter layer repeats beneath a longer action:
    // with 4 frames per direction, frame 5 of direction 2 is index 1 + 8 = 9.
    const std::int64_t index = frame % framesPerDirection + direction * framesPerDirection;
    if (!InRange(index, layer.frames)) {
        return nullptr;
    }
    const FrameJ& found = layer.frames[index];
    // A frame of at most one pixel stands for nothing to draw, and null keeps it out of the stack
    // and its box.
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

    const bool isWhole = onlyUnits.empty();
    Layers layers(prefix, suffix);
    for (const auto& [unit, row] : kUnits) {
        if (isWhole || std::ranges::count(onlyUnits, unit) > 0) {
            // The result is ignored on purpose: a hero may lack a helm or weapon layer. The body
            // alone is required, and that is settled below.
            layers.Load(unit, (*outfit).*row);
        }
    }
    // A whole hero needs a body, borrowed if need be; a selection of units just needs one layer
    // that loaded. `EnsureBody` may add a layer, so it runs before the emptiness check.
    if ((isWhole && !layers.EnsureBody(visual)) || layers.IsEmpty()) {
        return nullptr;
    }
    return Compose(layers, *order, !isWhole);
}

}  // namespace Orvessa::Keepwright::LayeredHero
