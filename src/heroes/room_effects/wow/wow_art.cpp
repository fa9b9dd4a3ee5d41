/*
 * Paints six small pictures from formulas, so the staging needs no image files. The alpha
 * functions take a point measured from the middle of the picture and give its opacity, while the
 * crack is filled pixel by pixel around a random line. Each picture is kept in a function's
 * static, so it is painted once, on first use, and `WowBuild` forces that early by calling them
 * all.
 */
#include "heroes/room_effects/wow/wow_art.hpp"

#include "core/random.hpp"
#include "engine/render/painting.hpp"

namespace Orvessa::Keepwright::WowArt {
namespace {

constexpr Int2 kCrackPixels{512, 64};

float Band(float radius, float centre, float width) {
    return Bell(radius - centre, width);
}

/// Four rings, eight spokes, and ticks between the outer rings.
float SealAlpha(Vec2 point) {
    const float r = Length(point);
    const float angle = std::atan2(point.y, point.x);
    float lines = std::max({Band(r, 0.93f, 0.018f), 0.8f * Band(r, 0.84f, 0.01f),
                            Band(r, 0.46f, 0.016f), Band(r, 0.16f, 0.03f)});
    if (r > 0.16f && r < 0.84f) {
        // `sin(4 * angle)` is 0 at eight angles, which gives the spokes. The factor `r` keeps them
        // equally thick from the centre outwards instead of widening like wedges.
        lines = std::max(lines, 0.9f * Bell(r * std::sin(4 * angle), 0.022f));
    }
    if (r > 0.86f && r < 0.91f) {
        // `sin(24 * angle)` has 48 zeros in a turn, so there is a tick every 7.5 degrees.
        lines = std::max(lines, 0.7f * Bell(std::sin(24 * angle), 0.12f));
    }
    // Nothing is drawn beyond radius 1, which keeps the faint halo out of the picture's corners.
    return r < 1 ? Clamp01(lines + 0.18f * Band(r, 0.9f, 0.12f)) : 0;
}

float RingAlpha(Vec2 point) {
    const float r = Length(point);
    return r < 1 ? Clamp01(Band(r, 0.86f, 0.05f) + 0.25f * Band(r, 0.8f, 0.12f)) : 0;
}

/// From the middle of a picture of that side; 1 at the centres of its outermost pixels.
float Radius(Vec2 point, float side) {
    // With a side of 32, the outermost pixel centres lie at 31/32, and the factor 32/31 brings
    // them to exactly 1. A fade that ends at 1 therefore ends inside the picture, without a hard
    // edge.
    return Length(point) * side / (side - 1);
}

/// The height, 0..1, at which the crack runs in each column.
std::vector<float> CrackLine() {
    constexpr int kColumnsOfStep = 12;
    std::vector<float> line;
    float level = 0;
    for (int x = 0; x < kCrackPixels.x; ++x) {
        if (x % kColumnsOfStep == 0) {
            // A new target between 0.41 and 0.59 every 12 columns. Each column goes 35% of the
            // remaining way, so the line bends sharply and then levels out.
            level = 0.5f + Random::Shared().Range(-0.09f, 0.09f);
        }
        line.push_back(line.empty() ? level : Lerp(line.back(), level, 0.35f));
    }
    return line;
}

/// Every third stretch has a branch, upward and downward by turns.
float CrackAlpha(int x, float offLine) {
    constexpr int kColumnsOfStretch = 37;
    float alpha = Bell(offLine, 0.035f) + 0.35f * Bell(offLine, 0.12f);
    // Stretches 1, 4, 7, 10 and 13 have a branch. It leaves the line at the start of the stretch
    // and ends nearly a quarter of the picture's height away from it.
    if (const int stretch = x / kColumnsOfStretch; stretch % 3 == 1) {
        const float along = static_cast<float>(x % kColumnsOfStretch) / kColumnsOfStretch;
        const float branch = along * (stretch % 2 == 1 ? -0.25f : 0.25f);
        alpha = std::max(alpha, 0.6f * Band(offLine, branch, 0.02f));
    }
    // Fades over the last 15% of the width, about 77 columns, so that the tip has no cut end.
    const float left = 1 - static_cast<float>(x) / (kCrackPixels.x - 1);
    return Clamp01(alpha * SmoothStep(0, 1, left / 0.15f));
}

Ref<Sprite> PaintCrack() {
    constexpr Color kEmber{1, 0.9f, 0.65f};
    const std::vector<float> line = CrackLine();
    Bitmap picture(kCrackPixels.x, kCrackPixels.y);
    for (int y = 0; y < kCrackPixels.y; ++y) {
        const float height = static_cast<float>(y) / (kCrackPixels.y - 1);
        for (int x = 0; x < kCrackPixels.x; ++x) {
            picture.At(x, y) = Color32::From(kEmber.WithAlpha(CrackAlpha(x, height - line[x])));
        }
    }
    return std::make_shared<Sprite>(std::make_shared<Texture>(std::move(picture)),
                                    SpriteOptions{.pixelsPerUnit = kCrackPixels.x});
}

}  // namespace

const Ref<Sprite>& Seal() {
    static const Ref<Sprite> wSeal = AlphaSprite(256, SealAlpha, {1, 0.86f, 0.55f});
    return wSeal;
}

const Ref<Sprite>& Ring() {
    static const Ref<Sprite> wRing = AlphaSprite(256, RingAlpha, {1, 0.9f, 0.7f});
    return wRing;
}

const Ref<Sprite>& Pool() {
    constexpr int kSide = 128;
    static const Ref<Sprite> wPool = AlphaSprite(
        kSide, [](Vec2 point) { return std::pow(Clamp01(1 - Radius(point, kSide)), 2.2f); },
        {1, 0.8f, 0.5f});
    return wPool;
}

const Ref<Sprite>& Crack() {
    static const Ref<Sprite> wCrack = PaintCrack();
    return wCrack;
}

const Ref<Sprite>& Dot() {
    constexpr int kSide = 32;
    static const Ref<Sprite> wDot = AlphaSprite(kSide, [](Vec2 point) {
        const float r = Radius(point, kSide);
        // The factor 1.2 is clamped, which gives a solid core out to a radius of about 0.19; at
        // the rim under 1% is left.
        return Clamp01(1.2f * std::exp(-5 * r * r));
    });
    return wDot;
}

const Ref<Sprite>& Chip() {
    static const Ref<Sprite> wChip = AlphaSprite(16, [](Vec2 point) {
        // A diamond 0.875 wide and 0.625 high, in shares of the picture.
        return std::abs(point.x) + 1.4f * std::abs(point.y) < 7.0f / 8 ? 1.0f : 0.0f;
    });
    return wChip;
}

void WowBuild() {
    for (const auto picture : {Seal, Ring, Pool, Crack, Dot, Chip}) {
        picture();
    }
}

}  // namespace Orvessa::Keepwright::WowArt
