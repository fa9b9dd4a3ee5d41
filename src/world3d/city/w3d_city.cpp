/*
 * Builds, updates and takes down the one 3D city, which is held with its walls, ghost and plants
 * in variables shared by the functions here. Build clears the last city, then places buildings,
 * walls, gates and scenery in that order, as later steps use what earlier ones put into `city`.
 * Tick follows the camera each frame and looks at walls and damage at a slower pace. Clear gives
 * the sprites back and saves the plants before the root goes. The queries read the same state,
 * with or without a standing city.
 */
#include "world3d/city/w3d_city.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/periodic.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "world3d/city/damage.hpp"
#include "world3d/city/decor.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/gates.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/city/level_proof.hpp"
#include "world3d/city/placement_ghost.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/vegetation.hpp"
#include "world3d/city/walls.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/world_parts.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

// A record of level 0 counts as 1, and one above the table's top as the top level.
int LevelOf(const Data::Building& record) {
    return Clamp(record.level, 1, AssetTable::kTopLevel);
}

/// True when it wants a site.
bool Survey(City& city, const WorldBuilding& source) {
    const Data::Building& record = source.building->data();
    const CellRect foot = CellRect::Of(*source.building);
    const bool isGate = source.IsWall() && record.zarnTag == Data::BuildingTag::kGate;
    // Written for each surveyed building, not just for walls, under the lowest corner of its
    // footprint.
    city.wallLv[foot.Min()] = LevelOf(record);
    // Gate cells stay open in the grid, though the gate is listed among the wall cells below.
    if (!isGate) {
        city.grid.MarkBlocked(foot);
    }

    if (source.IsWall()) {
        city.wallCells.push_back({.cell = foot.Min(), .gate = isGate, .simIndex = source.index});
    } else if (record.id == Data::BuildingID::obstacle && !GroundStaysFlat()) {
        city.ObstacleFoot.push_back(foot);
    } else {
        return AssetTable::Find(record.id) != nullptr;
    }
    city.hidden.HideFor(source.building);
    return false;
}

Vec2 MiddleOf(const WorldBuildings& buildings) {
    Vec2 sum(0.0f);
    for (const WorldBuilding& source : buildings) {
        sum += source.Cells().Center();
    }
    return buildings.empty() ? CityGrid::kMiddle : sum / static_cast<float>(buildings.size());
}

/// Fills the grid, the wall cells and the obstacles, and gives the buildings that want a site.
WorldBuildings SurveyTown(City& city, std::span<const WorldBuilding> buildings) {
    WorldBuildings candidates;
    for (const WorldBuilding& source : buildings) {
        if (source.building && Survey(city, source)) {
            candidates.push_back(source);
        }
    }
    // Only candidates for a site count, so walls and recorded obstacles do not pull the core to
    // one side.
    city.grid.CoreCell = MiddleOf(candidates);

    std::vector<Int2> walls;
    // Gates are in this list too, so they leave no gap in what ComputeInside is given.
    std::ranges::transform(city.wallCells, std::back_inserter(walls), &WallCell::cell);
    city.grid.ComputeInside(walls);
    return candidates;
}

/// A building whose model cannot be made gets none, and keeps its sprite.
void AddBuildingSite(City& city, const WorldBuilding& source) {
    const Data::Building& record = source.building->data();
    const AssetTable::Map& row = *AssetTable::Find(record.id);
    Site site{.type = std::string(row.type),
              .asset = std::string(row.asset),
              .simIndex = source.index,
              .foot = CellRect::Of(*source.building),
              .rotSide = ChosenDoorSide(*source.building),
              .tier = AssetTable::Tier(record.level),
              .level = LevelOf(record),
              .building = city.Home && record.isConstructing,
              .bld = source.building};
    // Comes before Dress, which picks and turns the model by the site's door.
    city.grid.SetDoor(site);
    site.go = ZARN_W3DCity::Dress(city, row, site);
    if (site.go) {
        city.AddSite(site);
        city.hidden.HideFor(source.building);
        ++city.counts.StatBuildings;
    }
}

/// Adds houses, farms and workshops; usually, to the towns of others only.
constexpr OnWhenOne HasDecor{"-zarncitydecor"};

