// What the city asks of the fire. Buildings are named by their models, points lie in the world.
#pragma once

#include "core/hook.hpp"
#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright::FireHooks {

/// Once a frame.
inline Hook<void(Handle<Node> cityRoot)> tick{"fire.tick"};
inline Hook<void()> reset{"fire.reset"};
/// One step of one building's fire.
inline Hook<void(const City&, const Live&, float health)> burn{"fire.burn"};

// By a site's type.
inline Hook<bool(std::string_view)> burns{"fire.burns"};
inline Hook<bool(std::string_view)> isWood{"fire.isWood"};

inline Hook<bool(Handle<Node>)> isLit{"fire.isLit"};
inline Hook<bool(Handle<Node>)> isAsh{"fire.isAsh"};
inline Hook<void(Handle<Node>)> light{"fire.light"};
inline Hook<bool(Handle<Node>, Vec3 center, float span)> douse{"fire.douse"};
/// Taken only while the fire has no focus.
inline Hook<void(Vec3)> offerFocus{"fire.offerFocus"};

inline Hook<void(Vec3, float width, float life)> flames{"fire.flames"};
inline Hook<void(Vec3, float life)> smoke{"fire.smoke"};
inline Hook<void(Vec3, float width)> dust{"fire.dust"};

}  // namespace Orvessa::Keepwright::FireHooks
