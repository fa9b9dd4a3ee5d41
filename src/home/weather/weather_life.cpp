/*
 * Fills the air of the 3D town with what suits a weather, all below one new node, so that
 * destroying the parent clears it away. Build decides by kind: beams for a morning, the matching
 * rows of a table of particle fields, the chimneys, and birds on fair days. A row becomes a
 * particle effect in EffectOf and is then emitted at the town's middle. After Build returns, the
 * particle systems and the small components on the nodes carry on by themselves. The materials are
 * painted in code at first use and shared by every later build.
 */
#include "home/weather/weather_life.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/periodic.hpp"
#include "core/random.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/torches_and_smoke.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

// ---- Materials

namespace {

constexpr int kSide = 32;

Ref<Material> Painted(const Ref<Shader>& shader, std::string name, Ref<Texture> picture) {
    const auto material = std::make_shared<Material>(shader, std::move(name));
    material->SetMainTexture(std::move(picture));
    return material;
}

/// Pointed at both ends, with a darker vein.
Color LeafAt(Vec2 point) {
    // The leaf ends where y * y + 1.6 * |x| reaches 1: at y = 1 on the vein, at |x| = 0.625 across
    // the middle. The factor 4 keeps the soft rim narrow: at (0.5, 0) the sum is 0.8 and the alpha
    // 4 * 0.2 = 0.8, while any sum up to 0.75 is opaque.
    const float aside = std::abs(point.x);
    const float grey = aside < 0.06f ? 0.75f : 1;
    return {grey, grey, grey, Clamp01(4 * (1 - (point.y * point.y + 1.6f * aside)))};
}

/// The ends' cosines may fall a little below 0, which has no root.
float ShaftAt(Vec2 point) {
    // Cut off at 0 before the power is taken, because std::pow of a negative number with a broken
    // exponent gives NaN.
    const float along = std::max(std::cos(point.y * kPi / 2), 0.0f);
    // The exponent below 1 holds the beam bright further toward its ends: a cosine of 0.5 becomes
    // about 0.62.
    return std::pow(along, 0.7f) * std::max(std::cos(point.x * kPi / 2), 0.0f);
}

}  // namespace

namespace LifeMaterials {

const Ref<Material>& Light() {
    // A local static is made on the first call and kept, so the shader is not loaded before
    // something glows, and the returned reference stays good.
    static const Ref<Material> material =
        Painted(ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd"), "LIFE_ADD",
                PaintAlpha(Int2(kSide), SoftDot));
    return material;
}

const Ref<Material>& Dot() {
    static const Ref<Material> material =
        Painted(nullptr, "LIFE_DOT", PaintAlpha(Int2(kSide), SoftDot));
    return material;
}

const Ref<Material>& Leaf() {
    static const Ref<Material> material =
        Painted(nullptr, "LIFE_LEAF", PaintColor(Int2(kSide), LeafAt));
    return material;
}

const Ref<Material>& Shaft() {
    // Taller than wide, as the beam is, so that the long fade gets more of the pixels.
    static const Ref<Material> material =
        Painted(nullptr, "LIFE_SHAFT", PaintAlpha({16, 64}, ShaftAt));
    return material;
}

Ref<Material> Picture(std::string name, Ref<Texture> picture) {
    // A clone, since the name and the texture would otherwise be set on the default that other
    // sprites share. Each call makes a new material, so the caller should keep the result.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetName(std::move(name));
    material->SetMainTexture(std::move(picture));
    return material;
}

}  // namespace LifeMaterials

