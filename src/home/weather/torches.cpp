/*
 * Puts torches beside larger buildings, each made of a pole, a flame and a flickering pool of
 * light on the ground. BuildTorches picks the sites and the corner, and BuildTorch assembles the
 * parts. Nothing remembers earlier torches, so a second call adds a second set.
 */
#include "home/weather/torches.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/render/painting.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/weather/life_materials.hpp"
#include "launch/option.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How many the town gets at most.
constexpr NumberOption Torches{"-zarnweathertorch", 24};

constexpr float kPoleHeight = 1.2f;
constexpr float kPoleWidth = 0.06f;
constexpr float kGlowWidth = 4.4f;

/// Lets a pool of light grow and shrink with its flame.
class TorchFlicker : public Component {
    // The flicker scales from this size, so BuildTorch poses the pool before it adds the
    // component.
    void OnCreated() override { s0 = GetNode()->LocalScale(); }

    void Update() override {
        const float time = Time::Now();
        // A slow and a fast noise, weighted to a sum of 1. For noise from 0 to 1 the scale runs
        // from 0.88 to 1.1, so the pool is about 3.9 to 4.8 m wide.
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
    // Shared by all the torches; the flicker changes a node's scale and leaves the material alone.
    static const Ref<Material> glowM = GlowMaterial();
    const Handle<Node> torch = TownSpace::Place("~ZARN_Torch", parent, at);

    const Handle<Node> pole = AddCityMesh("~POLE", torch, Primitives::Cylinder(), wood);
    pole->SetLocalPose(kUp * (kPoleHeight / 2), Quat(), {kPoleWidth, kPoleHeight / 2, kPoleWidth});
    // The flame gets a place built from `at`, not one local to the torch, and sits 0.08 above the
    // pole's top.
    ZARN_BuildingBurn::Torch(torch, torch->Layer(), at + kUp * 1.28f, /*size=*/0.36f);

    const Handle<Node> pool = AddCityMesh("~GLOW", torch, Primitives::Quad(), glowM);
    // Laid flat, and lifted a little so that it does not coincide with the ground.
    pool->SetLocalPose(kUp * 0.02f, Euler(90, 0, 0), Vec3(kGlowWidth));
    pool->Add<TorchFlicker>();
}

/// Walls and the smallest buildings have none.
bool HasTorch(const Site& site) {
    return !site.decor && site.foot.width >= 2 && !Strings::Contains(site.type, "WALL");
}

}  // namespace

void BuildTorches(Handle<Node> parent) {
    constexpr float kOutside = 0.75f;  // cells from the building's corner
    const int most = RoundToInt(Torches());
    int made = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        // Past the limit the loop builds nothing more, so the order of the sites decides which go
        // without.
        if (made < most && HasTorch(site)) {
            BuildTorch(parent, TownSpace::At(Vec2(site.foot.Min()) - kOutside));
            ++made;
        }
    }
    Log::Info("[WEATHER] duoc dem: {}", made);
}

}  // namespace Orvessa::Keepwright
