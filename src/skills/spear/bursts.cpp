/*
 * Builds short-lived light and dust pieces and hands them to Items::Add, keeping no state of its
 * own. ContactBurst is the composite one: it starts with StarFlash and then aims its streaks with
 * Cone. LightPool and Dust3 pass their point through Gd with a small height, whereas the others
 * use it as given. Strength and width change sizes, travel and one count, but no lifetime.
 */
#include "skills/spear/bursts.hpp"

#include "core/random.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::SpearSect {

using Skills::Gd;

// Pitches `d` about its sideways axis first and then yaws the result about kUp. With 28 degrees,
// the yaw is within 28 either way and the pitch within 16.8.
Vec3 Cone(Vec3 d, float degrees) {
    const Quat yaw = AngleAxis(RandomBetween(-degrees, degrees), kUp);
    const Vec3 side = Normalized(Cross(d, kUp));
    const float pitch = RandomBetween(-0.6f * degrees, 0.6f * degrees);
    // A vertical `d` has no sideways axis, so the pitch is left out. The yaw cannot move it
    // either, and it comes back unchanged.
    return Normalized(yaw * (side == Vec3(0) ? Quat() : AngleAxis(pitch, side)) * d);
}

void StarFlash(Vec3 at, float life, float from, float to, Category cat) {
    Items::Add({.p = at,
                .life = life,
                .s0 = from,
                .s1 = to,
                .c = WGOLD,
                .cat = cat,
                .reg = STAR,
                .rot = RandomBetween(0, 90),
                .fin = 0.08f});
}

void ContactBurst(Vec3 at, Vec3 d, float strength, int lod) {
    StarFlash(at, 0.12f, 0.32f * strength, 0.6f * strength);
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
    // Indexed by `lod`, which must be 0, 1 or 2, as nothing checks it. Strength changes the count
    // only in full detail: 2 gives 10 streaks there, but still 3 and 2 below.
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
    // Fine sparks in a wider cone, for full detail only. Their number and size do not follow the
    // strength.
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
        // Even steps round the circle, which the random 20 degrees then blur. Six puffs stand 60
        // degrees apart, so neighbours keep at least 20 between them. A count of 0 never reaches
        // the division.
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
