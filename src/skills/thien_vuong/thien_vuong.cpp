/*
 * Holds the parts from which the sect's hammer effects are built, one complete effect of its own,
 * and the table that ties skills to effects. The shared parts either pose a hammer at a moment
 * that the caller gives, or add pictures, stones and an impact at a point. They keep no clock: the
 * caller's Seq brings the time, and the clods of a crater register a callback with it to be moved
 * later. The table chooses between solid and painted effects when it is built, and not at each
 * cast.
 */
#include "skills/thien_vuong/thien_vuong.hpp"

#include "engine/render/assets/primitives.hpp"
#include "launch/option.hpp"
#include "skills/sects.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- What the sect's effects share

namespace {

// Appends a scaled copy of a shape, lifted by `height`. Normals are not taken along, so the caller
// recalculates them when all shapes are in.
void AddShape(MeshData& data, const MeshData& shape, Vec3 scale, float height) {
    // Must be read before the new points go in. If the ball brought 500 points, corner 0 of the
    // handle becomes 500.
    const auto first = static_cast<std::uint32_t>(data.positions.size());
    for (const Vec3& point : shape.positions) {
        data.positions.push_back(point * scale + kUp * height);
    }
    data.uvs.insert(data.uvs.end(), shape.uvs.begin(), shape.uvs.end());
    for (const std::uint32_t corner : shape.indices) {
        data.indices.push_back(first + corner);
    }
}

/// A ball on a stick, for content that has no hammer.
const MeshDef& PlainHammer() {
    // Built on the first call only, and kept to the end of the program, so the returned reference
    // stays good.
    static const MeshDef hammer = [] {
        MeshData data;
        AddShape(data, Primitives::Sphere()->Data(), Vec3(0.5f), 0.72f);
        AddShape(data, Primitives::Cylinder()->Data(), {0.09f, 0.3f, 0.09f}, 0.25f);
        data.RecalculateNormals();
        const auto mesh = std::make_shared<Mesh>(std::move(data), "TVC_HAMMER_PROC");
        // The size is measured on the finished mesh, so it follows any change to the two shapes
        // above.
        return MeshDef{.mesh = mesh, .size = mesh->LocalBounds().Size().y};
    }();
    return hammer;
}

constexpr NumberOption Size{"-zarntvham", 1.6f};

// The glow that a hammer starts with, and the base that HeatHammer multiplies.
constexpr float kGlow = 0.3f;

/// A lump of earth that a blow pushes up.
struct Clod {
    MA a;
    Vec3 p{0};
    float sz = 0;
    float rot = 0;
};

/// The clod stands up at once, and sinks back much later.
void Place(const Clod& clod, float age) {
    constexpr float kRises = 0.12f;
    constexpr float kSinksFrom = 3.2f;
    constexpr float kSinks = 0.8f;
    // Negative until the sinking starts, 0.5 at 3.6 s, and 1 at 4 s, when the clod is hidden.
    const float sunk = (age - kSinksFrom) / kSinks;
    if (sunk >= 1) {
        clod.a.Hide();
        return;
    }
    const float risen = SmoothStep(0, 1, age / kRises);
    // In parts of the clod's size: -0.35 at birth, -0.05 once it stands, and -0.65 at the end.
    // Without the max, the negative `sunk` of a young clod would lift it high into the air.
    const float height = 0.3f * risen - 0.35f - 0.6f * std::max(sunk, 0.0f);
    clod.a.Place({.at = clod.p + kUp * (height * clod.sz),
                  .size = risen * clod.sz,
                  .rot = Euler(15, clod.rot, 10)});
}

void PushUpClods(Seq& fx, Vec3 at, float big) {
    constexpr int kClods = 12;
    std::vector<Clod> clods;
    for (int i = 0; i < kClods; ++i) {
        const MA actor = MakeRock(fx);
        // When no more rocks can be had, the crater makes do with the clods it already has.
        if (!actor) {
            break;
        }
        actor.Tint({0.75f, 0.62f, 0.48f});
        // Twelve clods stand 30 degrees apart. Each strays by at most 10, so neighbours keep at
        // least 10 degrees between them.
        const Vec3 outward = Compass(30.0f * i + Roll(-10, 10)());
        clods.push_back({.a = actor,
                         .p = at + outward * (0.55f * big + Roll(-0.08f, 0.08f)()),
                         .sz = Roll(0.18f, 0.3f)() * big,
                         .rot = kAnyAngle()});
    }
    // The callback owns the clods, since this function returns long before they sink. `bornAt` is
    // kept because the Seq's time counts from the start of the effect, and the crater may open
    // later than that.
    fx.AfterStep([clods = std::move(clods), bornAt = fx.t](const Seq& running) {
        for (const Clod& clod : clods) {
            Place(clod, running.t - bornAt);
        }
    });
}

void RaiseSmoke(Seq& fx, Vec3 at, float big) {
    // Eight puffs, 45 degrees apart and up to 15 astray, roll outwards. The single one after the
    // loop rises from the middle and fills the gap they leave.
    for (int i = 0; i < 8; ++i) {
        const Vec3 outward = Compass(45.0f * i + Roll(-15, 15)());
        fx.Bill(kSmokeFilm.Film(),
                {.at = at + outward * 0.3f + kUp * 0.25f,
                 .life = {2, 2.8f},
                 .size = {0.25f * big, Roll(0.75f, 1)() * big},
                 .color = {0.5f, 0.42f, 0.33f, 0.7f},
                 .fin = 0.05f,
                 .hold = 0.25f,
                 .v = outward * (Roll(1.4f, 2.2f)() * big) + kUp * Roll(0.35f, 0.7f)()});
    }
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.5f,
                                .life = 2.6f,
                                .size = {0.3f * big, 1.2f * big},
                                .color = {0.45f, 0.38f, 0.3f, 0.6f},
                                .fin = 0.05f,
                                .v = kUp * 0.9f});
}

