// Circles on the ground: with swords that close in, with beams all around, and under the hero.
#include <array>

#include "skills/vo_dang/vo_dang.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Three rings of seven swords whirl around the target, shrink onto it and burst. The struct keeps
// the sword handles between frames, while every position is worked out anew from fx.t, so there is
// no motion state to keep in step.
struct ClosingRings {
    static constexpr int kRings = 3;
    static constexpr int kSwords = 7;  ///< in each ring
    static constexpr float kBursts = 1.05f;

    std::array<std::array<MA, kSwords>, kRings> rings{};

    bool operator()(Seq& fx) {
        // The full radius in metres. Both the rings and the hit in Burst are scaled from it.
        const float radius = 0.55f * fx.aim.Metres(1);
        // Stays at 1 until 0.8 s and then falls to 0.25 at 1.05 s, which is the moment of kBursts.
        // Change the three numbers together, or the burst comes before or after the rings have
        // closed.
        const float closed = 1 - 0.75f * Clamp01(4 * (fx.t - 0.8f));
        fx.BiasAt(fx.aim.g);
        // The swords have to exist before Turn places them further down in the same frame.
        if (fx.First()) {
            fx.Sound("vd_taiji_on", {.priority = ZarnPrio::PlayerAction, .volume = 0.7f});
            for (auto& ring : rings) {
                std::ranges::generate(ring, [&fx] { return MakeVdSword(fx, 1.5f); });
            }
        }
        for (int ring = 0; ring < kRings; ++ring) {
            // The rings reach 0.55, 0.8 and 1.05 of the radius, so the outermost starts slightly
            // beyond it.
            Turn(fx, ring, radius * closed * (0.55f + 0.25f * ring));
        }
        if (fx.Once(kBursts)) {
            Burst(fx, radius);
        }
        // Outlasts the dissolving of the swords, which ends at 1.25 s, and the burst, which ends
        // at 1.5 s.
        return fx.t < 1.6f;
    }

private:
    void Turn(Seq& fx, int ring, float reach) const {
        // The middle ring turns against the other two. The sign also flips the direction of the
        // tips below, so the swords of neighbouring rings point opposite ways.
        const float speed = ring == 1 ? 480 : -480;  // degrees a second
        const float gone = Clamp01((fx.t - kBursts) / 0.2f);
        for (int i = 0; i < kSwords; ++i) {
            const MA& sword = rings[ring][i];
            const Vec3 outward = Compass(360.0f * i / kSwords + speed * fx.t);
            PlaceVd(sword, fx.aim.g + outward * reach + kUp * (0.35f + 0.3f * ring), 0.4f,
                    Cross(kUp, outward) * speed);
            // Each ring starts to show 0.1 s after the one before and takes 0.25 s for it: ring 2
            // fades in from 0.2 s to 0.45 s. After the burst, gone takes all of them away within
            // 0.2 s.
            sword.Fade(0.9f * Clamp01(4 * (fx.t - 0.1f * ring)) * (1 - gone));
            sword.Set("_Dis", gone);
        }
        // Each print lives longer than the 0.08 s between two of them, so they overlap into one
        // continuous disc. The small step in height for each ring keeps the discs from lying in
        // the same plane.
        if (fx.Every(0.08f, {.to = 1})) {
            fx.Ground(VD_BAGUA, {.at = Gd(fx.aim.g, 0.05f + 0.005f * ring),
                                 .life = 0.3f,
                                 .size = Metres(2 * reach),
                                 .color = {0.6f, 0.85f, 1, 0.15f},
                                 .fin = 0.2f,
                                 .rot = -0.625f * speed * fx.t});
        }
    }

    static void Burst(Seq& fx, float radius) {
        fx.Bill(VD_BURST, {.at = fx.aim.g + kUp * 0.5f,
                           .life = 0.45f,
                           .size = {0.15f, 0.45f},
                           .color = {0.75f, 0.9f, 1, 0.75f},
                           .fin = 0.03f});
        // Hits with the full radius, not with the quarter to which the rings have closed by now.
        fx.Impact(KIM, HEAVY, fx.aim.g, radius, "VD169");
        fx.Kick(-kUp, 3, 0.15f);
        fx.Sound("vd_sword_impact", {.volume = 0.85f});
    }
};

}  // namespace

