// The clans' banners, and the small pictures of their wars and their chat.
#include <fmt/format.h>

#include "content/generator/interface/emblems.hpp"
#include "content/generator/interface/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// Shared by the three layers of a banner, which match only while they have the same size.
constexpr int kBannerPixels = 384;

// A banner is three pictures, one on another. The cloth and the pattern are white, to be tinted.

Shape Cloth() {
    // The cloth and its gilt edge both use this outline. A change here moves the two together, but
    // the box in PatternPicture has to be checked by hand.
    return Area("M16 10 H84 V76 L50 96 L16 76 Z");
}

Canvas ClothPicture() {
    Canvas canvas = Canvas::ForMotif(kBannerPixels);
    // The folds are faint greys without a hue, so a tint keeps its own colour and is merely
    // darkened in places.
    const Brush folds = Horizontal({Hex(0xd2d2d2), kWhite, Hex(0xececec), kWhite, Hex(0xc8c8c8)});
    canvas.Draw(Cloth(), {.fill = folds, .shadow = 2});
    return canvas;
}

Canvas TrimPicture() {
    Canvas canvas = Canvas::ForMotif(kBannerPixels);
    const Style gilt{.fill = GoldLeaf(), .outline = 1, .bevel = 1};
    canvas.Draw(Cloth().Stroked(3), gilt);
    // The rod covers 6 to 12 and so hides the gilt along the cloth's top edge at 10. The knobs
    // follow, over the rod's ends at 8 and 92.
    canvas.Draw(Rectangle({8, 6, 92, 12}, 2), {.fill = Shaded(kTimber), .outline = 1, .bevel = 1});
    canvas.Draw(Circle({7, 9}, 4.5f).Mirrored(kMiddle.x), gilt);
    return canvas;
}

Canvas PatternPicture(const Shape& motif) {
    Canvas canvas = Canvas::ForMotif(kBannerPixels);
    // The box is 52 square and centred on x = 50. Its bottom at 73 stays above 76, where the cloth
    // begins to narrow.
    canvas.Fill(motif.Fitted({24, 21, 76, 73}), kWhite);
    return canvas;
}

// Placed shrinks the medallion and the drum face together, and the brackets keep the swords out of
// it. So the swords stay at full size and stick out behind the drum.
Canvas WarDrum() {
    return (Emblem{{Motif::CrossedSwords(), Steel()}} +
            (Medallion(kLacquer) +
             Emblem{{Motif::DrumFace().Scaled(0.84f, kMiddle), {.fill = GoldLeaf()}}})
                .Placed(0.62f))
        .Painted(384);
}

Canvas SelectionRing() {
    Canvas canvas = Canvas::ForMotif(256);
    // The disc's radius of 47 reaches under the ring at 46, so no gap shows between them.
    canvas.Fill(Circle(kMiddle, 47), Radial({kGold.WithAlpha(0.1f), kGold.WithAlpha(0.6f)}));
    canvas.Draw(Ring(kMiddle, 46, 3), {.fill = GoldLeaf(), .outline = 1});
    return canvas;
}

/// Twice as high as wide.
Canvas AttackMark() {
    // Coordinates here are those of the 40 by 80 canvas, not of the motif square. Guard and grip
    // overlap from 58 to 60 and are joined, so one outline runs around both.
    Canvas canvas(40, 80);
    canvas.Draw(Area("M20 4 L29 16 V52 H11 V16 Z"), {.fill = kWhite, .outline = 3});
    canvas.Draw(Rectangle({4, 52, 36, 60}, 2) + Rectangle({15, 58, 25, 76}, 2),
                {.fill = kGold, .outline = 3});
    return canvas;
}

/// White that fades to the right, to be tinted.
Canvas Wash() {
    Canvas canvas(256, 8);
    // The last stop is white with no alpha, so the fade changes the opacity and not the colour.
    canvas.Cover(
        Horizontal({kWhite.WithAlpha(0.34f), kWhite.WithAlpha(0.1f), kWhite.WithAlpha(0)}));
    return canvas;
}

/// White paper, to be tinted.
Canvas ChatSlip() {
    Canvas canvas(64, 64);
    // The corners end at 3 + 12 = 15, inside the border of 20 given in the recipe.
    canvas.Draw(Rectangle({3, 3, 61, 61}, 12),
                {.fill = kWhite, .outline = 2, .outlineColour = kDarkGold, .bevel = 2.5f});
    return canvas;
}

}  // namespace

SpriteRecipes ClanArt() {
    SpriteRecipes recipes = {
        {"Clan/cloth", ClothPicture},
        {"Clan/trim", TrimPicture},
        {"Clan/war_drum", WarDrum},
        {"Clan/selected", SelectionRing},
        {"Clan/attack", AttackMark},
        {"Clan/wash", Wash},
        {"Clan/chat_slip", ChatSlip, {.sides = 20, .ends = 20}},
        {"Clan/victory", [] { return Badge(Motif::Cup(), kJade).Painted(128); }},
        {"Clan/defeat", [] { return Badge(Motif::Skull(), kLacquer).Painted(128); }},
        {"Clan/draw", [] { return Badge(Motif::CrossedSwords(), Hex(0x6b6660)).Painted(128); }},
    };
    // Clans store the index: add at the end.
    constexpr std::array kPatterns{Motif::DrumFace, Motif::CrossedSwords, Motif::Waves,
                                   Motif::Lotus,    Motif::Flame,         Motif::Egret,
                                   Motif::Mountain, Motif::FivePointStar, Motif::Cloud,
                                   Motif::Crescent, Motif::Bat,           Motif::Bolt};
    // The index becomes part of the sprite's name: 0 gives "Clan/pattern_0", the drum face, and 11
    // gives "Clan/pattern_11", the bolt.
    for (std::size_t i = 0; i < kPatterns.size(); ++i) {
        // The function is captured by value, because the recipe outlives both `i` and the local
        // array.
        recipes.push_back({fmt::format("Clan/pattern_{}", i),
                           [motif = kPatterns[i]] { return PatternPicture(motif()); }});
    }
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