/// The buildings' shadows, where there are no planar ones.
constexpr OnWhenOne HasShadows{"-zarnw3dshadow", true};

constexpr OnWhenOne HasPlants{"-zarnw3dveg", true};

/// The player's hero stands in the town.
constexpr OnWhenOne HasHero{"-zarnhomehero", true};

// State of the single city. Clear resets the city in part, the walls and the ghost; the plants,
// everBuilt and the damage timer carry over to the next build.
City city;
CityWalls walls;
PlacementGhost ghost;
Vegetation vegetation;
bool everBuilt = false;
Periodic damageLook{.seconds = 0.2f};

void PlaceBuildings(std::span<const WorldBuilding> buildings) {
    const WorldBuildings candidates = SurveyTown(city, buildings);
    if (!city.Home || !LvProof()) {
        for (const WorldBuilding& source : candidates) {
            AddBuildingSite(city, source);
        }
        return;
    }
    for (const WorldBuilding& source : candidates) {
        // In this mode at home the candidates get no site, so their sprites are hidden here
        // instead of in AddBuildingSite.
        city.hidden.HideFor(source.building);
    }
    city.hidden.everySprite = true;
    PlaceLvProof(city);
}

void HideBattleProps() {
    // value_or moves the list out of the temporary optional, so the loop owns what it walks over.
    // Without a usable grid it walks over nothing.
    for (const GroundProp& prop : FindGroundProps().value_or(std::vector<GroundProp>())) {
        if (!prop.atHome) {
            city.hidden.Hide(prop.sprite);
        }
    }
}

void PlaceScenery() {
    if (HasDecor.Or(!city.Home && !Stage::IsOwnTown())) {
        PlaceDecor(city);
    }
    // At home PlaceBuildings has already done this, so it happens once per build in either case.
    if (LvProof() && !city.Home) {
        PlaceLvProof(city);
    }
    if (HasShadows() && !ZARN_W3DShadow::Flag()) {
        BuildShadows(city);
    }
    if (LvProof()) {
        HideBattleProps();
    } else if (HasPlants()) {
        // Left until last because the grass scattered with the plants keeps clear of the roads and
        // of the footprints in city.lives.
        vegetation.ReplaceVeg(city);
    }
}

void LogBuild(float seconds) {
    const CityCounts& counts = city.counts;
    Log::Info(
        "[W3DCITY] dung {} cong trinh that + {} decor | tuong {} o, cong {} | tris ~{} | {} ms | "
        "MAP {} dong",
        counts.StatBuildings, counts.StatDecor, counts.StatWallCells, counts.StatGates,
        counts.StatTris, Format::Number(seconds * 1000, "0"), AssetTable::MAP().size());
    for (const Site& site : city.Sites) {
        // The number after LV is the site's tier, not its clamped level.
        Log::Info("[W3DCITY] SITE {}{} sim#{} foot ({},{} {}x{}) cua ({},{}) LV{}", site.type,
                  site.decor ? " DECOR_ONLY" : "", site.simIndex, site.foot.xMin, site.foot.yMin,
                  site.foot.width, site.foot.height, Format::Number(site.door.x, "0.0"),
                  Format::Number(site.door.y, "0.0"), site.tier);
    }
}

/// Before the hall's door.
Vec2 HomeHeroCell() {
    // Takes the first hall and steps 1.2 cells further out from its door. A town whose hall got no
    // site falls back to the core cell.
    const auto hall = std::ranges::find(city.Sites, "HALL", &Site::type);
    return hall != city.Sites.end() ? hall->doorOut + OutDir(hall->doorSide) * 1.2f
                                    : city.grid.CoreCell;
}

// A smaller zoom is a closer view: 5 gives LOD 0, 7 gives 1, and 8 or more gives 2.
int LodAt(float zoom) {
    if (zoom < 5.5f) {
        return 0;
    }
    return zoom < 8 ? 1 : 2;
}

}  // namespace

