// The wind's four skills. Each of them raises a twister.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/con_lon/con_lon.hpp"
#include "skills/con_lon/twister.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- Three blades of wind call a twister onto the target

namespace {

/// When the blades set out.
constexpr NumberOption BladesSetOut{"-zarncl175rel", 0.3f};

constexpr float kBladeFlight = 0.3f;
// Its times count from the hit, not from the start of the cast, because it is asked with the age
// since the hit. Its end also sets the moment of the burst.
constexpr Envelope kTwister{.from = 0, .rise = 0.15f, .until = 0.95f, .fall = 0.25f};

void DrawBlade(Seq& fx, int blade, float share) {
    constexpr float kApart = 12;  // degrees
    // Blades 0, 1 and 2 are turned by -12, 0 and 12 degrees, so the middle one flies straight
    // along the aim.
    const Vec3 dir = Euler(0, kApart * (blade - 1), 0) * fx.aim.dir;
    // All blades cover the same distance, so the outer two end beside the target. At a distance of
    // 5 each ends about 1.05 away from it.
    const Vec3 at = fx.aim.from + kUp * 0.9f + dir * (share * Distance(fx.aim.from, fx.aim.g));
    fx.Bill(CL_BLADE, {.at = at,
                       .life = 0.08f,
                       .size = {0.32f, 0.38f},
                       .color = {0.9f, 1, 1, 0.85f},
                       .fin = 0.2f,
                       .rot = ScreenAng(dir) + 180});
    fx.Bill(kSmokeFilm.Film(), {.at = Gd(at, 0.1f),
                                .life = 0.6f,
                                .size = {0.05f, 0.16f},
                                .color = {0.6f, 0.53f, 0.42f, 0.35f},
                                .v = kUp * 0.6f});
}

void DrawBlades(Seq& fx, float release) {
    constexpr float kApart = 0.04f;  // seconds
    for (int blade = 0; blade < 3; ++blade) {
        // Negative until the blade's own start and above 1 after its landing, which the check
        // below uses to skip it. With the default release, blade 2 flies from 0.38 to 0.68
        // seconds.
        const float share = (fx.t - release - kApart * blade) / kBladeFlight;
        if (share >= 0 && share <= 1 && fx.Every(0.02f)) {
            DrawBlade(fx, blade, share);
        }
    }
}

// Runs the whole cast from the clock in fx.t: the blades fly, the first landing is the hit, and
// the twister grows there and bursts. Only the twister is kept between calls; the times are worked
// out anew in each.
class WindBlades {
public:
    bool operator()(Seq& fx) {
        const float release = BladesSetOut();
        // The moment when the middle-numbered sequence has only begun to land: blade 0 arrives
        // now, the others 0.04 and 0.08 seconds later.
        const float hit = release + kBladeFlight;
        if (fx.First()) {
            // Must come before TickTwister, which already runs in this same call.
            twister_ = MakeTwister(fx);
            // The delay starts the sound 0.05 seconds before the first blade, at 0.25 with the
            // default release.
            fx.Sound(
                "cl_wind_blade",
                {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .delay = release - 0.05f});
        }
        // Comes before all uses of the aim below, so that blades, twister and impact work from the
        // same updated aim.
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.6f));
        DrawBlades(fx, release);

        // Negative before the hit, where the height factor is clamped to 0 once the age is below
        // about -0.13. At the hit the height is 1.7 * 0.4 = 0.68, and 0.2 seconds later it is the
        // full 1.7.
        const float age = fx.t - hit;
        twister_.TickTwister(fx, {.at = fx.aim.g,
                                  .height = 1.7f * Clamp01(3 * age + 0.4f),
                                  .radius = 0.5f,
                                  .alpha = kTwister.At(age)});
        if (fx.Once(hit)) {
            fx.Sound("cl_charge", {.volume = 0.6f});
            fx.Impact(KIM, LIGHT, fx.aim.g, 0.5f, "CL175");
        }
        if (fx.Once(hit + kTwister.until)) {
            twister_.TwisterBurst(fx, fx.aim.g, 0.6f);
        }
        // Leaves 1.4 seconds after the burst, which comes 0.95 seconds after the hit.
        return fx.t < hit + 2.35f;
    }

private:
    Twister twister_;
};

}  // namespace

EffectStep ClwHoPhong() {
    return WindBlades{};
}

// ---- A twister rides with the hero

