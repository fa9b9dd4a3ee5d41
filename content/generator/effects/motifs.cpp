/*
 * Holds the shared stock of motifs and the painters that turn them into pictures. A motif gives
 * the light at a point between -1 and 1, and may pass 1; painters such as `Lit`, `Molten` and
 * `Stain` cap it, colour it and hand it to `FromColours`, which keeps the cell's margin clear.
 * Shapes in a box of 0 to 100 go through `Figure` or `Glowing` instead, which draw a halo first.
 * `Atlas` sets finished cells side by side, all painted at the same size.
 */
#include "content/generator/effects/motifs.hpp"

#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// An atlas is a square of this many cells each way, so it has room for nine.
constexpr int kCellsAcross = 3;

/// Part of a ring around (-0.35, 0) that narrows to both ends.
float Sickle(Point at, float radius, float thickness) {
    const Point from = at + Point(0.35f, 0);
    const float around = AngleOf(from);
    // Full at angle 0 and nothing from 1.25 radians on, to either side; at 0.94 it is about a
    // half. Without the lower bound the root would be taken of a negative number.
    const float reach = std::sqrt(std::max(1 - std::abs(around) / 1.25f, 0.0f));
    const float away = glm::length(from) - radius;
    const float threads =
        0.6f + 1.1f * Noise({9 * away + 0.8f * around, 1.1f * around}, {.seed = 37});
    // Sharp outside, and torn into threads within.
    const float edge = Bell(away, away > 0 ? 0.02f : 0.45f * thickness * reach + 0.01f);
    const float trail = away > 0 ? 0.0f : Bell(away, 1.9f * thickness * reach + 0.01f);
    return reach * (edge + 0.9f * trail * std::max(threads, 0.0f));
}

/// A soft light round a shape, which fades outward. Most figures are drawn half transparent, over
/// grass: only this keeps them readable.
void DrawHalo(Canvas& canvas, const Shape& shape, Colour colour) {
    constexpr float kReach = 2.5f;
    Shape grown = shape;
    // The loop walks the original and appends to the copy, so the list it reads never changes.
    // Each piece is taken by value because it is widened and then moved. A stroke grows by half
    // its width to either side, hence twice the reach; holes are not widened.
    for (Shape::Piece piece : shape.pieces) {
        if (!piece.cut) {
            piece.strokeWidth += 2 * kReach;
            grown.pieces.push_back(std::move(piece));
        }
    }
    canvas.Draw(grown, {.fill = colour.WithAlpha(0.6f), .softness = kReach});
}

}  // namespace

float Ragged(Point at, float lumps, int seed) {
    // Samples the noise on a circle, so the value depends on the direction alone and closes
    // without a seam. A larger `lumps` makes the circle longer and gives more bumps.
    return Noise(lumps * Point(std::cos(AngleOf(at)), std::sin(AngleOf(at))), {.seed = seed});
}

float Rays(Point at, int count) {
    // A whole `count` makes the rays meet where the angle wraps. The cube narrows them: half way
    // between peak and gap only 0.125 is left.
    return std::pow(0.5f + 0.5f * std::cos(count * AngleOf(at)), 3.0f);
}

float Lights::Needle(Point at) {
    const float along = (at.x + 1) / 2;
    // Widest in the middle, at 0.05, and 0.01 at both ends.
    return 1.3f * Bell(at.y, 0.16f * along * (1 - along) + 0.01f) * Edge(0.02f, 0.4f, along) *
           Edge(1, 0.9f, along);
}

float Lights::Threads(Point at) {
    float light = 0;
    for (int thread = 0; thread < 4; ++thread) {
        // Each thread reads its own far-off line of the noise, so the four wave independently
        // around heights of -0.18, -0.06, 0.06 and 0.18.
        const float wave = 0.35f * Noise({2.2f * at.x, 9.7f * thread}, {.octaves = 2, .seed = 21});
        light += Bell(at.y - wave - 0.12f * (thread - 1.5f), 0.03f);
    }
    return light * Edge(-1, -0.4f, at.x) * Edge(1, 0.5f, at.x);
}

float Lights::Glow(Point at) {
    return Bell(glm::length(at), 0.32f);
}

float Lights::Star(Point at) {
    const float rays = Bell(at.y, 0.05f) * Bell(at.x, 0.4f) + Bell(at.x, 0.05f) * Bell(at.y, 0.4f);
    return rays + Bell(glm::length(at), 0.16f);
}

