// The sect's hammers: ghostly ones, and one on a chain.
#include "heroes/gait/weapon_hold.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/minh_giao.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- Ghostly hammers: two that strike from both sides, and one that splits the ground

namespace {

/// When the first of the two hammers lands.
constexpr NumberOption FirstStrike{"-zarnmg194a", 0.3f};
/// When the hammer splits the ground.
constexpr NumberOption SplitAt{"-zarnmg198hit", 0.45f};

// The two strikes pass -20 and 200, so that the second arc is not a copy of the first.
void Crescent(Seq& fx, float rot) {
    fx.Bill(M_CRESC, {.at = fx.aim.g + kUp * 0.65f,
                      .life = 0.3f,
                      .size = Metres(0.4f, 0.62f),
                      .color = {0.75f, 1, 0.8f, 0.95f},
                      .fin = 0.05f,
                      .rot = rot});
}

// Keeps both hammers between frames. They are empty until the first call builds them, and each
// then works out its own pose from the clock, so the order of the two ticks does not matter.
struct TwinHammers {
    GhostHammer right{};
    GhostHammer left{};

    bool operator()(Seq& fx) {
        const float first = FirstStrike();
        // With the default of 0.3 the blows land at 0.3 and 0.6. Each swing takes 0.16 seconds, so
        // the right hammer comes down from 0.14 and the left one from 0.44.
        const float second = first + 0.3f;
        fx.aim.Follow();
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            right = GhostHammer(fx, {.lands = first, .seconds = 0.16f, .size = 1.5f}, 0.3f);
            left = GhostHammer(fx, {.lands = second, .seconds = 0.16f, .side = -1, .size = 1.5f},
                               0.3f);
        }
        // Both are ticked in every frame, also long before and after their blows, since Tick is
        // what hides a hammer outside its own window.
        right.Tick(fx, fx.aim.g, fx.aim.dir);
        left.Tick(fx, fx.aim.g, fx.aim.dir);
        if (fx.Once(first)) {
            Crescent(fx, -20);
            MgSlam(fx, fx.aim.g, fx.aim.dir, 0.9f);
            fx.Sound("mg_hammer_slam", {.volume = 0.9f});
        }
        // The second blow is the heavier one: 1.15 against 0.9 gives a wider burst, more stones
        // and a harder kick through MgSlam, and the sound of splitting ground is added.
        if (fx.Once(second)) {
            Crescent(fx, 200);
            MgSlam(fx, fx.aim.g, fx.aim.dir, 1.15f);
            fx.Sound("mg_hammer_slam", {.volume = 0.9f});
            fx.Sound("mg_ground_split", {.volume = 0.8f});
        }
        if (fx.Every(0.08f, {.from = first, .to = second + 0.9f})) {
            Smoulder(fx);
        }
        return fx.t < second + 1.7f;
    }
};

/// One step of the fissure: number 0 is the nearest to the hero.
void OpenFissure(Seq& fx, int number, Vec3 at) {
    Crack(fx, at, {.size = Metres(0.32f, 0.36f), .life = 2.2f, .alpha = 0.95f, .fin = 0.04f});
    GFlame(fx, Gd(at, 0.02f), {.height = {0.8f, 1.2f}, .life = 1, .alpha = 1});
    fx.Bill(M_PILLAR, {.at = at + kUp * 0.55f,
                       .life = 0.5f,
                       .size = Metres(0.12f, 0.35f),
                       .color = {0.7f, 1, 0.8f, 0.85f},
                       .fin = 0.06f});
    Dust(fx, at + kUp * 0.15f, kUp * 0.5f + fx.aim.side * Roll(-0.6f, 0.6f)(), {0.14f, 0.4f}, 0.5f,
         1.1f, /*rot=*/0);
    // Stones fly at steps 0, 2, 4, 6 and 8, and the kick below comes at 0, 3 and 6. Thinning them
    // out keeps nine steps within half a second from piling up.
    if (number % 2 == 0) {
        SpawnRocks(fx, at, 2, 0.7f);
    }
    if (number % 3 == 0) {
        fx.Kick(fx.aim.dir, 3, 0.08f);
    }
}

// Lays its whole path along a line from the hero, where the twin hammers work around the struck
// spot. The hammer lands 0.7 metres out, just short of the first step of the fissure at 0.9.
struct SplitGround {
    static constexpr int kSteps = 9;
    static constexpr float kNearest = 0.9f;

    GhostHammer hammer{};

    bool operator()(Seq& fx) {
        const float hit = SplitAt();
        const float length = 0.85f * fx.aim.Metres(3);
        const auto along = [&fx](float metres) { return fx.aim.from + fx.aim.dir * metres; };
        fx.BiasAt(along(length / 2));
        if (fx.First()) {
            hammer = GhostHammer(fx, {.lands = hit, .seconds = 0.18f, .size = 1.8f}, 0.35f);
        }
        hammer.Tick(fx, along(0.7f), fx.aim.dir);
        if (fx.Once(hit)) {
            MgSlam(fx, along(0.7f), fx.aim.dir, 1.2f);
            fx.Kick(fx.aim.dir, 10, 0.28f);
            fx.Sound("mg_hammer_slam");
            fx.Sound("mg_ground_split");
            // There is one impact for the whole fissure, placed halfway along it at the moment of
            // the blow; the steps that open afterwards are only pictures.
            fx.Impact(DOC, HEAVY, along(length / 2), 0.6f, "MG198");
        }
        for (const int step : fx.Due({.from = hit + 0.05f, .every = 0.05f, .count = kSteps})) {
            // Dividing by 8.0 spreads nine steps over the line with one at each end: step 0 at 0.9
            // metres, step 4 halfway, step 8 at the full length. The divisor has to be a float, as
            // whole numbers would give 0 for each step but the last.
            const float metres = Lerp(kNearest, length, step / (kSteps - 1.0f));
            OpenFissure(fx, step, along(metres) + fx.aim.side * Roll(-0.12f, 0.12f)());
        }
        if (fx.Every(0.08f, {.from = hit, .to = hit + 1.4f})) {
            GFlame(fx, Gd(along(Roll(kNearest, length)()), 0.02f),
                   {.height = {0.3f, 0.5f}, .alpha = 0.75f});
        }
        return fx.t < hit + 1.8f;
    }
};

}  // namespace

