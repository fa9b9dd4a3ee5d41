/*
 * Draws the waves of sound that roll out from the bell, each as rings on the ground, a ring and
 * arcs in the air, and dust at its front. TickSonicWaves drives it: it compares the effect's clock
 * with the table of waves and calls the helpers when a wave is due. No state is kept here; what
 * has already been shown is up to the Seq, so the same one must be passed in each frame. The
 * caller must set fx.aim.from first, because the ground rings, the dust and the sound start there.
 */
#include "skills/thien_nhan/bell_waves.hpp"

#include "skills/thien_nhan/cells.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Lies flat at the foot of the bell. It fades in within 0.05 seconds, so it seems to burst out
// with its ring.
void Glow(Seq& fx, float life, const Sizes& size, Color color) {
    fx.Ground(B_GLOW,
              {.at = fx.aim.from, .life = life, .size = size, .color = color, .fin = 0.05f});
}

/// Seals and plain rings take turns.
void RollOut(Seq& fx, const SonicWave& wave, bool isSeal, float radius) {
    const float life = wave.lingers ? 0.8f : 0.55f;
    // Both pictures share size and timing, but the seal is redder, stronger and turns. The wave's
    // strength scales the alpha alone: the second wave, a ring, gets 0.75 times 0.85, about 0.64.
    fx.Ground(isSeal ? B_SEAL : B_RING,
              {.at = fx.aim.from,
               .life = life,
               .size = Metres(0.26f, wave.lingers ? 1.2f * radius : radius),
               .color = isSeal ? Color{1, 0.22f, 0.14f, 0.9f * wave.strength}
                               : Color{1, 0.7f, 0.35f, 0.75f * wave.strength},
               .fin = 0.03f,
               .rot = kAnyAngle,
               .spin = isSeal ? 90.0f : 0.0f});
    Glow(fx, 0.7f * life, Metres(0.22f, 0.95f * radius), {1, 0.2f, 0.1f, 0.22f * wave.strength});
    if (!wave.lingers) {
        Glow(fx, 0.35f, Metres(0.66f, 0.8f * radius), {1, 0.15f, 0.08f, 0.3f * wave.strength});
    }
}

/// A ring around the bell, and arcs that fly off to both sides of the screen.
void FillTheAir(Seq& fx, const SonicWave& wave, Vec3 middle, float radius) {
    // The air clears a little sooner than the ground, where the same waves last 0.8 and 0.55
    // seconds.
    const float life = wave.lingers ? 0.72f : 0.5f;
    const Vec3 screenRight = ZARN_World3D::ScreenVec(1, 0);
    fx.Bill(B_RING, {.at = middle,
                     .life = 0.9f * life,
                     .size = Metres(0.33f, 0.75f * radius),
                     .color = {1, 0.3f, 0.2f, 0.55f * wave.strength},
                     .fin = 0.03f,
                     .rot = {-15, 15}});
    // The sign of the side sets the place, the half turn and the speed together; all three must
    // agree, or an arc would fly backwards.
    for (const float side : {-1.0f, 1.0f}) {
        fx.Bill(B_ARCS, {.at = middle + screenRight * (0.2f * side),
                         .life = life,
                         .size = Metres(0.44f, 0.7f * radius),
                         .color = {1, 0.7f, 0.35f, 0.75f * wave.strength},
                         .fin = 0.05f,
                         .rot = side > 0 ? 0.0f : 180.0f,
                         .v = screenRight * (2.2f * side)});
    }
}

// Lingering waves do not come here, which is what makes them silent.
void Strike(Seq& fx, const SonicWave& wave) {
    fx.Sound("tn_bell_wave", {.volume = 0.75f * wave.strength, .at = fx.aim.from});
    fx.Bill(B_FLASH, {.at = Gd(fx.aim.g, 0.9f),
                      .life = 0.1f,
                      .size = {0.12f, 0.2f},
                      .color = {1, 0.6f, 0.5f, 0.8f * wave.strength},
                      .fin = 0.05f,
                      .rot = kAnyAngle});
}

/// It stays behind after the first wave.
void LeaveSeal(Seq& fx, float radius) {
    // Slightly wider than the radius and alive for 1.5 seconds, so it is still there when the
    // fourth and fifth waves roll over it.
    fx.Ground(B_SEAL, {.at = fx.aim.from,
                       .life = 1.5f,
                       .size = Metres(1.05f * radius),
                       .color = {1, 0.18f, 0.1f, 0.45f},
                       .fin = 0.06f,
                       .hold = 0.65f,
                       .spin = 18});
}

// Three puffs at random angles around a circle of that distance. They are thrown up and slightly
// outwards, and gravity brings them down.
void RaiseDust(Seq& fx, float away) {
    for (int i = 0; i < 3; ++i) {
        const Vec3 outward = Compass(kAnyAngle());
        fx.Bill(B_DUST, {.at = fx.aim.from + outward * away,
                         .life = {0.5f, 0.8f},
                         .size = {0.07f, 0.12f},
                         .color = {0.85f, 0.72f, 0.62f, 0.75f},
                         .alpha = true,
                         .fin = 0.05f,
                         .v = kUp * Roll(1.2f, 2.2f)() + outward * 0.6f,
                         .grav = true});
    }
}

}  // namespace

void TickSonicWaves(Seq& fx, Vec3 middle, float radius) {
    constexpr float kDustFor = 0.55f;
    for (int i = 0; i < Count(kSonicWaves); ++i) {
        const SonicWave& wave = kSonicWaves[i];
        // Rings, arcs and sound belong to the moment a wave starts; the dust below goes on for
        // 0.55 seconds after it, so it is tested apart.
        if (fx.Once(wave.at)) {
            RollOut(fx, wave, /*isSeal=*/i % 2 == 0, radius);
            FillTheAir(fx, wave, middle, radius);
            if (!wave.lingers) {
                Strike(fx, wave);
            }
            if (i == 0) {
                LeaveSeal(fx, radius);
            }
        }
        if (!wave.lingers && fx.Every(0.09f, {.from = wave.at, .to = wave.at + kDustFor})) {
            // Time over duration runs from 0 to 1, and its root puts the front at about 0.71 of
            // the radius at half time. The puffs thus run ahead at first and reach the full radius
            // at the end.
            RaiseDust(fx, radius * std::sqrt((fx.t - wave.at) / kDustFor));
        }
    }
}

}  // namespace Orvessa::Keepwright::Skills
