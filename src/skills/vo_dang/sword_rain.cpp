/*
 * Plays a rain of swords as one timed effect of three seconds. `VdVanKiemRain` turns the targets
 * into flat points, has `Arrange` give each sword an end point, and hands a `SwordRain` to the
 * bench. While it runs, the `SwordRain` ticks its swords and then the giant one against the shared
 * clock `fx.t`. A sword hovers, falls and stands, and the fall starts from the place where the
 * hovering left it. All swords write to one `RainCounts`, which is held against `RainLimits` when
 * they land.
 */
#include "skills/vo_dang/sword_rain.hpp"

#include "core/easing.hpp"
#include "core/golden_angle.hpp"
#include "effects/ground_hit.hpp"
#include "effects/weight/hit_stop.hpp"
#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/vo_dang/vo_dang.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How much of a rain is drawn.
struct RainLimits {
    static RainLimits Now();

    // Must not be a multiple of 7, or the stride in `Arrange` leaves slots unfilled. Both 60 and
    // the 30 for phones keep to this.
    int swords = 60;
    // This cap and the next are used up in the order of landing, so once they are reached the
    // later swords come down without the mark.
    int flashes = 24;
    int craters = 22;
    bool isLight = false;  ///< for phones
};

/// What all swords of a rain count together.
struct RainCounts {
    int flashes = 0;
    int craters = 0;
};

/// One sword takes its place in a disc over the hero, falls, and stands in the ground for a while.
class RainSword {
public:
    static constexpr float kSkyHeight = 5.2f;  ///< metres

    /// `place` is when it falls among the others.
    RainSword(int number, int place, int swords);

    void AimAt(Vec3 point, Handle<Node> target, bool isTargeted);
    void Tick(Seq& fx, const RainLimits& limits, RainCounts& counts);

private:
    void Appear(Seq& fx);
    void Hover(const Seq& fx, float shown);
    void Fall(const Seq& fx);
    void Land(Seq& fx, const RainLimits& limits, RainCounts& counts) const;
    void Stand(const Seq& fx);
    void Flash(Seq& fx, bool hasBeam) const;
    void RiseMote(Seq& fx) const;

    int number_ = 0;
    float phase_ = 0;   ///< degrees
    float radius_ = 0;  ///< metres from the middle of the disc
    float lift_ = 0;    ///< metres over the disc
    // Seconds on the clock of the effect, fixed when the sword is made.
    float falls_ = 0;   ///< when
    // Set by `AimAt`, and moved by `Fall` for as long as the sword still follows its target.
    Vec3 end_{0};
    Handle<Node> follow_;
    bool isTargeted_ = false;
    MA body_;
    Trail trail_;
    Vec3 at_{0};
    // The last hovering place. `Fall` measures its whole way from here, so it must not change once
    // the fall has begun.
    Vec3 skyAt_{0};
    // Where the tip points. It may have any length, as `PlaceVd` normalizes it.
    Vec3 along_ = -kUp;
};

/// The length of each sword, in metres.
constexpr NumberOption RainSwordSize{"-zarnvkrainsize", 1.6f};

constexpr float kFall = 0.17f;  // seconds

RainLimits RainLimits::Now() {
    return ZARN_WebEnv::IOS() ? RainLimits{30, 10, 8, true} : RainLimits();
}

// The square root spreads the swords evenly over the area instead of crowding the middle. With 60
// swords, number 0 sits about 1.22 m out and number 59 about 4.39 m. `place % 3` picks the wave,
// at 1.2, 1.42 or 1.64 seconds, and the roll adds up to 0.06 so that a wave does not drop as one.
RainSword::RainSword(int number, int place, int swords)
    : number_(number),
      phase_(kGoldenDegrees * number),
      radius_(0.9f + 3.5f * std::sqrt((number + 0.5f) / swords)),
      lift_(Roll(-0.35f, 0.35f)()),
      falls_(1.2f + 0.22f * (place % 3) + Roll(0, 0.06f)()) {}

// Needed before the first tick, as `end_` otherwise stays at the origin. With an empty `target`
// the sword falls on `point` itself.
void RainSword::AimAt(Vec3 point, Handle<Node> target, bool isTargeted) {
    end_ = Gd(point, 0);
    follow_ = target;
    isTargeted_ = isTargeted;
}

