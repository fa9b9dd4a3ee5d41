// What the scene asks of the city that stands in it.
#pragma once

#include <span>
#include <string_view>

#include "core/hook.hpp"
#include "engine/render/light.hpp"
#include "world3d/world_building.hpp"

namespace Orvessa::Keepwright {

/// Valid during the call that it is given to.
struct CityPlan {
    Handle<Node> parent;
    float metresPerCell = 1;
    int layer = 0;
    std::span<const WorldBuilding> buildings;
    std::span<const RoadSegment> roads;
    std::span<const Vec2> gates;  ///< their middles, in cells
    bool home = false;
};

/// One 3D building, as name tags and diagnostics see it. Valid in this frame.
struct SiteView {
    Handle<Node> node;
    std::string_view asset;
    int level = 1;
    Rect foot{};
    bool decor = false;
    bool alive = true;
};

namespace CityHooks {

inline Hook<void(const CityPlan&)> build{"city.build"};
/// Also resets the shadows.
inline Hook<void()> clear{"city.clear"};
inline Hook<void(bool on)> setShow{"city.setShow"};
inline Hook<void()> tick{"city.tick"};
inline Hook<Handle<Node>()> root{"city.root"};
inline Hook<std::vector<SiteView>()> sites{"city.sites"};

inline Hook<void(Handle<Light>)> setShadowSun{"city.setShadowSun"};
inline Hook<void(float)> setShadowAlpha{"city.setShadowAlpha"};
inline Hook<void(Handle<Node> sceneRoot)> tickShadows{"city.tickShadows"};
inline Hook<std::string()> census2D{"city.census2D"};

}  // namespace CityHooks
}  // namespace Orvessa::Keepwright
