// What the city asks of the layers that live in it, and tells them.
#pragma once

#include "core/hook.hpp"
#include "core/signal.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

namespace CityEvents {

/// Every site stands: the moment to register doors and to send out villagers.
inline Signal<> built;
/// The city is about to go, and with it everything that was put into it.
inline Signal<> clearing;
inline Signal<bool> shownChanged;

}  // namespace CityEvents

namespace CityHooks {

inline Hook<void(Handle<Node> cityRoot, Vec2 cell)> spawnHomeHero{"city.spawnHomeHero"};

/// A gate whose model can open.
struct MovableGate {
    Site site;
    bool alongX = false;
    Vec2 core{0.0f};  ///< tells its inner side
    std::string_view key;
};
inline Hook<void(const MovableGate&)> registerGate{"city.registerGate"};

/// A decal on the ground, at a point of the world.
inline Hook<void(Vec3 at, float diameter, float life)> crater{"city.crater"};

}  // namespace CityHooks
}  // namespace Orvessa::Keepwright
