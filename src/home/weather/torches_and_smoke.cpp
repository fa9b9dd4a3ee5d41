/*
 * Adds smoke and embers above buildings and stands torches beside them. Chimneys and BuildTorches
 * both walk the city's sites once, filter them and build below the given parent. Neither remembers
 * what it built, so calling one again adds a second set unless the parent has been cleared.
 */
#include "home/weather/torches_and_smoke.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/weather_life.hpp"
#include "launch/option.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- Chimneys

namespace {

constexpr OnUnlessZero HasChimneys{"-zarnchimney"};

struct PlumeLook {
    std::string_view name;
    Color color;
    float perSecond = 1;
    float life = 1;
    Between<float> size = 1;
    float rise = 1;   ///< metres a second
    float drift = 0;  ///< of the wind's speed
    bool glows = false;
};

constexpr PlumeLook kEmbers{.name = "~LIFE_smith_ember",
                            .color = {1, 0.62f, 0.3f, 0.5f},
                            .perSecond = 1.4f,
                            .life = 0.8f,
                            .size = {0.035f, 0.06f},
                            .rise = 0.7f,
                            .drift = 0.06f,
                            .glows = true};
constexpr PlumeLook kCooking{.name = "~LIFE_cook_smoke",
                             .color = {0.88f, 0.86f, 0.82f, 0.3f},
                             .perSecond = 3,
                             .life = 4.5f,
                             .size = {0.9f, 1.8f},
                             .rise = 0.55f,
                             .drift = 0.12f};

// Turns a look into an emitter. The wind is read here once, so a plume keeps the drift it was
// built with.
ParticleEffect EffectOf(const PlumeLook& look) {
    constexpr Color kCooled{1, 0.4f, 0.1f};
    const Vec3 drift = ZARN_BuildingBurn::Wind() * look.drift;
    // Each particle gets a velocity between the two: cooking smoke rises at 0.385 to 0.55 m a
    // second and lives 3.15 to 4.5 s, so it climbs some 1.2 to 2.5 m.
    const Vec3 slowest = drift + Vec3(-0.04f, 0.7f * look.rise, -0.04f);
    const Vec3 fastest = drift + Vec3(0.06f, look.rise, 0.04f);
    // Prewarming lets a plume appear already risen. The capacity is ample: cooking smoke has at
    // most about 14 particles alive (3 × 4.5).
    ParticleEffect effect{
        .loops = true,
        .prewarm = true,
        .capacity = 120,
        .emission = {.perSecond = look.perSecond},
        .shape = {.kind = ShapeKind::Sphere, .radius = 0.15f},
        .start = {.life = {0.7f * look.life, look.life}, .size = look.size, .color = look.color},
        .motion = {.velocity = {slowest, fastest},
                   .noise = {.strength = look.glows ? 0.3f : 0.15f, .frequency = 0.5f}}};
    // White leaves the look's own colour as it is, so smoke keeps its tint while embers redden
    // with age.
    effect.overLife.color = Gradient::Linear(kWhite, look.glows ? kCooled : kWhite);
    // Has to follow the line above, which replaces the whole colour. Particles fade in over the
    // first 12% of their life, are down to 0.55 at 60% and end at 0: for a life of 4.5 s, that is
    // at 0.54 s, 2.7 s and 4.5 s.
    effect.overLife.color.alpha = {{0, 0}, {0.12f, 1}, {0.6f, 0.55f}, {1, 0}};
    if (!look.glows) {
        // Smoke spreads as it rises: a puff of size 0.9 grows from about 0.4 to 1.6. Embers keep
        // their size.
        effect.overLife.size = Curve::Linear(0.45f, 1.8f);
    }
    return effect;
}

/// False when nothing of the building shows.
bool Plume(const PlumeLook& look, const Site& site, Handle<Node> parent) {
    const std::optional<Bounds> box = RendBounds(site.go);
    if (box) {
        // Extents are half sizes, so for a building 5 m high this is 0.84 × 2.5 = 2.1 m above the
        // centre, 0.4 m below the top, and a little off the middle on both other axes.
        const Vec3 nearRidge = box->center + box->extents * Vec3(0.25f, 0.84f, -0.2f);
        TownSpace::Emit(std::string(look.name), parent, nearRidge, EffectOf(look),
                        look.glows ? LifeMaterials::Light() : LifeMaterials::Dot());
    }
    return box.has_value();
}

}  // namespace