void ScarTheGround(Seq& fx, Vec3 at, float big) {
    // The three layers lie at heights of 0.043, 0.044 and 0.06, so that they do not flicker
    // through each other. The dark patch and the cracks stay for 4.5 s, while the ring is gone
    // after half a second.
    fx.Ground(TC_GLOW, {.at = Gd(at, 0.043f),
                        .life = 4.5f,
                        .size = {0.25f * big, 0.42f * big},
                        .color = {0.12f, 0.08f, 0.05f, 0.85f},
                        .alpha = true,
                        .fin = 0.02f,
                        .hold = 0.7f});
    fx.Ground(TC_TRAIL, {.at = Gd(at, 0.044f),
                         .life = 4.5f,
                         .size = {0.35f * big, 0.6f * big},
                         .color = {0.55f, 0.45f, 0.35f, 0.8f},
                         .alpha = true,
                         .fin = 0.02f,
                         .hold = 0.7f,
                         .rot = kAnyAngle});
    fx.Ground(TC_RING, {.at = Gd(at, 0.06f),
                        .life = 0.5f,
                        .size = {0.3f * big, 1.4f * big},
                        .color = {0.7f, 0.6f, 0.45f, 0.6f},
                        .alpha = true,
                        .fin = 0.03f});
}

void ThrowFlecks(Seq& fx, Vec3 at, float big) {
    for (int i = 0; i < 30; ++i) {
        // Only the speed outwards grows with `big`; the speed upwards stays between 2 and 5, so a
        // larger crater throws its flecks wider but not higher.
        const Vec3 outward = Compass(kAnyAngle()) * (Roll(1.5f, 4)() * big);
        fx.Bill(TC_STAR, {.at = at + kUp * 0.2f,
                          .life = {0.6f, 1.1f},
                          .size = {0.025f, 0.05f},
                          .color = {0.4f, 0.32f, 0.24f, 0.95f},
                          .alpha = true,
                          .fin = 0.02f,
                          .hold = 0.7f,
                          .v = outward + kUp * Roll(2, 5)(),
                          .grav = true});
    }
}

}  // namespace

float HammerSize() {
    return Size();
}