EffectStep VdTamHoan() {
    // A new object for each cast, so that two casts do not share sword handles.
    return ClosingRings{};
}

// Keeps nothing between frames, so a plain function is enough here, unlike the rings above.
bool VdVoNga(Seq& fx) {
    const float radius = 0.7f * fx.aim.Metres(1);
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("vd_taiji_on", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        fx.Ground(VD_BAGUA, {.at = Gd(fx.aim.g, 0.04f),
                             .life = 1.6f,
                             .size = Metres(0.5f * radius, 0.75f * radius),
                             .color = {1, 0.9f, 0.65f, 0.5f},
                             .fin = 0.12f,
                             .hold = 0.6f,
                             .spin = 50});
    }
    // Six beams, 60 degrees apart, go once around the circle from 0.25 s to 0.65 s. The heavy hit
    // at 0.7 s follows right after the last one.
    for (const int beam : fx.Due({.from = 0.25f, .every = 0.08f, .count = 6})) {
        const Vec3 at = fx.aim.g + Compass(60.0f * beam) * (0.55f * radius);
        fx.Bill(VD_BEAM, {.at = at + kUp * 0.9f,
                          .life = 0.3f,
                          .size = {0.2f, 0.3f},
                          .color = {0.75f, 0.9f, 1, 0.85f},
                          .fin = 0.02f});
        fx.Bill(VD_STAR, {.at = at + kUp * 0.15f,
                          .life = 0.25f,
                          .size = {0.05f, 0.18f},
                          .color = {0.85f, 0.95f, 1, 0.8f},
                          .fin = 0.03f});
        // Sounds with every second beam, three times in all.
        if (beam % 2 == 0) {
            fx.Sound("vd_sword_impact", {.volume = 0.5f});
        }
    }
    if (fx.Once(0.7f)) {
        fx.Impact(KIM, HEAVY, fx.aim.g, radius, "VD162");
        fx.Kick(-kUp, 3, 0.15f);
    }
    return fx.t < 1.7f;
}

bool VdToaVong(Seq& fx) {
    // The cells of the cast carry a duration here, not a distance, and count as at least one
    // second.
    const float seconds = std::max(fx.aim.cast.cells, 1.0f);
    // Has to come before the position is read from the aim below.
    fx.aim.StayWithHero();
    const Vec3 at = Gd(fx.aim.from, 0);
    if (fx.First()) {
        fx.Sound("vd_taiji_on",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .at = fx.aim.from});
    }
    // Rises over the first 0.3 s and sinks over the last 0.4 s. With a duration of 1 s it is 0.5
    // at 0.15 s, 1 from 0.3 s to 0.6 s, and 0.5 again at 0.8 s.
    const float strength = Clamp01(fx.t / 0.3f) * Clamp01((seconds - fx.t) / 0.4f);
    // Drawn anew in each frame so that it can follow the hero and change its strength. The angle
    // therefore comes from fx.t.
    fx.Ground(VD_TAIJI, {.at = Gd(at, 0.04f),
                         .life = kThisFrame,
                         .size = 0.36f,
                         .color = {0.7f, 0.9f, 1, 0.3f * strength},
                         .rot = 40 * fx.t});
    // A flash at the start only: its alpha falls from 0.25 to 0 within half a second.
    fx.Bill(VD_GLOW, {.at = at + kUp * 0.8f,
                      .life = kThisFrame,
                      .size = 0.55f,
                      .color = {0.5f, 0.75f, 1, 0.25f * Clamp01(1 - 2 * fx.t)}});
    if (fx.Every(0.3f)) {
        fx.Bill(VD_CLOUD, {.at = at + InBall() * 0.4f + kUp * 0.3f,
                           .life = 1.2f,
                           .size = {0.08f, 0.18f},
                           .color = {0.8f, 0.9f, 1, 0.3f * strength},
                           .alpha = true,
                           .fin = 0.2f,
                           .v = kUp * 0.25f});
    }
    return fx.t < seconds;
}

}  // namespace Orvessa::Keepwright::Skills