// Picks the phase from the clock alone, so the phases need no stored state. `Appear` must come
// before the rest, because it makes the body that the later lines place and fade.
void RainSword::Tick(Seq& fx, const RainLimits& limits, RainCounts& counts) {
    // Twelve steps of 0.035 seconds, so the last swords appear at 0.385 and are fully shown at
    // 0.785, well before the first wave falls at 1.2.
    const float appears = 0.035f * (number_ % 12);
    if (fx.t < appears) {
        return;
    }
    if (fx.Once(appears)) {
        Appear(fx);
    }
    const float shown = Easing::Smooth((fx.t - appears) / 0.4f);
    if (fx.t < falls_) {
        Hover(fx, shown);
    } else if (fx.t < falls_ + kFall) {
        Fall(fx);
    } else {
        if (fx.Once(falls_ + kFall)) {
            Land(fx, limits, counts);
        }
        Stand(fx);
    }
    // The latest sword lands at about 1.87, so 2.35 is the later of the two and all swords fade
    // together, from 2.35 to 2.8. That ends before the effect does at 3.
    const float gone = Clamp01((fx.t - std::max(falls_ + kFall, 2.35f)) / 0.45f);
    // Runs 0.03 seconds past the landing, so that the streak reaches the ground before it dims.
    const bool streaks = fx.t >= falls_ && fx.t < falls_ + 0.2f;
    trail_.Push(at_, streaks ? 1 : 0.15f * shown * (1 - gone));
    if (gone >= 1) {
        body_.Hide();
        return;
    }
    PlaceVd(body_, at_, RainSwordSize(), along_);
    body_.Fade(shown * (1 - gone));
    if (number_ % 4 == 0 && gone > 0 && fx.Every(0.12f)) {
        RiseMote(fx);
    }
}

void RainSword::Appear(Seq& fx) {
    // The remainder keeps the variant within 0 to 3, the range that `MakeVdSword` accepts.
    body_ = MakeVdSword(fx, 1.2f, number_ % 4);
    if (number_ % 2 == 0) {
        trail_ = MakeTrail(fx, {0.45f, 0.8f, 1, 0.8f}, /*width=*/0.05f, /*mostPoints=*/12);
    }
}

/// In a disc that turns ever more slowly. The tips sink from the way of the turn.
void RainSword::Hover(const Seq& fx, float shown) {
    // The speed drops in a straight line and reaches zero at 1.2 seconds, which is also the
    // earliest fall. By then a sword has turned by 0.6 times `speed`: about 128 degrees for the
    // innermost of 60 and 36 for the outermost.
    const float turning = std::min(fx.t, 1.2f);
    const float speed = 260 / std::max(radius_, 0.6f);
    const float angle = (phase_ + speed * (turning - turning * turning / 2.4f)) * kDegToRad;
    const Vec3 outward(std::cos(angle), 0, std::sin(angle));
    // While it fades in, the sword rises by 0.8 m to its place, and a small wave shifted by its
    // number keeps neighbours from bobbing in step.
    const float height =
        kSkyHeight + lift_ + 0.12f * std::sin(3 * fx.t + number_) - 0.8f * (1 - shown);
    at_ = Gd(fx.aim.from, 0) + outward * radius_ + kUp * height;
    skyAt_ = at_;
    // The tip first points along the turn, at right angles to `outward`. It swings down between
    // 0.8 and 1.15 seconds, so it is upright before any sword falls.
    along_ = TurnedTo({-outward.z, -0.15f, outward.x}, -kUp, Easing::Smooth((fx.t - 0.8f) / 0.35f));
}

void RainSword::Fall(const Seq& fx) {
    constexpr float kAimsFor = 0.05f;
    // The end point follows a moving target only for the first 0.05 seconds. After that it is
    // fixed, so the sword does not bend its way just before it strikes. If the target has no flat
    // position, the last end point stays.
    if (fx.t < falls_ + kAimsFor && follow_) {
        end_ = Gd(FxGround::ToFlat(follow_->Position()).value_or(end_), 0);
    }
    const Vec3 ground = end_ + kUp * (isTargeted_ ? 0.3f : 0.02f);
    const float share = (fx.t - falls_) / kFall;
    // Squaring the share makes the fall speed up: after half the time the sword has covered a
    // quarter of the way.
    at_ = Lerp(skyAt_, ground, share * share);
    along_ = ground - skyAt_;
}

/// The sword leans away from the hero.
void RainSword::Stand(const Seq& fx) {
    at_ = end_ + kUp * (isTargeted_ ? 0.45f : 0.17f);
    along_ = Flat(end_ - fx.aim.from) * 0.22f - kUp;
}

// Runs once for each sword. Flashes and sounds are for swords with a target, while craters are for
// all until the cap.
void RainSword::Land(Seq& fx, const RainLimits& limits, RainCounts& counts) const {
    if (isTargeted_) {
        if (counts.flashes < limits.flashes) {
            // The count goes up before the test, so the 3rd, 6th and 9th flash get a beam, and
            // none do in the light set.
            Flash(fx, ++counts.flashes % 3 == 0 && !limits.isLight);
        }
        // Sounds on flashes 1, 5, 9 and so on. The count stands still at its cap, and 24 and 10
        // leave 0 and 2 here, so later swords are silent. A cap that leaves 1 would make each of
        // them sound.
        if (counts.flashes % 4 == 1) {
            fx.Sound("vd_sword_impact", {.volume = 0.5f, .at = fx.aim.from});
        }
    }
    if (counts.craters < limits.craters) {
        ++counts.craters;
        ZARN_GroundHit::Hit(end_, 0.42f);
    }
}