// Gives smiths embers in each weather and up to three homes cooking smoke in the morning and at
// dusk.
void Chimneys(WeatherKind kind, Handle<Node> parent) {
    constexpr float kEmbersInRain = 0.5f;
    constexpr int kMostCooking = 3;
    if (!HasChimneys()) {
        return;
    }
    PlumeLook embers = kEmbers;
    // Rain cuts the embers from 1.4 to 0.5 a second. The look is copied above because the constant
    // cannot be changed.
    embers.perSecond = kind == WeatherKind::RAIN ? kEmbersInRain : kEmbers.perSecond;
    const bool isMealTime = kind == WeatherKind::MORNING || kind == WeatherKind::DUSK;
    int cooking = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        // The node has to exist, since Plume measures its bounds to place the smoke.
        if (!site.go || site.decor || site.building) {
            continue;
        }
        const bool isHome = site.type == "HOUSE" || site.type == "HALL";
        if (site.type == "BLACKSMITH") {
            Plume(embers, site, parent);
        } else if (isHome && isMealTime && cooking < kMostCooking) {
            // Adds 1 only if the plume was made, so a home with nothing to show does not use up
            // one of the three places. Smiths are not counted.
            cooking += Plume(kCooking, site, parent);
        }
    }
}

// ---- Torches

namespace {

/// How many the town gets at most.
constexpr NumberOption Torches{"-zarnweathertorch", 24};

constexpr float kPoleHeight = 1.2f;
constexpr float kPoleWidth = 0.06f;
constexpr float kGlowWidth = 4.4f;

/// Lets a pool of light grow and shrink with its flame.
class TorchFlicker : public Component {
    // Taken once as the size to flicker around; the pool must have its final scale by then.
    void OnCreated() override { s0 = GetNode()->LocalScale(); }

    void Update() override {
        const float time = Time::Now();
        // The offset of 7 makes the fast noise read another row than the slow one, and the random
        // seed keeps torches from flickering together.
        const float flame =
            0.7f * PerlinNoise(3.1f * time, seed) + 0.3f * PerlinNoise(9 * time, seed + 7);
        GetNode()->SetLocalScale(s0 * (0.88f + 0.22f * flame));
    }

    Vec3 s0{1.0f};
    float seed = Random::Shared().Range(0.0f, 100.0f);
};

Ref<Material> GlowMaterial() {
    const Ref<Material> material =
        LifeMaterials::Picture("TORCH_GLOW", PaintAlpha(Int2(64), SoftDot));
    material->SetMainColor({1, 0.62f, 0.26f, 0.58f});
    return material;
}

void BuildTorch(Handle<Node> parent, Vec3 at) {
    static const Ref<Material> wood = PlainMaterial({0.27f, 0.18f, 0.11f});
    // One material serves all the pools, so a change to its colour would show on each of them.
    static const Ref<Material> glowM = GlowMaterial();
    const Handle<Node> torch = TownSpace::Place("~ZARN_Torch", parent, at);

    const Handle<Node> pole = AddWorldMesh("~POLE", torch, Primitives::Cylinder(), wood);
    // Half the height is both the y scale, which suits a cylinder two units tall, and the lift of
    // its centre, so that the foot stands on the ground.
    pole->SetLocalPose(kUp * (kPoleHeight / 2), Quat(), {kPoleWidth, kPoleHeight / 2, kPoleWidth});
    ZARN_BuildingBurn::Torch(torch, torch->Layer(), at + kUp * 1.28f, /*size=*/0.36f);

    const Handle<Node> pool = AddWorldMesh("~GLOW", torch, Primitives::Quad(), glowM);
    // Turned by 90 degrees to lie flat, 0.02 above the ground so that the two surfaces do not
    // coincide.
    pool->SetLocalPose(kUp * 0.02f, Euler(90, 0, 0), Vec3(kGlowWidth));
    pool->Add<TorchFlicker>();
}

/// Walls and the smallest buildings have none.
bool HasTorch(const Site& site) {
    // The type is searched for "WALL" anywhere in it, so longer names that contain the word are
    // left out too.
    return !site.decor && site.foot.width >= 2 && !Strings::Contains(site.type, "WALL");
}

}  // namespace

void BuildTorches(Handle<Node> parent) {
    constexpr float kOutside = 0.75f;  // cells from the building's corner
    // An option of 0 or less gives no torches, because the count starts at 0 and must be below
    // this.
    const int most = RoundToInt(Torches());
    int made = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (made < most && HasTorch(site)) {
            // Moves out on both axes: a footprint that begins at cell (10, 6) gets its torch at
            // (9.25, 5.25).
            BuildTorch(parent, TownSpace::At(Vec2(site.foot.Min()) - kOutside));
            ++made;
        }
    }
    Log::Info("[WEATHER] duoc dem: {}", made);
}

}  // namespace Orvessa::Keepwright
