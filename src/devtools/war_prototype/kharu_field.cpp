/*
 * Builds the scenery of a war field under the scene's root: land and water, towns on their plots,
 * bridges, trees, rocks and rings of huts. Build runs these steps on one KharuField, whose lists
 * and totals are then there for callers to read. PlantTrees and LayRocks draw from the same
 * Random, one after the other, so a change in how many numbers the trees take also moves the
 * rocks. Count adds renderers and triangles to the totals for the nodes handed to it.
 */
#include "devtools/war_prototype/kharu_field.hpp"

#include <algorithm>
#include <functional>

#include "core/log.hpp"
#include "devtools/war_prototype/kharu_kit.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"
#include "launch/option.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/war/land/bridges.hpp"
#include "realtime/war/land/kv_ground.hpp"
#include "services/resources/res.hpp"
#include "sim/war_map/war_noise.hpp"
#include "sim/war_map/war_point.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/plants.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Cost {
    int triangles = 0;
    int ofFullDetail = 0;
    std::string line;  ///< begins with the triangles, so that lines sort by them
};

// Goes by the name alone: "hut_LOD0" and a plain "hut" both count as full detail, "hut_LOD1" does
// not.
bool HasFullDetail(std::string_view name) {
    return name.find("_LOD1") == name.npos && name.find("_LOD2") == name.npos;
}

// Sums the enabled renderers that have a mesh. Levels of detail are separate renderers, so their
// triangles are added together here.
Cost CostOf(Handle<Node> thing) {
    constexpr std::size_t kLongest = 89;
    Cost cost;
    int renderers = 0;
    std::string parts;
    for (const Handle<MeshRenderer>& part : thing->GetAllInTree<MeshRenderer>()) {
        if (!part->Enabled() || !part->mesh) {
            continue;
        }
        const int triangles = part->mesh->TriangleCount();
        const std::string& name = part->GetNode()->Name();
        ++renderers;
        cost.triangles += triangles;
        cost.ofFullDetail += HasFullDetail(name) ? triangles : 0;
        // The length is checked before adding, so the text may run past the limit by one entry: at
        // 89 characters another part is still added, at 90 none.
        if (parts.size() <= kLongest) {
            parts += fmt::format("{}:{} ", name, triangles);
        }
    }
    // Padding to nine digits makes the order of the text the order of the numbers: 000012000 sorts
    // above 000000950, whereas a bare "950" would sort above "12000".
    cost.line = fmt::format("{:09} {} r={} lod={} | {}", cost.triangles, thing->Name(), renderers,
                            thing->Get<LodGroup>() ? "True" : "False", parts);
    return cost;
}

/// Logs how many triangles the things in a base have, and the dearest dozen of them.
void LogBaseCost(Handle<Node> detail) {
    constexpr std::size_t kLinesShown = 12;
    int triangles = 0;
    int ofFullDetail = 0;
    std::vector<std::string> lines;
    for (const Handle<Node>& thing : detail->Children()) {
        Cost cost = CostOf(thing);
        triangles += cost.triangles;
        ofFullDetail += cost.ofFullDetail;
        lines.push_back(std::move(cost.line));
    }
    std::ranges::sort(lines, std::greater());
    // Must come before the list is cut, since the last number logged is that of all the things in
    // the base.
    Log::Info("[KHARU] DIAG BASE tong={} lod0={} cong trinh={}", triangles, ofFullDetail,
              lines.size());
    // The minimum keeps a base of fewer than twelve things from being filled up with empty lines.
    lines.resize(std::min(lines.size(), kLinesShown));
    for (const std::string& line : lines) {
        Log::Info("[KHARU] DIAG {}", line);
    }
}

/// How many trees and rocks are asked for.
constexpr NumberOption TreesWanted{"-zarnkvtrees", 1400};
constexpr NumberOption RocksWanted{"-zarnkvrocks", 260};

/// How much larger the towns are than at home.
constexpr NumberOption TownScale{"-zarnkvbase", WarPlot::kScale};

/// Towns have their walls and gates.
constexpr OnWhenOne HasWalls{"-zarnkvwalls", true};

