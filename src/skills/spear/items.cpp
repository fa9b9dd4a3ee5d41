/*
 * Keeps the living pieces of light in one list, ages them and draws each through the brush. The
 * helpers at the end build bursts, pools and dust by filling in items and passing them to
 * Items::Add. From then on an item's look depends on its age alone: Tick moves the age forward and
 * erases what is over, and EmitItem works out size, place and colour anew at each call.
 */
#include "skills/spear/items.hpp"

#include <cmath>

#include "core/random.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

std::vector<Item> items;

void EmitCrack(LightBrush& brush, const Item& item, Color color) {
    constexpr float kGrowSeconds = 0.08f;
    const auto count = static_cast<float>(item.pts.size());
    // With 5 points and half the growing time gone, CeilToInt(2.5) shows 3 points, which is two
    // segments. The least is 2, so the first segment is there at once; the range check in the loop
    // covers lists shorter than that.
    const int shown = std::max(2, CeilToInt(Clamp01(item.t / kGrowSeconds) * count));
    for (int i = 1; i < shown && InRange(i, item.pts); ++i) {
        // Each segment is narrower than the one before: the last of 5 points has 1 - 0.6 * 4 / 5 =
        // 0.52 of the width.
        const float narrowing = 1 - 0.6f * static_cast<float>(i) / count;
        brush.GSeg(item.pts[i - 1], item.pts[i], item.w * narrowing, color);
    }
}

}  // namespace

// Rises in a straight line to 1 at `fin`, then falls along a curve to 0 at the end. With `fin`
// 0.12, a share of 0.06 gives 0.5, and 0.56 gives 0.5 to the power of 1.6, about 0.33. A `fin` of
// 0 starts at full strength without dividing by it; `fin` must stay below 1.
float Item::Env(float k, float fin) {
    return k < fin ? k / fin : std::pow(1 - (k - fin) / (1 - fin), 1.6f);
}

void Item::EmitItem(LightBrush& brush) const {
    // `life` must be above zero.
    const float phase = Clamp01(t / life);
    const float left = 1 - phase;
    // Fast at first and slow at the end: at half its life an item has done 1 - 0.125 = 0.875 of
    // its growth and of its way.
    const float eased = 1 - left * left * left;
    const float size = s0 + (s1 - s0) * eased;
    const Color color = c.WithAlpha(c.a * Env(phase, fin));
    const Vec3 at = p + d * (eased * travel);

    // The brush keeps these three from one call to the next, so each item sets all of them before
    // it draws.
    brush.covers = alpha;
    brush.curBias = !noBias;
    brush.emitCat = cat;
    switch (k) {
        case K::BILL:
            // Uses `p` and not `at`, so `travel` moves only streaks and puffs.
            brush.Bill(p, size, rot, reg, color);
            break;
        case K::STRK:
            brush.Strk(at, at + d * size, w, color);
            break;
        case K::RING:
        // Both kinds thin to half their width by the end and turn by `rot` in all. Only the
        // upright axis and the finer division set the ground ring apart.
        case K::GRING:
            brush.Ring3({.seg = k == K::RING ? 28 : 36,
                         .dashed = dashed,
                         .at = p,
                         .normal = k == K::RING ? d : kUp,
                         .r = size,
                         .w = w * (1 - 0.5f * phase),
                         .phase = rot * phase},
                        color);
            break;
        case K::GQUAD:
            brush.GQuad(p, size, rot, reg, color);
            break;
        case K::CRACK:
            EmitCrack(brush, *this, color);
            break;
        case K::LANCE:
            // The brush has its own two colours for a lance, so only the alpha of `c` counts here.
            brush.Lance(p, d, size, w, color.a);
            break;
        case K::PUFF:
            brush.Bill(at + kUp * (0.35f * eased), size, rot + 40 * phase, reg, color);
            break;
    }
}

// The list may move in memory as it grows, so no reference into Items::All() may be held across
// this call.
void Items::Add(Item item) {
    items.push_back(std::move(item));
    ++counts.Spawned;
}

void Items::Tick(float seconds) {
    // An item goes in the tick in which its age reaches its life.
    std::erase_if(items, [seconds](Item& item) { return (item.t += seconds) >= item.life; });
}

void Items::Clear() {
    items.clear();
}

const std::vector<Item>& Items::All() {
    return items;
}

using Skills::Gd;

