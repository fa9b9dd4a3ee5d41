#pragma once

#include "content/generator/buildings/pieces/palette.hpp"

namespace Orvessa::Keepwright::Content::Models {

inline constexpr int kStageCount = 3;

/// The materials of one stage: bamboo and thatch, then timber and tile, then brick and gilt.
struct Style {
    int stage = 1;
    Finish roof;
    Finish ridge;
    Finish wall;
    Finish post;
    Finish plinth;
    Finish rampart;  ///< what towers and battlements are built of
    Finish metal;
    float plinthHeight = 0;

    bool Thatched() const { return roof.pattern == Pattern::Thatch; }
    /// The same with other tiles. Thatch stays thatch, but its ridge takes their colour.
    Style Tiled(const Finish& tiles) const;
    /// Grey roofs tell what shoots from what is worth robbing, and orange ones where people work
    /// from where they rule.
    Style OfDefence() const;
    Style OfTrade() const;
};

/// `stage` is 1 to `kStageCount`.
Style StyleOf(int stage);

}  // namespace Orvessa::Keepwright::Content::Models