MA MakeHammerGhost(Seq& fx) {
    // Content without this model gives null, and the hammer built above takes its place.
    const MeshDef* model = MeshDef::LoadMesh("TV_HAMMER");
    const MA hammer = MakeMA(fx, model != nullptr ? *model : PlainHammer());
    hammer.Tint({1, 0.92f, 0.75f});
    hammer.Set("_GlowCol", {1.4f, 0.85f, 0.3f});
    hammer.Set("_Glow", kGlow);
    hammer.Set("_Rim", {1, 0.8f, 0.4f, 1.6f});
    return hammer;
}

// The model's head lies along its own up axis, which is turned towards `towardsHead`. That
// direction must not be zero, since it is normalized.
void PlaceHammer(const MA& hammer, Vec3 at, float size, Vec3 towardsHead) {
    hammer.Place({.at = at, .size = size, .rot = FromToRotation(kUp, Normalized(towardsHead))});
}

void PlaceSlam(const MA& hammer, const SlamPose& pose) {
    constexpr float kHeadToMiddle = 0.32f;  // of its size
    const float tilt = pose.tilt * kDegToRad;
    // Points from the head along the handle. With a tilt of 45 and `back` forward, it goes 0.71
    // forward and 0.71 up; at 90 the handle stands upright.
    const Vec3 handle = Flat(pose.back) * std::cos(tilt) + kUp * std::sin(tilt);
    // The pose names the head, but PlaceHammer wants the middle. At a size of 1.6 the middle lies
    // 0.51 m up the handle, and the head points the opposite way.
    PlaceHammer(hammer, pose.head + handle * (kHeadToMiddle * pose.size), pose.size, -handle);
}

void DropHammer(const MA& hammer, const HammerDrop& drop, float fallen) {
    // The head's point stops above the ground by 0.17 of the size, which is 0.27 m for a hammer of
    // 1.6 m, so that it does not sink in up to its middle.
    const Vec3 landed = drop.to + kUp * (0.17f * drop.size);
    // Squaring makes the fall gather speed: at `fallen` 0.5 the head has come a quarter of the
    // way. The tilt goes evenly from 70 to 45 degrees. The caller keeps `fallen` between 0 and 1.
    PlaceSlam(hammer, {.head = Lerp(drop.from, landed, fallen * fallen),
                       .size = drop.size,
                       .back = drop.back,
                       .tilt = 70 - 25 * fallen});
}

void HeatHammer(const MA& hammer, float times) {
    // Reckoned from the first glow and not from the present one, so repeated calls do not add up,
    // and 1 brings the first glow back.
    hammer.Set("_Glow", kGlow * times);
}

void TvSlamFx(Seq& fx, Vec3 at, float big, std::string_view source) {
    constexpr float kGreatBlow = 1.2f;
    fx.Ground(TC_RING, {.at = Gd(at, 0.06f),
                        .life = 0.55f,
                        .size = {0.2f, 0.8f * big},
                        .color = {1, 0.85f, 0.5f, 0.8f},
                        .fin = 0.03f});
    fx.Bill(TC_STAR, {.at = at + kUp * 0.4f,
                      .life = 0.25f,
                      .size = {0.25f, 0.55f * big},
                      .color = {1, 0.9f, 0.6f, 0.85f},
                      .alpha = true,
                      .fin = 0.03f});
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.2f,
                                .life = 1.6f,
                                .size = {0.2f, 0.7f * big},
                                .color = {0.45f, 0.4f, 0.35f, 0.55f},
                                .v = kUp * 0.35f});
    // A blow of exactly 1.2 still counts as HEAVY; only a larger one is a SIGNATURE. The reach of
    // the impact grows with `big` as well.
    fx.Impact(THO, big > kGreatBlow ? SIGNATURE : HEAVY, at, 0.6f * big, source);
}

void Furrow(Seq& fx, Vec3 at, const FurrowLook& look) {
    // At 0.045 a furrow lies just over the scar of a crater and under the rings at 0.06.
    fx.Ground(TC_TRAIL, {.at = Gd(at, 0.045f),
                         .life = look.life,
                         .size = look.size,
                         .color = kWhite.WithAlpha(look.alpha),
                         .alpha = true,
                         .fin = 0.03f,
                         .hold = look.hold,
                         .rot = look.rot});
}

