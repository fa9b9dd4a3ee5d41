/*
 * Describes small pictures of light, mostly white, and two flame animations, as lists of recipes
 * whose closures do the painting later. Formulas give a brightness or colour for a point, with
 * coordinates from -1 to 1 and y upward; drawn figures use a box of 0 to 100 with y downward. Bell
 * curves around a point, a ring or a line are added up, then capped before they become alpha. The
 * sheets reuse the shared burst motif and take the age of the frame as a second input.
 */
#include <fmt/format.h>

#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// White, as opaque as the formula says, and clear towards its edge.
SpriteRecipe Light(std::string_view name, float (*strength)(Point at)) {
    // The sum is capped at 1 before the fade is applied, so that a strength above 1 cannot eat
    // into the soft margin. `strength` is a plain function pointer copied into the closure, so
    // only functions and lambdas without captures fit.
    const auto colourAt = [strength](Point at) {
        return Grey(1, std::min(strength(at), 1.0f) * Edge(1, 0.85f, glm::length(at)));
    };
    return {.path = "ZARN_VFX/kn_" + std::string(name),
            .paint = [colourAt] { return FromFormula(128, colourAt); }};
}

float Glow(Point at, float spread) {
    return Bell(glm::length(at), spread);
}

// The curve is centred on the circle of this radius instead of on the middle, so it falls off both
// inward and outward.
float Halo(Point at, float radius, float spread) {
    return Bell(glm::length(at) - radius, spread);
}

// Callers swap the coordinates to stand the ray upright.
float Ray(float along, float across, float thickness) {
    return Bell(along, 0.45f) * Bell(across, thickness);
}

/// Round below, and drawn out above.
Canvas WaterDrop() {
    return FromFormula(32, [](Point at) {
        // Full width up to y = -0.2, then narrowing evenly: at y = 0.4 it is 1 - 0.75 * 0.6 / 1.2
        // = 0.625. Both branches give 1 at -0.2, so the outline has no step.
        const float width = at.y < -0.2f ? 1 : 1 - 0.75f * (at.y + 0.2f) / 1.2f;
        const float distance = glm::length(Point(at.x / (0.6f * width), (at.y + 0.15f) / 0.8f));
        return Grey(0.85f + 0.15f * Bell(glm::length(at - Point(-0.15f, -0.1f)), 0.2f),
                    Edge(1, 0.7f, distance));
    });
}

float Twirl(Point at) {
    // A whole multiple of the angle gives two arms without a seam where the angle wraps round; the
    // term with the length winds them into a spiral.
    const float arms = std::sin(2 * AngleOf(at) + 8 * glm::length(at));
    return Edge(0, 1, arms) * Halo(at, 0.5f, 0.22f);
}

// What the particle effects in `content/texts/ZARN_EFK/` are made of. Most are white, for the
// effect to tint.

/// A jagged line from the top to the bottom.
float Lightning(Point at) {
    constexpr int kPieces = 20;
    const auto knot = [](int number) {
        // Knots depend on their number and fixed seeds alone, so each pixel measures its distance
        // to the same line. Knot 0 lies at -1, knot 10 at 0 and knot 20 at 1.
        const float height = 2.0f * number / kPieces - 1;
        return Point(0.5f * Noise({1.5f, 2.2f * height}, {.seed = 21}) +
                         0.3f * Noise({4.5f, 6 * height}, {.seed = 22}),
                     height);
    };
    float away = 2;
    for (int piece = 0; piece < kPieces; ++piece) {
        const Point from = knot(piece);
        away = std::min(away, ToLine(at, from, knot(piece + 1) - from));
    }
    // A thin bright core within a wider, weaker glow.
    return (Bell(away, 0.018f) + 0.3f * Bell(away, 0.08f)) * Edge(1, 0.85f, std::abs(at.y));
}

/// A crown of water, thrown up from the middle of the lower edge.
CellPainter Splash() {
    Shape water;
    for (int jet = -4; jet <= 4; ++jet) {
        const float aside = 9.0f * jet;
        // Outer jets end lower, since y grows downward, and the sine makes the two sides uneven:
        // jet 0 has its top at 26, jet 4 at about 63.7 and jet -4 at about 53.1.
        const float top = 26 + 0.025f * aside * aside + 9 * std::sin(2.2f * jet);
        const Point tip(50 + 1.05f * aside, top + 5);
        water += Tapered(Curve({50 + 0.5f * aside, 92}, {50 + 0.7f * aside, top}, tip), 8, 2.6f) +
                 Circle(tip, 2.6f) + Circle({50 + 1.12f * aside, top - 6}, 1.9f);
    }
    return Ghost(water, kWhite, {.body = 0.65f, .rim = 1.8f, .halo = 0.25f, .frays = 0.3f});
}

float Drop(Point at) {
    // Squeezing y above the middle stretches the drop there: it ends at 0.6 / 0.7, about 0.86,
    // above but at 0.6 below.
    return Edge(0.6f, 0.45f, glm::length(at * Point(1, at.y > 0 ? 0.7f : 1)));
}

/// Links of light, seen from the side.
float Chain(Point at) {
    constexpr float kLinks = 6;
    const float place = (at.x + 1) / 2 * kLinks;
    // Runs from -1 to 1 across each link: x = 0 is a border between two links, and x = 1/6 the
    // middle of one.
    const float within = 2 * (place - std::floor(place)) - 1;
    const float link = glm::length(Point(within, 9 * at.y));
    return Bell(link - 0.75f, 0.16f);
}

