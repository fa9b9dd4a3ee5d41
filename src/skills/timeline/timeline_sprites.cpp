/*
 * Paints the timeline's shapes from formulas, each under its own name and pixel size. A painter
 * receives a point whose coordinates run from -1 to 1 with the middle at 0, and returns the
 * opacity there; the colour comes later from the look that uses the sprite. The crack star is the
 * exception: its random walks are drawn into a raster first, and its painter only looks the pixels
 * up.
 */
#include "skills/timeline/timeline_sprites.hpp"

#include <vector>

#include "core/random.hpp"

namespace Orvessa::Keepwright {

using KitSprites::Bell;
using KitSprites::Painted;

namespace {

constexpr int kStarPixels = 128;

/// Opacities in rows, from the bottom left.
using Opacities = std::vector<float>;

/// Deepens the pixels around a point, up to that width.
void Stroke(Opacities& pixels, Vec2 at, float width) {
    // Must be no less than the widest stroke, now 2.2 pixels, or the stroke would be cut off in a
    // square.
    constexpr int kReach = 3;
    const Int2 centre(RoundToInt(at.x), RoundToInt(at.y));
    // Both loops are cut at the borders of the raster, so a point near the edge cannot reach
    // outside it.
    for (int y = std::max(centre.y - kReach, 0); y <= centre.y + kReach && y < kStarPixels; ++y) {
        for (int x = std::max(centre.x - kReach, 0); x <= centre.x + kReach && x < kStarPixels;
             ++x) {
            float& pixel = pixels.at(y * kStarPixels + x);
            // Keeps the stronger value instead of adding, so overlapping strokes of a walk do not
            // build up. With a width of 2.2, a pixel at distance 1 is full and one at distance 2
            // gets 0.2.
            pixel = std::max(pixel, Clamp01(width - Distance(Vec2(x, y), Vec2(centre))));
        }
    }
}

/// Nine walks from the middle, the same on every run, which grow thinner.
Opacities DrawCracks() {
    constexpr int kCracks = 9;
    constexpr int kSteps = 60;
    Opacities pixels(kStarPixels * kStarPixels);
    Random random(11);
    for (int crack = 0; crack < kCracks; ++crack) {
        // The walks start 40 degrees apart, each turned by up to about 29 degrees more, so they
        // spread unevenly without changing places at the start.
        float heading = 2 * kPi * crack / kCracks + 0.5f * random.Value();
        // Between about 38 and 61 pixels. From the middle at 64, even a straight walk stays inside
        // the raster.
        const float length = random.Range(0.3f, 0.48f) * kStarPixels;
        Vec2 at(kStarPixels / 2.0f);
        for (int step = 0; step < kSteps; ++step) {
            heading += random.Range(-0.25f, 0.25f);
            at += Vec2(std::cos(heading), std::sin(heading)) * (length / kSteps);
            Stroke(pixels, at, 2.2f - 1.6f * step / kSteps);
        }
    }
    return pixels;
}

}  // namespace

Ref<Sprite> TimelineSprites::Dot() {
    return Painted("tl_dot", {64, 64}, [](Vec2 at) {
        // Squaring gathers the light in the middle: half way out the opacity is 0.25, not 0.5.
        const float inward = Clamp01(1 - Length(at));
        return inward * inward;
    });
}

Ref<Sprite> TimelineSprites::Ring() {
    return Painted("tl_ring", {128, 128}, [](Vec2 at) {
        const float radius = Length(at);
        // A sharp line at 0.86 of the half width, with a broader, fainter band just inside it.
        return Bell(radius - 0.86f, 0.07f) + 0.25f * Bell(radius - 0.78f, 0.16f);
    });
}

Ref<Sprite> TimelineSprites::Wheel() {
    return Painted("tl_wheel", {128, 128}, [](Vec2 at) {
        const float radius = Length(at);
        // The absolute cosine of four times the angle peaks every 45 degrees, which makes eight
        // spokes. The power of 60 thins them: 3 degrees off the middle only about 0.27 is left.
        const float spoke = std::pow(std::abs(std::cos(4 * std::atan2(at.y, at.x))), 60.0f);
        return Bell(radius - 0.9f, 0.035f) + 0.7f * Bell(radius - 0.42f, 0.03f) +
               (0.45f < radius && radius < 0.88f ? 0.8f * spoke : 0.0f);
    });
}

Ref<Sprite> TimelineSprites::CrackStar() {
    return Painted("tl_crack_star", {kStarPixels, kStarPixels}, [](Vec2 at) {
        // Static, so the cracks are drawn once, for the first pixel, and not again for every pixel
        // of the picture.
        static const Opacities pixels = DrawCracks();
        // Maps -1 to pixel 0 and 0 to pixel 64. A coordinate must stay below 1, which would map to
        // 128, one past the last pixel.
        const Vec2 pixel = (at + 1.0f) / 2.0f * static_cast<float>(kStarPixels);
        return pixels.at(FloorToInt(pixel.y) * kStarPixels + FloorToInt(pixel.x));
    });
}

Ref<Sprite> TimelineSprites::Streak() {
    return Painted("tl_streak", {128, 128}, [](Vec2 at) {
        // Fades evenly towards both ends and steeply across: at a height of 0.14 about 0.38 is
        // left. It lies along x, so the angle of a look turns it into its direction.
        return Clamp01(1 - std::abs(at.x)) * std::exp(-at.y * at.y / 0.02f);
    });
}

Ref<Sprite> TimelineSprites::Puff() {
    return Painted("tl_puff", {64, 64}, [](Vec2 at) {
        // Noise shifts the radius at which the puff ends, so its outline is uneven and not a plain
        // disc.
        const float edge = 0.75f + 0.25f * PerlinNoise(3 * at.x + 7, 3 * at.y + 3);
        return 0.9f * Clamp01(1 - Length(at) / edge);
    });
}

Ref<Sprite> TimelineSprites::Crescent() {
    return Painted("tl_crescent", {128, 128}, [](Vec2 at) {
        // Two circles shifted to the left shape the moon: the body lies inside the first and
        // outside the second. On the middle line that is from x = 0.37 to 0.70, with the bright
        // edge at 0.65. It bulges towards +x, which is why Throw can turn it by the angle of
        // flight alone.
        const float rim = Length(at + Vec2(0.25f, 0));
        const float hollow = Length(at + Vec2(0.55f, 0));
        const float edge = at.x > -0.3f ? Bell(rim - 0.9f, 0.05f) : 0;
        const float body = Clamp01((0.95f - rim) * 6) * Clamp01((hollow - 0.92f) * 5);
        return Clamp01(1 - 1.05f * std::abs(at.y)) * (edge + 0.6f * body);
    });
}

}  // namespace Orvessa::Keepwright