namespace {

/// How long it rides.
constexpr NumberOption Seconds{"-zarncl177sec", 6};

/// It stands tall around the hero before it calms down.
constexpr Envelope kTall{.from = -1, .rise = 1, .until = 0.6f, .fall = 0.4f};

// The way must have a length of 1, since the offsets and speeds are multiples of it. Smoke starts
// 0.3 behind the foot and drifts further back, and the streak points backward too.
void TrailBehind(Seq& fx, Vec3 foot, Vec3 way) {
    fx.Bill(kSmokeFilm.Film(), {.at = foot - way * 0.3f + kUp * 0.1f,
                                .life = 0.7f,
                                .size = {0.06f, 0.22f},
                                .color = {0.6f, 0.53f, 0.42f, 0.45f},
                                .v = kUp * 0.4f - way * 0.8f});
    fx.Stretch(CL_BLADE, {.at = foot + kUp * 0.8f,
                          .life = 0.2f,
                          .size = {0.03f, 0.04f},
                          .color = {0.9f, 1, 1, 0.45f},
                          .fin = 0.1f,
                          .d = -way,
                          .len = 0.9f});
}

// Stays at the hero's foot for the set time and leaves a trail while the hero moves. Between calls
// it keeps the last foot position, from which it tells movement and direction.
class RidingTwister {
public:
    bool operator()(Seq& fx) {
        constexpr float kFade = 0.4f;
        constexpr float kLeastStep = 0.003f;
        const float end = Seconds();
        // Ends the effect early when the hero can't be followed. The foot is read only after this
        // has succeeded.
        if (!fx.FollowHero()) {
            return false;
        }
        const Vec3 foot = fx.aim.from;
        if (fx.First()) {
            // Makes the first step zero; otherwise it would be measured from the origin and could
            // draw a trail across the scene.
            last_ = foot;
            twister_ = MakeTwister(fx);
            fx.Sound("cl_wind_blade", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        }
        // The envelope's rise from -1 takes one second, so it is already over when the cast starts
        // at 0. This one share then drives height, radius, opacity and debris together.
        const float tall = kTall.At(fx.t);
        // At tall = 1 the twister is 1.9 high with an alpha of 0.8, at tall = 0 it is 0.7 high
        // with 0.35. The last factor fades it out over the final 0.4 seconds, being 0.5 when 0.2
        // seconds remain.
        twister_.TickTwister(fx, {.at = foot,
                                  .height = 0.7f + 1.2f * tall,
                                  .radius = 0.42f + 0.08f * tall,
                                  .alpha = (0.35f + 0.45f * tall) * Clamp01((end - fx.t) / kFade),
                                  .debris = tall > 0.5f});
        // The exchange stores the new position and hands back the old one, so this line may run
        // only once in each call.
        const Vec3 step = foot - std::exchange(last_, foot);
        // A hero who stands still leaves no trail, and Normalized never gets a step of nearly no
        // length. The limit is for one call, not for one second.
        if (Length(step) > kLeastStep && fx.Every(0.08f)) {
            TrailBehind(fx, foot, Normalized(step));
        }
        return fx.t < end;
    }

private:
    Twister twister_;
    Vec3 last_{0};
};

}  // namespace

EffectStep ClwThanhPhong() {
    return RidingTwister{};
}

// ---- A twister is hurled at the target

namespace {

/// When it sets out.
constexpr NumberOption TwisterSetsOut{"-zarncl178rel", 0.3f};

constexpr float kFlight = 0.6f;
constexpr float kStays = 0.75f;

// The smoke drifts against the aim, so it falls behind the twister as it advances.
void StirGround(Seq& fx, Vec3 at) {
    SpawnRocks(fx, Gd(at, 0), /*count=*/1, /*power=*/0.5f);
    fx.Bill(kSmokeFilm.Film(), {.at = Gd(at, 0.1f),
                                .life = 1,
                                .size = {0.12f, 0.35f},
                                .color = {0.55f, 0.48f, 0.38f, 0.45f},
                                .v = kUp * 0.3f - fx.aim.dir * 0.5f});
}

void Arrive(Seq& fx) {
    fx.Sound("cl_wind_blade");
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.8f, "CL178");
    Log::Info("[BENCH] CL178 LOC t={}", Format::Number(fx.t, "0.00"));
}

// Moves a twister from beside the hero to the target in 0.6 seconds, lets it grow and stay there
// for 0.75, then bursts it. The start is fixed on the first call, while the target is read from
// the aim in each call.
class HurledTwister {
public:
    bool operator()(Seq& fx) {
        const float release = TwisterSetsOut();
        // With the default release the twister arrives at 0.9 seconds, bursts at 1.65 and the
        // effect ends at 3.25.
        const float arrival = release + kFlight;
        const float end = arrival + kStays;
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.6f));
        if (fx.First()) {
            twister_ = MakeTwister(fx);
            // Kept rather than worked out anew, so a later change of the aim can't shift the
            // beginning of the path.
            start_ = fx.aim.from + fx.aim.dir * 0.6f;
            fx.Sound("cl_wind_blade",
                     {.priority = ZarnPrio::PlayerAction, .delay = release - 0.05f});
        }
        // It sways on its way, and no more once it is there.
        const float share = InverseLerp(release, arrival, fx.t);
        // The sway shrinks as the way gets shorter: its reach is 0.25 at the start and 0.125
        // halfway, so it leads into the target without a jump.
        const Vec3 sway = fx.aim.side * (0.25f * std::sin(9 * fx.t) * (1 - share));
        const Vec3 at = Lerp(start_, fx.aim.g, SmoothStep(0, 1, share)) + sway;
        // Growth begins only on arrival and takes 0.3 seconds, from a height of 1.6 to 2.8 and a
        // radius of 0.55 to 0.95.
        const float grown = Clamp01((fx.t - arrival) / 0.3f);
        const Envelope shown{.from = release, .rise = 0.12f, .until = end, .fall = 0.2f};
        twister_.TickTwister(fx, {.at = at,
                                  .height = 1.6f + 1.2f * grown,
                                  .radius = 0.55f + 0.4f * grown,
                                  .alpha = shown.At(fx.t)});
        // The span limits the stirred ground to the flight; the standing twister throws up none
        // from here.
        if (fx.Every(0.06f, {.from = release, .to = arrival})) {
            StirGround(fx, at);
        }
        if (fx.Once(arrival)) {
            Arrive(fx);
        }
        if (fx.Once(end)) {
            twister_.TwisterBurst(fx, fx.aim.g, 1);
            fx.Sound("cl_charge", {.volume = 0.8f});
        }
        return fx.t < end + 1.6f;
    }