namespace {

// ---- What fills the air

/// Many small things spread evenly over the town.
struct AirField {
    WeatherKind kind{};
    std::string_view name;
    // A function and not a material, so that setting up the table paints nothing; FillAir calls it
    // for the rows it uses.
    const Ref<Material>& (*material)() = nullptr;
    float height = 0;   ///< of its middle
    float breadth = 1;  ///< of the town's
    float depth = 1;
    float count = 0;  ///< about so many are in the air
    // The longest life in seconds; the shortest is 0.7 of it.
    float life = 1;
    Between<float> size = 1;
    Color color = kWhite;
    float drift = 0;  ///< of the wind's speed
    float rise = 0;   ///< metres a second
    float noise = 0;
    bool spins = false;
    bool blinks = false;
};

// A kind may have several rows, and each of them is emitted: snow has small flakes and a few
// large, fainter, faster ones. CLEAR and RAIN have none. Height, rise and life belong together:
// snow starts around 7 and sinks 1 a second for at most 7 seconds, so a change to one calls for a
// look at the others.
const AirField kFields[] = {
    {.kind = WeatherKind::DUSK,
     .name = "~LIFE_leaves",
     .material = LifeMaterials::Leaf,
     .height = 3.5f,
     .count = 140,
     .life = 7,
     .size = {0.14f, 0.24f},
     .color = {0.98f, 0.6f, 0.22f},
     .drift = 1.2f,
     .rise = -0.45f,
     .noise = 0.35f,
     .spins = true},
    {.kind = WeatherKind::NIGHT,
     .name = "~LIFE_fireflies",
     .material = LifeMaterials::Light,
     .height = 0.9f,
     .breadth = 0.55f,
     .depth = 1.6f,
     .count = 160,
     .life = 5,
     .size = {0.13f, 0.22f},
     .color = {0.75f, 1, 0.45f, 0.9f},
     .noise = 0.25f,
     .blinks = true},
    {.kind = WeatherKind::MORNING,
     .name = "~LIFE_dust",
     .material = LifeMaterials::Light,
     .height = 1.6f,
     .breadth = 0.55f,
     .depth = 2.6f,
     .count = 260,
     .life = 6,
     .size = {0.03f, 0.06f},
     .color = {1, 0.92f, 0.7f, 0.5f},
     .drift = 0.2f,
     .rise = 0.03f,
     .noise = 0.12f},
    {.kind = WeatherKind::SNOW,
     .name = "~LIFE_snow",
     .material = LifeMaterials::Dot,
     .height = 7,
     .depth = 0.5f,
     .count = 2600,
     .life = 7,
     .size = {0.09f, 0.18f},
     .color = {0.97f, 0.98f, 1, 0.95f},
     .drift = 0.8f,
     .rise = -1,
     .noise = 0.35f},
    {.kind = WeatherKind::SNOW,
     .name = "~LIFE_snow_near",
     .material = LifeMaterials::Dot,
     .height = 7,
     .depth = 0.5f,
     .count = 260,
     .life = 6,
     .size = {0.24f, 0.36f},
     .color = {1, 1, 1, 0.55f},
     .drift = 1.1f,
     .rise = -1.3f,
     .noise = 0.5f},
};

ParticleEffect EffectOf(const AirField& field) {
    constexpr float kTownCells = 52;
    constexpr float kFullTurn = 360;
    constexpr float kSpin = 143;
    const float side = TownSpace::Length(kTownCells) * field.breadth;
    // Both curves run over a particle's life from 0 to 1 and are 0 at either end, so nothing pops
    // in or out in mid-air.
    const Curve fade{{0, 0}, {0.12f, 1}, {0.85f, 1}, {1, 0}};
    // Bright at 0.15 and 0.55 of the life: a firefly that lives 5 seconds glows at 0.75 and at
    // 2.75 seconds.
    const Curve twoGlows{{0, 0}, {0.15f, 1}, {0.35f, 0.15f}, {0.55f, 1}, {0.8f, 0.1f}, {1, 0}};

    // Prewarmed, so the air is already full when the town appears. The rate is the count over the
    // longest life: 140 leaves over 7 seconds make 20 a second. As many lives are shorter,
    // somewhat fewer than 140 are in the air, well within the capacity of 2 * 140 + 50 = 330. The
    // wind is read here once and fixed into the effect.
    ParticleEffect effect{
        .loops = true,
        .prewarm = true,
        .capacity = 2 * RoundToInt(field.count) + 50,
        .emission = {.perSecond = field.count / field.life},
        .shape = {.kind = ShapeKind::Box, .size = {side, field.depth, side}},
        .start = {.life = {0.7f * field.life, field.life},
                  .size = field.size,
                  .color = field.color},
        .motion = {.velocity = ZARN_BuildingBurn::Wind() * field.drift + kUp * field.rise,
                   .noise = {.strength = field.noise, .frequency = 0.4f, .scroll = 0.2f}},
        .overLife = {.color = {.alpha = field.blinks ? twoGlows : fade}}};
    // Any angle to begin with, and a turn either way, so that the leaves do not tumble in step.
    if (field.spins) {
        effect.start.rotation = {0, kFullTurn};
        effect.motion.spin = {-kSpin, kSpin};
    }
    return effect;
}

/// Leaves, fireflies, dust or snow.
void FillAir(WeatherKind kind, Handle<Node> parent) {
    for (const AirField& field : kFields) {
        if (field.kind == kind) {
            TownSpace::Emit(std::string(field.name), parent,
                            TownSpace::At(TownSpace::kMiddle, field.height), EffectOf(field),
                            field.material());
        }
    }
}

// ---- Beams of sun

/// Lets a beam grow brighter and fainter.
class Breath : public Component {
public:
    // Keeps the alpha that the beam has now, so the colour must be set before this component is
    // added.
    explicit Breath(Handle<Renderer> shaft) : r(shaft), baseA(shaft->color.a) {}

private:
    void Update() override {
        // Worked out from the first alpha each time, so it cannot wander. The factor swings
        // between 0.3 and 1 about every 12.6 seconds; an alpha of 0.2 goes between 0.06 and 0.2.
        r->color.a = baseA * (0.65f + 0.35f * std::sin(0.5f * Time::Now() + ph));
    }

