/*
 * Builds the visible land of a war in the room's scene and lights it. Furnish drops what belonged
 * to the earlier scene; if the war has a generated ground, it sets up the height lookup and then
 * makes ground, bridges, plants and sun, in that order, because the plan for the plants takes the
 * bridges as input. From then on a filled `terrain_` tells Draw that there is land to look after:
 * it moves the cloud shadows and, once the villages stand, logs the build.
 */
#include "realtime/war/land/war_scene.hpp"

#include <vector>

#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/assets/properties.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/war/land/kv_ground.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/post.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne IgnoresWeather{"-zarnkvneutral", true};
constexpr NumberOption CloudDarkness{"-zarnkvcloud", 0.32f};

constexpr int kCloudSide = 256;  // texels

// If several lights match, the last one visited wins. If none does, the handle stays empty, which
// KvSun allows for.
Handle<Light> SunOfTown() {
    Handle<Light> sun;
    Light::ForEachActive([&](Light& light) {
        if (light.kind == LightKind::Directional &&
            (light.layers & LayerBit(ZARN_World3D::LAYER)) != 0) {
            sun = &light;
        }
    });
    return sun;
}

/// Smooth lumps: random values on a grid of `cells` a side, which begins anew at its end.
class Lumps {
public:
    Lumps(int cells, Random& random) : cells_(cells), values_(cells * cells) {
        std::ranges::generate(values_, [&] { return random.Value(); });
    }

    // Scales the texel to the grid and blends the four values round it, first along x, then along
    // y. With 4 cells, column 255 gives x = 3.98, so it blends grid columns 3 and 4, and `Value`
    // wraps 4 to 0. That wrap makes the right edge run on into the left one.
    float At(int column, int row) const {
        const float x = static_cast<float>(cells_ * column) / kCloudSide;
        const float y = static_cast<float>(cells_ * row) / kCloudSide;
        const int ix = ToInt(x);
        const int iy = ToInt(y);
        const float tx = x - static_cast<float>(ix);
        return SmoothStep(SmoothStep(Value(ix, iy), Value(ix + 1, iy), tx),
                          SmoothStep(Value(ix, iy + 1), Value(ix + 1, iy + 1), tx),
                          y - static_cast<float>(iy));
    }

private:
    float Value(int x, int y) const { return values_[y % cells_ * cells_ + x % cells_]; }

    int cells_;
    std::vector<float> values_;
};

// Adds up grids of 4, 8, 16 and 32 cells, each with half the share of the one before: 0.533,
// 0.267, 0.133 and 0.067, together 1. `kWhole` is 1 + 1/2 + 1/4 + 1/8, so it must change along
// with `kOctaves`; a fifth octave would make it 1.9375.
Ref<Texture> PaintClouds() {
    constexpr int kOctaves = 4;
    constexpr float kWhole = 1.875f;  // the octaves' shares together
    // The fixed seed paints the same clouds in every run. The octaves draw from this one generator
    // in turn, so their order matters too.
    Random random(11);
    std::vector<Lumps> octaves;
    for (int octave = 0; octave < kOctaves; ++octave) {
        octaves.emplace_back(4 << octave, random);
    }
    Bitmap picture(kCloudSide, kCloudSide);
    for (int row = 0; row < kCloudSide; ++row) {
        for (int column = 0; column < kCloudSide; ++column) {
            float shade = 0.0f;
            float share = 1.0f / kWhole;
            for (const Lumps& lumps : octaves) {
                shade += share * lumps.At(column, row);
                share /= 2;
            }
            const auto grey = static_cast<std::uint8_t>(Clamp(255.0f * shade, 0.0f, 255.0f));
            picture.At(column, row) = {grey, grey, grey, 255};
        }
    }
    const auto clouds = std::make_shared<Texture>(
        std::move(picture), Sampling{.wrap = TextureWrap::Repeat, .mipmaps = true});
    clouds->SetName("KV_CLOUD");
    return clouds;
}

/// Patches of shade, which repeat without a seam.
const Ref<Texture>& KvCloudTex() {
    static const Ref<Texture> kvCloudTex = PaintClouds();
    return kvCloudTex;
}

/// Once a frame, lets the shadows of the clouds drift over the land.
void MoveClouds() {
    constexpr Vec2 kWind{1.4f, 0.6f};  // metres a second
    constexpr float kPictureMetres = 150.0f;
    // Packs the drift in metres into x and y, the darkness into z and the picture's width into w.
    // After 100 seconds the drift is (140, 60).
    ShaderGlobals().SetVector("_KvCloud", {kWind * Time::Now(), CloudDarkness(), kPictureMetres});
}

constexpr OnWhenOne HasPhotographs{"-zarnkvph", true};

// How much grows at the most. Phones get less.
constexpr IntegerOption MostTrees{"-zarnkvtrees"};
constexpr IntegerOption MostOnBanks{"-zarnkvbank"};
constexpr IntegerOption MostOnFields{"-zarnkvfield"};

/// The rocks are darker than those of the town, which are seen closer.
Handle<Node> AddRock(Handle<Node> root, Vec3 at, const WarGrowth& growth) {
    // Made with the first rock and shared by all later ones, so a change to it shows on every
    // rock.
    static const Ref<Material> mossy =
        WorldMaterial("KV_ROCK", "ZARN_W3DKIT/P_ROCKS_01_0", {0.56f, 0.56f, 0.5f});
    const Handle<Node> rock = MpKit::BfKit(
        root, {.path = "P_ROCKS", .height = growth.height, .at = at, .yaw = growth.yaw});
    if (rock) {
        SetEveryMaterial(rock, mossy);
    }
    return rock;
}

}  // namespace

