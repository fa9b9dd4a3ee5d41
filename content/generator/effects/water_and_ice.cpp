/*
 * Paints the pictures of water, ice and lotus flowers, and lists them as recipes that pair a path
 * with a function to paint it. Mist and Ripple are computed point by point around a centre at 0,
 * while the others draw shapes on a canvas, mostly on a grid of 100 whose y runs downwards.
 * Painters that take a parameter are wrapped in lambdas, so one function yields several pictures.
 * Nearly all of them share the same two blues and white, laid from back to front.
 */
#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr Point kMiddle{50, 50};
constexpr Colour kShallows = Hex(0xb4dcff);
constexpr Colour kDepths = Hex(0x5c94e0);

// Noise varies the opacity more than the brightness, so the wisps show as thin places and not as
// dark ones. The opacity reaches 0 at radius 0.95, before the border of the picture, so no square
// edge appears.
Canvas Mist() {
    return FromFormula(128, [](Point at) {
        const float wisps = Noise(2.2f * at, {.seed = 23});
        return Grey(0.95f + 0.05f * wisps,
                    Edge(0.95f, 0.3f, glm::length(at)) * (0.8f + 0.2f * wisps));
    });
}

Canvas Ripple() {
    return FromFormula(256, [](Point at) {
        // A little noise in the radius keeps the rings from being perfect circles.
        const float radius = glm::length(at) + 0.015f * Noise(3.0f * at, {.seed = 4});
        // The outermost ring is the strongest and widest; those further in are fainter and
        // thinner.
        const float rings = Bell(radius - 0.88f, 0.025f) + 0.6f * Bell(radius - 0.7f, 0.018f) +
                            0.3f * Bell(radius - 0.5f, 0.014f);
        // The noise factor can lift a ring above full opacity, hence the limit of 1.
        return Grey(1, std::min(rings * (0.85f + 0.5f * Noise(2.5f * at, {.seed = 9})), 1.0f));
    });
}

/// A gout of water with its round end to the right.
Canvas Ribbon() {
    Canvas canvas = Canvas::ForMotif(128);
    // The fill runs from clear at the pointed left end to white at the round one, so the tail
    // dissolves.
    canvas.Draw(
        Area(
            "M 3 50 Q 30 44 12 26 Q 44 26 64 12 C 106 8 106 92 64 88 Q 44 74 12 74 Q 30 56 3 50 Z"),
        {.fill = Horizontal({kDepths.WithAlpha(0), kDepths, kShallows, kWhite}), .softness = 2.5f});
    canvas.Draw(Stroke("M 20 36 Q 76 10 90 46", 6) + Stroke("M 26 66 Q 70 86 86 62", 5) +
                    Stroke("M 14 52 Q 50 44 74 52", 5),
                {.fill = kWhite.WithAlpha(0.85f), .softness = 1});
    return canvas;
}

/// A crown of water, thrown upward.
Canvas Splash() {
    constexpr Point kRoot{50, 84};
    Canvas canvas = Canvas::ForMotif(192);
    canvas.Glow({50, 68}, {38, 26}, kShallows.WithAlpha(0.5f));
    for (int jet = -4; jet <= 4; ++jet) {
        const auto lean = static_cast<float>(jet);
        // Even jets are long and odd ones short, and all lose height towards the sides: jets 0 to
        // 4 reach 68, 48.5, 57, 37.5 and 46. The test also holds for negative jets, so both sides
        // match.
        const float reach = (jet % 2 == 0 ? 68 : 54) - 5.5f * std::abs(lean);
        const Point tip = Polar(kRoot, 16 * lean, reach);
        // The middle point of the curve leans by 9 per jet and the tip by 16, so each jet starts
        // steeply and bends outward.
        canvas.Draw(
            Stroke(Curve(kRoot + Point(3 * lean, 4), Polar(kRoot, 9 * lean, 0.7f * reach), tip), 9),
            {.fill = Vertical({kWhite, kShallows, kDepths.WithAlpha(0.2f)}), .softness = 0.8f});
        // A loose drop just beyond the tip, turned slightly further out.
        canvas.Draw(Circle(Polar(kRoot, 16.5f * lean, reach + 4), 2.2f), {.softness = 0.6f});
    }
    return canvas;
}