void RainSword::Flash(Seq& fx, bool hasBeam) const {
    fx.Bill(VD_STAR, {.at = end_ + kUp * 0.5f,
                      .life = 0.22f,
                      .size = {0.25f, 0.75f},
                      .color = {0.85f, 0.97f, 1},
                      .fin = 0.03f});
    DrawGlint(fx, end_ + kUp * 0.6f,
              {.life = 0.3f, .size = {0.2f, 0.55f}, .color = {0.6f, 0.88f, 1, 0.7f}, .spin = 420});
    if (hasBeam) {
        fx.Bill(VD_BEAM, {.at = end_ + kUp * 1.4f,
                          .life = 0.28f,
                          .size = {0.25f, 0.55f},
                          .color = {0.45f, 0.75f, 1, 0.55f},
                          .fin = 0.03f});
    }
}

void RainSword::RiseMote(Seq& fx) const {
    fx.Bill(VD_STAR, {.at = at_ + kUp * Roll(0.2f, 0.9f)(),
                      .life = 0.5f,
                      .size = {0.08f, 0.02f},
                      .color = {0.6f, 0.9f, 1, 0.8f},
                      .fin = 0.05f,
                      .v = kUp * 1.2f});
}

/// The length of the last sword, in metres.
constexpr NumberOption RainGiantSize{"-zarnvkgiant", 4.2f};

constexpr Span kGiantForms{.from = 1.75f, .to = 2};
// Ends the drop and also sets off `LandGiant`, so the blast meets the sword on the ground. It must
// stay later than `kGiantForms.to`.
constexpr float kGiantLands = 2.12f;

struct SwordRain {
    // Read when the rain is made, so that the number of swords is known before `Arrange` is
    // called.
    RainLimits limits = RainLimits::Now();
    std::vector<RainSword> swords{};
    RainCounts counts{};
    float radiusM = 0;
    GiantSword giant{{.forms = kGiantForms,
                      .drops = {.from = kGiantForms.to, .to = kGiantLands},
                      .dissolves = {.from = 2.55f, .to = 3},
                      .size = RainGiantSize(),
                      .height = 1.25f,
                      .sinks = 0.36f,
                      .variant = 3}};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.Along(0.3f));
        if (fx.First()) {
            Summon(fx);
        }
        if (fx.Once(0.8f)) {
            fx.Kick(-kUp, 2.5f, 0.25f);
            fx.Sound("vd_sword_fall", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        }
        if (!limits.isLight && fx.Every(0.09f, {.to = 1.2f})) {
            fx.Bill(VD_STAR, {.at = Gd(fx.aim.from, RainSword::kSkyHeight) + InBall() * 3.2f,
                              .life = 0.25f,
                              .size = {0.12f, 0.32f},
                              .color = {0.8f, 0.95f, 1, 0.7f},
                              .fin = 0.05f});
        }
        for (RainSword& sword : swords) {
            sword.Tick(fx, limits, counts);
        }
        giant.Tick(fx, fx.aim.g);
        if (fx.Every(0.04f, kGiantForms)) {
            const Vec3 middle = fx.aim.g + kUp * (0.85f * RainGiantSize());
            DrawGlint(fx, middle + InBall() * 0.9f,
                      {.life = 0.35f, .size = {0.15f, 0.35f}, .spin = 320});
        }
        if (fx.Once(kGiantLands)) {
            LandGiant(fx);
        }
        // Matches the end of `dissolves`, so the giant sword is gone when the effect stops.
        return fx.t < 3;
    }

