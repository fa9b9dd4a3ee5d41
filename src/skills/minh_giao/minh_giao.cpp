/*
 * Turns short requests from the sect's effects into pictures, and holds the table that binds each
 * skill to its step. Small helpers for flames, fireballs, cracks and dust are stacked into larger
 * ones: MgSlam calls MgBurst, which calls GBall. These keep nothing between calls, so an effect
 * decides when and how often they run. Token and GhostHammer do keep a body and a trail; they are
 * built on an effect's first frame and must then be placed in each later one, hidden frames
 * included, so that the trail can run out.
 */
#include "skills/minh_giao/minh_giao.hpp"

#include "launch/option.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

namespace {

/// The size of the sect's bursts.
constexpr NumberOption BurstSize{"-zarnmgboom", 0.62f};

// Green goes above 1 because this is the strength of a glow, not the colour of a surface.
constexpr Color kHammerGlow{0.55f, 1.9f, 0.75f};

}  // namespace

// ---- Fire

void GFlame(Seq& fx, Vec3 at, const FlameLook& look) {
    // Rolled once and kept, because both the first and the last size come from it: a roll of 0.4
    // grows from 0.22 to 0.4 metres. Two rolls would give each flame a different rate of growth.
    const float height = look.height();
    fx.Bill(kGreenFlameFilm.Film(), {.at = at,
                                     .life = look.life,
                                     .size = Metres(0.55f * height, height),
                                     .color = kWhite.WithAlpha(look.alpha),
                                     .v = look.v,
                                     .fps = 24});
}

void Smoulder(Seq& fx) {
    GFlame(fx, Gd(fx.aim.g + InBall() * 0.4f, 0.02f), {.height = {0.25f, 0.45f}});
}

void GBall(Seq& fx, Vec3 at, float size, float life) {
    fx.Bill(kGreenFireballFilm.Film(), {.at = at,
                                        .life = life,
                                        .size = Metres(0.4f * size, size),
                                        .color = kWhite.WithAlpha(0.95f),
                                        .fin = 0.03f,
                                        .rot = kAnyAngle});
}

void Ember(Seq& fx, Vec3 at, Vec3 v, const EmberLook& look) {
    fx.Bill(M_EMBER, {.at = at,
                      .life = look.life,
                      .size = look.size,
                      .color = kEmber.WithAlpha(look.alpha),
                      .fin = 0.1f,
                      .v = v});
}

void MgBurst(Seq& fx, Vec3 at, float radius, float power) {
    const float size = BurstSize() * radius;
    fx.Bill(M_BURST, {.at = at + kUp * 0.5f,
                      .life = 0.45f,
                      .size = Metres(0.3f * size, 0.75f * size),
                      .color = JADE_W.WithAlpha(0.95f),
                      .fin = 0.03f,
                      .rot = kAnyAngle});
    GBall(fx, at + kUp * 0.45f, 0.9f * size * power, 0.6f);
    fx.Ground(M_RING, {.at = Gd(at),
                       .life = 0.6f,
                       .size = Metres(0.2f * size, 1.05f * size),
                       .color = JADE.WithAlpha(0.9f),
                       .fin = 0.03f,
                       .spin = 90});
    for (int i = 0; i < 10; ++i) {
        // Only the outward speed grows with power. The upward speed has its own roll, so a
        // stronger burst throws its sparks wider, not higher.
        const Vec3 outward = Compass(kAnyAngle()) * (Roll(1, 2.4f)() * power);
        fx.Bill(M_EMBER, {.at = at + kUp * 0.4f,
                          .life = {0.6f, 1},
                          .size = {0.04f, 0.08f},
                          .color = kEmber,
                          .fin = 0.02f,
                          .v = outward + kUp * Roll(1.2f, 2.8f)(),
                          .grav = true});
    }
    for (int i = 0; i < 3; ++i) {
        fx.Bill(M_MIST, {.at = at + kUp * 0.35f + InBall() * (0.4f * size),
                         .life = {1.4f, 2},
                         .size = Metres(0.25f * size, 0.6f * size),
                         .color = MIASMA.WithAlpha(0.45f),
                         .alpha = true,
                         .fin = 0.1f,
                         .rot = kAnyAngle,
                         .spin = {-20, 20},
                         .v = kUp * 0.25f});
    }
}

void Crack(Seq& fx, Vec3 at, const CrackLook& look) {
    // Cracks are turned at random, so that several on one spot, as in the blast of the hexagram,
    // do not look like copies.
    fx.Ground(MG_CRACK, {.at = Gd(at, 0.045f),
                         .life = look.life,
                         .size = look.size,
                         .color = {0.8f, 1, 0.85f, look.alpha},
                         .alpha = true,
                         .fin = look.fin,
                         .hold = look.hold,
                         .rot = kAnyAngle});
}