private:
    Twister twister_;
    Vec3 start_{0};
};

}  // namespace

EffectStep ClwCuongPhong() {
    return HurledTwister{};
}

// ---- The ultimate: two waves raise two twisters, which merge into a great one of snow

namespace {

constexpr float kWaves[] = {0.45f, 0.72f};  // when each sets out
constexpr float kSweep = 0.28f;
// Must stay later than both arrivals, the second of which is at 0.72 + 0.28 = 1 second, because
// each small twister drifts from its arrival until this moment.
constexpr float kMerge = 1.25f;
constexpr float kBurst = 2.3f;

// The shared end point of waves, merging and burst. It follows from the clamped storm length, not
// directly from the target: a length of 4 puts it 3.6 ahead of the caster.
Vec3 EndOf(const Aim& aim) {
    return aim.from + aim.dir * (0.9f * StormLength(aim));
}

void GatherSparkles(Seq& fx) {
    fx.Bill(CL_STAR, {.at = fx.aim.from + kUp + InBall() * 0.6f,
                      .life = 0.6f,
                      .size = {0.025f, 0.04f},
                      .color = kWhite.WithAlpha(0.9f),
                      .fin = 0.1f,
                      .v = kUp * 0.8f});
}

/// The first wave passes on one side of the line, the second on the other.
Vec3 Aside(const Aim& aim, int wave) {
    return wave == 0 ? aim.side : -aim.side;
}

// Each call runs both waves and the merging, and each of these picks its own moments from fx.t.
// The two small twisters end when the great one begins, so the handover rests on the shared merge
// time.
class SnowTwister {
public:
    bool operator()(Seq& fx);

private:
    void Sweep(Seq& fx, int wave);
    void Merge(Seq& fx);