Canvas Shards() {
    Canvas canvas = Canvas::ForMotif(192);
    canvas.Glow(kMiddle, {30, 30}, kShallows.WithAlpha(0.6f));
    for (int shard = 0; shard < 11; ++shard) {
        // Scatters the lengths without a random source. The product is reduced modulo 5 before it
        // is multiplied by 4, so the tips lie at 2, 10, 18, 6, 14 and then repeat; a smaller
        // number is a longer shard.
        const auto tip = static_cast<float>(2 + shard * 7 % 5 * 4);
        // Eleven steps of 33 degrees nearly close the circle, and the extra 0, 7 or 14 makes the
        // gaps uneven: 0, 40, 80, 99 and so on.
        const float turn = static_cast<float>(shard * 33 + shard % 3 * 7);
        const Shape lit = Polygon({{50, 42}, {46.5f, tip + 13}, {50, tip}});
        canvas.Fill(lit.Turned(turn, kMiddle), kWhite);
        // The shard is flipped about its own axis at x = 50 before it is turned. The other way
        // round, the dark half would land elsewhere in the picture.
        canvas.Fill(lit.Flipped(50).Turned(turn, kMiddle), kShallows.WithAlpha(0.8f));
    }
    return canvas;
}

// The star's points reach 48 from the middle, beyond the glow of 40, so they stay sharp at their
// ends.
Canvas Sparkle() {
    Canvas canvas = Canvas::ForMotif(64);
    canvas.Glow(kMiddle, {40, 40}, kWhite.WithAlpha(0.7f));
    canvas.Draw(Star(kMiddle, 4, 48, 10), {.softness = 2});
    return canvas;
}

/// Its point is to the left, which leads when it flies.
Canvas Spear() {
    Canvas canvas = Canvas::ForMotif(64);
    // The two faces meet along y = 50, the lit one above. The widest place is at x = 36, which
    // leaves a short point in front and a long tail.
    canvas.Fill(Polygon({{2, 50}, {36, 34}, {98, 50}}), kWhite);
    canvas.Fill(Polygon({{2, 50}, {36, 66}, {98, 50}}), kShallows.WithAlpha(0.8f));
    return canvas;
}

/// A prism of three faces, whose tip leans that far to the right.
Canvas Pillar(float lean) {
    Canvas canvas(96, 256);
    const Point tip(48 + lean, 6);
    // The outer shoulders tilt with the tip: a lean of 14 puts the left one at 86 and the right
    // one at 58, so the side towards which the tip leans is the higher.
    const Polyline shoulders{{8, 72 + lean}, {32, 58}, {66, 66}, {88, 72 - lean}};
    const Polyline feet{{16, 240}, {36, 252}, {62, 252}, {80, 240}};
    const Ramp faces[] = {
        {kWhite, kShallows}, {kWhite, Hex(0xd8efff), kShallows}, {kShallows, kDepths}};
    // The silhouette is drawn first for its outline alone, as the faces then cover its inside. The
    // two inner shoulders are left out because they lie within it.
    canvas.Draw(Polygon({tip, shoulders[0], feet[0], feet[1], feet[2], feet[3], shoulders[3]}),
                {.outline = 3, .outlineColour = kDepths});
    // Four shoulders and four feet bound three faces. Each gets a side and a facet up to the tip,
    // and the facets darken by a quarter from left to right.
    for (int face = 0; face < 3; ++face) {
        canvas.Fill(Polygon({shoulders[face], shoulders[face + 1], feet[face + 1], feet[face]}),
                    Vertical(faces[face]));
        canvas.Fill(Polygon({tip, shoulders[face], shoulders[face + 1]}),
                    Mix(kWhite, kDepths, 0.25f * static_cast<float>(face)));
    }
    // One line along both inner edges, by way of the tip, hides the seams between the faces.
    canvas.Fill(Line({feet[1], shoulders[1], tip, shoulders[2], feet[2]}, 2.5f), kWhite);
    canvas.Fill(Line("M 36 120 L 52 138 L 46 160 L 62 184", 2), kDepths.WithAlpha(0.5f));
    return canvas;
}

