#include "skills/spear/target.hpp"

#include <algorithm>

#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {

Tgt Tgt::FindTarget(Vec3 point) {
    const std::optional<Vec3> ground = ZARN_World3D::To3D(point);
    if (!ground) {
        return {};
    }
    // A building stands on the very corner of its first cell.
    constexpr float kRounding = 0.01f;
    const Vec3 cells = *ground / ZARN_World3D::Mpc() + kRounding;
    const Int2 cell(FloorToInt(cells.x), FloorToInt(cells.z));
    const std::vector<Site>& sites = ZARN_W3DCity::Sites();
    const auto struck = std::ranges::find_if(sites, [cell](const Site& site) {
        return !site.decor && site.go && site.foot.Contains(cell);
    });
    if (struck == sites.end()) {
        return {.ok = true, .ground = *ground, .foot = {.xMin = cell.x, .yMin = cell.y}};
    }
    return {.ok = true,
            .ground = *ground,
            .foot = struck->foot,
            .site = struck->go,
            .type = struck->type};
}

Rect Tgt::Area() const {
    const float cellSize = ZARN_World3D::Mpc();
    const Rect cells = foot.Area();
    return Rect::Between(cells.Min() * cellSize, cells.Max() * cellSize);
}

bool Tgt::Inside(Vec3 point) const {
    const Rect area = Area();
    return ok && area.x < point.x && point.x < area.Right() && area.y < point.z &&
           point.z < area.Top();
}

Vec3 Tgt::Surface(Vec3 from, float height) const {
    constexpr float kOutside = 0.12f;  // metres
    const Rect area = Area();
    const Vec3 edge(std::clamp(from.x, area.x, area.Right()), height,
                    std::clamp(from.z, area.y, area.Top()));
    return edge + Normalized(Vec3(from.x - edge.x, 0, from.z - edge.z)) * kOutside;
}

}  // namespace Orvessa::Keepwright::SpearSect
