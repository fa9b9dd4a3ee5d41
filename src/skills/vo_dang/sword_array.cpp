// Sixty-six swords whirl around the hero, merge into one over the target, and fall.
#include <array>

#include "core/easing.hpp"
#include "effects/weight/hit_stop.hpp"
#include "launch/option.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/vo_dang/vo_dang.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// In metres: one sword of the rings, and the one that they become.
constexpr NumberOption SwordSize{"-zarnvksize", 0.52f};
constexpr NumberOption GiantSize{"-zarnvkgiant", 3.6f};

// One ring of swords around the hero; radius and height are in metres.
struct Ring {
    int swords = 0;
    float radius = 0;
    float height = 0;
    float turn = 1;  ///< neighbours turn against each other
    bool hasTrails = false;
};
// The counts add up to 66. Only the outermost ring leaves trails.
constexpr Ring kRings[] = {{12, 0.85f, 0.55f, 1},
                           {16, 1.15f, 1.05f, -1},
                           {18, 1.45f, 0.3f, 1},
                           {20, 1.75f, 1.45f, -1, /*hasTrails=*/true}};

// Seconds that a sword takes from its ring to the point over the target.
constexpr float kFlight = 0.28f;
// The giant sword begins to form while the last small ones are still leaving their rings.
constexpr float kForms = 1.15f;
constexpr float kLands = 1.5f;
// While this lasts, the small swords shrink and fade out. The giant has formed at its end and
// starts to drop.
constexpr Span kMerge{.from = 1.25f, .to = 1.37f};

/// How far the rings have gone towards the target.
float GlideAt(float time) {
    // Goes from 0 at 0.8 s to 0.7 of the way at 1.05 s, just when the first swords leave their
    // rings.
    return 0.7f * Easing::Smooth(4 * (time - 0.8f)) * Clamp01(1 - (time - 1.85f) / 0.3f);
}

// A sword that waits, whirls in its ring, and flies to the apex. Tick chooses the phase by time,
// and both phases write at_ and along_ for the drawing that follows them.
class RingSword {
public:
    RingSword(int ring, int place, int number)
        : ring_(kRings[ring]),
          number_(number),
          phase_(13.0f * ring + 360.0f * place / ring_.swords),
          appears_(0.12f * ring + 0.02f * (number % 5)),
          leaves_(1.05f + 0.012f * (number % 11)) {}

    void Tick(Seq& fx, Vec3 middle, Vec3 apex) {
        if (fx.t < appears_) {
            return;
        }
        if (fx.Once(appears_)) {
            Appear(fx);
        }
        const float shown = Easing::Smooth((fx.t - appears_) / 0.35f);
        const float merged = InverseLerp(kMerge.from, kMerge.to, fx.t);
        if (fx.t < leaves_) {
            Whirl(fx, middle, shown);
        } else {
            FlyTo(apex, (fx.t - leaves_) / kFlight);
        }
        // Before the return, so that the trail also reaches a strength of 0.
        trail_.Push(at_, 1 - merged);
        if (merged >= 1) {
            body_.Hide();
            return;
        }
        // Shrinks to 0.4 of its size as it fades into the giant.
        PlaceVd(body_, at_, SwordSize() * (1 - 0.6f * merged), along_);
        body_.Fade(shown * (1 - merged));
    }

private:
    void Appear(Seq& fx) {
        body_ = MakeVdSword(fx, 2.2f);
        if (ring_.hasTrails) {
            trail_ = MakeTrail(fx, {0.45f, 0.75f, 1, 0.7f}, /*width=*/0.03f, /*mostPoints=*/10);
        }
    }

    /// Ever faster.
    void Whirl(const Seq& fx, Vec3 middle, float shown) {
        // This is multiplied by the whole time, so the ring turns faster than the number says
        // while it still grows: at 1 s it is about 431, but the swords move at about 876 degrees a
        // second.
        const float speed = 120 + 400 * Clamp01((fx.t - 0.3f) / 0.9f);
        const float angle = (phase_ + ring_.turn * speed * fx.t) * kDegToRad;
        const Vec3 outward(std::cos(angle), 0, std::sin(angle));
        const float bob = 0.08f * std::sin(6 * fx.t + number_);
        // The ring opens from 0.4 of its radius to the full one as the sword appears.
        at_ =
            middle + outward * (ring_.radius * (0.4f + 0.6f * shown)) + kUp * (ring_.height + bob);
        // The last place in the ring, from which FlyTo starts. It has to stay unchanged during the
        // flight.
        leftAt_ = at_;
        along_ = Vec3(-outward.z, 0, outward.x) * (0.8f * ring_.turn) - kUp * 0.2f;
    }

    void FlyTo(Vec3 apex, float share) {
        // Each sword bends 33 degrees further around than the one before, so they come in from all
        // sides and not in a bundle.
        const Vec3 bend = (leftAt_ + apex) / 2.0f + Compass(33.0f * number_) * 0.9f;
        at_ = Bez(leftAt_, bend, apex, Easing::Smooth(share));
        // Becomes zero on arrival; PlaceVd then leaves the tip as it was.
        along_ = apex - at_;
    }

    // The constant members make the swords impossible to assign, so the vector can grow but not be
    // sorted or erased from.
    const Ring ring_;
    const int number_;
    const float phase_;  // degrees
    const float appears_;
    const float leaves_;
    MA body_;
    Trail trail_;
    Vec3 at_{0};
    Vec3 leftAt_{0};
    Vec3 along_{0};
};

std::vector<RingSword> AllRings() {
    std::vector<RingSword> swords;
    for (int ring = 0; ring < Count(kRings); ++ring) {
        for (int place = 0; place < kRings[ring].swords; ++place) {
            // The size before the insertion serves as a running number from 0 to 65 across all
            // rings.
            swords.emplace_back(ring, place, Count(swords));
        }
    }
    return swords;
}

