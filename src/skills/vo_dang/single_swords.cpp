// Strikes with a single sword: thrown in an arc, sent out and back, and cut along a line.
#include "skills/toolkit/live_shapes.hpp"
#include "skills/vo_dang/vo_dang.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Seconds for all three strikes. Their trails have faded by 0.95 s at the latest.
constexpr float kEnd = 1.1f;

// The point at which the blades aim: over the ground at the target, while the hit itself is dealt
// on the ground.
Vec3 TargetOf(const Aim& aim) {
    return Gd(aim.g, 0.7f);
}

// The shared moment of contact for the thrown and the returning sword. `source` tells their hits
// apart.
void Strike(Seq& fx, float flashSize, std::string_view source) {
    fx.Bill(VD_STAR, {.at = TargetOf(fx.aim),
                      .life = 0.3f,
                      .size = {0.1f, flashSize},
                      .color = {0.85f, 0.95f, 1, 0.9f},
                      .fin = 0.03f});
    fx.Impact(KIM, MEDIUM, fx.aim.g, 0.5f, source);
    fx.Sound("vd_sword_impact", {.volume = 0.7f});
}

// A single flight from the hero's chest to the target, with the hit at its end. The path is
// computed from the aim in each frame, and only the model and its trail are kept.
struct ThrownSword {
    static constexpr Span kFlight{.from = 0.08f, .to = 0.38f};

    MA sword{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const Vec3 from = fx.aim.Chest() + kUp * 0.3f;
        const Vec3 to = TargetOf(fx.aim);
        const Vec3 middle = (from + to) / 2.0f;
        fx.BiasAt(middle);
        if (fx.First()) {
            sword = MakeVdSword(fx, 1.6f);
            trail = MakeTrail(fx, {0.5f, 0.8f, 1, 0.9f}, /*width=*/0.06f, /*mostPoints=*/16);
            fx.Sound("vd_sword_fall", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        }
        const float time = InverseLerp(kFlight.from, kFlight.to, fx.t);
        // Squared so that the sword speeds up: at 0.23 s, half of the time, it has gone a quarter
        // of the way.
        const float share = time * time;
        // A control point, which the curve does not touch. The arc rises by half of this, 0.35 m,
        // over the straight line.
        const Vec3 bend = middle + kUp * 0.7f;
        const Vec3 at = Bez(from, bend, to, share);
        // The tip points to where the sword will be a little later on the curve. At the end it
        // keeps its last pose until it is hidden below.
        if (share < 1) {
            PlaceVd(sword, at, 0.6f, Bez(from, bend, to, share + 0.05f) - at);
        }
        trail.Push(at, Clamp01(1 - 4 * (fx.t - kFlight.to)));
        if (fx.Once(kFlight.to)) {
            sword.Hide();
            Strike(fx, 0.32f, "VD167");
            fx.Ground(VD_BAGUA, {.at = fx.aim.g,
                                 .life = 1,
                                 .size = {0.1f, 0.3f},
                                 .color = {1, 0.9f, 0.6f, 0.5f},
                                 .fin = 0.05f,
                                 .spin = 90});
        }
        return fx.t < kEnd;
    }
};

/// A light without a solid blade. It goes out on the right, and comes back on the left to where
/// the hero is by then.
struct ReturningSword {
    // The moment at which it reaches the target, strikes, and turns back.
    static constexpr float kTurns = 0.35f;
    static constexpr float kBack = 0.7f;

    Trail trail{};
    Vec3 start{0};
    Vec3 aside{0};

