/*
 * Pairs asset names with designs and turns them into meshes. One constant table holds the building
 * kinds, which callers read through BuildingKinds, and another the small props. A design draws
 * into a Builder and returns nothing, so MeshOf supplies the mesh, runs the design and hands the
 * result back. KitModels gathers the 3D kit in this way, first buildings, then fortifications,
 * props and plants, while a BuildingKind makes its own mesh for a stage or an icon on request.
 */
#include "content/generator/buildings/catalogue.hpp"

#include <fmt/format.h>

#include "content/generator/buildings/designs/fortifications.hpp"
#include "content/generator/buildings/designs/house_modules.hpp"
#include "content/generator/buildings/designs/plants.hpp"
#include "content/generator/buildings/pieces/props.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// The order counts. StagedHall picks from the front by stage, so stages 1, 2 and 3 show levels 1,
// 4 and 8, while AddBuildings makes a model of all six.
constexpr int kHallLevels[] = {1, 4, 8, 9, 10, 11};

void StagedHall(const Builder& site, const Style& style) {
    Hall(site, kHallLevels[style.stage - 1]);
}

// Fields left out take the defaults of BuildingKind: 3 cells a side, stages from levels 1, 4 and
// 8, a yard and no icon of its own. A kind without an asset gets no model from the loop in
// AddBuildings, though MeshAt still works for it. Named fields have to keep the order in which the
// struct declares them.
constexpr BuildingKind kKinds[] = {
    // Its first upgrade shows at once.
    {.name = "townhall", .footprint = 4, .design = StagedHall, .firstLevels = {1, 2, 8}},
    {.name = "goldmine", .design = GoldMine, .asset = "W_GOLDMINE"},
    {.name = "goldstorage", .design = Treasury, .asset = "W_WAREHOUSE"},
    {.name = "elixirmine", .design = Farm, .asset = "W_FARM"},
    {.name = "elixirstorage", .design = Granary, .asset = "W_GRANARY"},
    {.name = "darkelixirmine", .design = BlackWell},
    {.name = "darkelixirstorage", .design = BlackStore},
    {.name = "buildershut", .footprint = 2, .design = Cottage},
    {.name = "armycamp", .footprint = 4, .design = Camp, .asset = "W_TRAIQUAN"},
    {.name = "barracks", .design = Forge, .asset = "W_FORGE"},
    {.name = "darkbarracks", .design = NightBarracks},
    {.name = "wall", .footprint = 1, .design = WallPier, .yard = false, .icon = WallCorner},
    {.name = "cannon", .design = GreatCrossbow, .asset = "W_NOLON"},
    {.name = "archertower", .design = ArcherTower, .asset = "W_ARCHER"},
    {.name = "mortor", .design = StoneThrower, .asset = "W_BANDA"},
    {.name = "airdefense", .design = RocketRack},
    {.name = "wizardtower", .design = LightningTower},
    {.name = "hiddentesla", .footprint = 2, .design = ThunderRod},
    {.name = "bombtower", .design = BombTower},
    {.name = "xbow", .design = RepeatingCrossbow},
    {.name = "infernotower", .footprint = 2, .design = Beacon},
    {.name = "decoration", .footprint = 2, .design = LotusPond, .yard = false},
    {.name = "obstacle",
     .footprint = 2,
     .design = Obstacle,
     .firstLevels = {1, 4, 6},
     .yard = false},
    {.name = "boomb", .footprint = 1, .design = PotTrap, .yard = false},
    {.name = "springtrap", .footprint = 1, .design = SpikeTrap, .yard = false},
    {.name = "airbomb", .footprint = 1, .design = SkyLanternTrap, .yard = false},
    {.name = "giantbomb", .footprint = 2, .design = KegTrap, .yard = false},
    {.name = "seekingairmine", .footprint = 1, .design = KiteTrap, .yard = false},
    {.name = "skeletontrap", .footprint = 1, .design = GraveTrap, .yard = false},
    // The game's stand-by for kinds without a model, which only this one often needs.
    {.name = "clancastle", .design = ClanHall, .asset = "W_HOUSE"},
    {.name = "spellfactory", .design = Apothecary},
    {.name = "darkspellfactory", .design = NightApothecary},
    {.name = "laboratory", .design = Academy, .asset = "W_BINHPHAP"},
    {.name = "airsweeper", .footprint = 2, .design = WindWheel},
    {.name = "kingaltar", .design = KingAltar},
    {.name = "qeenaltar", .design = QueenAltar},
    {.name = "guard", .footprint = 2, .design = Watchtower, .asset = "W_TOWER"},
    {.name = "voduong", .design = MartialHall, .asset = "W_VODUONG"},
    {.name = "tangkinh", .design = Library, .asset = "W_TANGKINH"},
    {.name = "donthu", .design = Garrison, .asset = "W_DONTHU"},
    {.name = "cho", .design = Market, .asset = "W_CHO"},
};