    Twister twisters_[3];  ///< that of each wave, and the great one
};

// Handles one wave from its sound and flying blade to the twister it leaves at the end. It is
// called through the whole cast, also before the wave sets out.
void SnowTwister::Sweep(Seq& fx, int wave) {
    const float from = kWaves[wave];
    const float arrival = from + kSweep;
    const Vec3 aside = Aside(fx.aim, wave);
    if (fx.Once(from)) {
        fx.Sound("cl_wind_blade", {.priority = ZarnPrio::PlayerAction});
    }
    // Each picture lives only 0.05 seconds and is drawn again further along, which makes it look
    // like one moving blade.
    if (fx.t >= from && fx.t < arrival && fx.Every(kRedrawn)) {
        const Vec3 along = Lerp(fx.aim.from, EndOf(fx.aim), (fx.t - from) / kSweep);
        fx.Bill(CL_BLADE, {.at = along + aside * 0.35f + kUp * 0.7f,
                           .life = 0.05f,
                           .size = 0.6f,
                           .color = {0.9f, 0.97f, 1, 0.95f},
                           .hold = 0.9f,
                           .rot = ScreenAng(fx.aim.dir) + 180 + (wave == 0 ? 12 : -12)});
    }
    // Its twister drifts into the middle, where the great one takes over.
    const float share = InverseLerp(arrival, kMerge, fx.t);
    // Ends at the same time at which the great twister's envelope begins.
    const Envelope shown{.from = arrival, .rise = 0.15f, .until = kMerge, .fall = 0.15f};
    // Squaring the share makes the drift slow at first and faster toward the middle. Halfway
    // through it is still 0.6 * 0.75 = 0.45 to the side.
    twisters_[wave].TickTwister(fx, {.at = EndOf(fx.aim) + aside * (0.6f * (1 - share * share)),
                                     .height = 1.8f,
                                     .radius = 0.5f,
                                     .alpha = 0.9f * shown.At(fx.t)});
}

void SnowTwister::Merge(Seq& fx) {
    const Vec3 end = EndOf(fx.aim);
    // Takes 0.35 seconds to go from a height of 2 to 3.4 and from a radius of 0.7 to 1.25.
    const float grown = Clamp01((fx.t - kMerge) / 0.35f);
    const Envelope shown{.from = kMerge, .rise = 0.2f, .until = kBurst, .fall = 0.2f};
    twisters_[2].TickTwister(fx, {.at = end,
                                  .height = 2 + 1.4f * grown,
                                  .radius = 0.7f + 0.55f * grown,
                                  .alpha = shown.At(fx.t)});
    if (fx.Once(kMerge)) {
        fx.Kick(fx.aim.dir, 8, 0.25f);
        fx.Impact(BANG, SIGNATURE, end, 1.2f, "CL181");
        fx.Sound("cl_wind_blade");
        Log::Info("[BENCH] CL181 LOC NHAP t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
    }
    // Holds rocks and repeated impacts to the 1.05 seconds between merging and burst.
    const Span storm{.from = kMerge, .to = kBurst};
    if (fx.Every(0.2f, storm)) {
        SpawnRocks(fx, Gd(end, 0), /*count=*/1, /*power=*/0.6f);
    }
    if (fx.Every(0.45f, storm)) {
        fx.Impact(KIM, HEAVY, end, 1.6f, "CL181W");
    }
    if (fx.Once(kBurst)) {
        twisters_[2].TwisterBurst(fx, end, 1.3f);
        fx.Sound("cl_charge", {.volume = 0.9f});
    }
}

bool SnowTwister::operator()(Seq& fx) {
    // Unlike the blades and the hurled twister, this effect doesn't call Follow on its aim.
    fx.BiasAt(fx.aim.from + fx.aim.dir * (0.55f * StormLength(fx.aim)));
    if (fx.First()) {
        ++ZARN_SkillBench::counts.ClwCasts;
        // All three are made at once, since the waves and the merging tick theirs in this first
        // call already.
        for (Twister& twister : twisters_) {
            twister = MakeTwister(fx, /*snow=*/true);
        }
        fx.Sound("cl_charge",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .screen = false});
    }
    // The sparkles gather only until the first wave sets out at 0.45 seconds.
    if (fx.Every(0.05f, {.to = kWaves[0]})) {
        GatherSparkles(fx);
    }
    Sweep(fx, 0);
    Sweep(fx, 1);
    Merge(fx);
    // Leaves 1.6 seconds after the burst at 2.3.
    return fx.t < 3.9f;
}

}  // namespace

float StormLength(const Aim& aim) {
    constexpr float kLeast = 2.5f;
    // Reaches 0.6 past the target but is never shorter than 2.5: a target at 1 gives 1.6, which is
    // raised to 2.5. The inner max keeps the upper bound from falling below the lower one when
    // three metres measure less than that.
    return Clamp(Distance(aim.from, aim.g) + 0.6f, kLeast, std::max(aim.Metres(3), kLeast));
}

EffectStep ClwNgaoTuyet() {
    return SnowTwister{};
}

}  // namespace Orvessa::Keepwright::Skills
