/*
 * Holds one set of materials per stage and hands out copies, which can then be given other tiles
 * without changing the table.
 */
#include "content/generator/buildings/pieces/style.hpp"

#include <array>

namespace Orvessa::Keepwright::Content::Models {
namespace {

// Entries must stay in order of stage, because StyleOf finds them by position.
constexpr std::array<Style, kStageCount> kStyles = {{
    {.stage = 1,
     .roof = kThatch,
     .ridge = kWood,
     .wall = kWattle,
     .post = kWood,
     .plinth = kEarth,
     .rampart = kBoards,
     .metal = kIron,
     .plinthHeight = 0.12f},
    {.stage = 2,
     .roof = kTerracotta,
     .ridge = kLime,
     .wall = kOchre,
     .post = kTimber,
     .plinth = kStone,
     .rampart = kStone,
     .metal = kBronze,
     .plinthHeight = 0.18f},
    {.stage = 3,
     .roof = kRedGlaze,
     .ridge = kGilt,
     .wall = kLime,
     .post = kLacquer,
     .plinth = kStone,
     .rampart = kPaleStone,
     .metal = kGilt,
     .plinthHeight = 0.26f},
}};

}  // namespace

Style Style::Tiled(const Finish& tiles) const {
    Style changed = *this;
    if (Thatched()) {
        // The roof's pattern is what marks a style as thatched, so it is left alone.
        changed.ridge = tiles.With(Pattern::Plain);
    } else {
        changed.roof = tiles;
    }
    return changed;
}

Style Style::OfDefence() const {
    return Tiled(kSlate);
}

Style Style::OfTrade() const {
    return Tiled(kTerracotta);
}

Style StyleOf(int stage) {
    // The bounds are checked: a stage of 0 or 4 throws std::out_of_range.
    return kStyles.at(stage - 1);
}

}  // namespace Orvessa::Keepwright::Content::Models
