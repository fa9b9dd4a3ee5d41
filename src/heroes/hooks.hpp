// What 3D heroes ask of the modules above them.
#pragma once

#include <optional>

#include "core/hook.hpp"
#include "engine/math/rotation.hpp"
#include "stage/hero_figure.hpp"

namespace Orvessa::Keepwright::HeroHooks {

/// How far the joystick is pushed, 0..1; nothing unless the touch controls are in use.
inline Hook<std::optional<float>()> touchJoystick{"heroes.touchJoystick"};

struct AuthoredEffect {
    std::string name;
    Vec3 position{0};
    Quat rotation{};
    float scale = 1;
    int layer = 0;
};
/// Plays a particle effect from a file, for the labs. Empty when there is no such effect.
inline Hook<Handle<Node>(const AuthoredEffect&)> playAuthoredEffect{"heroes.playAuthoredEffect"};

}  // namespace Orvessa::Keepwright::HeroHooks
