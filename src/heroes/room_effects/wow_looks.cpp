/*
 * Paints the pictures of the staging from formulas and describes the sprites of each of its
 * moments. The painters compute only alpha, over one colour per picture. A picture is built by the
 * first call of its accessor and shared from then on; `WowBuild` makes those first calls early.
 * The functions for looks keep no state: they take a place and a few flags and return the look by
 * value, for the caller to show or hold. Some draw random numbers, so two calls with the same
 * arguments may differ.
 */
#include "heroes/room_effects/wow_looks.hpp"

#include "core/random.hpp"
#include "effects/vfx.hpp"
#include "engine/render/assets/painting.hpp"

namespace Orvessa::Keepwright {

namespace WowArt {

namespace {

constexpr Int2 kCrackPixels{512, 64};

float Band(float radius, float centre, float width) {
    return Bell(radius - centre, width);
}

/// Four rings, eight spokes, and ticks between the outer rings.
float SealAlpha(Vec2 point) {
    const float r = Length(point);
    const float angle = std::atan2(point.y, point.x);
    // The lines are joined by their maximum, not their sum, so a spoke does not brighten where it
    // meets a ring.
    float lines = std::max({Band(r, 0.93f, 0.018f), 0.8f * Band(r, 0.84f, 0.01f),
                            Band(r, 0.46f, 0.016f), Band(r, 0.16f, 0.03f)});
    if (r > 0.16f && r < 0.84f) {
        // sin(4 * angle) is zero at eight angles, 45 degrees apart: the spokes. The factor `r`
        // turns the angle into a distance, so a spoke is as wide at the rim as near the middle.
        // Without it, spokes would spread like wedges.
        lines = std::max(lines, 0.9f * Bell(r * std::sin(4 * angle), 0.022f));
    }
    if (r > 0.86f && r < 0.91f) {
        // Zero at 48 angles, which gives a tick every 7.5 degrees.
        lines = std::max(lines, 0.7f * Bell(std::sin(24 * angle), 0.12f));
    }
    // The cut at 1 keeps the faint wash around 0.9 out of the picture's corners.
    return r < 1 ? Clamp01(lines + 0.18f * Band(r, 0.9f, 0.12f)) : 0;
}

float RingAlpha(Vec2 point) {
    const float r = Length(point);
    return r < 1 ? Clamp01(Band(r, 0.86f, 0.05f) + 0.25f * Band(r, 0.8f, 0.12f)) : 0;
}

/// From the middle of a picture of that side; 1 at the centres of its outermost pixels.
float Radius(Vec2 point, float side) {
    // With 32 pixels the outermost centre lies 31/32 from the middle, and 31/32 * 32/31 is 1.
    // `side` must be the one given to `AlphaSprite`, or the edge falls elsewhere.
    return Length(point) * side / (side - 1);
}

/// The height, 0..1, at which the crack runs in each column.
std::vector<float> CrackLine() {
    constexpr int kColumnsOfStep = 12;
    std::vector<float> line;
    float level = 0;
    for (int x = 0; x < kCrackPixels.x; ++x) {
        if (x % kColumnsOfStep == 0) {
            level = 0.5f + Random::Shared().Range(-0.09f, 0.09f);
        }
        // Covers 35% of the remaining way in each column. After 12 columns 0.65^12 of it is left,
        // under 1%, so each step is a soft bend that ends before the next begins. The first column
        // has none before it and takes the level itself.
        line.push_back(line.empty() ? level : Lerp(line.back(), level, 0.35f));
    }
    return line;
}

/// Every third stretch has a branch, upward and downward by turns.
float CrackAlpha(int x, float offLine) {
    constexpr int kColumnsOfStretch = 37;
    float alpha = Bell(offLine, 0.035f) + 0.35f * Bell(offLine, 0.12f);
    // The 512 columns make stretches 0 to 13, so 1, 4, 7, 10 and 13 have a branch. These are odd
    // and even by turns, which picks the side.
    if (const int stretch = x / kColumnsOfStretch; stretch % 3 == 1) {
        const float along = static_cast<float>(x % kColumnsOfStretch) / kColumnsOfStretch;
        // It starts on the line and is about 0.24 off at the end of a full stretch. The line keeps
        // within 0.41 to 0.59, so a branch stays between 0.16 and 0.84, inside the picture.
        const float branch = along * (stretch % 2 == 1 ? -0.25f : 0.25f);
        alpha = std::max(alpha, 0.6f * Band(offLine, branch, 0.02f));
    }
    // Runs from 1 at the first column to 0 at the last. Below 0.15, from column 435 on, the crack
    // fades, so its tip has no hard edge.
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
    // As many pixels per unit as the picture is wide: one unit wide, and 64/512 = 1/8 high.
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
    // The clamp must come before the power: beyond a radius of 1 the base would be negative, and
    // `std::pow` gives NaN for that with a fractional exponent. Halfway out the alpha is 0.5^2.2,
    // about 0.22.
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
        // Clamped to a full 1 up to a radius of about 0.19, and down to 0.008 at 1, so it needs no
        // cut at the rim.
        return Clamp01(1.2f * std::exp(-5 * r * r));
    });
    return wDot;
}

const Ref<Sprite>& Chip() {
    static const Ref<Sprite> wChip = AlphaSprite(16, [](Vec2 point) {
        // A diamond with a hard edge: 0.875 to each side, but 0.875 / 1.4 = 0.625 up and down.
        return std::abs(point.x) + 1.4f * std::abs(point.y) < 7.0f / 8 ? 1.0f : 0.0f;
    });
    return wChip;
}

void WowBuild() {
    // A new picture has to be added here too, or it is painted only when it first shows.
    for (const auto picture : {Seal, Ring, Pool, Crack, Dot, Chip}) {
        picture();
    }
}

}  // namespace WowArt

