// A dragon's head of fire rises over the target and snaps shut: the older form of the serpent.
#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/minh_giao.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The dragon burns green, and not orange.
constexpr OnUnlessZero MgGreen{"-zarnmggreen"};
constexpr NumberOption HeadSize{"-zarnmgdragon", 1.2f};
/// How long the fire gathers before the head appears.
constexpr NumberOption HeadDelay{"-zarnmgoff", 0.48f};

constexpr float kBite = 0.42f;  ///< after that delay

/// Colours are written as orange fire.
Color Gr(Color fire) {
    // Moves the channels round instead of tinting: blue becomes red, red becomes green, green
    // becomes blue. Fire of {1, 0.7, 0.35} turns into about {0.42, 1, 0.6}. The cap matters for
    // near-white flashes, where a blue of 0.85 would give 1.02. Alpha is kept, so fades work alike
    // in both colours.
    return MgGreen() ? Color{std::min(1.2f * fire.b, 1.0f), fire.r, 0.85f * fire.g, fire.a} : fire;
}

/// A cell of the atlas that the dragon is drawn with.
Picture Cell(int column, int row) {
    // Both atlases are read with the same column and row, so they must keep the same layout.
    return (MgGreen() ? MGG_ATLAS : MG_ATLAS).Cell(column, row);
}

// The head rises from age 0.15 to 0.42, snaps down from 0.36 to 0.44 and fades from 0.5 to 0.75.
// The snap begins before the rise is over, which joins them into one movement.
void DrawHead(Seq& fx, float age) {
    const float risen = Clamp01((age - 0.15f) / 0.27f);
    const float bitten = Clamp01((age - 0.36f) / 0.08f);
    const float gone = Clamp01((age - 0.5f) * 4);
    const bool toTheLeft = ZARN_World3D::ScreenDir(fx.aim.dir).x < 0;
    // Swings from 10 to -65 + 10 = -55 as the jaws close. Sign and picture are both mirrored for a
    // target to the left on the screen, so the head bites towards it either way.
    const float tilt = 10 - 65 * bitten;
    // Starts 3 above the target and ends at 0.9. At the bite, age 0.42, the snap is three quarters
    // done and the height is about 1.64; squaring makes the drop gather speed.
    const Vec3 at = fx.aim.g + kUp * (2.6f - 1.7f * bitten * bitten + 0.4f * (1 - risen));
    QuadLook head{.at = at,
                  .life = kThisFrame,
                  .size = (1 - 0.3f * gone) * (1 + 0.15f * bitten) * HeadSize() *
                          (0.55f + 0.45f * Easing::Smooth(risen)),
                  .color = Gr({1, 0.9f, 0.8f, 1 - gone}),
                  .alpha = true,
                  .rot = toTheLeft ? -tilt : tilt,
                  .flipX = toTheLeft};
    fx.Bill(Cell(1, 0), head);
    // The same quad is drawn again with alpha off and about a third of the strength, as a warm
    // glow over the solid head. It must follow the first, which would otherwise cover it.
    head.alpha = false;
    head.color = Gr({1, 0.55f, 0.25f, 0.35f * (1 - gone)});
    fx.Bill(Cell(1, 0), head);
    if (fx.Every(0.08f)) {
        fx.Bill(Cell(0, 1), {.at = at + kUp * 0.6f + InBall() * 0.4f,
                             .life = 0.35f,
                             .size = {0.1f, 0.16f},
                             .color = Gr({1, 0.6f, 0.3f, 0.6f * (1 - gone)}),
                             .fin = 0.1f,
                             .v = kUp * 0.6f});
    }
}