void Seal(Seq& fx, Vec3 at, const SealLook& look) {
    fx.Ground(M_SEAL, {.at = Gd(at, 0.04f),
                       .life = look.life,
                       .size = look.size,
                       .color = look.color,
                       .fin = look.fin,
                       .hold = look.hold,
                       .spin = look.spin});
}

void Dust(Seq& fx, Vec3 at, Vec3 v, const Sizes& size, float alpha, Roll life, Roll rot) {
    fx.Bill(kSmokeFilm.Film(), {.at = at,
                                .life = life,
                                .size = size,
                                .color = {0.5f, 0.46f, 0.38f, alpha},
                                .rot = rot,
                                .v = v});
}

// ---- Tokens

Token::Token(Seq& fx, const Look& look)
    : body_(MakeMA(fx, "MG_TOKEN")),
      trail_(MakeTrail(fx, look.trail, look.trailWidth, look.trailLength)) {
    body_.Set("_GlowCol", {0.6f, 2.2f, 0.85f});
    // The look gives a relative glow, and 0.3 brings it to the scale of the shader: the default of
    // 1.5 becomes 0.45, the hexagram's 1.7 becomes 0.51.
    body_.Set("_Glow", 0.3f * look.glow);
    body_.Set("_Rim", {0.55f, 1, 0.7f, 1.4f});
}

void Token::Put(const Place& place) {
    const Vec3 up = Normalized(place.up);
    // Takes out the part of face that runs along up, so that the two are at right angles and up is
    // kept exactly. If face is parallel to up nothing is left, and the next line picks a direction
    // across up instead; a zero vector would give no rotation.
    const Vec3 level = place.face - up * Dot(place.face, up);
    const Vec3 face = LengthSquared(level) > 1e-6f ? level : Cross(up, kRight);
    body_.Place({.at = place.at, .size = place.size, .rot = LookRotation(Normalized(face), up)});
    trail_.Push(place.at, place.alpha);
}

void Token::Catch(Vec3 at) {
    body_.Hide();
    // Points with an alpha of 0 push the visible ones out bit by bit, so this has to be called in
    // each frame after the token has gone. One call would leave the old trail standing.
    trail_.Push(at, 0);
}

void Token::Dissolve(float share) const {
    body_.Set("_Dis", share);
}

void Token::Shine(float brightness) const {
    body_.Tint(kWhite.Shaded(brightness));
}

// ---- Hammers

MA MakeMgHammer(Seq& fx) {
    // The glow of 0.4 set here is the resting value, to which GhostHammer::Tick returns after its
    // flare.
    const MA hammer = MakeMA(fx, "MG_HAMMER");
    hammer.Set("_GlowCol", kHammerGlow);
    hammer.Set("_Glow", 0.4f);
    hammer.Set("_Rim", {0.5f, 1, 0.6f, 1.1f});
    return hammer;
}

// Power scales nearly everything here, the size as well as the force. The number of stones is
// rounded: 0.9 gives 5.4 and so 5 stones, 1.15 gives 6.9 and so 7. The direction only steers the
// kick, as the rest spreads evenly around the point.
void MgSlam(Seq& fx, Vec3 at, Vec3 direction, float power) {
    MgBurst(fx, at, 0.9f * power, power);
    fx.Kick(direction, 7 * power, 0.22f);
    Crack(fx, at,
          {.size = Metres(0.4f * power, 0.5f * power),
           .life = 2.6f,
           .alpha = 0.95f,
           .fin = 0.02f,
           .hold = 0.55f});
    SpawnRocks(fx, at, RoundToInt(6 * power), 0.9f * power);
    for (int i = 0; i < 8; ++i) {
        // Eight puffs, 45 degrees apart, each off by up to 15. Neighbours stay at least 15 degrees
        // apart, so the ring looks rough but has no gaps or doubles.
        const Vec3 outward = Compass(45.0f * i + Roll(-15, 15)());
        Dust(fx, at + outward * 0.25f + kUp * 0.15f,
             outward * (Roll(1.2f, 1.8f)() * power) + kUp * 0.25f, {0.12f * power, 0.42f * power},
             0.55f, {1, 1.4f});
    }
    // One large puff without speed fills the middle, which the eight others leave as they move
    // outward.
    Dust(fx, at + kUp * 0.1f, Vec3(0), {0.3f * power, 0.9f * power}, 0.35f, 0.5f);
    for (int i = 0; i < 5; ++i) {
        GFlame(fx, Gd(at, 0.02f) + Compass(72.0f * i) * (0.35f * power),
               {.height = {0.4f * power, 0.7f * power}, .life = 0.9f, .alpha = 0.95f});
    }
}

