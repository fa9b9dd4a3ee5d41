#include "home/weather/weather.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/render/painting.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/air_fields.hpp"
#include "home/weather/chimneys.hpp"
#include "home/weather/choice.hpp"
#include "home/weather/distant_birds.hpp"
#include "home/weather/life_materials.hpp"
#include "home/weather/presets.hpp"
#include "home/weather/sky.hpp"
#include "launch/option.hpp"
#include "services/audio/ambient_sound.hpp"
#include "stage/stage.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Lets a beam grow brighter and fainter.
class Breath : public Component {
public:
    explicit Breath(Handle<Renderer> shaft) : r(shaft), baseA(shaft->color.a) {}

private:
    void Update() override {
        r->color.a = baseA * (0.65f + 0.35f * std::sin(0.5f * Time::Now() + ph));
    }

    Handle<Renderer> r;
    float baseA;
    float ph = Random::Shared().Range(0.0f, 6.0f);
};

/// The way that the sunlight travels.
Vec3 SunRay() {
    const Handle<Node> sun = Node::FindActive("~ZARN_W3D_root/~ZARN_W3D_sun");
    return sun ? sun->Forward() : Euler(worldWeather.SunElev, 0, 0) * kForward;
}

/// Across the ray, and toward the viewer as far as that goes.
Vec3 FacingAcross(Vec3 ray) {
    constexpr float kAlongTheView = 0.0001f;
    const Vec3 facing = ProjectOnPlane(-ZARN_World3D::TowardCam(), ray);
    return Normalized(LengthSquared(facing) > kAlongTheView ? facing : Cross(ray, kUp));
}

/// Stands the beams of a morning's sun in the middle of the town. Their places never change.
void Shafts(Handle<Node> parent) {
    constexpr int kShafts = 14;
    const Vec3 ray = SunRay();
    const Quat rotation = LookRotation(FacingAcross(ray), -ray);
    const float spread = TownSpace::Length(0.45f * 52);
    Random random(7);
    for (int i = 0; i < kShafts; ++i) {
        const float aside = (random.Value() - 0.5f) * spread;
        const float ahead = (random.Value() - 0.5f) * spread;
        const float length = random.Range(10.0f, 15.0f);
        const float width = random.Range(0.7f, 1.7f);

        const Vec3 foot = TownSpace::At(TownSpace::kMiddle) + Vec3(aside, 0, ahead);
        const auto shaft = TownSpace::Place("~LIFE_shaft", parent, foot - ray * (length / 2))
                               ->Add<MeshRenderer>(Primitives::Quad(), LifeMaterials::Shaft());
        shaft->GetNode()->SetRotation(rotation);
        shaft->GetNode()->SetLocalScale({width, length, 1});
        shaft->color = {1, 0.88f, 0.6f, random.Range(0.2f, 0.3f)};
        shaft->GetNode()->Add<Breath>(shaft);
    }
}

struct ZARN_WeatherLife {
    static constexpr OnUnlessZero On{"-zarnweatherlife"};

    /// Below `parent`, in the town that is built.
    static void Build(WeatherKind kind, Handle<Node> parent);
};

void ZARN_WeatherLife::Build(WeatherKind kind, Handle<Node> parent) {
    if (!On()) {
        return;
    }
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

/// How many the town gets at most.
constexpr NumberOption Torches{"-zarnweathertorch", 24};

constexpr float kPoleHeight = 1.2f;
constexpr float kPoleWidth = 0.06f;
constexpr float kGlowWidth = 4.4f;

/// Lets a pool of light grow and shrink with its flame.
class TorchFlicker : public Component {
    void OnCreated() override { s0 = GetNode()->LocalScale(); }

    void Update() override {
        const float time = Time::Now();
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
    static const Ref<Material> glowM = GlowMaterial();
    const Handle<Node> torch = TownSpace::Place("~ZARN_Torch", parent, at);

    const Handle<Node> pole = AddCityMesh("~POLE", torch, Primitives::Cylinder(), wood);
    pole->SetLocalPose(kUp * (kPoleHeight / 2), Quat(), {kPoleWidth, kPoleHeight / 2, kPoleWidth});
    ZARN_BuildingBurn::Torch(torch, torch->Layer(), at + kUp * 1.28f, /*size=*/0.36f);

    const Handle<Node> pool = AddCityMesh("~GLOW", torch, Primitives::Quad(), glowM);
    pool->SetLocalPose(kUp * 0.02f, Euler(90, 0, 0), Vec3(kGlowWidth));
    pool->Add<TorchFlicker>();
}

/// Walls and the smallest buildings have none.
bool HasTorch(const Site& site) {
    return !site.decor && site.foot.width >= 2 && !Strings::Contains(site.type, "WALL");
}

/// Stands a burning torch at a corner of the town's buildings, below `parent`.
void BuildTorches(Handle<Node> parent) {
    constexpr float kOutside = 0.75f;  // cells from the building's corner
    const int most = RoundToInt(Torches());
    int made = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (made < most && HasTorch(site)) {
            BuildTorch(parent, TownSpace::At(Vec2(site.foot.Min()) - kOutside));
            ++made;
        }
    }
    Log::Info("[WEATHER] duoc dem: {}", made);
}

struct WeatherSound {
    std::string_view clip;
    float volume = 0;
};

/// What is heard all the time, besides the place's own sounds.
std::vector<WeatherSound> WeatherSounds(WeatherKind kind) {
    switch (kind) {
        case WeatherKind::RAIN:
            return {{"rain_loop_01", 0.35f}, {"wind_loop_01", 0.22f}};
        case WeatherKind::SNOW:
            return {{"wind_loop_01", 0.15f}};
        default:
            return {};
    }
}

/// Birds, crickets, voices; none under snow.
std::string_view AmbienceOf(WeatherKind kind) {
    switch (kind) {
        case WeatherKind::NIGHT:
            return "amb_night_01";
        case WeatherKind::DUSK:
            return "amb_village_evening_01";
        case WeatherKind::RAIN:
            return "amb_rain_roof_01";
        case WeatherKind::CLEAR:
        case WeatherKind::MORNING:
            return "amb_village_day_01";
        case WeatherKind::SNOW:
            break;
    }
    return {};
}

}  // namespace