namespace WowLooks {

namespace {

constexpr Color kGroundGlow{1, 0.78f, 0.45f};
constexpr Color kWhiteHeat{1, 0.95f, 0.82f};
constexpr Color kDust{0.55f, 0.45f, 0.32f};

// For the looks of light. Chips, dust, the scorch and the dark pool leave `glow` at its default.
constexpr float kGlow = 1.35f;

// Against the hero's quad.
constexpr int kMoteOrder = 7;
constexpr int kFlashOrder = 9;
// The nearest layer behind the hero. Under it lie the charge's seal and the scorch at -2, the
// glowing pools at -3 and the dark pool at -4.
constexpr int kBehindHero = -1;

// These take heights of a character, and give world units.
Vec2 Size(float width, float height) {
    return Vec2(width, height) * ZARN_Vfx::CharH();
}

Vec2 Round(float width) {
    return Size(width, width);
}

/// A circle on the ground.
Vec2 Flat(float width) {
    return Size(width, width / 2);
}

// Serves for offsets and for velocities.
Vec3 Up(float height) {
    return {Size(0, height), 0};
}

StagedLook Pool(Vec3 feet, float width, float alpha, float life) {
    return {.sprite = WowArt::Pool(),
            .at = feet,
            .order = -3,
            .glow = kGlow,
            .size = Flat(width),
            .color = kGroundGlow.WithAlpha(alpha),
            .life = life,
            .fade = SpriteFade::Quick};
}

float WeightOf(const Impact& impact) {
    return impact.first ? 1 : 0.55f;
}

// Only the cast's first target gets it. Next to the hero it grows from 0.5 to 0.75 heights, rather
// than from 0.7 to 1.05.
StagedLook ImpactSeal(const Impact& impact) {
    const float width = impact.close ? 0.5f : 0.7f;
    return {.sprite = WowArt::Seal(),
            .at = impact.body,
            .order = impact.close ? kBehindHero : kFlashOrder,
            .glow = kGlow,
            .cat = FxCat::CONTACT,
            .size = Round(width),
            .endSize = Round(1.5f * width),
            .color = {1, 0.86f, 0.55f, impact.close ? 0.75f : 1},
            .life = impact.close ? 0.24f : 0.32f,
            .fade = SpriteFade::Lingering,
            .spin = 90};
}

// Both reductions multiply: 0.55 heights for the first target, 0.41 if it is close, 0.30 for a
// later one, and 0.23 for a later one that is close.
StagedLook ImpactFlash(const Impact& impact) {
    return {.sprite = WowArt::Dot(),
            .at = impact.body,
            .order = impact.close ? kBehindHero : kFlashOrder,
            .glow = kGlow,
            .cat = impact.first ? FxCat::CRITICAL : FxCat::CONTACT,
            .size = Round(0.55f * WeightOf(impact) * (impact.close ? 0.75f : 1)),
            .color = kWhiteHeat.WithAlpha(0.95f),
            .life = impact.close ? 0.06f : 0.09f};
}

// Flies up to 70 degrees to either side of straight up. Speed and gravity both scale with `CharH`,
// so the arc keeps its shape at any size of character.
StagedLook ImpactChip(Vec3 feet) {
    return {.sprite = WowArt::Chip(),
            .at = feet + Up(0.1f),
            .order = 3,
            .size = Round(0.07f),
            .color = {0.3f, 0.24f, 0.18f},
            .life = 0.5f,
            .degrees = RandomBetween(0, 360),
            .spin = RandomBetween(-500, 500),
            .velocity = Euler(0, 0, RandomBetween(-70, 70)) * Up(RandomBetween(1.2f, 2.2f)),
            .gravity = 6 * ZARN_Vfx::CharH()};
}

StagedLook ImpactDust(const Impact& impact) {
    return {.sprite = WowArt::Dot(),
            .at = impact.feet,
            .order = kBehindHero,
            .size = Size(0.5f, 0.2f),
            .endSize = Size(1.1f, 0.4f) * WeightOf(impact),
            .color = kDust.WithAlpha(0.35f * WeightOf(impact)),
            .life = 0.5f,
            .fade = SpriteFade::Quick};
}

}  // namespace

// Its alpha is 0, so it stays invisible until its holder raises that.
StagedLook ChargeSeal(Vec3 feet) {
    return {.sprite = WowArt::Seal(),
            .at = feet,
            .order = -2,
            .glow = kGlow,
            .cat = FxCat::HERO,
            .size = Flat(0.9f),
            .color = {1, 0.82f, 0.48f, 0},
            .isHeld = true};
}

StagedLook RisingMote(Vec3 feet) {
    return {.sprite = WowArt::Dot(),
            .at = feet + Vec3(Size(RandomBetween(-0.6f, 0.6f), RandomBetween(-0.25f, 0.25f)), 0),
            .order = kMoteOrder,
            .glow = kGlow,
            .cat = FxCat::AMBIENT,
            .size = Round(0.05f),
            .color = {1, 0.85f, 0.55f, 0.8f},
            .life = 0.55f,
            .velocity = Up(RandomBetween(0.35f, 0.7f))};
}

// Unlike the other looks, it does not scale with `CharH`. The dot is down to half its alpha at
// 0.42 of its radius, so 2.2 times `size` shows a bright core about as wide as `size`.
StagedLook EnergyMote(Vec3 at, float size, float alpha, Vec2 velocity) {
    return {.sprite = WowArt::Dot(),
            .at = at,
            .order = kMoteOrder,
            .glow = kGlow,
            .cat = FxCat::AMBIENT,
            .size = Vec2(2.2f * size),
            .color = {1, 0.84f, 0.52f, alpha},
            .life = RandomBetween(0.6f, 1),
            .velocity = {velocity, 0}};
}

StagedLook ReleaseFlash(Vec3 at, bool secondLook) {
    return {.sprite = WowArt::Dot(),
            .at = at,
            .order = kFlashOrder,
            .glow = kGlow,
            .cat = FxCat::CRITICAL,
            .size = Round(secondLook ? 0.8f : 1.1f),
            .endSize = Round(secondLook ? 1.1f : 1.5f),
            .color = secondLook ? Color{1, 0.9f, 0.62f} : kWhiteHeat,
            .life = secondLook ? 0.07f : 0.08f};
}

// Outlasts the flash, which lives 0.08 seconds at most.
StagedLook DarkPool(Vec3 at) {
    return {.sprite = WowArt::Pool(),
            .at = at,
            .order = -4,
            .cat = FxCat::CRITICAL,
            .size = Round(1.6f),
            .color = {0.1f, 0.06f, 0.03f, 0.55f},
            .life = 0.24f,
            .fade = SpriteFade::Lingering};
}

StagedLook FootRing(Vec3 feet, bool secondLook, bool close) {
    return {.sprite = WowArt::Ring(),
            .at = feet,
            .order = kBehindHero,
            .glow = kGlow,
            .cat = FxCat::HERO,
            .size = Flat(0.4f),
            .endSize = Flat(close ? 2 : 2.6f),
            .color = {1, 0.88f, 0.6f, secondLook ? 0.65f : 0.9f},
            .life = 0.36f,
            .fade = SpriteFade::Quick};
}

StagedLook GroundPool(Vec3 feet, bool secondLook) {
    return Pool(feet, /*width=*/3, /*alpha=*/secondLook ? 0.42f : 0.55f, /*life=*/0.55f);
}

StagedLook BurningCrack(Vec3 from, const SpriteReveal& reveal, float degrees) {
    return {.sprite = WowArt::Crack(),
            .at = from,
            .order = kBehindHero,
            .glow = kGlow,
            .cat = FxCat::HERO,
            .size = Size(0, 0.32f),
            .color = {1, 0.82f, 0.45f},
            .life = 1,
            .fade = SpriteFade::Cooling,
            .degrees = degrees,
            .reveal = reveal};
}

// Given the same place, reveal and angle as the burning crack, it lies right under it, and its
// longer life leaves a stain once that has cooled.
StagedLook Scorch(Vec3 from, const SpriteReveal& reveal, float degrees) {
    return {.sprite = WowArt::Crack(),
            .at = from,
            .order = -2,
            .size = Size(0, 0.3f),
            .color = {0.18f, 0.12f, 0.08f, 0.55f},
            .life = 1.7f,
            .fade = SpriteFade::Stain,
            .degrees = degrees,
            .reveal = reveal};
}

StagedLook TravelDust(Vec3 at) {
    return {.sprite = WowArt::Dot(),
            .at = at + Up(0.05f),
            .order = kBehindHero,
            .size = Size(0.35f, 0.16f),
            .endSize = Size(0.75f, 0.3f),
            .color = kDust.WithAlpha(0.35f),
            .life = 0.45f,
            .fade = SpriteFade::Quick,
            .velocity = Up(0.25f)};
}

// Eleven sprites for the cast's first target, eight if it is close, and five for a later one.
std::vector<StagedLook> OfImpact(const Impact& impact) {
    std::vector<StagedLook> sprites;
    int chips = 3;
    if (impact.first) {
        sprites.push_back(ImpactSeal(impact));
        sprites.push_back(
            Pool(impact.feet, impact.close ? 1.1f : 1.6f, /*alpha=*/0.45f, /*life=*/0.4f));
        chips = impact.close ? 4 : 7;
    }
    sprites.push_back(ImpactFlash(impact));
    for (int chip = 0; chip < chips; ++chip) {
        sprites.push_back(ImpactChip(impact.feet));
    }
    sprites.push_back(ImpactDust(impact));
    return sprites;
}

}  // namespace WowLooks

}  // namespace Orvessa::Keepwright
