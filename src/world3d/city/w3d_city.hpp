// The 3D town that stands in for the 2D buildings. See docs/world3d.md.
#pragma once

#include <span>

#include "world3d/city/city.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {

/// Valid during the call that it is given to.
struct CityPlan {
    Handle<Node> parent;
    float metresPerCell = 1;
    int layer = KitLibrary::Layer;
    std::span<const WorldBuilding> buildings;
    std::span<const RoadSegment> roads{};
    std::span<const Vec2> gates{};  ///< their middles, in cells
    bool home = false;
};

/// There is one city at a time. It only presents: health is read from the battle, never written.
/// Everything may be asked while there is none.
class ZARN_W3DCity : public KitLibrary {
public:
    using Bld = WorldBuilding;
    using Site = Keepwright::Site;
    using Live = Keepwright::Live;

    /// Clears the last one first.
    static void Build(const CityPlan& plan);
    /// The grid, the scale and `Home` stay until the next build.
    static void Clear();
    /// Hidden, it gives the 2D buildings back.
    static void SetShow(bool on);
    /// A 2D building has new art: if a model stands for it, that is hidden before it is drawn.
    static void HideNewArt(Handle<Node> building);
    /// Once a frame.
    static void Tick();

    static const City& Current();
    static Handle<Node> Root() { return Current().Root; }
    static float MPC() { return Current().MPC; }
    static bool Home() { return Current().Home; }
    static Vec2 CoreCell() { return Current().grid.CoreCell; }
    static const std::vector<Site>& Sites() { return Current().Sites; }
    static const std::vector<Handle<Node>>& VegGos() { return Current().VegGos; }
    /// The sites whose models, `go`, still exist.
    static std::vector<Site> LiveObjects();
    /// -1 for a building without a site.
    static int DoorSideOf(Handle<Building> building);

    // ---- For those who build it
    /// The new root of the site's model, by its `tier` and door. Empty when the kit lacks the
    /// model.
    static Handle<Node> Dress(const City& city, const Map& row, const Site& site);
    /// Strews beams over the footprint of what has fallen, unless that is one cell wide.
    static void Ruins(const City& city, const Live& live, bool burnt);

    // ---- Where figures may walk

    /// True everywhere before the first build.
    static bool IsBlocked(int x, int y);
    static bool IsInside(int x, int y) { return Current().grid.IsInside({x, y}); }
    static CityGrid::Yard OpenSide(const Site& site) { return Current().grid.OpenSide(site); }

    // ---- For the fire. Points are in the world, and only their x and z count.

    /// Lights every standing building that reaches into the circle; false when none caught.
    static bool IgniteNear(Vec3 point, float radius);
    /// Lights the one unlit building that is nearest and most down the wind.
    static bool IgniteNeighbor(Vec3 from, float radius, Vec3 wind);
    /// Gives the number of buildings put out.
    static int DouseNear(Vec3 point, float radius);

    // ---- For scenarios

    /// The models of the battle's standing buildings of wood.
    static std::vector<Handle<Node>> TestBurnables();
    /// The middle of a model's footprint; the origin for a node that is no model.
    static Vec3 TestCenter(Handle<Node> model);
    /// The shorter side of its footprint in metres; 1 for a node that is no model.
    static float TestSpan(Handle<Node> model);
};

}  // namespace Orvessa::Keepwright