/// An open hand that pushes to the right, or to the left, with its arm streaming away behind.
Canvas WaterHand(bool leftward) {
    // The canvas is 260 wide at a scale of 2, so the shapes span 130 units and 65 is the middle.
    // Each layer has to pass through here, or it would stay behind when the hand is flipped: a
    // fingertip at x = 118 moves to 12.
    const auto facing = [leftward](const Shape& shape) {
        return leftward ? shape.Flipped(65) : shape;
    };
    Canvas canvas(260, 200, 2);
    const Shape arm = Stroke("M 2 66 Q 40 48 92 66", 24) + Stroke("M 10 44 Q 44 58 84 54", 10) +
                      Stroke("M 14 88 Q 48 74 90 80", 10);
    canvas.Draw(facing(arm), {.fill = kDepths.WithAlpha(0.75f), .softness = 2.5f});
    const Shape hand = Ellipse({86, 64}, {20, 21}) + Line("M 75 52 Q 72 32 74 17", 9) +
                       Line("M 85 50 Q 86 26 90 10", 9) + Line("M 94 52 Q 100 32 105 16", 9) +
                       Line("M 100 60 Q 112 46 118 32", 8) + Line("M 74 70 Q 60 60 55 44", 10);
    canvas.Draw(facing(hand), {.fill = Vertical({kWhite, kShallows, kDepths}),
                               .outline = 1.4f,
                               .outlineColour = kWhite,
                               .bevel = 3});
    const Shape currents = Stroke("M 22 64 Q 56 56 76 78", 3) +
                           Stroke("M 78 66 C 80 52 100 56 96 70 Q 92 78 84 72", 3.5f) +
                           Circle({24, 34}, 2) + Circle({40, 90}, 2.5f);
    canvas.Draw(facing(currents), {.fill = kWhite.WithAlpha(0.9f), .softness = 0.5f});
    return canvas;
}

struct PetalLook {
    // The colour at the lower end, where the petal joins the flower.
    Colour root;
    // A factor on the width alone; 1 keeps the drawn outline.
    float plumpness = 1;
    bool veined = false;
};

/// It points up.
Canvas Petal(const PetalLook& look) {
    // Scales x about the middle line, so at 0.85 a point at 90 moves to 84 while its height stays.
    // The outline and the veins both go through it, which keeps the veins inside narrow petals.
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
    // Eight petals stand 45 degrees apart, so a turn of 22.5 places the smaller second ring in the
    // gaps of the first.
    canvas.Draw(petals.Turned(22.5f, kMiddle).Scaled(0.68f, kMiddle),
                {.fill = kWhite.WithAlpha(0.7f), .softness = 1});
    if (seeded) {
        // Seven seeds in a ring and a larger one in the middle.
        canvas.Fill(Circle({50, 38}, 3).Around(kMiddle, 7) + Circle(kMiddle, 4), kGold);
    }
    return canvas;
}

// The look is captured by value, because the recipe outlives the argument: Lotus passes
// temporaries, which are gone by the time the petal is painted.
SpriteRecipe PetalRecipe(std::string_view name, const PetalLook& look) {
    return {.path = "ZARN_VFX/NM_LOTUS_" + std::string(name),
            .paint = [look] { return Petal(look); }};
}

}  // namespace

// The two pillars differ only in their lean, to the left by 8 and to the right by 14, and the two
// hands only in their direction.
SpriteRecipes WaterAndIce() {
    return {
        {.path = "ZARN_VFX/NM_MIST", .paint = Mist},
        {.path = "ZARN_VFX/NM_RIPPLE", .paint = Ripple},
        {.path = "ZARN_VFX/NM_RIBBON", .paint = Ribbon},
        {.path = "ZARN_VFX/NM_SPLASH", .paint = Splash},
        {.path = "ZARN_VFX/NM_SHARDS", .paint = Shards},
        {.path = "ZARN_VFX/NM_SPARKLE", .paint = Sparkle},
        {.path = "ZARN_VFX/NM_SPEAR", .paint = Spear},
        {.path = "ZARN_VFX/NM_ICE_PILLAR", .paint = [] { return Pillar(-8); }},
        {.path = "ZARN_VFX/NM_ICE_PILLAR_B", .paint = [] { return Pillar(14); }},
        {.path = "ZARN_VFX/NM_WATER_HAND", .paint = [] { return WaterHand(false); }},
        {.path = "ZARN_VFX/NM_WATER_HAND_L", .paint = [] { return WaterHand(true); }},
    };
}

// Plain petals have a grey root, the veined ones blue or pink. The inner petals of either kind are
// narrower, at 0.85 of the width.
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
