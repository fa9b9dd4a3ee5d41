/*
 * Paints solid and glowing bodies, along two paths. Shapes become masks in pixels, and blurred
 * copies of a mask tell how near a pixel is to an edge, which gives slopes, shadows, rims and
 * halos. Formulas for stone, bubbles and broken earth take a point of a square of -1..1 and answer
 * with a colour, so they need no canvas. A painter holds copies of what it was given and works
 * when it is called with a size.
 */
#include "content/generator/effects/bodies.hpp"

#include <utility>

#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/mask.hpp"
#include "content/generator/sects/skill_motifs.hpp"
#include "core/golden_angle.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// A canvas has y downward, so this points up, left and out of the picture. StoneAt has y upward
// and turns the sign of y before it uses it.
const glm::vec3 kTowardsLight = glm::normalize(glm::vec3(-0.5f, -0.75f, 0.75f));
const glm::vec3 kHalfway = glm::normalize(kTowardsLight + glm::vec3(0, 0, 1));

Mask MaskOf(const Shape& shape, int pixels) {
    const auto side = static_cast<float>(pixels);
    return Mask::Of(shape.Scaled(side / 100), {0, 0, side, side});
}

struct Plate {
    float toNext = 0;  ///< 0 on the line between two plates
    float shade = 0;   ///< -1..1, the same all over one
};

/// Of dry earth. They are about one unit wide, and each point belongs to the nearest middle.
Plate PlateAt(Point place) {
    const Point corner = glm::floor(place);
    float nearest = 9;
    float next = 9;
    float shade = 0;
    for (int column = -1; column <= 1; ++column) {
        for (int row = -1; row <= 1; ++row) {
            const Point cell = corner + Point(column, row);
            const Point aside(Noise(7.3f * cell + 0.4f, {.octaves = 1, .seed = 83}),
                              Noise(7.3f * cell + 0.4f, {.octaves = 1, .seed = 84}));
            const float away = glm::length(place - cell - 0.5f - 0.7f * aside);
            if (away < nearest) {
                // The old nearest becomes the second. Distances of 0.8, 0.5 and 0.6 leave nearest
                // at 0.5 and next at 0.6, so toNext is 0.1.
                next = std::exchange(nearest, away);
                shade = aside.x;
            } else {
                next = std::min(next, away);
            }
        }
    }
    return {next - nearest, shade};
}

/// The colour of a piece's face. `heights` is the piece's mask, blurred so that its edges slope.
Colour LitFace(const Carving& piece, const Mask& heights, float steepness, int x, int y, Point at) {
    const auto bump = [&](Point place) {
        return piece.rough * Noise(0.11f * place, {.octaves = 4, .seed = 17});
    };
    // The mask rises inward from a piece's edge, so at the left edge of a raised piece the normal
    // leans left, into the light. A negative steepness turns that round. At column 0 this reads
    // column -1, so the mask has to answer for places just outside it.
    const glm::vec2 slope(heights.At(x + 1, y) - heights.At(x - 1, y),
                          heights.At(x, y + 1) - heights.At(x, y - 1));
    const glm::vec2 grain(bump(at + Point(1, 0)) - bump(at), bump(at + Point(0, 1)) - bump(at));
    const glm::vec3 normal = glm::normalize(glm::vec3(-steepness * slope - 3.0f * grain, 1));
    const float light = glm::dot(normal, kTowardsLight) - 0.1f * piece.rough + 0.12f * bump(at);
    // What a smooth, flat face receives, about 0.64. At this level a piece keeps its own colour;
    // less light darkens it and more brightens it, both up to a cap.
    const float flat = kTowardsLight.z;
    const Colour lit = light < flat ? Darker(piece.colour, std::min(1.3f * (flat - light), 0.85f))
                                    : Lighter(piece.colour, std::min(1.5f * (light - flat), 0.7f));
    const float glint = std::pow(std::max(glm::dot(normal, kHalfway), 0.0f), 24.0f);
    return Mix(lit, kWhite.WithAlpha(lit.a), 0.75f * piece.gloss * glint * (1 - 0.5f * light));
}

}  // namespace

CellPainter Carved(std::vector<Carving> pieces) {
    return [pieces = std::move(pieces)](int pixels) {
        constexpr float kShadowReach = 4;  // units
        const float scale = pixels / 100.0f;
        Canvas canvas = Canvas::ForMotif(pixels);
        for (const Carving& piece : pieces) {
            const Mask mask = MaskOf(piece.shape, pixels);
            const Mask shadow = mask.Blurred(kShadowReach * scale);
            // Has to come before the piece's own face, or the shadow would fall on the piece
            // itself. Reading one pixel to the left and two above moves it right and down, away
            // from the light.
            PaintOver(canvas, [&](int x, int y, Point) {
                // Only on what is there: the air has no shadows.
                return kInk.WithAlpha(0.6f * shadow.At(x - 1, y - 2) * canvas.Pixel(x, y).a);
            });
            const Mask heights = mask.Blurred(std::abs(piece.round) * scale);
            PaintOver(canvas, [&](int x, int y, Point at) {
                const float covered = mask.At(x, y);
                if (covered == 0) {
                    return kClear;
                }
                // A wider blur makes a gentler slope from pixel to pixel. Multiplying by the same
                // width brings the tilt back, so that an edge looks alike in small and large
                // cells. The sign of round, which the blur drops, returns here.
                const Colour face = LitFace(piece, heights, 1.1f * piece.round * scale, x, y, at);
                return face.WithAlpha(face.a * covered);
            });
        }
        return canvas;
    };
}