float Lights::Ring(Point at) {
    const float radius = glm::length(at);
    const float beads = 0.5f + 0.5f * std::cos(12 * AngleOf(at));
    // Two rings with twelve beads between them, over a faint filling.
    return Bell(radius - 0.8f, 0.04f) + 0.7f * Bell(radius - 0.62f, 0.025f) +
           0.6f * beads * Bell(radius - 0.71f, 0.03f) + 0.15f * Edge(0.8f, 0.2f, radius);
}

float Lights::Arc(Point at) {
    return Sickle(at, 1.05f, 0.2f);
}

float Lights::ThreeArcs(Point at) {
    return Sickle(at, 1.1f, 0.1f) + 0.8f * Sickle(at, 0.8f, 0.09f) + 0.6f * Sickle(at, 0.5f, 0.08f);
}

float Lights::Stroke(Point at) {
    // Negating x mirrors the arc, so it bulges to the left.
    return 1.2f * Arc({-at.x, at.y});
}

float Lights::Thrust(Point at) {
    const float along = (at.x + 1) / 2;
    return along * Edge(0.97f, 0.85f, along) * Bell(at.y, 0.04f + 0.14f * along * (1 - along));
}

float Lights::Burst(Point at) {
    const float radius = glm::length(at);
    const float ray = std::pow(0.5f + 0.5f * Ragged(at, 5, 12), 2.0f);
    return Bell(radius, 0.22f) + 1.4f * ray * Edge(0.95f, 0.1f, radius);
}

float Lights::Swirl(Point at) {
    const float radius = glm::length(at);
    const float arms = 0.5f + 0.5f * std::sin(3 * AngleOf(at) + 7 * radius);
    // The inner fade hides the middle, where the angle has no meaning and the arms would crowd
    // together.
    return arms * arms * Edge(0.95f, 0.6f, radius) * Edge(0.05f, 0.3f, radius);
}

float Lights::Blot(Point at) {
    const float radius = glm::length(at) * (1 + 0.25f * Ragged(at, 2, 6));
    return Edge(0.9f, 0.45f, radius) * (0.85f + 0.3f * Noise(5.0f * at, {.seed = 9}));
}

Shape DragonHead() {
    const Shape skull = Area(
        "M 26 58 Q 26 42 40 37 Q 50 31 60 33 Q 66 27 73 29 L 77 35 Q 90 35 97 43 Q 98 49 92 49 "
        "L 88 47 L 86 54 L 82 49 L 74 51 L 72 57 L 68 52 L 60 56 L 58 62 L 64 66 L 68 61 L 71 67 "
        "L 80 66 L 83 61 L 89 66 Q 86 75 71 76 Q 55 79 46 71 Q 34 70 26 58 Z");
    const Shape horns = Stroke("M 50 36 Q 36 25 13 27", 8) + Stroke("M 58 34 Q 48 15 25 9", 7) +
                        Stroke("M 36 30 Q 30 22 22 20", 4);
    const Shape mane = Stroke("M 38 44 Q 20 38 3 45", 8) + Stroke("M 34 54 Q 16 52 2 63", 9) +
                       Stroke("M 40 64 Q 22 66 8 81", 9) + Stroke("M 50 72 Q 38 80 26 94", 7);
    const Shape whiskers =
        Stroke("M 92 42 Q 99 30 88 18", 2.4f) + Stroke("M 80 73 Q 90 80 88 94", 2.4f);
    // The holes are taken away last, so that they cut through everything joined before.
    return skull + horns + mane + whiskers - Area("M 60 39 L 71 42 L 63 45.5 Z") -
           Circle({91, 42.5f}, 1.3f);
}

CellPainter FromColours(const std::function<Colour(Point at)>& colourAt) {
    return [colourAt](int pixels) {
        return FromFormula(pixels, [&](Point at) {
            // Nothing may touch the cell's edge, or its neighbour would show there.
            const float inside = Edge(0.98f, 0.85f, std::max(std::abs(at.x), std::abs(at.y)));
            const Colour colour = colourAt(at);
            return colour.WithAlpha(glm::clamp(colour.a, 0.0f, 1.0f) * inside);
        });
    };
}

