// The 3D town as those who walk in it know it. Points are in cells.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

using SitePtr = std::shared_ptr<const Site>;

/// True for a building that is there, and has not fallen.
inline bool IsAlive(const SitePtr& site) {
    return site && site->Alive();
}

/// A copy, so that it may outlive the city.
class TownMap {
public:
    TownMap() = default;
    explicit TownMap(const City& city);

    std::vector<SitePtr> SitesOf(std::initializer_list<std::string_view> types) const;
    /// The first of the type; null without one.
    SitePtr First(std::string_view type) const;
    /// The middle of the buildings.
    Vec2 Core() const;

    bool IsFree(Int2 cell) const { return !grid.IsBlocked(cell); }
    /// A gate is none.
    bool IsWallCell(Int2 cell) const { return walls_.Has(cell); }

    /// The point itself, or the middle of the nearest free cell.
    Vec2 FreePoint(Vec2 point) const;
    /// No wall closes one off from the other.
    bool AreConnected(Vec2 a, Vec2 b) const;
    /// The way to the nearest free point that can be reached; only `from` when there is none.
    /// `walkable` is the town's own grid, or has more cells blocked.
    std::vector<Vec2> WayTo(Vec2 point, Vec2 from, const CityGrid& walkable) const;

    CityGrid grid{};
    std::vector<SitePtr> sites{};
    float metresPerCell = 1;
    bool isHome = false;  ///< the player's own

private:
    void FindRegions();
    void Spread(Int2 start, int region);
    /// 0 for a blocked cell.
    int RegionAt(Vec2 point) const;
    /// In that region, or in any for 0.
    std::optional<Vec2> NearestFree(Vec2 point, int region) const;

    CellMask walls_;
    /// Free cells that are connected have one number.
    std::array<std::uint16_t, CellMask::kSide * CellMask::kSide> regions_{};
};

}  // namespace Orvessa::Keepwright
