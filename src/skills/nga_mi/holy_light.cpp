// A goddess of mercy rises beside the hero and sprinkles healing water around him. Without her,
// there is only her light.
#include "core/easing.hpp"
#include "launch/option.hpp"
#include "skills/nga_mi/nga_mi.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/prop.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr OnWhenOne GuanyinOn{.word = "-zarnguanyin", .usual = true};
/// The way from the hero to the goddess, in degrees.
constexpr NumberOption Bearing{"-zarnguanyinyaw", 45};

/// Where the figure looks, in the 3D world and level.
std::optional<Vec3> HeroFace3D(Handle<ZARN_Char3D> hero) {
    if (!hero) {
        return std::nullopt;
    }
    const float yaw = hero->Rig().motion.yaw * kDegToRad;
    const Vec3 at = hero->GetNode()->Position();
    const auto from = FxGround::ToFlat(at);
    // Takes a second point a short step ahead of the hero and maps both to the flat ground; their
    // difference is the direction there. At yaw 90 the step is (1, 0, 0), at yaw 0 it is (0, 0.5,
    // 0), since depth counts half in the level.
    const auto to = FxGround::ToFlat(at + Vec3(std::sin(yaw), 0.5f * std::cos(yaw), 0));
    // Points that nearly coincide have no usable direction between them. Callers get nothing and
    // use their own fallback.
    if (!from || !to || Distance(Gd(*from, 0), Gd(*to, 0)) < 1e-4f) {
        return std::nullopt;
    }
    return Flat(*to - *from);
}

// Runs on a fixed timetable: she rises at once, sprinkles at 1.7, 2.3 and 2.9 s, the drops land
// 0.62 s after each volley, she leaves from 3.9 s and is gone at 4.5 s, just before the effect
// ends at 4.6 s. Raise sets up the statue, place and facing that the other methods rely on.
struct NmGuanyin {
    static constexpr Series kVolleys{.from = 1.7f, .every = 0.6f, .count = 3};
    static constexpr float kFall = 0.62f;  // seconds until the drops are down

    SkA statue{};
    Vec3 at{0};
    Quat facing{};
    // Empty if the model has no such node; Sprinkle then uses a fixed point beside her.
    Handle<Node> rightHand{};

    bool operator()(Seq& fx) {
        // Without a model the effect ends in its first tick, before anything touches the statue.
        if (fx.First() && !Raise(fx)) {
            return false;
        }
        Move(fx);
        for ([[maybe_unused]] const int volley : fx.Due(kVolleys)) {
            Sprinkle(fx);
        }
        // The same volleys, later by the fall. kFall has to follow kFlight in Sprinkle, or the
        // splashes and the drops come apart.
        for ([[maybe_unused]] const int volley : fx.Due({.from = kVolleys.from + kFall,
                                                         .every = kVolleys.every,
                                                         .count = kVolleys.count})) {
            Splash(fx);
        }
        if (fx.t > kLeaves && fx.Every(0.06f)) {
            fx.Bill(NK_SPARK, {.at = at + Vec3(Roll(-0.5f, 0.5f)(), Roll(0.3f, 2.8f)(), 0),
                               .life = 0.6f,
                               .size = {0.06f, 0.14f},
                               .color = {1, 0.9f, 0.6f, 0.8f},
                               .fin = 0.1f,
                               .v = kUp * 0.4f});
        }
        return fx.t < 4.6f;
    }

private:
    static constexpr float kLeaves = 3.9f;
    static constexpr float kBehind = 1.8f;  ///< metres

    /// The model looks to its right.
    static Quat Towards(Vec3 direction) { return LookRotation(direction) * Euler(0, -90, 0); }