    bool operator()(Seq& fx) {
        if (fx.First()) {
            // Kept from the first frame, because the aim follows the hero from here on. Otherwise
            // the way out would shift under the light as he moves.
            start = fx.aim.Chest();
            aside = fx.aim.side * 0.9f;
            trail = MakeTrail(fx, {0.6f, 0.85f, 1, 0.9f}, /*width=*/0.12f, /*mostPoints=*/18);
            fx.Sound("vd_sword_fall", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        }
        // Has to come before the target and the chest are read, so that the way back ends at the
        // hero's present place.
        fx.aim.Follow();
        const Vec3 to = TargetOf(fx.aim);
        const Vec3 middle = (start + to) / 2.0f;
        fx.BiasAt(middle);
        // Both legs meet at the target, so there is no jump at kTurns. The bend of 0.9 m to the
        // side moves the middle of each leg by 0.45 m, to opposite sides.
        const Vec3 at = fx.t < kTurns ? Bez(start, middle + aside, to, fx.t / kTurns)
                                      : Bez(to, middle - aside, fx.aim.Chest(),
                                            InverseLerp(kTurns, kBack, fx.t));
        trail.Push(at, Clamp01(1 - 4 * (fx.t - kBack)));
        if (fx.Every(0.03f, {.to = kBack})) {
            fx.Bill(VD_BLADES, {.at = at,
                                .life = 0.25f,
                                .size = {0.08f, 0.12f},
                                .color = {0.7f, 0.9f, 1, 0.6f},
                                .fin = 0.05f});
        }
        if (fx.Once(kTurns)) {
            Strike(fx, 0.3f, "VD159");
            fx.Ground(VD_TAIJI, {.at = fx.aim.g,
                                 .life = 1.1f,
                                 .size = {0.12f, 0.3f},
                                 .color = {0.7f, 0.9f, 1, 0.5f},
                                 .fin = 0.05f,
                                 .spin = 120});
        }
        return fx.t < kEnd;
    }
};

// A ghostly blade runs along a line from the hero, three cuts flash on its way, and one hit covers
// the line when it arrives.
struct SwordLine {
    static constexpr float kReaches = 0.25f;

    MA ghost{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float length = fx.aim.Metres(2);
        // A point on the line by its share of the length, so that the blade, the cuts and the hit
        // stay matched when the length changes.
        const auto along = [&fx, length](float share, float height) {
            return fx.aim.from + fx.aim.dir * (share * length) + kUp * height;
        };
        fx.BiasAt(along(0.5f, 0));
        if (fx.First()) {
            ghost = MakeVdSword(fx, 2);
            trail = MakeTrail(fx, {0.55f, 0.85f, 1, 0.95f}, /*width=*/0.32f, /*mostPoints=*/18);
            fx.Sound("vd_sword_fall", {.priority = ZarnPrio::PlayerAction});
        }
        const Vec3 head = along(SmoothStep(0, 1, fx.t / kReaches), 0.8f);
        trail.Push(head, Clamp01(1 - 2 * (fx.t - 0.3f)));
        // The blade is gone at 0.45 s, while its trail lingers until 0.8 s.
        const float shown = Clamp01(1 - (fx.t - 0.3f) / 0.15f);
        PlaceVd(ghost, head + fx.aim.dir * 0.3f, 0.9f, fx.aim.dir);
        ghost.Fade(0.8f * shown);

        // The cuts come at 0.08, 0.15 and 0.22 s, at 0.35, 0.65 and 0.95 of the line. That is
        // close to the head of the blade, which is then at about 0.24, 0.65 and 0.96.
        for (const int cut : fx.Due({.from = 0.08f, .every = 0.07f, .count = 3})) {
            fx.Bill(VD_STAR, {.at = along(0.35f + 0.3f * cut, 0.7f),
                              .life = 0.3f,
                              .size = {0.1f, 0.3f},
                              .color = {0.8f, 0.92f, 1, 0.85f},
                              .fin = 0.03f,
                              .rot = ScreenAng(fx.aim.dir) + 45});
            fx.Sound("vd_sword_impact", {.volume = 0.55f});
        }
        if (fx.Once(kReaches)) {
            // A circle around 0.6 of the line with a radius of 0.4 of it, so it reaches from 0.2
            // of the line to its very end.
            fx.Impact(KIM, HEAVY, along(0.6f, 0), 0.4f * length, "VD171");
            // Pushes along the cut.
            fx.Kick(fx.aim.dir, 4, 0.15f);
        }
        return fx.t < kEnd;
    }
};

}  // namespace

EffectStep VdKiemPhi() {
    return ThrownSword{};
}

EffectStep VdBacCap() {
    return ReturningSword{};
}

EffectStep VdNhanKiem() {
    return SwordLine{};
}

}  // namespace Orvessa::Keepwright::Skills