CellPainter Molten(LightMotif motif) {
    return FromColours([motif](Point at) {
        const float light = std::min(motif(at), 1.0f);
        const float grain = 0.12f * Noise(7.0f * at, {.seed = 15});
        const Colour crust = Darker(Hex(0x3a241a), 0.1f + grain);
        // Between light 0.22 and 0.3 there is only opaque crust; fire breaks through above that,
        // and below it the crust thins out to nothing.
        return Mix(crust, Fire(0.3f + 0.6f * light + grain), Edge(0.3f, 0.55f, light))
            .WithAlpha(Edge(0.04f, 0.22f, light));
    });
}

CellPainter Lit(LightMotif motif, Colour colour) {
    // The wrapping picks the other overload; passing the bare pointer would call this function
    // again without end.
    return Lit(std::function(motif), colour);
}

CellPainter Lit(const std::function<float(Point at)>& motif, Colour colour) {
    return FromColours([=](Point at) {
        const float light = std::min(motif(at), 1.0f);
        // The cube keeps the whitening to the brightest parts: light 0.5 is mixed with 9 percent
        // white, light 1 with 75.
        return Mix(colour, kWhite, 0.75f * light * light * light).WithAlpha(light);
    });
}

CellPainter Stain(LightMotif motif, Colour colour) {
    return FromColours([=](Point at) {
        const float grain = 0.15f * Noise(6.0f * at, {.seed = 5});
        return Darker(colour, 0.15f + grain).WithAlpha(std::min(motif(at), 1.0f) * colour.a);
    });
}

CellPainter Cloud(Colour colour, int seed) {
    return FromColours([=](Point at) {
        const Colour puff = Puff(at, 0.35f, 2, seed);
        // Multiplied channel by channel, so the shading of the puff survives the tint and a half
        // transparent colour thins the cloud.
        return Colour{puff.r * colour.r, puff.g * colour.g, puff.b * colour.b, puff.a * colour.a};
    });
}

CellPainter Blaze() {
    return FromColours([](Point at) {
        const float tongues = Noise(2.4f * at - Point(0, 0.6f), {.seed = 13});
        // Heat starts at 1.15 in the middle and would reach zero at a radius of 0.79; the noise
        // pushes that border in and out.
        return Fire(1.15f - 1.45f * glm::length(at) + 0.5f * tongues);
    });
}

CellPainter Figure(std::vector<Coloured> layers, float bevel) {
    return [layers = std::move(layers), bevel](int pixels) {
        Canvas canvas = Canvas::ForMotif(pixels);
        // Later layers cover earlier ones, and so do their halos. Layers that are not fully opaque
        // get no halo, as it would show through them.
        for (const Coloured& layer : layers) {
            if (layer.colour.a == 1) {
                DrawHalo(canvas, layer.shape, Lighter(layer.colour, 0.7f));
            }
            canvas.Draw(layer.shape, {.fill = Vertical({Lighter(layer.colour, 0.35f), layer.colour,
                                                        Darker(layer.colour, 0.25f)}),
                                      .bevel = bevel,
                                      .softness = 0.8f});
        }
        return canvas;
    };
}

CellPainter Glowing(const Shape& shape, Colour colour) {
    return Glowing(shape, colour, colour);
}

CellPainter Glowing(const Shape& shape, Colour colour, Colour halo) {
    return [=](int pixels) {
        Canvas canvas = Canvas::ForMotif(pixels);
        DrawHalo(canvas, shape, halo);
        canvas.Draw(shape, {.fill = Vertical({Lighter(colour, 0.6f), colour}), .softness = 0.6f});
        return canvas;
    };
}

SpriteRecipe Atlas(std::string_view name, std::vector<CellPainter> cells, int cellPixels) {
    return {.path = "ZARN_BENCH/" + std::string(name), .paint = [=, cells = std::move(cells)] {
                Canvas atlas(kCellsAcross * cellPixels, kCellsAcross * cellPixels);
                for (std::size_t i = 0; i < cells.size(); ++i) {
                    // An empty painter leaves its cell clear but still uses up its place, so the
                    // cells after it do not move.
                    if (!cells[i]) {
                        continue;
                    }
                    // Fills row by row: cell 5 goes to column 2, row 1, which at 128 pixels is the
                    // corner (256, 128).
                    const Point corner =
                        Point(i % kCellsAcross, i / kCellsAcross) * static_cast<float>(cellPixels);
                    atlas.Place(cells[i](cellPixels),
                                {corner.x, corner.y, corner.x + cellPixels, corner.y + cellPixels});
                }
                return atlas;
            }};
}

}  // namespace Orvessa::Keepwright::Content::Paint