void WindStreak(Seq& fx, Color color) {
    fx.Bill(TC_WIND, {.at = fx.aim.Along(0.5f) + kUp * 0.5f,
                      .life = 0.4f,
                      .size = {0.4f, 0.6f},
                      .color = color,
                      .fin = 0.1f,
                      .rot = ScreenAng(fx.aim.dir) + 180});
}

void StunSwirl(Seq& fx) {
    fx.Bill(TC_STUN, {.at = fx.aim.g + kUp * 1.3f,
                      .life = kThisFrame,
                      .size = 0.26f,
                      .color = kWhite.WithAlpha(0.8f),
                      .rot = 200 * fx.t});
}

bool BellGuard::Tick(Seq& fx) {
    constexpr float kLeastSeconds = 1;
    // A cast that gives less than one second still gets a bell of one second.
    const float seconds = std::max(fx.aim.cast.cells, kLeastSeconds);
    // The hero is checked in each step, because the bell may outlast him and his node is read just
    // below.
    if (!fx.aim.HasHero() || fx.t > seconds) {
        return false;
    }
    at = FxGround::ToFlat(fx.aim.heroNode->Position());
    // Fades in over the first 0.3 s and out over the last 0.5 s. A bell of 7 s is at full strength
    // until 6.5 s and at half at 6.75 s.
    alpha = Clamp01(fx.t / 0.3f) * Clamp01(2 * (seconds - fx.t));
    // Without a point on the ground the bell stays alive but unseen, and can show again in a later
    // step. The sound and the ring below need a place, so this comes before them.
    if (!at) {
        return true;
    }
    fx.BiasAt(*at);
    if (fx.First()) {
        fx.Sound("tv_bell_armor", {.priority = ZarnPrio::PlayerAction, .at = at});
        fx.Kick(-kUp, 4, 0.2f);
        fx.Ground(TC_RING, {.at = Gd(*at, 0.06f),
                            .life = 0.5f,
                            .size = {0.2f, 0.6f},
                            .color = ring,
                            .fin = 0.04f});
    }
    return true;
}

// Expects the centre of the hole. `big` scales its spread and also the number of stones: at 1.2 it
// asks for 22, rounded from 21.6.
void TvCrater(Seq& fx, Vec3 at, float big) {
    ScarTheGround(fx, at, big);
    PushUpClods(fx, at, big);
    RaiseSmoke(fx, at, big);
    SpawnRocks(fx, at, RoundToInt(18 * big), 1.15f * big);
    ThrowFlecks(fx, at, big);
}

// ---- The sect's small effects, and its table