struct SwordArray {
    std::vector<RingSword> swords = AllRings();
    // Its times share kMerge and kLands with the small swords and the effects, so the giant takes
    // over exactly when they vanish and touches down when Land fires.
    GiantSword giant{{.forms = {.from = kForms, .to = kMerge.to},
                      .drops = {.from = kMerge.to, .to = kLands},
                      .dissolves = {.from = 2.1f, .to = 2.5f},
                      .size = GiantSize(),
                      .height = 1.05f,
                      .sinks = 0.38f}};
    Trail streak{};
    Vec3 streakEnd{0};

    bool operator()(Seq& fx) {
        // Comes first, since the rings, the apex and the giant are all placed from the aim.
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.6f));
        if (fx.First()) {
            Summon(fx);
        }
        const Vec3 middle = fx.aim.Along(GlideAt(fx.t));
        DrawStreak(fx, middle);
        // The same 1.05 as the giant's own height, which puts the small swords' goal at its
        // middle: 3.78 m up with the default size. Change both together.
        const Vec3 apex = fx.aim.g + kUp * (1.05f * GiantSize());
        for (RingSword& sword : swords) {
            sword.Tick(fx, middle, apex);
        }
        giant.Tick(fx, fx.aim.g);
        if (fx.Every(0.04f, {.from = kForms, .to = 1.4f})) {
            DrawGlint(fx, apex + InBall() * 0.8f,
                      {.size = {0.15f, 0.3f}, .color = {0.6f, 0.85f, 1, 0.55f}});
        }
        if (fx.Once(kMerge.to)) {
            Merge(fx, apex);
        }
        // At this time the giant ends its drop, and everything on the ground is drawn and dealt at
        // once.
        if (fx.Once(kLands)) {
            Land(fx, 0.6f * fx.aim.Metres(1));
        }
        // The giant has dissolved at 2.5 s.
        return fx.t < 2.6f;
    }

private:
    static void Summon(Seq& fx) {
        fx.Sound("vd_taiji_on", {.priority = ZarnPrio::PlayerAction});
        fx.Ground(VD_TAIJI, {.at = Gd(fx.aim.from, 0.04f),
                             .life = 1.4f,
                             .size = {0.3f, 0.5f},
                             .color = {0.5f, 0.75f, 1, 0.32f},
                             .fin = 0.15f,
                             .hold = 0.6f,
                             .spin = 60});
    }

    /// Behind the rings, as they rush to the target.
    void DrawStreak(Seq& fx, Vec3 middle) {
        constexpr Span kRush{.from = 0.8f, .to = 1.1f};
        if (fx.t < kRush.from) {
            return;
        }
        if (fx.Once(kRush.from)) {
            streak = MakeTrail(fx, {0.5f, 0.8f, 1}, /*width=*/0.5f, /*mostPoints=*/14);
        }
        // After the rush the end stands still, but it is still pushed so that the streak can fade
        // out by 1.4 s.
        if (fx.t < kRush.to) {
            streakEnd = middle + kUp * 0.8f;
        }
        streak.Push(streakEnd, Clamp01(1 - (fx.t - kRush.to) / 0.3f));
    }

    static void Merge(Seq& fx, Vec3 apex) {
        fx.Bill(VD_STAR, {.at = apex - kUp * (0.4f * GiantSize()),
                          .life = 0.35f,
                          .size = {0.3f, 0.8f},
                          .color = {0.85f, 0.95f, 1, 0.9f},
                          .fin = 0.03f});
        fx.Sound("vd_sword_fall", {.priority = ZarnPrio::PlayerAction});
    }

    static void Land(Seq& fx, float radius) {
        DrawBlast(fx, fx.aim.g,
                  {.beam = {0.8f, 1.1f},
                   .beamColor = {0.4f, 0.7f, 1, 0.6f},
                   .burst = {0.35f, 0.95f},
                   .burstColor = {0.45f, 0.7f, 1, 0.7f}});
        Puffs(fx, fx.aim.g, {0.2f, 0.55f}, 1.2f);
        fx.Ground(VD_CRACK, {.at = Gd(fx.aim.g, 0.045f),
                             .life = 3,
                             .size = {0.4f, 1.1f * radius / SZ()},
                             .color = kWhite.WithAlpha(0.8f),
                             .alpha = true,
                             .fin = 0.04f,
                             .hold = 0.6f});
        fx.Ground(VD_BAGUA, {.at = fx.aim.g,
                             .life = 1.6f,
                             .size = {0.3f, 1.4f * radius / SZ()},
                             .color = {1, 0.9f, 0.6f, 0.7f},
                             .fin = 0.04f,
                             .hold = 0.4f,
                             .spin = -90});
        fx.Ground(VD_TAIJI, {.at = Gd(fx.aim.g, 0.055f),
                             .life = 0.7f,
                             .size = {0.2f, 2 * radius / SZ()},
                             .color = {0.6f, 0.85f, 1, 0.6f},
                             .fin = 0.02f,
                             .spin = 200});
        // Reaches 1.3 times the radius by which the marks on the ground are scaled.
        fx.Impact(KIM, SIGNATURE, fx.aim.g, 1.3f * radius, "VD852");
        fx.Kick(-kUp, 9, 0.3f);
        ZARN_HitStop::Do(0.08f);
        fx.Sound("vd_sword_impact");
    }
};

}  // namespace

EffectStep VdVanKiem() {
    // Each cast gets its own swords, giant and streak.
    return SwordArray{};
}

}  // namespace Orvessa::Keepwright::Skills