// Turns `d` about the vertical by up to the full angle and tilts it by up to 0.6 of that: 28
// degrees allow 28 sideways and 16.8 up or down. An upright `d` has no side to tilt about, and the
// turn leaves it as it is, so it comes back without any scatter.
Vec3 Cone(Vec3 d, float degrees) {
    const Quat yaw = AngleAxis(RandomBetween(-degrees, degrees), kUp);
    const Vec3 side = Normalized(Cross(d, kUp));
    const float pitch = RandomBetween(-0.6f * degrees, 0.6f * degrees);
    return Normalized(yaw * (side == Vec3(0) ? Quat() : AngleAxis(pitch, side)) * d);
}

// Overwrites the colour, region and rotation of the item it is given. The kind is left alone, so
// the caller should keep the default, which faces the camera.
void StarFlash(Item star) {
    star.c = WGOLD;
    star.reg = STAR;
    star.rot = RandomBetween(0, 90);
    Items::Add(std::move(star));
}

// Every level of detail gets the star and some streaks. Levels 0 and 1 add a glow and a ring
// around `d`, and level 0 alone adds the small sparks.
void ContactBurst(Vec3 at, Vec3 d, float strength, int lod) {
    StarFlash({.p = at,
               .life = 0.12f,
               .s0 = 0.32f * strength,
               .s1 = 0.6f * strength,
               .cat = CAT_BURST,
               .fin = 0.08f});
    if (lod <= 1) {
        Items::Add({.p = at,
                    .life = 0.18f,
                    .s0 = 0.35f * strength,
                    .s1 = 0.85f * strength,
                    .c = {1, 0.7f, 0.3f, 0.5f},
                    .cat = CAT_BURST});
        Items::Add({.k = K::RING,
                    .p = at,
                    .life = 0.18f,
                    .s0 = 0.12f * strength,
                    .s1 = 0.72f * strength,
                    .c = GOLD,
                    .cat = CAT_SHOCK,
                    .d = d,
                    .w = 0.05f * strength,
                    .fin = 0.05f});
    }
    // Indexed by `lod`, which must therefore be 0 to 2. Only full detail follows the strength: 1
    // gives 5 streaks, and 1.22 gives 6.
    const int streaks[] = {RoundToInt(5 * strength), 3, 2};
    for (int i = 0; i < streaks[lod]; ++i) {
        Items::Add({.k = K::STRK,
                    .p = at,
                    .life = RandomBetween(0.12f, 0.2f),
                    .s0 = 0.18f,
                    .s1 = RandomBetween(0.35f, 0.7f) * strength,
                    .c = i % 2 == 0 ? WGOLD : GOLD,
                    .cat = CAT_BURST,
                    .d = Cone(d, 28),
                    .w = 0.03f * strength,
                    .fin = 0.06f,
                    .travel = RandomBetween(0.3f, 0.6f) * strength});
    }
    // These scatter far wider than the streaks, and neither their size nor their flight grows with
    // the strength.
    for (int i = 0; lod == 0 && i < 5; ++i) {
        Items::Add({.k = K::STRK,
                    .p = at,
                    .life = RandomBetween(0.18f, 0.3f),
                    .s0 = 0.05f,
                    .s1 = 0.12f,
                    .c = {1, 0.85f, 0.5f, 1},
                    .cat = CAT_BURST,
                    .d = Cone(d, 70),
                    .w = 0.014f,
                    .fin = 0.05f,
                    .travel = RandomBetween(0.4f, 0.9f)});
    }
}

void LightPool(Vec3 at, float size, float life, float alpha) {
    Items::Add({.k = K::GQUAD,
                .p = Gd(at, 0.035f),
                .life = life,
                .s0 = 0.85f * size,
                .s1 = size,
                .c = {1, 0.72f, 0.32f, alpha},
                .cat = CAT_POOL,
                .fin = 0.15f});
}

void Dust3(Vec3 at, float width, int count) {
    for (int i = 0; i < count; ++i) {
        // Shares the circle out evenly and then shifts each puff by up to 20 degrees. Six puffs
        // stand 60 degrees apart, so neighbours stay at least 20 apart. A count of 0 adds nothing
        // and never gets to the division.
        const float degrees = 360.0f * static_cast<float>(i) / static_cast<float>(count);
        Items::Add({.k = K::PUFF,
                    .p = Gd(at, 0.15f),
                    .life = RandomBetween(0.7f, 1.1f),
                    .s0 = 0.2f * width,
                    .s1 = RandomBetween(0.45f, 0.7f) * width,
                    .c = {0.5f, 0.43f, 0.34f, 0.5f},
                    .cat = CAT_DUST,
                    .d = Skills::Compass(degrees + RandomBetween(-20, 20)),
                    .rot = RandomBetween(0, 360),
                    .fin = 0.08f,
                    .travel = RandomBetween(0.4f, 0.8f) * width,
                    .alpha = true});
    }
}

}  // namespace Orvessa::Keepwright::SpearSect