// Swaps in the war's values and keeps the town's for the destructor. Two of these must not
// overlap: the second would save the warm colour as the town's own and multiply the intensity by
// 1.08 once more.
KvSun::KvSun() : sun_(SunOfTown()) {
    constexpr Color kWarm{1, 0.97f, 0.92f};
    constexpr float kBrighter = 1.08f;
    if (sun_) {
        kvSunCol0 = std::exchange(sun_->color, kWarm);
        kvSunI0 = std::exchange(sun_->intensity, sun_->intensity * kBrighter);
        ZARN_Post::Neutral = IgnoresWeather();
    }
}

KvSun::~KvSun() {
    ZARN_Post::Neutral = false;
    if (sun_) {
        sun_->color = kvSunCol0;
        sun_->intensity = kvSunI0;
    }
}

void MpWarScene::Furnish() {
    // Ending the old KvSun here gives the town its light back even if no new land is built below.
    sun_.reset();
    terrain_.reset();
    MpWar& war = *lab.Find<MpWar>();
    if (war.kv && war.land.kvG) {
        war.kvBridges.clear();
        // The lookup holds a reference to the war and asks it anew for each point, so `MpWar` must
        // outlive `terrain_`.
        terrain_.emplace(lab.scene, [&war](float x, float z) { return war.KvGroundY({x, z}); });
        KvBuildScene();
    }
}

void MpWarScene::Draw(float /*dt*/) {
    if (!terrain_) {
        return;
    }
    MoveClouds();
    // `isLogged_` starts out true and is cleared only by KvBuildScene, so each build is logged
    // once, in the first frame in which all villages stand.
    if (const auto& villages = *lab.Find<MpWarVillages>(); !isLogged_ && villages.AreBuilt()) {
        LogScene(villages);
    }
}

// The ground must come first and the bridges second: the growth plan reads `war.kvBridges`, which
// KvBridges has just filled. The time taken covers all steps up to the sun, but not the villages,
// which are built over later frames.
void MpWarScene::KvBuildScene() {
    const double start = ZARN_MpLab::Now();
    BuildGround();
    KvBridges();
    const MpWar& war = *lab.Find<MpWar>();
    const WarGrowthPlan plan{*war.land.kvG, war.kvBridges, war.land.kvSeed};
    const bool isPhone = Platform().IsMobile();
    // A number given at launch overrides both defaults, on phones as well.
    kvTrees = Plant(plan.Forest(MostTrees.Or(isPhone ? 900 : 2200)));
    const int bank = Plant(plan.KvRiverside(MostOnBanks.Or(isPhone ? 250 : 700)));
    const int field = Plant(plan.KvFieldScatter(MostOnFields.Or(isPhone ? 260 : 700)));
    sun_.emplace();

    buildMs_ = ZARN_MpLab::Now() - start;
    isLogged_ = false;
    Log::Info("[KV] dong trong {}", field);
    Log::Info("[KV] ven song {}", bank);
}

/// Once the villages stand.
void MpWarScene::LogScene(const MpWarVillages& villages) {
    isLogged_ = true;
    Log::Info("[KV] dung canh {} ms | lang {} | tuong {} | cay {} | nha LOD {}", F(buildMs_),
              lab.Find<MpWar>()->land.kvG->Plots.size(), villages.kvWalls, kvTrees,
              villages.LodCount());
    lab.log.L(fmt::format("KV_SCENE,{},walls={},trees={},lods={}", F(ZARN_MpLab::Now()),
                          villages.kvWalls, kvTrees, villages.LodCount()));
}

void MpWarScene::BuildGround() const {
    constexpr Vec4 kNoHaze{100000, 1000000, 0, 0};
    constexpr Color kHaze{0.68f, 0.76f, 0.84f};
    ShaderGlobals().SetVector("_KvFog", kNoHaze);
    ShaderGlobals().SetColor("_KvFogCol", kHaze);

    ZARN_W3DShadow::KeepOff(lab.scene.root);  // they need level ground
    const Handle<Node> root = Node::Create("~kv_ground", lab.scene.root);
    const Ref<Material> terrain = WarTerrainMaterial(HasPhotographs());
    terrain->SetTexture("_Cloud", KvCloudTex());
    lab.Find<MpWar>()->land.kvG->Build(root, terrain, WarWaterMaterial(), ZARN_World3D::LAYER);
}

/// Gives how many there are models for.
int MpWarScene::Plant(const std::vector<WarGrowth>& growths) const {
    int planted = 0;
    for (const WarGrowth& growth : growths) {
        // Finds the point on the land, then lowers it by `sunk`, so that the foot of the model is
        // below the surface.
        const Vec3 at = lab.scene.G(InRoom(growth.at)) - kUp * growth.sunk;
        const Handle<Node> model = growth.IsRock()
                                       ? AddRock(lab.scene.root, at, growth)
                                       : MpKit::Tree(lab.scene.root, {.species = growth.species,
                                                                      .at = at,
                                                                      .height = growth.height,
                                                                      .yaw = growth.yaw});
        // A growth without a model is passed over, so the result can be smaller than the list.
        planted += model ? 1 : 0;
    }
    return planted;
}

void MpWarScene::KvBridges() const {
    MpWar& war = *lab.Find<MpWar>();
    // The plan is stored in the war before anything is built, and the loop works on those stored
    // bridges, not on copies.
    war.kvBridges = PlanKvBridges(*war.land.kvG);
    for (KvBridge& bridge : war.kvBridges) {
        BuildKvBridge(bridge, lab.scene.root, *war.land.kvG);
    }
}

}  // namespace Orvessa::Keepwright
