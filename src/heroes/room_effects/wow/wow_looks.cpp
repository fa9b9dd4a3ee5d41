/*
 * Describes the sprites of the charge, the release, the wave and the impact as plain values;
 * showing them is left to the caller. Most measures are written in heights of a character and
 * turned into world units by `Size`, `Round`, `Flat` and `Up`, so the staging scales with the
 * characters. Orders are relative to the hero's quad, and the caller adds the quad's own order.
 * Some looks draw random values, so two calls with the same arguments can differ.
 */
#include "heroes/room_effects/wow/wow_looks.hpp"

#include "core/random_between.hpp"
#include "effects/vfx.hpp"
#include "heroes/room_effects/wow/wow_art.hpp"

namespace Orvessa::Keepwright::WowLooks {
namespace {

constexpr Color kGroundGlow{1, 0.78f, 0.45f};
constexpr Color kWhiteHeat{1, 0.95f, 0.82f};
constexpr Color kDust{0.55f, 0.45f, 0.32f};

constexpr float kGlow = 1.35f;

// Against the hero's quad.
constexpr int kMoteOrder = 7;
// Flashes lie over the motes, and both lie in front of the hero; a negative order lies behind.
constexpr int kFlashOrder = 9;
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
    // Half as high as wide, which makes a circle look as if it were lying on the ground.
    return Size(width, width / 2);
}

Vec3 Up(float height) {
    return {Size(0, height), 0};
}

// Order -3 puts the glow under the seal and the scorch, both at -2, but over the dark pool at -4.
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

// Later impacts of a cast are weaker, so that many targets hit together do not add up to one
// blaze.
float WeightOf(const Impact& impact) {
    return impact.first ? 1 : 0.55f;
}

// Next to the hero the seal is smaller, fainter, shorter and behind the quad, so that the hero
// stays visible. In both cases it grows by half: from 0.7 to 1.05 heights at a distance.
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

// Thrown up to 70 degrees to either side of straight up. The fastest, going straight up, climbs
// about 0.4 heights before gravity turns it; the slowest falls back below its start within its
// life of 0.5 s.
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

// The dust starts at the same size for every impact, and only its final size and its alpha follow
// the weight: a later one spreads to about 0.6 by 0.22 heights.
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

// Starts clear and has no life of its own. `WowLayer::GrowSeal` sets its size and alpha as the
// charge goes on, and the layer later lets it go.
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

// Scattered over a wide, low area, to match the flattened seal on the ground. It climbs 0.19 to
// 0.39 heights in its life.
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

// Unlike its neighbours, it takes a size and a velocity that are already in world units, so no
// character height is applied. The picture is 2.2 times `size`, as the dot grows faint well before
// its rim.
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

// The second look is a little smaller, shorter and more golden; its contrast comes from
// `DarkPool`, which the layer shows along with it.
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

// No glow is set, as this one has to darken. It lives 0.24 s against the flash's 0.07, so the
// ground is still dim when the flash is gone.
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

// With a target close by, the ring stops at 2 heights instead of 2.6.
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

// Only the height is given, and the width is 0: the length comes from `reveal`, which holds the
// end point and the time to get there.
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

// Follows the same line as the burning crack, one order lower. Its life of 1.7 s against 1 s
// leaves a dark stain once the glow has cooled.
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

// A first impact gives 11 sprites, or 8 when close; a later one gives 5: a flash, three chips and
// dust. The seal and the ground glow belong to the first alone.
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

}  // namespace Orvessa::Keepwright::WowLooks