void Barrels(const Builder& site) {
    Barrel(site.At(-0.18f, 0, 0.05f));
    Barrel(site.At({.at = {0.2f, 0, -0.08f}, .yaw = 25, .scale = 0.85f}));
}

/// One stands upright. The others lie around an open middle, where a ruin's flames are seen.
void Rocks(const Builder& site) {
    // The first is the upright one, 0.27 high against 0.14 wide, and the rest are wider than high.
    // Their centres keep 0.27 to 0.32 from the origin, which leaves the middle free.
    const struct {
        glm::vec3 at;
        glm::vec3 size;
        float light;
    } stones[] = {{{-0.2f, 0, 0.2f}, {0.14f, 0.27f, 0.13f}, 1.15f},
                  {{0.2f, 0, 0.18f}, {0.19f, 0.09f, 0.14f}, 1.3f},
                  {{0.24f, 0, -0.16f}, {0.13f, 0.07f, 0.15f}, 1.2f},
                  {{-0.08f, 0, -0.27f}, {0.18f, 0.1f, 0.12f}, 1.25f},
                  {{-0.31f, 0, -0.07f}, {0.12f, 0.06f, 0.13f}, 1.35f}};
    for (const auto& stone : stones) {
        Boulder(site, stone.at, stone.size, kRock.Shaded(stone.light));
    }
}

/// Of stone, as in a temple's yard.
void StoneLantern(const Builder& site) {
    // The parts are stacked by hand, each at the sum of the heights below: 0.08 + 0.5 = 0.58, then
    // 0.63, then 0.81. A change to one height does not move the parts above it.
    site.Box({.size = {0.34f, 0.08f, 0.34f}, .finish = kRock});
    site.Above(0.08f).Lathe({.profile = {{0.08f, 0}, {0.06f, 0.5f}}, .sides = 6, .finish = kRock});
    site.Above(0.58f).Box({.size = {0.28f, 0.05f, 0.28f}, .bottom = true, .finish = kRock});
    site.Above(0.63f).Box({.size = {0.18f, 0.18f, 0.18f}, .finish = kFlameHeart});
    site.Above(0.81f).Lathe(
        {.profile = {{0.25f, 0}, {0.09f, 0.1f}, {0, 0.19f}}, .sides = 6, .finish = kSlate});
}

void Jug(const Builder& site) {
    site.Lathe(
        {.profile = {{0.11f, 0}, {0.2f, 0.17f}, {0.16f, 0.36f}, {0.07f, 0.46f}, {0.1f, 0.54f}},
         .sides = 9,
         .smooth = true,
         .finish = kClay});
}

void Pot(const Builder& site) {
    site.Lathe({.profile = {{0.15f, 0}, {0.27f, 0.2f}, {0.21f, 0.36f}, {0.25f, 0.41f}},
                .sides = 10,
                .smooth = true,
                .finish = kBronze});
    // This dark surface stands in for the inside. At height 0.37 the wall has a radius of about
    // 0.218, so a disc of 0.2 with the same ten sides fits within it, a little below the rim at
    // 0.41.
    site.Above(0.37f).Disc({}, 0.2f, 10, kGloom);
}