    /// False without a model.
    bool Raise(Seq& fx) {
        statue = MakeSk(fx, "NM_GUANYIN");
        if (!statue) {
            return false;
        }
        statue.Set("_GlowCol", {1, 0.95f, 0.8f});
        statue.Set("_Glow", 1.2f);  // against a sunlit town
        statue.Set("_Rim", {1, 0.82f, 0.4f, 0.6f});
        const Vec3 away = Compass(Bearing());
        at = Gd(fx.aim.from + away * kBehind, 0);
        // If the hero's direction can't be found, she looks back at the hero, opposite to the way
        // she was placed.
        facing = Towards(HeroFace3D(fx.aim.cast.hero).value_or(-away));
        for (const Handle<Node>& node : statue.GetNode()->Tree()) {
            // Matches the end of the name, so a prefix on the bone does no harm. If several nodes
            // match, the last one in the tree is kept.
            rightHand = node->Name().ends_with("RightHand") ? node : rightHand;
        }
        fx.Bill(NK_HALO, {.at = at + kUp * 2.3f,  // behind her head
                          .life = 4.9f,
                          .size = {0.5f, 0.9f},
                          .color = {1, 0.85f, 0.5f, 0.5f},
                          .fin = 0.15f,
                          .hold = 0.75f});
        fx.Ground(NK_LOTUS, {.at = Gd(at, 0.06f),
                             .life = 4.8f,
                             .size = {0.3f, 0.55f},
                             .color = kWhite.WithAlpha(0.35f),
                             .fin = 0.12f,
                             .hold = 0.75f});
        return true;
    }

    /// She rises from the ground, turns with the hero, and sinks into it again.
    void Move(Seq& fx) {
        constexpr float kSize = 3.4f;
        constexpr float kDegreesASecond = 150;
        // The argument reaches 1 after half a second, when she stands at full height.
        const float risen = Easing::Smooth(2 * fx.t);
        // Goes from 0 at 3.9 s to 1 at 4.5 s, and drives the sinking, the fading and `_Dis`
        // together.
        const float gone = Clamp01((fx.t - kLeaves) / 0.6f);
        // Without a direction she keeps the facing she had.
        if (const auto face = HeroFace3D(fx.aim.cast.hero)) {
            facing = RotateTowards(facing, Towards(*face), kDegreesASecond * (fx.t - fx.t0));
        }
        // Starts 0.6 m below her place and comes up to it; on leaving she sinks by only 0.4 m, as
        // she has faded out by then.
        statue.GetNode()->SetLocalPose(at - kUp * (0.4f * gone + 0.6f * (1 - risen)), facing,
                                       Vec3(kSize));
        // The motion starts 0.2 s late; until then it is held at its first moment.
        statue.Play("SPRINKLE", std::max(fx.t - 0.2f, 0.0f));
        // The smaller of the two wins, so one line serves for fading in and out, with 0.92 as the
        // most.
        statue.Fade(0.92f * std::min(risen, 1 - gone));
        statue.Set("_Dis", 0.9f * gone);
    }

