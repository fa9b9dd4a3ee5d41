/*
 * Builds what a war's land shows: ground, bridges, trees, growth on banks and fields, and the
 * light. Furnish clears the earlier scene's light and terrain and builds anew if there is a war
 * with land. Draw then moves the clouds, and reports on the scene once the villages stand. The
 * terrain also serves as the sign that there is a scene to draw.
 */
#include "realtime/war/scene/war_scene.hpp"

#include "core/log.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/properties.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/war/ground/war_materials.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/planar_shadow.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne HasPhotographs{"-zarnkvph", true};

// How much grows at the most. Phones get less.
constexpr IntegerOption MostTrees{"-zarnkvtrees"};
// These have no default here, since the fallback depends on the platform and is chosen in
// KvBuildScene.
constexpr IntegerOption MostOnBanks{"-zarnkvbank"};
constexpr IntegerOption MostOnFields{"-zarnkvfield"};

/// Darker than those of the town, which are seen closer.
Handle<Node> AddRock(Handle<Node> root, Vec3 at, const WarGrowth& growth) {
    // Made at the first rock and shared by those that follow, so changing it for one changes them
    // all.
    static const Ref<Material> mossy =
        LitMaterial("KV_ROCK", "ZARN_W3DKIT/P_ROCKS_01_0", {0.56f, 0.56f, 0.5f});
    const Handle<Node> rock = MpKit::BfKit(
        root, {.path = "P_ROCKS", .height = growth.height, .at = at, .yaw = growth.yaw});
    // The model may be missing. The empty handle is passed on, and Plant leaves it out of the
    // count.
    if (rock) {
        SetEveryMaterial(rock, mossy);
    }
    return rock;
}

}  // namespace

void MpWarScene::Furnish() {
    // Done even when no new war follows: dropping the sun is what gives the town its own light
    // back.
    sun_.reset();
    terrain_.reset();
    MpWar& war = *lab.Find<MpWar>();
    if (war.kv && war.land.kvG) {
        war.kvBridges.clear();
        // The terrain keeps a function that refers to the war itself, so heights follow the war's
        // current land. The war has to outlive the terrain.
        terrain_.emplace(lab.scene, [&war](float x, float z) { return war.KvGroundY({x, z}); });
        KvBuildScene();
    }
}

void MpWarScene::Draw(float /*dt*/) {
    if (!terrain_) {
        return;
    }
    MoveClouds();
    // The villages may be finished some frames later than the land, hence the wait. The flag makes
    // this happen once for each scene built.
    if (const auto& villages = *lab.Find<MpWarVillages>(); !isLogged_ && villages.AreBuilt()) {
        LogScene(villages);
    }
}

void MpWarScene::KvBuildScene() {
    const double start = ZARN_MpLab::Now();
    BuildGround();
    // Bridges come before the plan of growth, which takes the finished list of them. In the other
    // order it would know of none.
    KvBridges();
    const MpWar& war = *lab.Find<MpWar>();
    const WarGrowthPlan plan{*war.land.kvG, war.kvBridges, war.land.kvSeed};
    const bool isPhone = Platform().IsMobile();
    // An option overrides the platform's number. Otherwise the plan gets 2200 as the limit, or 900
    // on a phone, and kvTrees may end up lower where a model is missing.
    kvTrees = Plant(plan.Forest(MostTrees.Or(isPhone ? 900 : 2200)));
    const int bank = Plant(plan.KvRiverside(MostOnBanks.Or(isPhone ? 250 : 700)));
    const int field = Plant(plan.KvFieldScatter(MostOnFields.Or(isPhone ? 260 : 700)));
    sun_.emplace();

    // Measured here but logged later, together with the figures of the villages. It covers the
    // land alone, not the wait for them.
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
    // The same picture that MoveClouds shifts each frame; the material needs it set once.
    terrain->SetTexture("_Cloud", KvCloudTex());
    lab.Find<MpWar>()->land.kvG->Build(root, terrain, WarWaterMaterial(), ZARN_World3D::LAYER);
}

/// Gives how many there are models for.
int MpWarScene::Plant(const std::vector<WarGrowth>& growths) const {
    int planted = 0;
    for (const WarGrowth& growth : growths) {
        // Sunk below the ground's height: with the ground at 3 metres and 0.2 sunk, the foot
        // stands at 2.8.
        const Vec3 at = lab.scene.G(InRoom(growth.at)) - kUp * growth.sunk;
        const Handle<Node> model = growth.IsRock()
                                       ? AddRock(lab.scene.root, at, growth)
                                       : MpKit::Tree(lab.scene.root, {.species = growth.species,
                                                                      .at = at,
                                                                      .height = growth.height,
                                                                      .yaw = growth.yaw});
        planted += model ? 1 : 0;
    }
    return planted;
}

void MpWarScene::KvBridges() const {
    MpWar& war = *lab.Find<MpWar>();
    // The plan is stored in the war before anything is built, and each bridge is built from its
    // entry there, so that others can use the same list.
    war.kvBridges = PlanKvBridges(*war.land.kvG);
    for (KvBridge& bridge : war.kvBridges) {
        BuildKvBridge(bridge, lab.scene.root, *war.land.kvG);
    }
}

}  // namespace Orvessa::Keepwright