// A prop's design takes just a Builder. Basket wants a finish too, so a lambda supplies it; having
// no captures, it still converts to the plain function pointer.
constexpr struct {
    std::string_view asset;
    void (*design)(const Builder& site);
} kProps[] = {
    {"P_LANTERN", StoneLantern},
    {"P_JUG", Jug},
    {"P_POT", Pot},
    {"P_CRATE", Crate},
    {"P_BARRELS", Barrels},
    {"P_BUCKET", Bucket},
    {"P_ROCKS", Rocks},
    {"P_SCAFFOLD", Scaffold},
    {"P_BASKET", [](const Builder& site) { Basket(site, kRice.Shaded(0.72f)); }},
};

template <class Make, class... Arguments>
Mesh MeshOf(Make design, const Arguments&... arguments) {
    Mesh mesh;
    design(Builder(mesh), arguments...);
    return mesh;
}

void AddBuildings(std::vector<KitModel>& models) {
    for (const int level : kHallLevels) {
        models.push_back({fmt::format("W_HALL_L{}", level), Role::Building, MeshOf(Hall, level)});
    }
    for (const BuildingKind& kind : kKinds) {
        // The asset test sits in the loop condition, so a kind without one adds nothing. The name
        // carries the first level of the stage: goldmine gives W_GOLDMINE_L1, _L4 and _L8. A
        // change to firstLevels therefore renames the kit's files.
        for (int stage = 1; stage <= kStageCount && !kind.asset.empty(); ++stage) {
            models.push_back({fmt::format("{}_L{}", kind.asset, kind.firstLevels[stage - 1]),
                              Role::Building, kind.MeshAt(stage)});
        }
    }
    // Gates and missing defences ask for the tower without a stage.
    models.push_back({"W_TOWER", Role::Building, MeshOf(Watchtower, StyleOf(2))});
    // These two stand on floors of the tower.
    models.push_back({"W_FARM", Role::Building, MeshOf(Farm, StyleOf(2))});
    models.push_back({"W_TRAIQUAN_L3", Role::Building, MeshOf(Camp, StyleOf(2))});
    // Battlefields name these by a stage.
    models.push_back({"W_WAREHOUSE_L5", Role::Building, MeshOf(Treasury, StyleOf(2))});
    models.push_back({"W_GATE_L8", Role::Building, MeshOf(FortressGate)});
    for (HouseModule& module : HouseModules()) {
        models.push_back({module.asset, Role::Module, std::move(module.mesh)});
    }
}

void AddFortifications(std::vector<KitModel>& models) {
    models.push_back({"W_PALISADE", Role::Wall, MeshOf(Palisade)});
    models.push_back({"W_WALL_L8", Role::Wall, MeshOf(Rampart, 8)});
    for (int tier = 1; tier <= kWallTierCount; ++tier) {
        models.push_back({fmt::format("W_WALL_T{}", tier), Role::Wall, MeshOf(WallPiece, tier)});
        // A gate counts as a building, so WriteKit bakes shade into it, unlike the walls. The
        // W_GATE_T prefix keeps it from getting a texture under its own name.
        models.push_back({fmt::format("W_GATE_T{}", tier), Role::Building, MeshOf(Gate, tier)});
    }
}

}  // namespace

Mesh BuildingKind::MeshAt(int stage) const {
    return MeshOf(design, StyleOf(stage));
}

Mesh BuildingKind::IconMesh() const {
    // Icons show stage 2 whatever the kind. The wall is the one kind that sets icon, so it is
    // drawn as WallCorner here.
    constexpr int kTiledStage = 2;
    return MeshOf(icon ? icon : design, StyleOf(kTiledStage));
}

std::span<const BuildingKind> BuildingKinds() {
    return kKinds;
}

// Builds the meshes anew on each call. The caller owns them and may alter them or move them out,
// as WriteKit does.
std::vector<KitModel> KitModels() {
    std::vector<KitModel> models;
    AddBuildings(models);
    AddFortifications(models);
    for (const auto& prop : kProps) {
        models.push_back({std::string(prop.asset), Role::Prop, MeshOf(prop.design)});
    }
    for (const Plant& plant : Plants()) {
        models.push_back({fmt::format("VEG/{}", plant.asset), Role::Plant, MeshOf(plant.design)});
    }
    return models;
}

}  // namespace Orvessa::Keepwright::Content::Models