void ZARN_Weather::Begin(bool battle) {
    const WeatherWish wish = WeatherWish::Read();
    if (wish.off) {
        return;
    }
    Kind kind =
        wish.kind.value_or(SeasonSnow() ? Kind::SNOW : RaidWeather(Random::Shared().Value()));
    if (kind == Kind::NIGHT && !battle) {
        kind = Kind::DUSK;
    }
    Start(kind);
    Log::Info("[WEATHER] {} -> {}", battle ? "tran" : "nha", Data::ToString(kind));
}

void ZARN_Weather::BeginHome() {
    const WeatherWish wish = WeatherWish::Read();
    if (wish.off) {
        return;
    }
    const CalendarDate now = Clock::Now().Date();
    const Kind kind = wish.kind.value_or(SeasonSnow() ? Kind::SNOW : HomeWeather(now));
    if (worldWeather.Active && worldWeather.Now == kind) {
        ZARN_World3D::WeatherLight();
        return;
    }
    Start(kind);
    Log::Info("[WEATHER] nha ({} h) -> {}", now.hour, Data::ToString(kind));
}

void ZARN_Weather::Force(Kind kind) {
    const Kind allowed = SeasonSnow() ? Kind::SNOW : kind;
    Start(allowed);
    Log::Info("[WEATHER] ep -> {}", Data::ToString(allowed));
}

void ZARN_Weather::End() {
    worldWeather = LookOf(Kind::CLEAR);
    worldWeather.Active = false;
    if (inst) {
        inst->Clear();
    }
}

void ZARN_Weather::Start(Kind kind) {
    worldWeather = LookOf(kind);
    if (!inst) {
        inst = CreatePersistent<ZARN_Weather>("~ZARN_Weather");
    }
    inst->Apply();
}

int ZARN_Weather::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_Weather::Apply() {
    Clear();
    storm_.Begin();
    for (const auto& [clip, volume] : WeatherSounds(worldWeather.Now)) {
        loops_.push_back(AmbientSound::Loop(GetNode(), clip, volume));
    }
    if (const std::string_view ambience = AmbienceOf(worldWeather.Now); !ambience.empty()) {
        const float volume = Stage::IsShowing(Stage::View::Battle) ? 0.14f : 0.26f;
        loops_.push_back(AmbientSound::Loop(GetNode(), ambience, volume));
    }
    ZARN_World3D::WeatherLight();
}

void ZARN_Weather::Clear() {
    rain_.Stop();
    for (const Handle<AudioSource>& loop : loops_) {
        if (loop) {
            loop->DestroyNow();
        }
    }
    loops_.clear();
    Remove(inTown_);
    inTown_ = {};
}

void ZARN_Weather::FillTown() {
    inTown_ = TownSpace::Place("~ZARN_WeatherTown", TownSpace::Root(), Vec3(0));
    if (worldWeather.Now == Kind::NIGHT) {
        BuildTorches(inTown_);
    }
    ZARN_WeatherLife::Build(worldWeather.Now, inTown_);
}

void ZARN_Weather::Update() {
    CloudTick();
    SwayPlants();
    if (!worldWeather.Active) {
        return;
    }
    if (!inTown_ && TownSpace::Root()) {
        FillTown();
    }
    if (worldWeather.Raining) {
        rain_.Fall();
        storm_.Tick(GetNode());
    }
}

}  // namespace Orvessa::Keepwright
