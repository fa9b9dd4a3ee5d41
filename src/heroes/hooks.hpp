// What 3D heroes ask of the modules above them.
#pragma once

#include <optional>

#include "core/hook.hpp"
#include "stage/hero_figure.hpp"

namespace Orvessa::Keepwright::HeroHooks {

/// The player's own figure in a real-time room.
inline Hook<Handle<HeroFigure>()> ownRoomFigure{"heroes.ownRoomFigure"};

/// How far the joystick is pushed, 0..1; nothing unless the touch controls are in use.
inline Hook<std::optional<float>()> touchJoystick{"heroes.touchJoystick"};

}  // namespace Orvessa::Keepwright::HeroHooks