/// Without its own shader, a surface is shown with the town's.
void LogShaders() {
    const auto found = [](const char* name) {
        const bool loaded = ZARN_Res::Load<Shader>(std::string("ZARN_World3D/") + name) != nullptr;
        return loaded ? "True" : "False";
    };
    Log::Info("[KHARU] shader terrain={} water={} lit={}", found("ZARN_KvTerrain"),
              found("ZARN_KvWater"), found("ZARN_W3DLit"));
}

/// Keeps the coarsest useful level in view from afar.
void SeeFromAfar(Handle<Node> tree) {
    constexpr std::size_t kMostLevels = 3;
    constexpr float kSmallest = 0.003f;  // of the picture's height
    for (const Handle<LodGroup>& group : tree->GetAllInTree<LodGroup>(Inactive::Include)) {
        std::vector<LodLevel> levels = group->Levels();
        while (levels.size() > kMostLevels) {
            // Switched off before their level is dropped: the group will no longer list these
            // renderers, and left on they would be drawn along with the kept levels.
            for (const Handle<Renderer>& renderer : levels.back().renderers) {
                renderer->SetEnabled(false);
            }
            levels.pop_back();
        }
        if (!levels.empty()) {
            // With five levels, the last two are gone by now and the third stays down to 0.003 of
            // the height, about 3 pixels of 1080.
            levels.back().minScreenShare = kSmallest;
            group->SetLevels(std::move(levels));
        }
    }
}

Handle<Node> AddTree(Handle<Node> parent, const Model& model, float height, float degrees) {
    const Handle<Node> tree = model.Instantiate(parent);
    tree->SetLayerOfTree(KitLibrary::Layer);
    for (const Handle<Renderer>& part : tree->GetAllInTree<Renderer>(Inactive::Include)) {
        std::ranges::transform(part->materials, part->materials.begin(), PlantMaterial);
    }
    MpKit::FitHeight(tree, height);
    // The turn stands on the left, so it comes after the model's own rotation and goes round the
    // parent's upright axis. The other way round, a model that is stored lying down would tip
    // over.
    tree->SetLocalRotation(YawTurn(degrees) * tree->LocalRotation());
    SeeFromAfar(tree);
    return tree;
}

}  // namespace

KharuField KharuField::Build(const KharuScene& scene, std::span<const Data::Building> town,
                             Random& random) {
    KharuField field;
    field.BuildGround(scene);
    field.BuildBases(scene, town);
    field.BuildBridges(scene);
    field.PlantTrees(scene, random);
    field.LayRocks(scene, random);
    field.BuildHamlets(scene);
    return field;
}

void KharuField::BuildGround(const KharuScene& scene) {
    const ZARN_KvTerrain& land = scene.field.terrain;
    // The noise shifts the distance before the step, so the worn strip gets a ragged edge: 3 from
    // the road with a noise of -0.5 counts as 2.4.
    const auto wearAt = [&scene](MpPoint at, float noise) {
        const float distance = scene.field.RoadDist(at.x, at.z) + 1.2f * noise;
        return 1 - WarNoise::SStep(1.6f, 3.6f, distance);
    };
    LogShaders();
    const Ref<Material> water = WarWaterMaterial();
    water->SetColor("_SkyCol", KharuScene::FOG);
    gTerrain = ShowLand({.SizeX = land.SizeX,
                         .SizeZ = land.SizeZ,
                         .Cell = land.Cell,
                         .SeaLevel = land.SeaLevel,
                         .heights = land.H,
                         .plots = land.Plots,
                         .plotRadius = land.PlotRadius,
                         .wearAt = wearAt},
                        scene.root, WarTerrainMaterial(false), water, KitLibrary::Layer);
    // Runs while the water is still in the list, so that the totals include it.
    std::ranges::for_each(gTerrain, [this](Handle<Node> piece) { Count(piece); });
    gTerrain.pop_back();  // the water is no ground
}