    void Sprinkle(Seq& fx) const {
        constexpr float kFlight = 0.6f;
        const Vec3 from =
            rightHand ? rightHand->Position() + kUp * 0.3f : at + Vec3(-0.6f, 2.3f, 0);
        const float reach = 0.7f * fx.aim.Metres(1);
        fx.Sound("nm_jade_spring",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.55f, .at = fx.aim.from});
        for (int drop = 0; drop < 14; ++drop) {
            constexpr Roll kAside{-1, 1};
            // 1.62 is half of 9 times 0.6 squared, the drop that gravity adds during the flight.
            // From 2 m up, a drop starts at (-2 + 1.62) / 0.6 = -0.63 m/s, covers 0.38 m by itself
            // and falls the other 1.62 m. A change to kFlight needs a new value here.
            constexpr Vec3 kAgainstFalling{0, 1.62f, 0};  // half of the fall, over the flight
            // Both axes are rolled separately, so the drops fill a square around the hero and not
            // a circle.
            const Vec3 to = fx.aim.from + Vec3(kAside(), 0, kAside()) * reach;
            fx.Bill(kDrop, {.at = from,
                            .life = {kFlight, kFlight + 0.15f},
                            .size = {0.05f, 0.08f},
                            .color = {0.75f, 0.95f, 1, 0.95f},
                            .alpha = true,
                            .fin = 0.05f,
                            .hold = 0.8f,
                            .v = (to - from + kAgainstFalling) / kFlight,
                            .grav = true});
        }
        fx.Bill(NK_SPARK, {.at = from,
                           .life = 0.5f,
                           .size = {0.15f, 0.35f},
                           .color = {1, 0.95f, 0.7f, 0.85f},
                           .fin = 0.05f});
    }

    static void Splash(Seq& fx) {
        // Rolls a new point at each call, within a square whose half side is `share` of Metres(1).
        // The sparks use 0.6 and so scatter wider than the ring of healing, with 0.4.
        const auto near = [&fx](float share) {
            constexpr Roll kAside{-1, 1};
            return fx.aim.from + Vec3(kAside(), 0, kAside()) * (share * fx.aim.Metres(1));
        };
        for (int spark = 0; spark < 6; ++spark) {
            fx.Bill(NK_SPARK, {.at = Gd(near(0.6f), 0.2f),
                               .life = 0.7f,
                               .size = {0.06f, 0.16f},
                               .color = {0.8f, 1, 0.9f, 0.8f},
                               .fin = 0.1f,
                               .v = kUp * 0.5f});
        }
        fx.Ground(NK_HEAL, {.at = Gd(near(0.4f), 0.055f),
                            .life = 0.5f,
                            .size = {0.2f, 0.45f},
                            .color = {0.6f, 1, 0.8f, 0.4f},
                            .fin = 0.05f});
    }
};

// Keeps no state: the halo, ring and lotus are set off once in the first tick, and sparks follow
// until 1.2 s.
void Shine(Seq& fx) {
    const Vec3 foot = fx.aim.from;
    const float radius = fx.aim.Metres(1);
    if (fx.First()) {
        fx.Bill(NK_HALO, {.at = foot + kUp * 1.2f,
                          .life = 1.2f,
                          .size = {0.4f, 0.7f},
                          .color = kWhite.WithAlpha(0.6f),
                          .fin = 0.2f,
                          .hold = 0.4f});
        fx.Ground(NK_HEAL, {.at = foot,
                            .life = 1.4f,
                            .size = {0.2f * radius, 0.45f * radius},
                            .color = kWhite.WithAlpha(0.8f),
                            .fin = 0.15f,
                            .hold = 0.5f,
                            .spin = 30});
        fx.Bill(NK_LOTUS, {.at = Gd(foot, 0.3f),
                           .life = 1,
                           .size = {0.15f, 0.32f},
                           .color = kWhite.WithAlpha(0.7f),
                           .fin = 0.2f});
    }
    if (fx.t < 1.2f && fx.Every(0.15f)) {
        constexpr Roll kAside{-0.4f, 0.4f};
        fx.Bill(NK_SPARK, {.at = Gd(foot + Vec3(kAside(), 0, kAside()) * radius, 0.4f),
                           .life = 0.8f,
                           .size = {0.1f, 0.2f},
                           .color = kWhite.WithAlpha(0.6f),
                           .fin = 0.2f,
                           .v = kUp * 0.6f});
    }
}

}  // namespace

bool NmPhoChieu(Seq& fx) {
    fx.BiasAt(fx.aim.from);
    if (fx.First()) {
        fx.Sound("nm_holy_heal", {.priority = ZarnPrio::PlayerAction, .at = fx.aim.from});
        if (GuanyinOn()) {
            // Played as an effect of its own, because she needs 4.6 s and this one ends after 1.6
            // s.
            ZARN_SkillBench::Play(fx.aim, NmGuanyin{});
        }
    }
    // Asked in every tick, since Shine also has sparks to add after the first one.
    if (!GuanyinOn()) {
        Shine(fx);
    }
    return fx.t < 1.6f;
}

}  // namespace Orvessa::Keepwright::Skills
