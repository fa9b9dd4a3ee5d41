// One built city: what its builders share.
#pragma once

#include <map>
#include <set>

#include "engine/render/renderer.hpp"
#include "world3d/city/city_grid.hpp"
#include "world3d/world_building.hpp"

namespace Orvessa::Keepwright {

/// Keeps the 2D art switched off for as long as a 3D model stands in its place.
class HiddenSprites {
public:
    /// Everything below the node is hidden by the next scan, but for range rings and a boost.
    void HideFor(Handle<Node> building);
    /// Does now what the next scan would do for this building.
    void Rescan(Handle<Node> building);
    /// Switches it off now, and on again with the rest.
    void Hide(Handle<Renderer> renderer);

    /// While the city is shown, hides what the 2D view has made or switched on since the last scan;
    /// otherwise shows everything again. Scans are a moment apart unless forced.
    void Apply2D(bool force);

    bool shown = true;         ///< the city is
    bool everySprite = false;  ///< the city stands in for the whole 2D view

private:
    void HideFlat(Handle<Renderer> renderer);

    std::set<Handle<Node>> hide2DSrc;
    std::set<Handle<Renderer>> hidden2D;
    float scan2D = 0;  ///< when the next scan is due, in unscaled time
};

struct WallCell {
    Int2 cell;
    bool gate = false;
    int simIndex = -1;
};

struct CityCounts {
    int StatBuildings = 0;
    int StatDecor = 0;
    int StatWallCells = 0;
    int StatGates = 0;
    int StatTris = 0;  ///< roughly
    int StatShadowBlobs = 0;
    int StatVeg = 0;  ///< trees and bushes
    int StatVegTris = 0;
    int StatGrass = 0;  ///< tufts, flowers and rocks
};

struct City {
    /// A point of the grid, below `cityRoot`.
    Vec3 PointOf(Vec2 cells) const { return {cells.x * MPC, 0, cells.y * MPC}; }
    /// The middle of the footprint on the ground, in the world.
    Vec3 FootCenter(const Live& live) const;
    bool IsNearRoad(Vec2 point) const;
    /// 1 where nothing stands.
    int LevelAt(Int2 cell) const { return wallLv.contains(cell) ? wallLv.at(cell) : 1; }

    /// Keeps a `Live` record of the site's model.
    void Track(const Site& site);
    /// Lists the site, and tracks it.
    void AddSite(const Site& site);
    void SetLod(int level);
    /// Gives each model the colour that marks its building.
    void ShowMarks();

    Handle<Node> Root{};  ///< the scene's
    Handle<Node> cityRoot{};
    float MPC = 1;  ///< metres for each cell
    bool Home = false;
    std::vector<RoadSegment> Roads{};
    std::vector<Vec2> Gates{};

    CityGrid grid{};
    std::vector<Site> Sites{};
    std::vector<Live> lives{};  ///< also of the level proof, which lists no sites
    std::vector<WallCell> wallCells{};
    std::map<Int2, int, CellOrder> wallLv{};  ///< each building's level, by its first cell
    std::vector<CellRect> ObstacleFoot{};
    std::vector<Handle<Node>> VegGos{};  ///< trees and bushes
    HiddenSprites hidden{};
    CityCounts counts{};
    int curLod = -1;
};

}  // namespace Orvessa::Keepwright
