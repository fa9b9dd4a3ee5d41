/*
 * Paints the two shard pictures pixel by pixel from outlines given in unit coordinates, so that
 * one outline serves any size. Shard picks the outline and the seed by kind, then asks of each
 * pixel whether it lies inside, where it is shaded, or just outside, where it becomes rim. What is
 * left stays transparent.
 */
#include "figures/hits/shard.hpp"

#include <algorithm>
#include <array>

#include "core/random.hpp"

namespace Orvessa::Keepwright {
namespace {

using Outline = std::array<Vec2, 6>;

constexpr Color kRim{0.3f, 0.26f, 0.24f};
constexpr Outline kSplinter{
    {{0.08f, 0.44f}, {0.2f, 0.38f}, {0.9f, 0.46f}, {0.97f, 0.52f}, {0.86f, 0.58f}, {0.16f, 0.6f}}};
constexpr Outline kChunk{
    {{0.2f, 0.18f}, {0.62f, 0.1f}, {0.88f, 0.42f}, {0.74f, 0.84f}, {0.3f, 0.88f}, {0.1f, 0.5f}}};

/// By the even-odd rule.
bool IsInside(const Outline& outline, Vec2 point) {
    bool inside = false;
    Vec2 from = outline.back();
    for (const Vec2 to : outline) {
        const bool crosses = (from.y > point.y) != (to.y > point.y);
        // An edge counts only when its ends lie on different sides of the point's height, so
        // from.y and to.y differ and InverseLerp has no zero span to divide by.
        if (crosses && point.x < Lerp(from.x, to.x, InverseLerp(from.y, to.y, point.y))) {
            inside = !inside;
        }
        from = to;
    }
    return inside;
}

/// Within the width of the dark line that sets a shard off from its dust, and from a wall of its
/// own colour.
bool IsOnRim(const Outline& outline, Vec2 point) {
    constexpr float kWidth = 0.07f;
    constexpr Vec2 kAround[] = {{kWidth, 0}, {-kWidth, 0}, {0, kWidth}, {0, -kWidth}};
    return std::ranges::any_of(kAround, [&](Vec2 step) { return IsInside(outline, point + step); });
}

// The sine runs from -1 to 1, so the grey stays between 0.56 and 1.
float Grain(Vec2 point, float noise) {
    return std::sin(60 * point.y + noise) * 0.22f + 0.78f;
}

/// A lit half and a shaded one.
float Facets(Vec2 point, float noise) {
    return (point.x + point.y < 0.95f ? 1 : 0.62f) - 0.08f * noise;
}

}  // namespace

Ref<Texture> Shard(int side, ShardKind kind) {
    const bool isWood = kind == ShardKind::Splinter;
    const Outline& outline = isWood ? kSplinter : kChunk;
    Random random(isWood ? 11 : 23);
    Bitmap picture(side, side, Color32::From(kWhite.WithAlpha(0)));
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const Vec2 point = (Vec2(x, y) + 0.5f) / static_cast<float>(side);
            // Drawn for every pixel, even those left clear, so that changing an outline does not
            // shift the noise of the rest.
            const float noise = random.Value();
            if (IsInside(outline, point)) {
                const float grey = isWood ? Grain(point, noise) : Facets(point, noise);
                picture.At(x, y) = Color32::From(kWhite.Shaded(grey));
            } else if (IsOnRim(outline, point)) {
                picture.At(x, y) = Color32::From(kRim);
            }
        }
    }
    return std::make_shared<Texture>(std::move(picture));
}

}  // namespace Orvessa::Keepwright
