/*
 * Turns a charge's impact into pieces for Items::Add. ChargeStrike flashes at the tip through
 * BurstFlash, throws sparks along the charge and, in full detail only, goes on to BreakGround and
 * Dust3 at the ground point. BurstFlash and ShockRing can also be used alone, and the caller picks
 * their sizes. Nothing is kept between calls.
 */
#include "skills/spear/casts/charge_strike.hpp"

#include "core/random_between.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

using Skills::Gd;

/// The ground breaks open, and glows in the cracks for a while.
void BreakGround(Vec3 at) {
    constexpr int kCracks = 7;
    constexpr int kJoints = 5;
    for (int i = 0; i < kCracks; ++i) {
        // Seven steps of 51.4 degrees come to 359.8, almost a full circle. With 18 degrees of play
        // either way, neighbouring cracks still set out at least 15.4 apart.
        const float degrees = 51.4f * static_cast<float>(i) + RandomBetween(-18, 18);
        // One length for all joints of a crack, from 0.12 to 0.28.
        const float step = RandomBetween(0.6f, 1.4f) / kJoints;
        Item crack{.k = K::CRACK,
                   .p = at,
                   .life = 1.5f,
                   .c = {0.13f, 0.09f, 0.05f, 0.75f},
                   .cat = CAT_CRACK,
                   .w = 0.05f,
                   .fin = 0.03f,
                   .alpha = true,
                   .pts = {Gd(at, 0.03f)}};
        // Each joint strays from the crack's own bearing and not from the joint before, so the
        // line is jagged but cannot curl back on itself.
        for (int joint = 0; joint < kJoints; ++joint) {
            crack.pts.push_back(crack.pts.back() +
                                Skills::Compass(degrees + RandomBetween(-30, 30)) * step);
        }
        Items::Add(crack);
        // The glow reuses the points of the dark crack and so lies exactly in it. It is narrower,
        // 0.018 against 0.05, and gone after 0.55 of the 1.5 seconds.
        crack.life = 0.55f;
        crack.c = {1, 0.7f, 0.25f, 0.85f};
        crack.w = 0.018f;
        crack.alpha = false;
        Items::Add(crack);
    }
    Items::Add({.k = K::GQUAD,
                .p = at,
                .life = 1.4f,
                .s0 = 0.9f,
                .s1 = 1.1f,
                .c = {0.1f, 0.07f, 0.04f, 0.35f},
                .cat = CAT_CRACK,
                .fin = 0.04f,
                .alpha = true});
}

}  // namespace

// The glow lives 0.22 seconds and the star 0.15, so the glow is what remains last. Both go under
// the caller's category.
void BurstFlash(Vec3 at, Vec2 star, Vec2 glow, Category cat) {
    StarFlash(at, 0.15f, star.x, star.y, cat);
    Items::Add({.p = at,
                .life = 0.22f,
                .s0 = glow.x,
                .s1 = glow.y,
                .c = {1, 0.72f, 0.3f, 0.5f},
                .cat = cat});
}

// Uses `at` as it is, so the caller has to bring it down to the ground first.
void ShockRing(Vec3 at, float life, float from, float to, float width) {
    Items::Add({.k = K::GRING,
                .p = at,
                .life = life,
                .s0 = from,
                .s1 = to,
                .c = GOLD,
                .cat = CAT_SHOCK,
                .w = width,
                .fin = 0.06f});
}

void ChargeStrike(Vec3 tip, Vec3 dir, Vec3 ground, int lod) {
    constexpr int kSparks[] = {9, 5, 3};  // by detail
    BurstFlash(tip, {0.5f, 1}, {0.6f, 1.4f}, CAT_BURST);
    for (int i = 0; i < kSparks[lod]; ++i) {
        // The upward share is added after the cone and lifts the spray by up to 0.6 before it is
        // normalized again. Every third spark is WGOLD, which makes three of nine, or one of
        // three.
        Items::Add({.k = K::STRK,
                    .p = tip,
                    .life = RandomBetween(0.1f, 0.2f),
                    .s0 = RandomBetween(0.3f, 0.6f),
                    .s1 = RandomBetween(0.6f, 1.4f),
                    .c = i % 3 == 0 ? WGOLD : GOLD,
                    .cat = CAT_BURST,
                    .d = Normalized(Cone(dir, 75) + kUp * RandomBetween(0, 0.6f)),
                    .w = RandomBetween(0.03f, 0.06f),
                    .fin = 0.05f,
                    .travel = RandomBetween(0.1f, 0.3f)});
    }
    if (lod == 0) {
        BreakGround(ground);
        Dust3(ground, 1.2f, 10);
    }
}

}  // namespace Orvessa::Keepwright::SpearSect