private:
    static void Summon(Seq& fx) {
        fx.Sound("vd_taiji_on", {.priority = ZarnPrio::PlayerAction});
        fx.Ground(VD_TAIJI, {.at = Gd(fx.aim.from, 0.04f),
                             .life = 2.4f,
                             .size = {0.3f, 0.75f},
                             .color = {0.5f, 0.78f, 1, 0.4f},
                             .fin = 0.15f,
                             .hold = 1,
                             .spin = 70});
        fx.Ground(VD_BAGUA, {.at = Gd(fx.aim.from, 0.045f),
                             .life = 2.4f,
                             .size = {0.4f, 1.1f},
                             .color = {1, 0.92f, 0.65f, 0.35f},
                             .fin = 0.2f,
                             .hold = 1,
                             .spin = -45});
    }

    void LandGiant(Seq& fx) const {
        DrawBlast(fx, fx.aim.g,
                  {.beamHeight = 2,
                   .beam = {0.9f, 1.3f},
                   .beamColor = {0.4f, 0.72f, 1, 0.65f},
                   .burst = {0.4f, 1.1f},
                   .burstColor = {0.5f, 0.75f, 1, 0.75f}});
        ZARN_GroundHit::Hit(Gd(fx.aim.g, 0), 1.1f);
        // The smaller craters lie on the diagonals, at 45, 135, 225 and 315 degrees. The light set
        // keeps the first two.
        for (int i = 0; i < (limits.isLight ? 2 : 4); ++i) {
            ZARN_GroundHit::Hit(Gd(fx.aim.g + Compass(90.0f * i + 45) * 0.7f, 0), 0.55f);
        }
        fx.Ground(VD_TAIJI, {.at = Gd(fx.aim.g, 0.055f),
                             .life = 0.4f,
                             .size = {0.2f, 0.7f * radiusM / SZ()},
                             .color = {0.6f, 0.88f, 1, 0.65f},
                             .fin = 0.02f,
                             .spin = 220});
        if (!limits.isLight) {
            Puffs(fx, fx.aim.g, {0.2f, 0.6f}, 1.3f);
        }
        fx.Kick(-kUp, 9, 0.32f);
        ZARN_HitStop::Do(0.12f);
        fx.Sound("vd_sword_impact");
    }
};

struct FoundTarget {
    Vec3 at{0};
    Handle<Node> follow{};
};

/// The middle of the nearest ones, or the hero's own place.
Vec3 MiddleOf(std::span<const FoundTarget> found, Vec3 hero) {
    constexpr std::size_t kNearest = 6;
    const auto nearest = found.first(std::min(found.size(), kNearest));
    Vec3 sum(0);
    for (const FoundTarget& target : nearest) {
        sum += target.at;
    }
    return nearest.empty() ? hero : sum / static_cast<float>(nearest.size());
}

std::vector<RainSword> Arrange(std::span<const FoundTarget> found, Vec3 hero, float radiusM,
                               int count) {
    /// Scatters the targets over the disc. It shares no factor with the number of swords.
    constexpr int kStride = 7;
    std::vector<RainSword> swords;
    std::vector<int> places(count);
    for (int place = 0; place < count; ++place) {
        // Gives place 1 to sword 7, place 2 to sword 14 and, with 60 swords, place 9 to sword 3.
        // As 7 and the count share no factor, each slot is written exactly once. Otherwise some
        // would keep 0 and repeat the first target.
        places[kStride * place % count] = place;
    }
    for (int i = 0; i < count; ++i) {
        const int place = places[i];
        RainSword& sword = swords.emplace_back(i, place, count);
        // The first places go to the targets, one sword each, and targets beyond the number of
        // swords get none. The rest land between 0.35 and 0.95 of the radius.
        if (place < Count(found)) {
            sword.AimAt(found[place].at, found[place].follow, /*isTargeted=*/true);
        } else {
            const float angle = (kGoldenDegrees * place + 40) * kDegToRad;
            const float reach = radiusM * (0.35f + 0.075f * (place % 9));
            sword.AimAt(hero + Vec3(std::cos(angle), 0, std::sin(angle)) * reach, {},
                        /*isTargeted=*/false);
        }
    }
    return swords;
}

}  // namespace

bool VdVanKiemRain(Handle<ZARN_Char3D> hero, std::span<const FanTarget> targets, float radiusM) {
    if (!hero || !ZARN_SkillBench::On() || AtlasSheet::Of(VD_ATLAS) == nullptr) {
        return false;
    }
    std::optional<Aim> aim = Aim::Of({.hero = hero, .to2 = hero->GetNode()->Position()});
    if (!aim) {
        return false;
    }
    std::vector<FoundTarget> found;
    for (const FanTarget& target : targets) {
        // A target without a flat position is dropped here, so it draws no sword and does not
        // shift the middle.
        if (const std::optional<Vec3> at = FxGround::ToFlat(target.to2)) {
            found.push_back({*at, target.follow});
        }
    }
    // Has to be set before `Play`, because the giant sword, its glints and its blast all stand on
    // this point.
    aim->g = Gd(MiddleOf(found, aim->from));
    ++ZARN_SkillBench::counts.DtvdCasts;
    SwordRain rain{.radiusM = radiusM};
    rain.swords = Arrange(found, aim->from, radiusM, rain.limits.swords);
    ZARN_SkillBench::Play(*aim, rain);
    return true;
}

}  // namespace Orvessa::Keepwright::Skills
