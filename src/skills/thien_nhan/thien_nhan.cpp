/*
 * Draws the fires, bursts and spear models that the sect's effects share, runs two of its skills,
 * and lists all of them in a table. TnFire is the base: TnkFlames scatters it over a disc, and
 * FireRing sets it evenly around a circle. TnDanChi and TnLietHoa keep nothing between calls; they
 * compare fx.t with their start times to see what is due, and return false when they are over.
 * Effects that do carry state come from functions such as TnVanLong, called while the table is
 * built. The state held here is the set of mesh names that MakeHotThing has already logged.
 */
#include "skills/thien_nhan/thien_nhan.hpp"

#include <set>

#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

void TnFire(Seq& fx, Vec3 at, const FireLook& look) {
    // Both rolls are drawn once and kept, so that the flame and its smoke agree on one life and
    // one height. Rolling again for the smoke could start it away from the flame's top.
    const float life = look.life();
    const float height = look.grown();
    fx.Bill(kFlameFilm.Film(), {.at = at,
                                .life = life,
                                .size = Metres(look.born, height),
                                .color = {1, 0.85f, 0.75f, look.alpha},
                                .fps = 24});
    // Starts just under the top of the flame and outlives it. For a flame 0.5 m high that lives
    // 0.7 s, the smoke starts 0.45 m up, grows from 0.25 to 0.65 m, and lasts 1.12 s.
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * (0.9f * height),
                                .life = 1.6f * life,
                                .size = Metres(0.5f * height, 1.3f * height),
                                .color = {0.08f, 0.06f, 0.05f, 0.55f},
                                .fin = 0.25f,
                                .rot = kAnyAngle,
                                .v = kUp * 0.55f + InBall() * 0.12f});
}

void TnkFlames(Seq& fx, Vec3 middle, float radius, int count, const FireLook& look) {
    for (int i = 0; i < count; ++i) {
        // The root spreads the flames evenly over the disc. A value of 0.25 lands at half the
        // radius, so a quarter of them fall in the inner half, which is a quarter of the area.
        // Without it they would crowd in the middle.
        const float out = radius * std::sqrt(Random::Shared().Value());
        TnFire(fx, Gd(middle + Compass(kAnyAngle()) * out, 0.02f), look);
    }
}

void FireRing(Seq& fx, Vec3 middle, float radius, int count, const FireLook& look) {
    for (int i = 0; i < count; ++i) {
        // With a count of 12 the flames stand 30 degrees apart. A count of 0 draws nothing and
        // never gets to the division. TnFire rolls anew for each flame, so a ring may mix heights
        // and lives.
        TnFire(fx, Gd(middle + Compass(360.0f * i / count) * radius, 0.02f), look);
    }
}

void TnkBurst(Seq& fx, Vec3 at, float radius, float power) {
    fx.Bill(Q_BURST, {.at = at + kUp * 0.5f,
                      .life = 0.45f,
                      .size = Metres(0.3f * radius, 0.7f * radius),
                      .color = {1, 0.85f, 0.75f, 0.95f},
                      .fin = 0.03f,
                      .rot = kAnyAngle});
    fx.Bill(kFireballFilm.Film(), {.at = at + kUp * 0.45f,
                                   .life = 0.6f,
                                   .size = Metres(0.35f * radius, 0.85f * radius),
                                   .color = {1, 0.8f, 0.7f, 0.95f},
                                   .fin = 0.03f,
                                   .rot = kAnyAngle});
    for (int i = 0; i < 10; ++i) {
        // `power` scales just the outward speed, and the upward part added below keeps its own
        // range. With a power of 1.4 the sparks fly out at 1.4 to 3.36 m/s.
        const Vec3 outward = Compass(kAnyAngle()) * (Roll(1, 2.4f)() * power);
        fx.Bill(Q_EMBER, {.at = at + kUp * 0.4f,
                          .life = {0.6f, 1},
                          .size = {0.05f, 0.1f},
                          .color = {1, 0.7f, 0.45f},
                          .fin = 0.02f,
                          .v = outward + kUp * Roll(1.2f, 2.8f)(),
                          .grav = true});
    }
    // The smoke lives at least 1.2 s, twice as long as the fireball, so it is what remains of the
    // burst.
    for (int i = 0; i < 3; ++i) {
        fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.5f + InBall() * (0.3f * radius),
                                    .life = {1.2f, 1.7f},
                                    .size = Metres(0.2f * radius, 0.55f * radius),
                                    .color = {0.18f, 0.13f, 0.12f, 0.5f},
                                    .v = kUp * 0.4f});
    }
}

MA MakeHotThing(Seq& fx, const std::string& mesh, std::string_view label) {
    constexpr std::string_view kShader = "ZARN_W3DFxMeteor";
    // Keyed by the mesh and not by the label, so a second label for the same mesh is not logged.
    // It lasts as long as the program does.
    static std::set<std::string> noted;
    // `insert` reports true just for a new name, so the loads made for the log line happen once
    // for each mesh. Their outcome is only logged; the model is made below in either case.
    if (noted.insert(mesh).second) {
        const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/" + std::string(kShader));
        Log::Info("[BENCH] TN {}: mesh {} mat {}", label,
                  Format::Bool(MeshDef::LoadMesh(mesh) != nullptr), Format::Bool(!!shader));
    }
    return MakeMA(fx, mesh, kShader);
}

