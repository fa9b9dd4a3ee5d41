/*
 * Paints the flat pictures of shots and their bursts from formulas that give a colour for a point,
 * and builds the arrow's model. PaintSheet lays nine of the painters out as one sheet of three by
 * three, and Shots pairs that sheet and the arrow's texture with their paths. ArrowModel stretches
 * a texture over two crossed strips, so Arrow has to keep its head to the right.
 */
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kTilePixels = 128;

Colour OrbRing(Point at) {
    const float radius = glm::length(at);
    const float beads = 0.5f + 0.5f * std::cos(12 * AngleOf(at));
    return Grey(1,
                std::max(Bell(radius - 0.76f, 0.04f), 0.7f * beads * Bell(radius - 0.58f, 0.03f)));
}

Colour Cracks(Point at) {
    return Fire(1.1f * Bell(FromCrack(at), 0.035f) * Edge(0.95f, 0.1f, glm::length(at)));
}

Colour Crater(Point at) {
    const float heat = 1 - glm::length(at) * (1.7f + 0.7f * Ragged(at, 2, 6));
    const Colour pit = Fire(heat);
    return Mix(Cracks(at), pit, pit.a);
}

Colour Rock(Point at) {
    return StoneAt(1.25f * at, Hex(0x8c6e50), /*seed=*/1);
}

/// It flies to the right.
Colour Comet(Point at) {
    const Point fromHead = at - Point(0.3f, 0);
    // `behind` is 0 ahead of the head, so the flame ends 0.45 before the head, at x 0.75, and 1.25
    // behind it, at x -0.95, and grows narrower on the way back.
    const float behind = std::max(-fromHead.x, 0.0f);
    const float reach = glm::length(
        Point(fromHead.x / (behind > 0 ? 1.25f : 0.45f), at.y / (0.45f - 0.15f * behind)));
    return Fire((1 - reach) * (1.5f + behind * Noise({2 * at.x, 7 * at.y}, {.seed = 8})));
}

Colour Glow(Point at) {
    return Grey(1, Bell(glm::length(at), 0.33f));
}

Colour ShockRing(Point at) {
    const float radius = glm::length(at) * (1 + 0.06f * Ragged(at, 3, 2));
    return Grey(1, Edge(0.4f, 0.78f, radius) * Edge(0.88f, 0.76f, radius) *
                       (0.6f + 0.4f * Ragged(at, 6, 9)));
}

Colour Spark(Point at) {
    // The product is 0 on both axes, so the bell leaves four rays that narrow outwards.
    const float rays = Bell(at.x * at.y, 0.03f) * Edge(0.9f, 0.1f, glm::length(at));
    return Grey(1, std::min(rays + Bell(glm::length(at), 0.22f), 1.0f));
}

Colour Smoke(Point at) {
    return Puff(at, 0.4f, 2, 8);
}

Canvas PaintSheet() {
    constexpr int kSide = 3;
    constexpr std::array kTiles{OrbRing, Crater,    Cracks, Rock, Comet,
                                Glow,    ShockRing, Spark,  Smoke};
    return PaintBook({.cells = {kSide, kSide},
                      .cellPixels = {kTilePixels, kTilePixels},
                      .paint = [&](Point at, float age) {
                          // An age of 4/9 gives 4, the comet. Rounding makes up for a product that
                          // falls a hair short of 4. An age of 1 would give 9, for which at()
                          // throws.
                          return kTiles.at(std::lround(age * kTiles.size()))(at);
                      }});
}

/// With its head to the right, and drawn out to five times the length when it is shown.
Colour Arrow(Point at) {
    const float aside = std::abs(at.y);
    if (at.x > 0.68f) {
        return Mix(Hex(0xe8eef2), Hex(0x6c7680), Edge(-0.1f, 0.1f, at.y))
            .WithAlpha(aside < 2.2f * (1 - at.x) ? 1 : 0);
    }
    if (aside < 0.2f) {
        return Mix(Hex(0xe2bc74), Hex(0x6a4420), Edge(-0.1f, 0.2f, at.y));
    }
    // Adding to x away from the shaft slants the back edge of the feathers and their band of
    // cream. Their front edge widens with the second bound: 0.4 aside at x -0.5, and the full 0.9
    // from x -0.625 back.
    const float swept = at.x + 0.12f * aside;
    const bool isFeather = swept > -0.9f && aside < std::min(0.9f, 4 * (-0.4f - at.x));
    return (swept < -0.72f ? kCream : kLacquer).WithAlpha(isFeather ? 1 : 0);
}

}  // namespace

SpriteRecipes Shots() {
    return {{.path = "ZARN_BENCH/TN_ATLAS", .paint = PaintSheet},
            {.path = "ZARN_3D/PROJ/ARROW_TEX", .paint = [] { return FromFormula(128, Arrow); }}};
}

Bytes ArrowModel() {
    constexpr float kHalfWidth = 0.1f;
    Models::Mesh mesh;
    for (const glm::vec3 side : {glm::vec3(kHalfWidth, 0, 0), glm::vec3(0, kHalfWidth, 0)}) {
        const glm::vec3 tail(0, 0, -1);
        // u runs from tail to head, as the texture does from left to right. The strip is 1 long
        // and 0.2 wide, which gives the stretch of five.
        const Models::Vertex corners[] = {{.position = tail - side, .uv = {0, 0}},
                                          {.position = tail + side, .uv = {0, 1}},
                                          {.position = side, .uv = {1, 1}},
                                          {.position = -side, .uv = {1, 0}}};
        mesh.For("ARROW").AddPolygon(corners);
    }
    return Models::ToGlb({.nodes = {{.name = "ARROW", .mesh = mesh},
                                    {.name = "TAIL", .placement = {.at = {0, 0, -1}}}}});
}

}  // namespace Orvessa::Keepwright::Content::Paint