void ZARN_W3DCity::Build(const CityPlan& plan) {
    // Has to run while `city` still describes the old town, since it needs that root, its hidden
    // sprites and its plants.
    Clear();
    // Taken after Clear, so the logged time leaves out the teardown.
    const float started = Time::Real();
    Layer = plan.layer;
    everBuilt = true;
    // Assigning a whole City also drops the grid that Clear kept. Roads and gates are copied
    // because the plan's spans are valid only during this call.
    city = {.Root = plan.parent,
            .cityRoot = AddWorldNode("~ZARN_W3D_city", plan.parent),
            .MPC = plan.metresPerCell,
            .Home = plan.home,
            .Roads = {plan.roads.begin(), plan.roads.end()},
            .Gates = {plan.gates.begin(), plan.gates.end()}};

    // Fills city.wallCells and the sites, so it goes ahead of the walls, the gates and the
    // scenery.
    PlaceBuildings(plan.buildings);
    walls.BuildWalls(city);
    BuildGates(city);
    PlaceScenery();
    // Holds until the first Tick with a main camera chooses by zoom.
    city.SetLod(0);
    LogBuild(Time::Real() - started);

    CityEvents::built.Raise();
    if (city.Home && !Stage::room.inWorld && HasHero()) {
        CityHooks::spawnHomeHero(city.cityRoot, HomeHeroCell());
    }
}

void ZARN_W3DCity::Clear() {
    // Raised while the old city is still whole, so that listeners can let go of its nodes.
    CityEvents::clearing.Raise();
    // The sprites must come back before the assignment below drops the list of what was hidden.
    city.hidden.shown = false;
    city.hidden.Apply2D(true);
    // Must precede the destruction of the root, or the home town's plants would go with it.
    vegetation.Rescue(city);
    HideAndDestroy(city.cityRoot);

    // What is not named falls back to its default, cityRoot included, which makes Tick return at
    // once. The kept grid lets IsBlocked and IsInside go on answering.
    city = {.Root = city.Root, .MPC = city.MPC, .Home = city.Home, .grid = city.grid};
    walls = {};
    ghost.Forget();
    ZARN_BuildingBurn::Reset();
    ZARN_WorldReact::ResetAll();
}

void ZARN_W3DCity::SetShow(bool on) {
    // Stored first because Apply2D works from it; with no root standing, the flag is still kept.
    city.hidden.shown = on;
    if (city.cityRoot) {
        city.cityRoot->SetActive(on);
    }
    city.hidden.Apply2D(true);
    CityEvents::shownChanged.Raise(on);
}

void ZARN_W3DCity::HideNewArt(Handle<Node> building) {
    city.hidden.Rescan(building);
}

void ZARN_W3DCity::Tick() {
    if (!city.cityRoot) {
        return;
    }
    ghost.PreviewTick(city);
    ZARN_BuildingBurn::TestTick();
    FireAudio::Tick(city.cityRoot);
    city.hidden.Apply2D(false);
    city.ShowMarks();
    // Without a main camera the last LOD stays.
    if (const Handle<Camera> camera = Camera::Main()) {
        city.SetLod(LodAt(camera->orthographicSize));
    }

    if (damageLook.IsDue(Time::Now())) {
        // Runs again and again on the same city, about five times a second, so BuildWalls must
        // cope with walls that it has already built.
        walls.BuildWalls(city);
        ShowDamage(city);
    }
}

const City& ZARN_W3DCity::Current() {
    return city;
}

// Gives copies, so the list itself outlives a Clear, though the nodes it points to may not.
std::vector<Site> ZARN_W3DCity::LiveObjects() {
    std::vector<Site> sites;
    for (const Live& live : city.lives) {
        if (live.go) {
            sites.push_back(live.s);
        }
    }
    return sites;
}

int ZARN_W3DCity::DoorSideOf(Handle<Building> building) {
    const auto site = std::ranges::find(city.Sites, building, &Site::bld);
    // The test of `building` keeps an empty handle from matching a site that has no building.
    return building && site != city.Sites.end() ? site->doorSide : -1;
}

bool ZARN_W3DCity::IsBlocked(int x, int y) {
    // everBuilt is not reset by Clear, so after a teardown the last town's grid still decides.
    return !everBuilt || city.grid.IsBlocked({x, y});
}

}  // namespace Orvessa::Keepwright