// The effect has to remember its hammers from frame to frame, so an object is handed out here and
// not a plain function such as MgVanVat.
EffectStep MgKhaiThien() {
    return TwinHammers{};
}

EffectStep MgPhachDia() {
    return SplitGround{};
}

// ---- The hero hurls its hammer on a chain, and pulls it back

namespace {

/// When the hammer is let go.
constexpr NumberOption ReleaseAt{"-zarnmg199rel", 0.5f};
// Seconds out and seconds back. With a release at 0.5 the hammer lands at 0.82 and is in the hand
// again at 1.22; the hiding of the hero's own weapon is derived from the same two values.
constexpr float kFlight = 0.32f;
constexpr float kReturn = 0.4f;

struct ChainHammer {
    MA hammer{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float release = ReleaseAt();
        const float hit = release + kFlight;
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            SetOut(fx, release);
        }
        // The window starts at the release itself, so the time given to Fly is never negative, and
        // it closes when the hammer is back in the hand.
        if (release <= fx.t && fx.t < hit + kReturn) {
            Fly(fx, fx.t - release);
        } else {
            hammer.Hide();
            // While the hammer is hidden the trail is still fed, unseen, at the hand. Its first
            // visible point then follows on from the hand and not from some old place.
            trail.Push(Hand(fx.aim), 0);
        }
        if (fx.Once(hit)) {
            Land(fx);
        }
        if (fx.Every(0.08f, {.from = hit, .to = hit + 1})) {
            Smoulder(fx);
        }
        return fx.t < hit + 1.7f;
    }

private:
    static Vec3 Hand(const Aim& aim) {
        return aim.from + kUp * 1.25f + aim.dir * 0.3f + aim.side * 0.25f;
    }

    void SetOut(Seq& fx, float release) {
        hammer = MakeMgHammer(fx);
        trail = MakeTrail(fx, kTrail.WithAlpha(0.9f), 0.26f, 16);
        // The effect can run without a hero, and then there is no weapon to hide. Otherwise the
        // hero's own hammer goes at the release for 0.77 seconds, 0.05 longer than the flight and
        // return, so that the two do not overlap.
        if (fx.aim.cast.hero) {
            fx.aim.cast.hero->Layers().weaponHold->HideWeapon(/*right=*/true, release,
                                                              kFlight + kReturn + 0.05f);
        }
        fx.Sound("mg_chain_throw", {.priority = ZarnPrio::PlayerAction, .delay = release - 0.1f});
    }

    void Fly(Seq& fx, float flown) {
        const Vec3 hand = Hand(fx.aim);
        const Vec3 end = fx.aim.g + kUp * 0.35f;
        // Below zero on the way out, which the clamp turns into 0. After 0.52 seconds of flight it
        // is 0.5, and its square puts the hammer a quarter of the way home: the pull starts slowly
        // and gathers speed.
        const float back = Clamp01((flown - kFlight) / kReturn);
        const Vec3 at = flown < kFlight ? Bez(hand, Lerp(hand, fx.aim.g, 0.5f) + kUp * 1.3f, end,
                                              flown / kFlight)
                                        : Lerp(end, hand, back * back);
        // The spin is taken from the effect's clock and not from the flight time, so it runs on
        // without a jump when the hammer turns back. 1000 degrees a second is nearly three turns.
        hammer.Place({.at = at,
                      .size = 1.05f,
                      .rot = AngleAxis(1000 * fx.t, fx.aim.side) * LookRotation(fx.aim.dir)});
        trail.Push(at);
        // At the release the chain has no length yet.
        if (const float length = Distance(hand, at); length > 0.01f) {
            // The chain is one streak, drawn again in each frame from the moving hand. Dividing by
            // the length gives a direction of length 1, which is why the test above must keep
            // lengths near zero out.
            fx.Stretch(M_STREAK, {.at = hand,
                                  .life = kThisFrame,
                                  .size = 0.05f,
                                  .color = {0.9f, 0.95f, 0.6f, 0.9f},
                                  .d = (at - hand) / length,
                                  .len = length});
        }
        if (fx.Every(0.035f)) {
            GFlame(fx, at, {.height = 0.35f, .life = 0.3f, .alpha = 0.9f});
        }
    }

    static void Land(Seq& fx) {
        MgSlam(fx, fx.aim.g, fx.aim.dir, 1.05f);
        fx.Bill(M_CRESC, {.at = fx.aim.g + kUp * 0.7f,
                          .life = 0.35f,
                          .size = Metres(0.4f, 0.65f),
                          .color = {0.75f, 1, 0.8f, 0.9f},
                          .fin = 0.05f,
                          .rot = 90});
        fx.Impact(DOC, HEAVY, fx.aim.g, 0.7f, "MG199");
        fx.Sound("mg_hammer_slam");
        fx.Sound("mg_holyfire_burst", {.volume = 0.7f});
    }
};

}  // namespace

EffectStep MgKhonHo() {
    return ChainHammer{};
}

}  // namespace Orvessa::Keepwright::Skills