void KharuField::BuildBases(const KharuScene& scene, std::span<const Data::Building> town) {
    constexpr float kFlagHeight = 7;
    const ZARN_KvTerrain& land = scene.field.terrain;
    const float scale = TownScale();
    const bool withWalls = HasWalls();
    // Half a plot's side at the town's scale, and a little more. The flags hang from the base
    // node, which is not scaled, so the scale has to be worked in here.
    const float corner = WarPlot::kSide * WarPlot::CELL / 2 * scale + 1.5f;
    // The first half of the plots is team 0, the rest team 1; of five plots, two and three. The
    // namespace is spelled out because the member Count hides the free function.
    const int sides = Orvessa::Count(land.Plots) / 2;
    for (int i = 0; i < Orvessa::Count(land.Plots); ++i) {
        const WarPlot plot = WarPlot::Facing(land.Plots[i], {land.SizeX / 2, land.SizeZ / 2});
        KharuBase base{.team = i < sides ? 0 : 1,
                       .c = scene.OnGround(plot.centre),
                       .node = AddWorldNode("BASE_" + std::to_string(i), scene.root)};
        base.node->SetLocalPosition(base.c);
        base.node->SetLocalRotation(YawTurn(plot.HeadingDegrees()));

        const Handle<Node> detail = AddWorldNode("detail", base.node);
        detail->SetLocalScale(scale);
        // The field's list of lods is handed to each town in turn, while the buildings go to the
        // base's own list.
        const ZARN_KvVillage::WallCount built =
            ZARN_KvVillage::Build(detail, town, {lods, &base.blds}, withWalls);
        walls.wallPieces += built.wallPieces;
        walls.gates += built.gates;
        // Takes in the town alone: the flags are children of the base node, beside "detail", and
        // stay out of the totals.
        Count(detail);
        // One log is enough, as the bases are all built from the same town at the same scale.
        if (i == 0) {
            LogBaseCost(detail);
        }
        for (const Vec2& side : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)}) {
            Flag(base.node, Vec3(side.x, 0, side.y) * corner, kFlagHeight, BannerOf(base.team));
        }
        bases.push_back(std::move(base));
    }
    if (!bases.empty()) {
        // The gold flag marks the player's base, which is the first. Its place turns with the
        // base, but does not follow the town's scale.
        Flag(bases.front().node, {0, 0, 26.479876f}, 12, Banner::Own);
    }
}

void KharuField::BuildBridges(const KharuScene& scene) {
    const ZARN_KvTerrain& land = scene.field.terrain;
    for (const float ford : land.FordZ()) {
        const float middle = land.RiverX(ford);
        // The bridge reaches 3.5 past the water on both sides: a river at x 60 with a half width
        // of 8 is spanned from 48.5 to 71.5.
        const float half = land.RiverHalfAt(ford) + 3.5f;
        // The y of this Vec2 is the field's z.
        const auto ground = [&land](Vec2 at) { return land.HeightAt(at.x, at.y); };
        const BridgeSpan span{{middle - half, ford}, {middle + half, ford}, {1.4f, 0.25f}};
        Count(AddTimberBridge(scene.root, span, land.SeaLevel, ground));
    }
}

void KharuField::PlantTrees(const KharuScene& scene, Random& random) {
    constexpr int kSeed = 11;
    constexpr float kFromRoad = 4;
    const int wanted = RoundToInt(TreesWanted());
    // The seed is fixed, so the places do not depend on `random`, which picks species, turn and
    // height. Places too near a road, or without a model, are dropped and not replaced.
    for (const WarPoint& place : scene.field.terrain.ScatterTrees(kSeed, wanted)) {
        if (scene.field.RoadDist(place.x, place.z) < kFromRoad) {
            continue;
        }
        const std::string_view species = TREES[random.Range(0, Orvessa::Count(TREES))];
        const Ref<Model> model = KitLibrary::Src(fmt::format("VEG/{}", species), true);
        if (!model) {
            continue;
        }
        const auto degrees = static_cast<float>(random.Range(0, 360));
        // Bamboo comes out 4 to 6.5 high, the others 5.6 to 9.1.
        const float height = (species == kBamboo ? 5 : 7) * random.Range(0.8f, 1.3f);
        const Handle<Node> tree = AddTree(scene.root, *model, height, degrees);
        // Sunk a little, so that the foot of the trunk does not hang over sloping ground.
        tree->SetLocalPosition({place.x, place.y - 0.1f, place.z});
        gTrees.push_back(tree);
    }
}