MA MakeTnSpear(Seq& fx, float glow) {
    const MA spear = MakeMA(fx, "TN_SPEAR");
    spear.Tint({1, 0.85f, 0.75f});
    spear.Set("_GlowCol", {2, 0.55f, 0.25f});
    // Callers pass a plain strength, scaled here: 1.6 for the thrust spear gives 0.56, and 2.2 for
    // the falling one gives 0.77.
    spear.Set("_Glow", 0.35f * glow);
    spear.Set("_Rim", {1, 0.35f, 0.2f, 1.6f});
    return spear;
}

void PlaceTnSpear(const MA& spear, Vec3 tip, float size, Vec3 direction) {
    // Only the direction counts here, not its length, but it must not be zero, since a zero vector
    // points nowhere.
    const Vec3 along = Normalized(direction);
    // The model is placed by its middle, half a length behind the tip: 1.8 m back for a size of
    // 3.6. Its long axis is taken to be up, which is why the rotation starts from kUp.
    spear.Place({.at = tip - along * (size / 2), .size = size, .rot = FromToRotation(kUp, along)});
}

// ---- The sect's small effects, and its table

namespace {

// ---- The hero flicks three small fireballs, each on a curve of its own

/// When the first one sets out.
constexpr NumberOption ReleaseAt{"-zarntn151rel", 0.2f};

constexpr int kFlicks = 3;
// Longer than the 0.12 s between two flicks, so the flights overlap. By default the balls leave at
// 0.2, 0.32 and 0.44 s and land at 0.48, 0.6 and 0.72 s.
constexpr float kFlight = 0.28f;

/// To the left, straight, to the right.
float SideOf(int flick) {
    return static_cast<float>(flick - 1);
}

// `share` is the part of the flight done, from 0 to 1. Nothing here moves by itself: each call
// leaves a new picture further along the curve.
void Fly(Seq& fx, int flick, float share) {
    const Vec3 hand = fx.aim.from + kUp * 1.15f + fx.aim.dir * 0.35f;
    // The middle of the way, lifted, and pushed aside for the outer two. The curve is drawn
    // towards this point but does not reach it: a push of 0.6 m shows as 0.3 m at the halfway
    // mark.
    const Vec3 bend = (hand + fx.aim.g) / 2.0f + kUp * 0.5f + fx.aim.side * (0.6f * SideOf(flick));
    const Vec3 at = Bez(hand, bend, fx.aim.g + kUp * 0.5f, share);
    // Lives 0.18 s while a new one comes every 0.02 s, so about nine overlap and read as one ball
    // with a tail.
    fx.Bill(kFireballFilm.Film(), {.at = at,
                                   .life = 0.18f,
                                   .size = {0.1f, 0.14f},
                                   .color = {1, 0.8f, 0.7f, 0.95f},
                                   .rot = kAnyAngle});
    fx.Bill(Q_EMBER, {.at = at,
                      .life = 0.3f,
                      .size = {0.04f, 0.07f},
                      .color = {1, 0.6f, 0.4f, 0.8f},
                      .v = InBall() * 0.4f});
}

bool TnDanChi(Seq& fx) {
    const float releaseAt = ReleaseAt();
    fx.aim.Follow();
    fx.BiasAt(fx.aim.Along(0.5f));
    // The flicks share no state. Each has its own window, found from its number, and more than one
    // can be in the air during the same step.
    for (int flick = 0; flick < kFlicks; ++flick) {
        const float began = releaseAt + 0.12f * flick;
        if (fx.Every(0.02f, {.from = began, .to = began + kFlight})) {
            Fly(fx, flick, (fx.t - began) / kFlight);
        }
        if (fx.Once(began + kFlight)) {
            // The outer two burst 0.15 m to either side of the aim, so the three do not pile up on
            // one spot.
            TnkBurst(fx, fx.aim.g + fx.aim.side * (0.15f * SideOf(flick)), /*radius=*/0.45f,
                     /*power=*/0.6f);
            fx.Kick(fx.aim.dir, 2.5f, 0.08f);
            fx.Sound("tn_meteor_impact", {.volume = 0.45f});
        }
    }
    // The last ball lands 0.52 s after the release, which leaves its burst almost 0.8 s.
    return fx.t < releaseAt + 1.3f;
}

// ---- Two crescents of fire sweep around the hero, and leave a ring of flames

/// When the sweep strikes.
constexpr NumberOption HitAt{"-zarntn146hit", 0.45f};

void Sweep(Seq& fx, float radius, float share) {
    // Runs from -150 to 150 degrees, with 0 straight along the aim at half of the sweep.
    const float turned = 300 * share - 150;
    // The second crescent is always opposite the first, so together they pass all around the hero
    // although each turns by just 300 degrees.
    for (const float half : {0.0f, 180.0f}) {
        const Vec3 outward = AngleAxis(turned + half, kUp) * fx.aim.dir;
        fx.Bill(Q_CRESC, {.at = fx.aim.from + outward * (0.55f * radius) + kUp * 0.8f,
                          .life = 0.18f,
                          .size = Metres(0.28f, 0.38f),
                          .color = {1, 0.7f, 0.55f, 0.85f},
                          .fin = 0.1f,
                          .rot = ScreenAng(outward)});
    }
}

// There are two centres. The seal and the ring of flames lie around the hero, while the burst and
// the impact are at `middle`, a little way towards the aim.
void Ignite(Seq& fx, Vec3 middle, float radius) {
    Log::Info("[BENCH] TN146 QUET t={}", Format::Number(fx.t, "0.00"));
    fx.Ground(Q_SEAL, {.at = Gd(fx.aim.from, 0.045f),
                       .life = 1.2f,
                       .size = Metres(0.4f * radius, radius),
                       .color = {1, 0.6f, 0.5f, 0.6f},
                       .fin = 0.05f,
                       .hold = 0.4f,
                       .spin = 60});
    TnkBurst(fx, middle, 0.9f * radius, /*power=*/1.1f);
    FireRing(fx, fx.aim.from, radius, /*count=*/10,
             {.grown = {0.6f, 0.9f}, .life = {0.8f, 1.2f}, .alpha = 0.95f});
    fx.Kick(fx.aim.dir, 7, 0.2f);
    fx.Impact(HOA, HEAVY, middle, radius, "TN146");
    fx.Sound("tn_meteor_impact", {.volume = 0.85f});
}

bool TnLietHoa(Seq& fx) {
    constexpr float kSweepsFor = 0.35f;
    const float hitAt = HitAt();
    // The sweep starts 0.2 s before the hit and lasts 0.35, so it runs on for 0.15 s after it. The
    // first crescent faces the aim after 0.175 s, just before the blow lands.
    const float sweepsFrom = hitAt - 0.2f;
    const float radius = 0.85f * fx.aim.Metres(/*leastCells=*/1.4f);
    fx.aim.Follow();
    // Follows the hero and the aim at each step, so Ignite strikes where they are at the hit and
    // not where they were at the start.
    const Vec3 middle = fx.aim.from + fx.aim.dir * (0.35f * radius);
    fx.BiasAt(middle);
    if (fx.First()) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        fx.Ground(Q_CLOUD, {.at = Gd(middle, 2.6f),
                            .life = 1.6f,
                            .size = Metres(0.6f * radius, 1.1f * radius),
                            .color = {1, 0.6f, 0.55f, 0.55f},
                            .alpha = true,
                            .fin = 0.2f,
                            .hold = 0.6f,
                            .spin = 40});
    }
    if (fx.Every(0.03f, {.from = sweepsFrom, .to = sweepsFrom + kSweepsFor})) {
        Sweep(fx, radius, (fx.t - sweepsFrom) / kSweepsFor);
    }
    if (fx.Once(hitAt)) {
        Ignite(fx, middle, radius);
    }
    // Keeps the ring from dying at once: for a second after the hit, two more flames at a time
    // spring up anywhere inside it.
    if (fx.Every(0.08f, {.from = hitAt, .to = hitAt + 1})) {
        TnkFlames(fx, fx.aim.from, radius, /*count=*/2);
    }
    return fx.t < hitAt + 1.4f;
}

}  // namespace

