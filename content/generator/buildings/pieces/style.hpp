// What buildings are made of, and how that changes from stage to stage.
#pragma once

#include "content/generator/kit/mesh/finish.hpp"

namespace Orvessa::Keepwright::Content::Models {

inline constexpr Finish kThatch{Rgb(0xdcb866), Pattern::Thatch};
inline constexpr Finish kTerracotta{Rgb(0xc96c42), Pattern::Tiles};
inline constexpr Finish kRedGlaze{Rgb(0xbf4630), Pattern::Tiles};
inline constexpr Finish kJadeGlaze{Rgb(0x4c9c80), Pattern::Tiles};
inline constexpr Finish kBlueGlaze{Rgb(0x5283b4), Pattern::Tiles};
inline constexpr Finish kYellowGlaze{Rgb(0xeab236), Pattern::Tiles};
inline constexpr Finish kSlate{Rgb(0x69727e), Pattern::Tiles};
inline constexpr Finish kNightGlaze{Rgb(0x5a4a70), Pattern::Tiles};

inline constexpr Finish kBamboo{Rgb(0xbfa75c)};
inline constexpr Finish kWattle{Rgb(0xd8b67c), Pattern::Weave};
inline constexpr Finish kTimber{Rgb(0x63402a)};
inline constexpr Finish kWood{Rgb(0x9a683c)};
inline constexpr Finish kBoards{Rgb(0xb5824e), Pattern::Planks};
inline constexpr Finish kOchre{Rgb(0xf0c468)};
inline constexpr Finish kLime{Rgb(0xeee2c6)};
inline constexpr Finish kBrick{Rgb(0xc47852), Pattern::Bricks};
inline constexpr Finish kPaving{Rgb(0xcc9a72), Pattern::Stones};
inline constexpr Finish kStone{Rgb(0xb0ab9c), Pattern::Stones};
inline constexpr Finish kPaleStone{Rgb(0xd4ccb6), Pattern::Stones};
inline constexpr Finish kRock{Rgb(0x96918a)};
inline constexpr Finish kEarth{Rgb(0xbc9866)};
inline constexpr Finish kSand{Rgb(0xdcc28c)};
inline constexpr Finish kClay{Rgb(0xa45c36)};

inline constexpr Finish kLacquer{Rgb(0xb92e22)};
inline constexpr Finish kGilt{Rgb(0xf7c53a)};
inline constexpr Finish kBronze{Rgb(0xb98a42)};
inline constexpr Finish kVerdigris{Rgb(0x5c9484)};
inline constexpr Finish kIron{Rgb(0x4a4e58)};
inline constexpr Finish kSteel{Rgb(0xccd4dc)};
inline constexpr Finish kGloom{Rgb(0x2c1d16)};  ///< the inside, seen through an opening
/// The inside where people live: their lamps light it by night and in rain.
inline constexpr Finish kRoom{.colour = kGloom.colour, .glow = 1};

inline constexpr Finish kCanvas{Rgb(0xeadcb8)};
inline constexpr Finish kRedCloth{Rgb(0xd23c2c)};
inline constexpr Finish kIndigo{Rgb(0x3c62a0)};
inline constexpr Finish kSaffron{Rgb(0xf0ac30)};
inline constexpr Finish kViolet{Rgb(0x8450b4)};
inline constexpr Finish kJade{Rgb(0x48b484)};
inline constexpr Finish kLotus{Rgb(0xf49cb4)};

inline constexpr Finish kRice{Rgb(0xf6e6ac)};
inline constexpr Finish kBlackRice{Rgb(0x4c2c64)};
inline constexpr Finish kSeedling{Rgb(0x86c440)};
inline constexpr Finish kWater{Rgb(0x6cb0b4)};
inline constexpr Finish kFlame{.colour = Rgb(0xff7420), .bright = true, .glow = 0.7f};
inline constexpr Finish kFlameHeart{.colour = Rgb(0xffd848), .bright = true, .glow = 1};
inline constexpr Finish kLampSilk{.colour = Rgb(0xf04a30), .glow = 0.4f};
inline constexpr Finish kSpark{.colour = Rgb(0x8cd8ff), .bright = true};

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
    /// This style with other tiles. Thatch stays thatch, but its ridge takes their colour.
    Style Tiled(const Finish& tiles) const;
    /// Grey roofs tell what shoots from what is worth robbing, and orange ones where people work
    /// from where they rule.
    Style OfDefence() const;
    Style OfTrade() const;
};

/// `stage` is 1 to `kStageCount`.
Style StyleOf(int stage);

}  // namespace Orvessa::Keepwright::Content::Models