GhostHammer::GhostHammer(Seq& fx, const Swing& swing, float trailWidth)
    : swing_(swing),
      body_(MakeMgHammer(fx)),
      trail_(MakeTrail(fx, kTrail.WithAlpha(0.8f), trailWidth, 14)) {}

// Works out the whole pose from the clock and the arguments, with nothing carried over from the
// last frame, so the target may move during the swing. The direction must not be vertical, or its
// cross product with up is zero and gives no side.
void GhostHammer::Tick(const Seq& fx, Vec3 at, Vec3 direction) {
    // In shares of the swing, where 0 is the top and 1 the landing. For a swing of 0.16 seconds
    // that lands at 0.3, the hammer is seen from 0.044 to 0.396.
    constexpr Span kSeen{.from = -0.6f, .to = 1.6f};
    constexpr float kRaised = -160;  // degrees about the swing's axis, from level
    constexpr float kSweep = 152;
    // The length of the swing is the divisor and is 0 by default, so a hammer must be built with a
    // length above 0 before it is ticked.
    const float share = (fx.t - (swing_.lands - swing_.seconds)) / swing_.seconds;
    if (share <= kSeen.from || share >= kSeen.to) {
        body_.Hide();
        trail_.Push(at, 0);
        return;
    }
    const Vec3 side = Normalized(Cross(kUp, direction));
    const float swung = Clamp01(share);
    // The square lets the hammer fall faster as it goes: -160 degrees at the top, -122 at half
    // time, -8 at the landing. The clamped share holds it still at either end while it fades in or
    // out.
    const Vec3 along = AngleAxis(kRaised + kSweep * swung * swung, side) * direction;
    // The grip is set back by 0.75 of the size and the head reaches 0.85 ahead of it, so that it
    // is the head that comes down near the point, and not the hand.
    const Vec3 grip =
        at - direction * (0.75f * swing_.size) + side * (0.3f * swing_.side) + kUp * 0.15f;
    const Vec3 head = grip + along * (0.85f * swing_.size);
    // Fades in from -0.6 and is full at -0.2, before the swing starts; after the landing it fades
    // until 1.6, with half left at 1.3. The dissolve below uses the same value the other way
    // round.
    const float shown = share < 0   ? Clamp01((share + 0.6f) / 0.4f)
                        : share > 1 ? 1 - Clamp01((share - 1) / 0.6f)
                                    : 1;
    body_.Place(
        {.at = Lerp(grip, head, 0.55f), .size = swing_.size, .rot = FromToRotation(kUp, along)});
    body_.Fade(0.85f * shown);
    body_.Set("_Dis", 1 - shown);
    body_.Set("_Glow", share > 0.8f && share < 1.2f ? 0.8f : 0.4f);  // it flares as it lands
    // The trail shows only during the swing and a moment after it. Points pushed with 0 while the
    // hammer is held up keep it from drawing a line there.
    trail_.Push(head, share > 0 && share < 1.05f ? 1.0f : 0.0f);
}

// ---- The sect's table

SectSkills MinhGiaoSkills() {
    // The seconds given here are not what ends an effect: the first row has 1.2, yet its step goes
    // on returning true until 2.3 with the default strike time. MgVanVat stands without a call
    // because it is itself the step; the other names are called to make one.
    return {
        {"SKILL_MG_194", {&MGL_ATLAS, &SkillCounts::MgCasts, MgKhaiThien()}, {.seconds = 1.2f}},
        {"SKILL_MG_198",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgPhachDia()},
         {.seconds = 1.6f, .size = {5.2f}}},
        {"SKILL_MG_199", {&MGL_ATLAS, &SkillCounts::MgCasts, MgKhonHo()}, {.seconds = 1.4f}},
        {"SKILL_MG_202",
         {&MGL_ATLAS, &SkillCounts::MgDragonCasts, MgDocMang()},
         {.seconds = 3, .push = Push::Long}},
        {"SKILL_MG_205",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgPhanTam()},
         {.seconds = 1.6f, .size = ByRadius(1.4f)}},
        {"SKILL_MG_208",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgVanVat},
         {.seconds = 2, .size = ByRadius(2.2f)}},
        {"SKILL_MG_211",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgLieuNguyen()},
         {.seconds = 3.4f, .push = Push::Long, .size = ByRadius(2.6f)}},
        {"SKILL_MG_861", {&MGL_ATLAS, &SkillCounts::MgCasts, MgLenhPhap()}, {.seconds = 1}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
