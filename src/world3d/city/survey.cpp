/*
 * Sorts a town's buildings into blocked cells, wall cells, obstacle footprints and candidates for
 * a site, then makes the sites one at a time. SurveyTown has to run first: it fills the grid on
 * which AddBuildingSite sets a door, and it lets through just those records that have a row in the
 * asset table. Walls and recorded obstacles lose their sprites during the survey, a sited building
 * only after its model was made.
 */
#include "world3d/city/survey.hpp"

#include "world3d/city/dressing.hpp"
#include "world3d/city/vegetation.hpp"

namespace Orvessa::Keepwright {
namespace {

int LevelOf(const Data::Building& record) {
    return Clamp(record.level, 1, AssetTable::kTopLevel);
}

/// True when it wants a site.
bool Survey(City& city, const WorldBuilding& source) {
    const Data::Building& record = source.building->data();
    const CellRect foot = CellRect::Of(*source.building);
    const bool isGate = source.IsWall() && record.zarnTag == Data::BuildingTag::kGate;
    city.wallLv[foot.Min()] = LevelOf(record);
    if (!isGate) {
        city.grid.MarkBlocked(foot);
    }

    if (source.IsWall()) {
        city.wallCells.push_back({.cell = foot.Min(), .gate = isGate, .simIndex = source.index});
    } else if (record.id == Data::BuildingID::obstacle && !GroundStaysFlat()) {
        city.ObstacleFoot.push_back(foot);
    } else {
        // Obstacles come here too when the ground stays flat. Without a table row the sprite
        // stays, but the cells are already blocked.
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
    // Two buildings centred on (10, 10) and (20, 14) give (15, 12); the empty list is caught
    // before the division by its size.
    return buildings.empty() ? CityGrid::kMiddle : sum / static_cast<float>(buildings.size());
}

}  // namespace

WorldBuildings SurveyTown(City& city, std::span<const WorldBuilding> buildings) {
    WorldBuildings candidates;
    for (const WorldBuilding& source : buildings) {
        if (source.building && Survey(city, source)) {
            candidates.push_back(source);
        }
    }
    city.grid.CoreCell = MiddleOf(candidates);

    std::vector<Int2> walls;
    std::ranges::transform(city.wallCells, std::back_inserter(walls), &WallCell::cell);
    city.grid.ComputeInside(walls);
    return candidates;
}

void AddBuildingSite(City& city, const WorldBuilding& source) {
    const Data::Building& record = source.building->data();
    // Dereferenced unchecked, so the source must be one that SurveyTown returned.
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
    city.grid.SetDoor(site);
    site.go = Dress(city, row, site);
    if (site.go) {
        city.AddSite(site);
        city.hidden.HideFor(source.building);
        ++city.counts.StatBuildings;
    }
}

}  // namespace Orvessa::Keepwright