/// It flies to the right.
std::vector<Coloured> Dart() {
    return {{Area("M 6 36 L 34 47 L 34 53 L 6 64 L 16 50 Z"), Hex(0x3f7a34)},
            {Area("M 22 46 L 62 45 L 96 50 L 62 55 L 22 54 Z"), Hex(0xb8c4c8)}};
}

/// It flies to the right, and is pale all over.
std::vector<Coloured> Spear() {
    return {{Area("M 2 48 L 66 48 L 66 52 L 2 52 Z"), Hex(0xffe2a0)},
            {Area("M 62 50 L 72 40 L 98 50 L 72 60 Z"), Hex(0xfff6d8)},
            {Area("M 58 50 L 64 38 L 68 50 L 64 62 Z"), Hex(0xff9a4a)}};
}

/// A spear of light that burns as it flies to the right. Its last frame leads back to its first.
Colour SpiritSpear(Point at, float age) {
    constexpr int kLoop = 4;
    // Distance back from the tip at x = 0.85; it is negative ahead of the tip, where the `Edge`
    // factors put out both glow and head.
    const float behind = 0.85f - at.x;
    // Over a whole life the noise slides by exactly its period, which closes the loop. Change the
    // shift and the period together.
    const float flames = Noise({2 * at.x + kLoop * age, 3 * at.y}, {.period = kLoop, .seed = 41});
    const float width = 0.05f + 0.11f * behind * (1 + 0.8f * flames);
    const float glow = Bell(at.y, width) * Edge(0, 0.06f, behind) * Edge(1.8f, 0.8f, behind);
    const float head = Edge(0.02f, 0, std::abs(at.y) - 0.35f * behind) * Edge(0.32f, 0.2f, behind) *
                       Edge(0, 0.02f, behind);
    return Fire(0.25f + 0.6f * glow + 0.5f * head).WithAlpha(std::max(glow, head));
}

/// Rings and rays of the same light, which die away.
Colour SpiritBurst(Point at, float age) {
    const float radius = glm::length(at);
    // Growth slows down with age: half way through, the ring already has a radius of 0.64 out of
    // 0.85.
    const float grown = 0.85f * (1 - (1 - age) * (1 - age));
    const float ring = Bell(radius - grown, 0.05f + 0.04f * age);
    const float rays = Lights::Burst(at / (0.4f + 0.6f * age)) * (1 - age);
    const float light = std::min(ring * (1.1f - age) + rays, 1.0f);
    // At age 1 the ring still has a tenth of its strength; this last fade takes it to nothing.
    return Fire(0.3f + 0.7f * light).WithAlpha(light * Edge(1, 0.6f, age));
}

/// Sheets of frames, by the pixels of a frame's side.
void AddSheets(SpriteRecipes& recipes) {
    for (const int side : {128, 256}) {
        const Book spear{.cells = {4, 4}, .cellPixels = {side, side}, .paint = SpiritSpear};
        const Book burst{.cells = {4, 3}, .cellPixels = {side, side}, .paint = SpiritBurst};
        recipes.push_back(BookFile(fmt::format("ZARN_VFX3D/TV41_CORE_{}", side), spear));
        recipes.push_back(BookFile(fmt::format("ZARN_VFX3D/TV41_HIT_{}", side), burst));
    }
}

}  // namespace

SpriteRecipes LooseLights() {
    return {
        Light("light_01", [](Point at) { return Glow(at, 0.4f); }),
        Light("light_02",
              [](Point at) { return 0.5f * Glow(at, 0.4f) + 0.5f * Halo(at, 0.6f, 0.14f); }),
        Light("light_03", [](Point at) { return Glow(at, 0.15f) + 0.6f * Glow(at, 0.4f); }),
        Light("star_06", [](Point at) { return Ray(at.x, at.y, 0.08f) + Ray(at.y, at.x, 0.08f); }),
        Light("flare_01", [](Point at) { return Glow(at, 0.22f) + Ray(at.x, at.y, 0.04f); }),
        Light("spark_01", [](Point at) { return Ray(at.x, at.y, 0.14f); }),
        Light("trace_01", [](Point at) { return Ray(at.y, at.x, 0.1f); }),
        Light("ring_01",
              [](Point at) { return Halo(at, 0.78f, 0.05f) + 0.4f * Halo(at, 0.55f, 0.03f); }),
        Light("twirl_01", Twirl),
        {.path = "ZARN_LIFE/LIFE_DROP", .paint = WaterDrop},
    };
}

SpriteRecipes ParticlePictures() {
    constexpr int kPixels = 128;
    SpriteRecipes recipes;
    AddSheets(recipes);
    // Recipes take no arguments but cell painters want a size, so each painter is moved into a
    // closure that supplies it. The name is copied into the path at once, as it is only a view.
    const auto add = [&recipes](std::string_view name, CellPainter paint) {
        recipes.push_back({.path = "ZARN_EFK/Texture/" + std::string(name),
                           .paint = [paint = std::move(paint)] { return paint(kPixels); }});
    };
    const std::pair<std::string_view, LightMotif> lights[] = {
        {"lightning", Lightning},   {"drop", Drop},
        {"chain", Chain},           {"glow", Lights::Glow},
        {"star", Lights::Star},     {"ring", Lights::Ring},
        {"arc", Lights::Arc},       {"arcs", Lights::ThreeArcs},
        {"thrust", Lights::Thrust}, {"burst", Lights::Burst},
        {"cracks", Lights::Cracks}, {"swirl", Lights::Swirl}};
    for (const auto& [name, motif] : lights) {
        add(name, Lit(motif, kWhite));
    }
    add("smoke", Cloud(kWhite));
    add("splash", Splash());
    add("dart", Figure(Dart()));
    add("spear", Figure(Spear()));
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