void KharuField::LayRocks(const KharuScene& scene, Random& random) {
    constexpr int kTriesEach = 30;
    constexpr float kMargin = 4;
    constexpr float kFromRoad = 3;
    const ZARN_KvTerrain& land = scene.field.terrain;
    const int wanted = RoundToInt(RocksWanted());
    // Most random places may be unfit, so the tries are capped: 260 rocks get at most 7800, and
    // the field may end up with fewer rocks than wanted.
    for (int i = 0; i < kTriesEach * wanted && Orvessa::Count(gRocks) < wanted; ++i) {
        // Braces fix the order of the draws, x before z. In a call with parentheses the compiler
        // could choose, and the same seed could give another field.
        const MpPoint at{kMargin + (land.SizeX - 2 * kMargin) * random.Value(),
                         kMargin + (land.SizeZ - 2 * kMargin) * random.Value()};
        const Vec3 place = scene.OnGround(at);
        const float upright = land.NormalAt(at.x, at.z).y;
        // The chance stands last, so a number is drawn just for places at the right height. Moving
        // it forward would shift all later draws.
        const bool onShore =
            place.y < 1.6f && place.y > land.SeaLevel + 0.2f && random.Chance(0.25f);
        // For a normal of length 1 this is ground that slopes by about 22 to 53 degrees.
        const bool onSlope = upright > 0.6f && upright < 0.93f;
        if (!(onShore || onSlope) || scene.field.RoadDist(at.x, at.z) < kFromRoad ||
            Spacing(at, land.Plots) < land.PlotRadius + 2) {
            continue;
        }
        const Handle<Node> rock = RockGo(scene.root, 1, static_cast<std::uint32_t>(i));
        // Without a rock to show, the whole laying ends, not just this try.
        if (!rock) {
            return;
        }
        // Rocks on a slope are 0.84 to 2.76 high, those on the shore 0.42 to 1.38. A place that is
        // both counts as slope.
        MpKit::FitHeight(rock, (onSlope ? 1.2f : 0.6f) * random.Range(0.7f, 2.3f));
        const Vec3 tilt{random.Range(-10.0f, 10.0f), random.Range(0.0f, 360.0f),
                        random.Range(-10.0f, 10.0f)};
        rock->SetLocalRotation(Euler(tilt) * rock->LocalRotation());
        rock->SetLocalPosition(place - kUp * 0.25f);
        Count(rock);
        gRocks.push_back(rock);
    }
}

/// Five huts in a ring.
void KharuField::BuildHamlets(const KharuScene& scene) {
    constexpr int kHuts = 5;
    constexpr float kRadius = 9;
    constexpr int kHutCells = 5;
    for (const WarPoint& village : scene.field.terrain.NeutralVillages) {
        for (int i = 0; i < kHuts; ++i) {
            const Handle<Node> hut =
                KitLibrary::IconModel(Data::BuildingID::buildershut, 1, scene.root);
            // One missing model ends all the hamlets, as they use the same hut.
            if (!hut) {
                return;
            }
            const float degrees = 360.0f / kHuts * static_cast<float>(i);
            const Vec3 outward = YawTurn(-degrees) * kRight;
            ZARN_KvVillage::FitFoot(hut, kHutCells, kHutCells);
            hut->SetLocalPosition(
                scene.OnGround(village.Ground() + MpPoint{outward.x, outward.z} * kRadius));
            // The hut turns back by the same angle as `outward`, so each of the five, 72 degrees
            // apart, shows the same side to the middle.
            hut->SetLocalRotation(YawTurn(90 - degrees) * hut->LocalRotation());
            Count(hut);
        }
    }
}

// Unlike CostOf, it takes in inactive and disabled parts, and counts a renderer without a mesh as
// an object of no triangles.
void KharuField::Count(Handle<Node> node) {
    for (const Handle<MeshRenderer>& part : node->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        ++objCount;
        totalTris += part->mesh ? part->mesh->TriangleCount() : 0;
    }
}

std::vector<Handle<Node>> KharuField::Group(std::string_view name) const {
    if (name == "bases") {
        std::vector<Handle<Node>> nodes;
        for (const KharuBase& base : bases) {
            nodes.push_back(base.node);
        }
        return nodes;
    }
    // The pairs hold references, so no list is copied until the one asked for is returned.
    const std::pair<std::string_view, const std::vector<Handle<Node>>&> groups[] = {
        {"trees", gTrees}, {"rocks", gRocks}, {"terrain", gTerrain}};
    for (const auto& [group, nodes] : groups) {
        if (group == name) {
            return nodes;
        }
    }
    return {};
}

}  // namespace Orvessa::Keepwright