// Names with brackets, such as TnBell(), are called here and hand over a step that can carry
// state; TnLietHoa, TnDanChi and TnLavaSplit are steps themselves. The skills drawn with the Q_
// pictures name TNK_ATLAS, the atlas those are cut from.
SectSkills ThienNhanSkills() {
    return {
        {"SKILL_TN_143", {&TNK_ATLAS, &SkillCounts::TnkCasts, TnTanDuong()}, {.seconds = 1.2f}},
        {"SKILL_TN_146",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnLietHoa},
         {.seconds = 1.4f, .size = ByRadius(1.6f)}},
        {"SKILL_TN_148",
         {&TB_ATLAS, &SkillCounts::TbCasts, TnBell(), TickGroup::Bell},
         {.route = Route::Special}},
        {"SKILL_TN_149",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnVanLong()},
         {.seconds = 2.4f, .push = Push::Long, .size = ByRadius(1.8f)}},
        {"SKILL_TN_151", {&TNK_ATLAS, &SkillCounts::TnkCasts, TnDanChi}, {.seconds = 1.1f}},
        {"SKILL_TN_153", {&TN2_ATLAS, &SkillCounts::TnLavaCasts, TnLavaSplit}, {.seconds = 3.4f}},
        {"SKILL_TN_154",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnLeMa()},
         {.seconds = 1.6f, .size = ByRadius(1.8f)}},
        {"SKILL_TN_156",
         {&TN_ATLAS, &SkillCounts::TnCasts, TnMeteor(), TickGroup::Meteor},
         {.seconds = 4, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