// Everything that happens at the moment of the bite, called once per cast. The age serves the log
// alone.
void Bite(Seq& fx, float age) {
    Log::Info("[BENCH] MG202 RONG NUOT t={} frame={}", Format::Number(age, "0.00"),
              Time::FrameCount());
    const Vec3 at = fx.aim.g;
    fx.Impact(MgGreen() ? DOC : HOA, SIGNATURE, at, 1, "MG202");
    fx.Bill(Cell(1, 1), {.at = at + kUp * 0.6f,
                         .life = 0.13f,
                         .size = {0.25f, 0.45f},
                         .color = Gr({1, 0.97f, 0.85f}),
                         .fin = 0.03f,
                         .rot = kAnyAngle});
    // The film follows the same switch as the tint and the atlas, so picture and colour stay a
    // pair.
    fx.Bill((MgGreen() ? kGreenFireballFilm : kFireballFilm).Film(),
            {.at = at + kUp * 0.55f,
             .life = 0.6f,
             .size = {0.35f, 0.75f},
             .color = Gr({1, 0.85f, 0.7f})});
    fx.Ground(Cell(1, 2), {.at = at,
                           .life = 0.6f,
                           .size = {0.2f, 0.95f},
                           .color = Gr({1, 0.7f, 0.4f, 0.9f}),
                           .fin = 0.03f,
                           .spin = 120});
    fx.Ground(Cell(2, 1), {.at = Gd(at, 0.045f),
                           .life = 2.4f,
                           .size = {0.35f, 0.5f},
                           .color = Gr(kWhite.WithAlpha(0.95f)),
                           .alpha = true,
                           .fin = 0.03f,
                           .hold = 0.6f,
                           .rot = kAnyAngle});
    fx.Ground(Cell(2, 2), {.at = at,
                           .life = 0.5f,
                           .size = {0.5f, 1.1f},
                           .color = Gr({1, 0.55f, 0.25f, 0.6f}),
                           .fin = 0.03f});
    // Six tongues, 60 degrees apart. With up to 15 degrees of scatter each, neighbours stay
    // between 30 and 90 degrees apart, so the ring looks uneven but has no large gap.
    for (int i = 0; i < 6; ++i) {
        fx.Stretch(Cell(0, 2), {.at = at + kUp * 0.3f,
                                .life = 0.3f,
                                .size = {0.08f, 0.12f},
                                .color = Gr({1, 0.7f, 0.35f, 0.85f}),
                                .fin = 0.04f,
                                .d = Normalized(Compass(60.0f * i + Roll(-15, 15)()) + kUp * 0.25f),
                                .len = Roll(0.8f, 1.3f)()});
    }
    for (int i = 0; i < 10; ++i) {
        // The sideways speed is rolled apart from the upward one, so some embers go high and
        // others wide before gravity brings them down.
        const Vec3 outward = Compass(kAnyAngle()) * Roll(1, 2.5f)();
        fx.Bill(Cell(0, 1), {.at = at + kUp * 0.4f,
                             .life = {0.6f, 1},
                             .size = {0.05f, 0.08f},
                             .color = Gr({1, 0.75f, 0.4f}),
                             .fin = 0.02f,
                             .v = outward + kUp * Roll(1.5f, 3)(),
                             .grav = true});
    }
    fx.Sound("mg_dragon_bite");
    fx.Sound("mg_hammer_slam", {.volume = 0.85f, .delay = 0.03f});
}

void Burn(Seq& fx, float age) {
    const float fade = 1 - Clamp01((age - 1.6f) / 0.7f);
    const Vec3 at = fx.aim.g + Vec3(Roll(-0.35f, 0.35f)(), 0.05f, Roll(-0.35f, 0.35f)());
    fx.Bill((MgGreen() ? kGreenFlameFilm : kFlameFilm).Film(),
            {.at = at,
             .life = {0.55f, 0.85f},
             .size = {0.22f, Roll(0.32f, 0.5f)() * (0.5f + 0.5f * fade)},
             .color = Gr({1, 0.8f, 0.6f, 0.85f * fade}),
             .fps = 24});
    // Called every 0.07 seconds, this gives about five puffs a second.
    if (Random::Shared().Chance(0.35f)) {
        fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.7f,
                                    .life = 1.3f,
                                    .size = {0.25f, 0.55f},
                                    .color = Gr({0.35f, 0.3f, 0.28f, 0.35f * fade}),
                                    .v = kUp * 0.5f});
    }
}

}  // namespace

// Needs no state of its own, as the clock in the sequence tells it what to do. Age counts from the
// end of the delay and is negative while the fire gathers. By default the bite comes 0.9 seconds
// into the effect, and the end at 2.88.
bool MgLongThon(Seq& fx) {
    const float age = fx.t - HeadDelay();
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Ground(Cell(2, 0), {.at = fx.aim.g,
                               .life = 2.3f,
                               .size = {0.25f, 0.55f},
                               .color = Gr({1, 0.75f, 0.45f, 0.75f}),
                               .fin = 0.12f,
                               .hold = 0.55f,
                               .spin = 45});
        fx.Sound("mg_fire_burst",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .screen = false});
    }
    // With no lower limit, the sparks rise around the hero from the first frame, through the
    // negative ages, and stop just before the bite.
    if (age < 0.4f && fx.Every(0.04f)) {
        fx.Bill(Cell(0, 1), {.at = fx.aim.from + kUp * Roll(0.6f, 1.4f)() + InBall() * 0.25f,
                             .life = 0.5f,
                             .size = {0.06f, 0.1f},
                             .color = Gr({1, 0.7f, 0.35f, 0.9f}),
                             .fin = 0.1f,
                             .v = kUp * 1.2f});
    }
    // The same limits as in DrawHead: the rise starts at 0.15, and at 0.75 the head is fully
    // transparent.
    if (age >= 0.15f && age < 0.75f) {
        DrawHead(fx, age);
    }
    // Once is given a time on the effect's own clock, so the delay is added back to the bite's
    // age.
    if (fx.Once(HeadDelay() + kBite)) {
        Bite(fx, age);
    }
    if (age > kBite && age < 2.3f && fx.Every(0.07f)) {
        Burn(fx, age);
    }
    return age < 2.4f;
}

}  // namespace Orvessa::Keepwright::Skills