CellPainter Ghost(const Shape& shape, Colour colour, const GhostLook& look) {
    return [=](int pixels) {
        const float scale = pixels / 100.0f;
        const Box bounds = shape.Bounds();
        const Mask mask = MaskOf(shape, pixels);
        const Mask near = mask.Blurred(look.rim * scale);
        const Mask air = mask.Blurred(9 * scale);
        Canvas canvas = Canvas::ForMotif(pixels);
        PaintOver(canvas, [&](int x, int y, Point at) {
            const float inside = mask.At(x, y);
            const float wisps = 0.5f + 0.8f * Noise(0.07f * at, {.octaves = 4, .seed = 29});
            // On a straight edge the blurred mask is about 0.5, and deep inside it is 1: the rim
            // is full at the edge and fades to nothing inward.
            const float rim = inside * Edge(1, 0.55f, near.At(x, y));
            const float halo = (1 - inside) * air.At(x, y);
            const float height = (bounds.bottom - at.y) / bounds.Height();
            // The height is 0 at the foot and 1 at the top. With frays at 0.4 and wisps at 0.5,
            // the figure is whole from 0.4 of its height upward. Without frays the two limits
            // would both be 0, so the fade is left out.
            const float there =
                look.frays > 0 ? Edge(0, look.frays, height + 0.35f * look.frays * (wisps - 0.5f))
                               : 1;
            const float light = 0.9f * rim + inside * look.body * (0.5f + wisps) + look.halo * halo;
            return Mix(colour, look.light, 0.85f * rim * rim)
                .WithAlpha(colour.a * there * glm::clamp(light, 0.0f, 1.0f));
        });
        return canvas;
    };
}

CellPainter Inscribed(const Shape& lines, Colour colour) {
    return Ghost(lines, colour,
                 {.body = 0.7f, .rim = 1.6f, .halo = 0.9f, .light = Lighter(colour, 0.6f)});
}

Colour StoneAt(Point at, Colour colour, int seed) {
    // What is left of a ball when flat pieces are struck off.
    constexpr int kFaces = 22;
    float nearest = std::numeric_limits<float>::max();
    glm::vec3 facing(0, 0, 1);
    float silhouette = 1;
    for (int face = 0; face < kFaces; ++face) {
        const float z = 1 - 2 * (face + 0.5f) / kFaces;
        const float turn = kGoldenAngle * face + 1.7f * seed;
        const glm::vec3 normal(std::sqrt(1 - z * z) * std::cos(turn),
                               std::sqrt(1 - z * z) * std::sin(turn), z);
        const float depth = 0.72f + 0.16f * std::sin(5.3f * face + 2.1f * seed);
        const float left = depth - glm::dot(Point(normal.x, normal.y), at);
        if (z > 0.05f) {
            // The plane of a face lies left / z above this point, and the lowest plane is the
            // surface that is seen. Ten of the 22 faces take part, with z from 0.95 down to 0.14;
            // close to 0 the division would blow up.
            if (left / z < nearest) {
                nearest = left / z;
                facing = normal;
            }
        }
        // Faces that stand nearly upright, here numbers 7 to 14, bound the outline. What is left
        // to such a face drops below 0 outside the stone.
        if (std::abs(z) < 0.35f) {
            silhouette = std::min(silhouette, left);
        }
    }
    const float light = glm::dot(facing, kTowardsLight * glm::vec3(1, -1, 1));
    const float grain = Noise(4.5f * at, {.octaves = 4, .seed = seed + 40});
    const float lit = 0.15f + 0.8f * std::max(light, 0.0f) + 0.16f * grain;
    return Mix(Darker(colour, 0.75f), Lighter(colour, 0.35f), glm::clamp(lit, 0.0f, 1.0f))
        .WithAlpha(Edge(0, 0.05f, silhouette));
}

CellPainter Stone(Colour colour, int seed) {
    // Shrinks the stone: an upright face at the greatest depth, 0.88, comes to lie at 0.88 / 1.1 =
    // 0.8, before FromColours begins to fade at 0.85.
    return FromColours([=](Point at) { return StoneAt(1.1f * at, colour, seed); });
}