namespace {

// ---- The hero whirls, and strikes twice. Feathers fall afterwards

constexpr Color kPaleGold{1, 0.92f, 0.75f};

void Whirl(Seq& fx) {
    fx.Ground(HP_RING, {.at = fx.aim.from,
                        .life = 0.9f,
                        .size = {0.25f, 0.5f},
                        .color = kPaleGold.WithAlpha(0.75f),
                        .fin = 0.1f,
                        .hold = 0.4f,
                        .spin = 520});
    fx.Bill(HP_CYCLONE, {.at = fx.aim.from + kUp * 0.9f,
                         .life = 0.75f,
                         .size = {0.3f, 0.45f},
                         .color = {1, 0.92f, 0.8f, 0.6f},
                         .alpha = true,
                         .fin = 0.15f,
                         .hold = 0.4f});
}

void Strike(Seq& fx, bool isFirst) {
    const Vec3 at = fx.aim.g - fx.aim.dir * 0.2f + kUp * 0.8f;
    // The sweeps are turned 15 degrees one way and 25 the other, so the second cuts across the
    // first.
    fx.Bill(HP_SWEEP, {.at = at,
                       .life = 0.32f,
                       .size = {0.55f, 0.76f},
                       .color = {1, 0.95f, 0.85f, 0.95f},
                       .fin = 0.04f,
                       .rot = ScreenAng(fx.aim.dir) + 180 + (isFirst ? 15.0f : -25.0f)});
    fx.Bill(HP_STAR, {.at = at,
                      .life = 0.12f,
                      .size = {0.18f, 0.32f},
                      .color = {1, 0.97f, 0.88f},
                      .fin = 0.03f,
                      .rot = isFirst ? 15.0f : 45.0f});
    fx.Stretch(HP_STREAK, {.at = at - fx.aim.dir * 0.5f,
                           .life = 0.18f,
                           .size = {0.08f, 0.1f},
                           .color = {1, 0.9f, 0.6f, 0.9f},
                           .fin = 0.03f,
                           .d = fx.aim.dir,
                           .len = 1.4f});
    fx.Ground(HP_DUSTRING, {.at = fx.aim.g,
                            .life = 0.7f,
                            .size = {0.2f, isFirst ? 0.5f : 0.6f},
                            .color = {1, 0.95f, 0.85f, 0.7f},
                            .alpha = true,
                            .fin = 0.04f});
    fx.Bill(HP_DEBRIS, {.at = Gd(fx.aim.g, 0.35f),
                        .life = 0.6f,
                        .size = {0.15f, 0.32f},
                        .color = {1, 0.95f, 0.85f, 0.85f},
                        .alpha = true,
                        .fin = 0.04f});
    fx.Impact(KIM, HEAVY, fx.aim.g, 0.6f, "TV38");
}

void DropFeather(Seq& fx) {
    // Rolled anew at each call, so the feather's two sideways offsets differ, as do the two parts
    // of its drift.
    constexpr Roll kAside{-0.7f, 0.7f};
    constexpr Roll kDrift{-0.3f, 0.3f};
    // A feather starts at least 1 m up and sinks at 0.7 m a second for at most 1.4 s. That makes
    // 0.98 m, so it is gone before it reaches the height of the target point.
    fx.Bill(HP_FEATHER, {.at = fx.aim.g + Vec3(kAside(), Roll(1, 1.8f)(), kAside()),
                         .life = {1, 1.4f},
                         .size = {0.08f, 0.13f},
                         .color = kWhite.WithAlpha(0.95f),
                         .alpha = true,
                         .fin = 0.1f,
                         .rot = kAnyAngle,
                         .spin = {-160, 160},
                         .v = {kDrift(), -0.7f, kDrift()}});
}

// The whirl starts at once, the blows fall at 0.25 s and 0.52 s, and feathers come down from just
// after the first blow. Each moment is guarded by the Seq, so the function needs no state.
bool TvHoiPhong(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        Whirl(fx);
    }
    if (fx.Once(0.25f)) {
        Strike(fx, /*isFirst=*/true);
    }
    if (fx.Once(0.52f)) {
        Strike(fx, /*isFirst=*/false);
    }
    // Some 17 feathers in all, one for each 0.07 s of the 1.22 s.
    if (fx.Every(0.07f, {.from = 0.28f, .to = 1.5f})) {
        DropFeather(fx);
    }
    return fx.t < 1.8f;
}

/// The hammers, the bell and the dragon are solid things, and not pictures.
constexpr NumberOption IsSolid{"-zarntvc3d", 1};

// Takes both forms of an effect and keeps one. Each form has its own counter, so the casts of
// solid and painted hammers can be told apart.
SkillEffect Hammer(EffectStep solid, EffectStep pictures) {
    return IsSolid() > 0.5f ? SkillEffect{&TVC_ATLAS, &SkillCounts::Tvc3dCasts, std::move(solid)}
                            : SkillEffect{&TVC_ATLAS, &SkillCounts::TvnmCasts, std::move(pictures)};
}

}  // namespace

// Effects without state are given as bare functions, the others as the result of a call that makes
// their state. SKILL_TV_38 has pictures only, so it does not go through Hammer.
SectSkills ThienVuongSkills() {
    return {
        {"SKILL_TV_50", Hammer(TvcHanhVan(), TvHanhVan), {.seconds = 2.2f}},
        {"SKILL_TV_53", Hammer(TvcTruyPhong(), TvTruyPhong), {.seconds = 4.4f}},
        {"SKILL_TV_55", Hammer(TvcKimChung(), TvKimChung()), {.size = {7}}},
        {"SKILL_TV_56",
         Hammer(TvcThuaLong(), TvThuaLong()),
         {.seconds = 2.5f, .push = Push::Long, .size = {3.6f}}},
        {"SKILL_TV_38",
         {&TV38_ATLAS, &SkillCounts::TvHoiPhongCasts, TvHoiPhong},
         {.push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
