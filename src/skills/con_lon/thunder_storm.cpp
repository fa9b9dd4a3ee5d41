// A storm cloud over the target, eighteen strikes and a falling sword.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "skills/con_lon/con_lon.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The strikes run from 0.5 s to 0.5 + 17 * 0.04 = 1.18 s, so the last one falls just before the
// sword lands at 1.22 s.
constexpr Series kStrikes{.from = 0.5f, .every = 0.04f, .count = 18};
// Here from less drop leaves 0.9, the height at which Plant puts its own LK_SWORD, and width
// equals the first size there. Change them together, or the two pictures no longer line up at the
// landing.
constexpr ThunderSword kSword{.fall = {.from = 1, .to = 1.22f},
                              .from = 4.5f,
                              .drop = 3.6f,
                              .width = 0.6f,
                              .color = {0.9f, 0.97f, 1, 1}};
constexpr float kLeastCells = 1.6f;
constexpr Color kCloudBlue{0.55f, 0.85f, 1, 0.6f};

void Summon(Seq& fx, float radius) {
    CallThunder(fx, {.life = 2,
                     .size = {0.35f * radius, 0.45f * radius},
                     .fin = 0.2f,
                     .hold = 0.6f,
                     .spin = 40,
                     .glowLife = 0.55f,
                     .glow = {0.25f, 0.5f},
                     .volume = 0.8f});
    fx.Bill(LK_VORTEX, {.at = fx.aim.g + kUp * 2.6f,
                        .life = 2.1f,
                        .size = {0.35f * radius, 0.5f * radius},
                        .color = {0.7f, 0.8f, 1, 0.6f},
                        .alpha = true,
                        .fin = 0.25f,
                        .hold = 0.6f,
                        .spin = 50});
}

/// Within so much of the radius of the target's middle.
void Spark(Seq& fx, float radius, Roll height, QuadLook spark) {
    // x and z are rolled separately, so the sparks fill a square around the target and its corners
    // lie 1.41 times radius away.
    const Roll aside{-radius, radius};
    // The look comes in by value: life, size and color stay as the caller chose them, while place,
    // fin and rot are set anew for each spark.
    spark.at = Gd(fx.aim.g, height()) + Vec3(aside(), 0, aside());
    spark.fin = 0.05f;
    spark.rot = kAnyAngle;
    fx.Bill(LK_ARC, spark);
}

void Bolt(Seq& fx, float radius, int number) {
    if (number == 0) {
        fx.Sound("cl_ninth_thunder");
    }
    const Vec2 place = RandomInDisc() * (0.8f * radius);
    // Counted from 0 to 17, strikes 0, 3, 6, 9, 12 and 15 leave cracks and the others are light.
    // The kick below follows its own rhythm of four, so 0 and 12 do both.
    LkStrike(fx, fx.aim.g + Vec3(place.x, 0, place.y), Roll(0.32f, 0.42f)(),
             number % 3 == 0 ? StrikeKind::Cracks : StrikeKind::Light);
    if (number % 4 == 0) {
        fx.Kick(-kUp, 2, 0.1f);
    }
}

void Plant(Seq& fx, float radius) {
    fx.Bill(LK_SWORD, {.at = fx.aim.g + kUp * 0.9f,
                       .life = 0.7f,
                       .size = {0.6f, 0.65f},
                       .color = {0.8f, 0.92f, 1, 0.7f},
                       .fin = 0.3f,
                       .hold = 0.3f});
    LkStrike(fx, fx.aim.g, 0.55f, StrikeKind::Cracks);
    LkBolt(fx, fx.aim.g + Vec3(0.25f, 0, -0.2f), 0.4f);
    LkBolt(fx, fx.aim.g + Vec3(-0.25f, 0, 0.15f), 0.4f);
    LkSmokeScorch(fx, fx.aim.g, 0.9f);
    fx.Ground(LK_GLOW, {.at = Gd(fx.aim.g, 0.06f),
                        .life = 0.5f,
                        .size = {0.3f, 0.6f * radius},
                        .color = kCloudBlue.WithAlpha(0.5f),
                        .fin = 0.05f});
    CrawlingArcs(fx, {.at = fx.aim.g,
                      .count = 8,
                      .life = {0.25f, 0.4f},
                      .width = {0.07f, 0.09f},
                      .length = {0.5f * radius, 0.7f * radius},
                      .stray = 10});
    fx.Kick(-kUp, 6, 0.3f);
    fx.Sound("cl_thunder_ground");
    // The hit is reported here, once, as the sword lands; Bolt makes no such call of its own for
    // the eighteen strikes.
    fx.Impact(LOI, SIGNATURE, fx.aim.g, 0.6f * radius, "CLK192");
    Log::Info("[BENCH] CLK192 KIEM t={} frame={}", Format::Number(fx.t, "0.00"),
              Time::FrameCount());
}

}  // namespace

bool ClkCuuThien(Seq& fx) {
    const float radius = fx.aim.Metres(kLeastCells);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        Summon(fx, radius);
    }
    if (fx.Every(0.05f, {.to = kStrikes.from})) {
        Spark(fx, 0.3f * radius, {2.3f, 2.9f},
              {.life = 0.08f, .size = {0.12f, 0.18f}, .color = {0.8f, 0.95f, 1, 0.9f}});
    }
    // A loop, because one frame can last longer than 0.04 s and more than one strike may then be
    // due.
    for (const int number : fx.Due(kStrikes)) {
        Bolt(fx, radius, number);
    }
    DrawFalling(fx, kSword);
    // Tied to the end of the fall in kSword, so a new fall time moves the landing and all that
    // Plant sets off along with it.
    if (fx.Once(kSword.fall.to)) {
        Plant(fx, radius);
    }
    if (fx.Every(0.15f, {.from = 1.4f, .to = 2.6f})) {
        Spark(fx, 0.6f * radius, {0.3f, 1.2f},
              {.life = 0.1f, .size = {0.1f, 0.15f}, .color = {0.8f, 0.95f, 1, 0.8f}});
    }
    // The last sparks may come until 2.6 s, so the effect has to run beyond that.
    return fx.t < 2.8f;
}

}  // namespace Orvessa::Keepwright::Skills