    Handle<Renderer> r;
    float baseA;
    // Nearly a full turn of the sine, so that the beams do not pulse together.
    float ph = Random::Shared().Range(0.0f, 6.0f);
};

/// The way that the sunlight travels.
Vec3 SunRay() {
    const Handle<Node> sun = Node::FindActive("~ZARN_W3D_root/~ZARN_W3D_sun");
    // Without a sun node, the look's elevation alone gives the direction.
    return sun ? sun->Forward() : Euler(worldWeather.SunElev, 0, 0) * kForward;
}

/// Across the ray, and toward the viewer as far as that goes.
Vec3 FacingAcross(Vec3 ray) {
    constexpr float kAlongTheView = 0.0001f;
    // Taking out the part along the ray leaves a vector square to it, so the flat beam turns about
    // its own axis and stays in line with the light.
    const Vec3 facing = ProjectOnPlane(-ZARN_World3D::TowardCam(), ray);
    // When the view runs almost along the ray, next to nothing is left to normalize, and a level
    // vector across the ray serves instead.
    return Normalized(LengthSquared(facing) > kAlongTheView ? facing : Cross(ray, kUp));
}

/// Stands the beams of a morning's sun in the middle of the town. Their places never change.
void Shafts(Handle<Node> parent) {
    constexpr int kShafts = 14;
    const Vec3 ray = SunRay();
    // The quad's upright axis points back up the ray, so its height becomes the beam's length.
    const Quat rotation = LookRotation(FacingAcross(ray), -ray);
    const float spread = TownSpace::Length(0.45f * 52);
    // The fixed seed gives the same beams at each build. An added or reordered draw in the loop
    // would move them all.
    Random random(7);
    for (int i = 0; i < kShafts; ++i) {
        const float aside = (random.Value() - 0.5f) * spread;
        const float ahead = (random.Value() - 0.5f) * spread;
        const float length = random.Range(10.0f, 15.0f);
        const float width = random.Range(0.7f, 1.7f);

        const Vec3 foot = TownSpace::At(TownSpace::kMiddle) + Vec3(aside, 0, ahead);
        // The quad is placed by its middle, so it is moved half its length up the ray: a beam of
        // 12 has its middle 6 from the foot, and its lower end stands there.
        const auto shaft = TownSpace::Place("~LIFE_shaft", parent, foot - ray * (length / 2))
                               ->Add<MeshRenderer>(Primitives::Quad(), LifeMaterials::Shaft());
        shaft->GetNode()->SetRotation(rotation);
        shaft->GetNode()->SetLocalScale({width, length, 1});
        shaft->color = {1, 0.88f, 0.6f, random.Range(0.2f, 0.3f)};
        shaft->GetNode()->Add<Breath>(shaft);
    }
}

// ---- Distant birds

constexpr OnWhenOne HasDistantBirds{"-zarnbirds"};

/// Distant birds beat their wings.
constexpr OnWhenOne HasWingBeat{"-zarnbirdsheet", true};

/// Distant birds come soon, often, low and near the middle, and are logged.
constexpr OnWhenOne TestsBirds{"-zarnbirdtest"};

// Level and of length 1, so a factor on it is the speed over the ground.
constexpr Vec3 kHeading{0.853034f, 0, 0.5218559f};

/// Logs every few seconds how many birds fly, and where the first of them is.
class BirdProbe : public Component {
    void Update() override {
        if (look_.IsDue(Time::Now())) {
            Report(*GetNode()->Get<ParticleSystem>());
        }
    }

    static void Report(const ParticleSystem& birds) {
        const Handle<Camera> camera = ZARN_World3D::Cam3();
        // Null while no bird is in the air, as front() on an empty list is undefined; the log then
        // shows dashes.
        const Particle* first = birds.ParticleCount() > 0 ? &birds.Particles().front() : nullptr;
        Log::Info("[BIRD] song {} | cam {} | vp {} | pos {} | size {} | playing {}",
                  birds.ParticleCount(), camera ? camera->GetNode()->Name() : "null",
                  first && camera ? Format::Vector(camera->WorldToViewport(first->position)) : "-",
                  first ? Format::Vector(first->position, "0.0") : "-",
                  first ? Format::Number(first->size.x, "0.00") : "-",
                  Format::Bool(birds.IsPlaying()));
    }

