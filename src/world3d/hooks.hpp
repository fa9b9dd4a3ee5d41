// What the 3D world asks of the modules above it, and tells them.
#pragma once

#include <string_view>
#include <vector>

#include "core/hook.hpp"
#include "core/signal.hpp"
#include "engine/math/color.hpp"
#include "engine/math/rect.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// A blow that the scenery of the 3D world may answer.
struct WorldImpact {
    /// Fire, ice, water, poison, metal, earth and thunder.
    enum class El { HOA, BANG, THUY, DOC, KIM, THO, LOI };
    enum class Force { LIGHT, MEDIUM, HEAVY, SIGNATURE };

    El element = El::KIM;
    Force force = Force::LIGHT;
    Vec3 position{0.0f};
    Vec3 direction = kForward;
    float radius = 0;  ///< metres
    std::string_view source{};
};

namespace WorldEvents {

/// The 2D ground of the home town, or of a viewed one, is to hide or to show again.
inline Signal<bool> hideHomeGround;
/// The 2D ground of a battle is to hide or to show again.
inline Signal<bool> hideBattleGround;
/// The home town's scene is being built, and has its lights: the moment to start a weather.
inline Signal<> homeLit;
/// The last moment to shake the main camera before the 3D camera follows it.
inline Signal<> cameraSyncing;

}  // namespace WorldEvents

namespace WorldHooks {

/// The build grid of the 2D home ground, which the 3D ground repeats.
struct HomeGrid {
    float alpha = 0;
    Rect foot{};  ///< a footprint to outline, in cells; none without a width
    Color footColor = kWhite;
};
inline Hook<HomeGrid()> homeGrid{"world3d.homeGrid"};

/// A 3D figure that stands in the world and is active.
struct RingedFigure {
    Vec3 position;
    int side = 0;
    bool isVehicle = false;
};
inline Hook<std::vector<RingedFigure>()> ringedFigures{"world3d.ringedFigures"};

/// The punch-in of an ultimate skill.
struct CinePunch {
    float weight = 0;
    float rush = 0;
    Vec3 focus{0.0f};  ///< in the 2D world
};
inline Hook<CinePunch()> cinePunch{"world3d.cinePunch"};
inline Hook<void(float seconds)> hitStop{"world3d.hitStop"};

/// What the skill layer has put on the scenery.
struct SceneryCounts {
    int objects = 0;
    int decals = 0;
};
/// Marks, scorches or shakes the scenery, and lays a pool of light.
inline Hook<SceneryCounts(const WorldImpact&)> strikeScenery{"world3d.strikeScenery"};
inline Hook<void()> resetScenery{"world3d.resetScenery"};

}  // namespace WorldHooks

}  // namespace Orvessa::Keepwright