Colour BubbleAt(Point at, Colour colour) {
    const float radius = glm::length(at);
    const float rim = std::pow(std::min(radius, 1.0f), 6.0f);
    // A spot at the upper left, and a fainter crescent inside the rim at the lower right. The
    // floor of 0.01 prevents a division by 0 in the very middle.
    const float glint =
        Bell(at.x + 0.42f, 0.1f) * Bell(at.y - 0.48f, 0.07f) +
        0.5f * Bell(radius - 0.8f, 0.05f) *
            Edge(0.6f, 1, glm::dot(at, Point(0.7f, -0.7f)) / std::max(radius, 0.01f));
    const float light = 0.08f + 0.7f * rim + glint;
    return Mix(colour, kWhite, glm::clamp(0.5f * rim + glint, 0.0f, 1.0f))
        .WithAlpha(std::min(light, 1.0f) * Edge(1, 0.93f, radius));
}

CellPainter StaffSwing(const std::vector<Carving>& staff, Colour light) {
    constexpr Lights::Swing kSwing;
    constexpr float kSize = 0.78f;
    const float turn = 90 - kSwing.from;
    const Point hand = 50.0f * (kSwing.pivot * Point(1, -1) + 1.0f);
    // The staff's middle stays 46 * 0.78, about 36 units, short of the light's reach, so that a
    // tip 46 units from the middle of the unscaled staff ends where the light does.
    const Point middle = Polar(hand, turn, 50 * kSwing.reach - 46 * kSize);
    std::vector<Carving> swung;
    Shape outline;
    for (Carving piece : staff) {
        piece.shape =
            piece.shape.Scaled(kSize, kMiddle).Turned(turn, kMiddle).Moved(middle - kMiddle);
        outline += piece.shape;
        swung.push_back(std::move(piece));
    }
    return Layered({Lit(kSwing, light), Ghost(outline, light, {.body = 0, .halo = 1.2f}),
                    Carved(std::move(swung))});
}

Colour CrackedGround(Point at) {
    const Point bent =
        3.4f * at + 0.35f * Point(Noise(2.5f * at, {.seed = 81}), Noise(2.5f * at, {.seed = 82}));
    const auto [toNext, shade] = PlateAt(bent);
    const float radius = glm::length(at) * (1 + 0.3f * Ragged(at, 3, 7));
    const float left = Edge(0.95f, 0.1f, radius);
    // In the middle left is 1, and a gap begins at a toNext of 0.31 and is full at 0.12. At the
    // outer edge left is 0 and these shrink to 0.05 and 0.02, so the cracks run out thin.
    const float gap = Edge(0.05f + 0.26f * left, 0.02f + 0.1f * left, toNext);
    const float grain = 0.12f * Noise(9.0f * at, {.octaves = 3, .seed = 5});
    const Colour plate =
        Mix(Hex(0x7c5c3c), Hex(0xb8946a), glm::clamp(0.5f + shade + grain, 0.0f, 1.0f));
    return Mix(plate, Hex(0x20140c), gap)
        .WithAlpha(Edge(0.92f, 0.55f, radius) * (0.6f + 0.35f * gap));
}

Colour BrokenGround(Point at) {
    const float radius = glm::length(at) * (1 + 0.2f * Ragged(at, 3, 7));
    const float lumps = Noise(7.0f * at, {.octaves = 3, .seed = 61});
    const float rim = Edge(0.54f, 0.64f, radius) * Edge(0.86f + 0.14f * lumps, 0.72f, radius);
    const float cracks = std::min(Lights::Cracks(at), 1.0f);
    const Colour hole = Mix(Hex(0x0c0806), Hex(0x4a3020), Edge(0.35f, 0.64f, radius));
    const Colour earth =
        Mix(Hex(0x6a482c), Hex(0xc09464), glm::clamp(0.5f + 1.3f * lumps, 0.0f, 1.0f));
    // Beyond the rim the cracks alone have any alpha. There rim is 0, so they take the brown that
    // the hole has at its outer edge.
    return Mix(hole, earth, rim).WithAlpha(std::max({Edge(0.7f, 0.6f, radius), rim, cracks}));
}

CellPainter LotusOfLight(Colour colour) {
    const Shape petal = Area("M 50 86 Q 30 62 38 38 Q 42 24 50 12 Q 58 24 62 38 Q 70 62 50 86 Z");
    std::vector<CellPainter> petals;
    // The large petals come first, since Layered puts the first painter at the back. Six entries
    // are mirrored and the upright one is not, which makes 13 petals.
    const struct {
        float turn, size;
    } rows[] = {{86, 0.64f}, {58, 0.74f}, {30, 0.8f}, {0, 0.82f},
                {70, 0.51f}, {40, 0.57f}, {13, 0.61f}};
    for (const auto& row : rows) {
        const Shape one = petal.Scaled(row.size, {50, 86}).Turned(row.turn, {50, 86});
        petals.push_back(
            Ghost(row.turn > 0 ? one.Mirrored(50) : one, colour,
                  {.body = 0.4f, .rim = 3, .halo = 0.2f, .light = Lighter(colour, 0.7f)}));
    }
    return Layered(std::move(petals));
}

CellPainter BellOfLight(Colour colour) {
    return Ghost(Motif::Bell(), colour, {.body = 0.35f, .rim = 5, .halo = 0.7f});
}

}  // namespace Orvessa::Keepwright::Content::Paint