    Periodic look_{.seconds = 4, .next = Time::Now() + 4};
};

/// Two pictures side by side: the wings up, and down.
Color SheetAt(Vec2 point) {
    const bool wingsUp = point.x < 0;
    // Each half gets its own middle: x = -0.5 and x = 0.5 both give 0, and the edges of the halves
    // give 1.
    const float across = std::abs(2 * point.x + (wingsUp ? 1.0f : -1.0f));  // 0 at the body
    const float row = 16 * point.y;
    // The height of the wing's midline. At the tip, raised wings reach 9 - 3 = 6 and lowered ones
    // 4 - 6 = -2.
    const float wing =
        wingsUp ? 9 * across - 3 * across * across : 4 * across * across - 6 * across;
    const bool isBody = across < 0.15f && std::abs(row) < 3.5f;
    // The wing thins outward: its half thickness falls from 5.9 at the body to 2.3 at the tip,
    // with the last unit as a soft rim.
    const float feathers = Clamp01((1 - across) * 3.6f + 2.3f - std::abs(row - wing));
    return kWhite.WithAlpha(isBody ? 1 : feathers);
}

ParticleEffect Flock(float townSide) {
    const bool soon = TestsBirds();
    // Time for 1.2 town sides at the middle speed of 2.6: a side of 52 gives 24 seconds. Starting
    // 0.6 of a side before the middle, the birds fade out about as far beyond it.
    const float life = townSide * 1.2f / 2.6f;
    // One burst in each round of the loop. Speeds differ by 5 percent either way, so the flock
    // slowly loosens, and the first cell is drawn by chance to keep the wings out of step. The
    // wing beats are rounded to a whole number, at least one: 24 * 3.2 = 76.8 becomes 77.
    return {
        .duration = soon ? 3.0f : 24.0f,
        .loops = true,
        .capacity = 40,
        .emission = {.bursts = {{.time = soon ? 0.2f : 2.0f, .count = 5, .extra = 4}}},
        .shape = {.kind = ShapeKind::Box, .size = {2.2f, 0.6f, 2.2f}},
        .start = {.life = life, .size = {0.55f, 0.8f}, .color = Color{0.07f, 0.06f, 0.06f, 0.95f}},
        .motion = {.velocity = {kHeading * 2.47f + kUp * -0.05f, kHeading * 2.73f + kUp * 0.08f},
                   .noise = {.strength = 0.25f, .frequency = 0.3f}},
        .overLife = {.color = {.alpha = {{0, 0}, {0.08f, 1}, {0.9f, 1}, {1, 0}}}},
        .sheet = {.columns = HasWingBeat() ? 2 : 1,
                  .firstCell = {0, 2},
                  .cycles = std::max(std::nearbyint(life * 3.2f), 1.0f)}};
}

/// A few painted birds cross the sky now and then.
void SendDistantBirds(Handle<Node> parent) {
    if (!HasDistantBirds()) {
        return;
    }
    // Two square cells of 32 pixels. Painted past the check above, so not before birds are first
    // wanted.
    static const Ref<Material> birdM =
        LifeMaterials::Picture("LIFE_BIRD", PaintColor({64, 32}, SheetAt));
    const bool isTest = TestsBirds();
    const float townSide = TownSpace::Length(52);
    const Vec3 start = TownSpace::At(TownSpace::kMiddle, isTest ? 1.5f : 7.0f) -
                       kHeading * (townSide * (isTest ? 0.08f : 0.6f));
    const auto birds = TownSpace::Emit("~LIFE_birds", parent, start, Flock(townSide), birdM);
    if (isTest) {
        birds->GetNode()->Add<BirdProbe>();
    }
}

}  // namespace

void ZARN_WeatherLife::Build(WeatherKind kind, Handle<Node> parent) {
    static constexpr OnUnlessZero On{"-zarnweatherlife"};
    if (!On()) {
        return;
    }
    // Made after the switch is checked, so a switched-off life leaves no empty node.
    const Handle<Node> life = Node::Create("~LIFE_weather", parent);
    if (kind == WeatherKind::MORNING) {
        Shafts(life);
    }
    FillAir(kind, life);
    Chimneys(kind, life);
    const bool isFairDay =
        kind == WeatherKind::CLEAR || kind == WeatherKind::DUSK || kind == WeatherKind::MORNING;
    if (isFairDay) {
        SendDistantBirds(life);
    }
    Log::Info("[WEATHER] hat song: {} ({} he)", Data::ToString(kind), life->ChildCount());
}

}  // namespace Orvessa::Keepwright
