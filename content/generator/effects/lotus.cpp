/*
 * Paints the petals and the heart of a lotus, each as a recipe that draws its canvas when called.
 * All petals share one outline, and a small look, copied into the closure, sets its colour, width
 * and veins. The heart is built up in layers from the glow to the optional seeds.
 */
#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr Point kMiddle{50, 50};

// `plumpness` scales the width about the middle line and leaves the height alone; `root` colours
// the foot, while the tip stays white.
struct PetalLook {
    Colour root;
    float plumpness = 1;
    bool veined = false;
};

/// It points up.
Canvas Petal(const PetalLook& look) {
    // Outline and veins both go through this, so the veins stay inside a narrower petal. At a
    // plumpness of 0.85 the edge at x = 90 moves to 84.
    const auto plump = [&](const Shape& shape) {
        return shape.Mapped(
            [&](Point at) { return Point(50 + (at.x - 50) * look.plumpness, at.y); });
    };
    Canvas canvas = Canvas::ForMotif(48);
    canvas.Draw(
        plump(Area("M 50 4 C 62 20 94 30 90 58 Q 86 86 50 97 Q 14 86 10 58 C 6 30 38 20 50 4 Z")),
        {.fill = Vertical({kWhite, Mix(kWhite, look.root, 0.4f), look.root}),
         .outline = 2.5f,
         .outlineColour = kWhite});
    if (look.veined) {
        const Shape veins =
            Stroke("M 50 94 L 50 16", 3) + Stroke("M 48 94 Q 18 62 38 28", 2.5f).Mirrored(50);
        canvas.Fill(plump(veins), kWhite.WithAlpha(0.8f));
    }
    return canvas;
}

/// A round glow with a flower in it, seen from above.
Canvas Heart(bool seeded) {
    Canvas canvas = Canvas::ForMotif(128);
    canvas.Glow(kMiddle, {49, 49}, kWhite.WithAlpha(0.85f));
    const Shape petals = Stroke("M 50 50 L 50 6", 15).Around(kMiddle, 8);
    canvas.Draw(petals, {.fill = kWhite.WithAlpha(0.55f), .softness = 1.5f});
    // Half of the 45 degrees between the eight petals, so the smaller ring shows in the gaps of
    // the larger one.
    canvas.Draw(petals.Turned(22.5f, kMiddle).Scaled(0.68f, kMiddle),
                {.fill = kWhite.WithAlpha(0.7f), .softness = 1});
    if (seeded) {
        // Seven seeds, 12 units from the middle, around a larger one.
        canvas.Fill(Circle({50, 38}, 3).Around(kMiddle, 7) + Circle(kMiddle, 4), kGold);
    }
    return canvas;
}

SpriteRecipe PetalRecipe(std::string_view name, const PetalLook& look) {
    return {.path = "ZARN_VFX/NM_LOTUS_" + std::string(name),
            .paint = [look] { return Petal(look); }};
}

}  // namespace

SpriteRecipes Lotus() {
    constexpr Colour kBlue = Hex(0x7c9ce0).WithAlpha(0.8f);
    constexpr Colour kPink = Hex(0xf08cb4).WithAlpha(0.8f);
    return {
        PetalRecipe("PETAL", {.root = Grey(0.7f, 0.7f)}),
        PetalRecipe("PETAL_VXL", {.root = kBlue, .veined = true}),
        PetalRecipe("PETAL_IN", {.root = Grey(0.7f, 0.7f), .plumpness = 0.85f}),
        PetalRecipe("PETAL_IN_VXL", {.root = kPink, .plumpness = 0.85f, .veined = true}),
        {.path = "ZARN_VFX/NM_LOTUS_CENTER", .paint = [] { return Heart(false); }},
        {.path = "ZARN_VFX/NM_LOTUS_CENTER_VXL", .paint = [] { return Heart(true); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
