// What 3D heroes ask of the modules above them.
#pragma once

#include "core/hook.hpp"
#include "stage/hero_figure.hpp"

namespace Orvessa::Keepwright::HeroHooks {

/// The player's own figure in a real-time room.
inline Hook<Handle<HeroFigure>()> ownRoomFigure{"heroes.ownRoomFigure"};

}  // namespace Orvessa::Keepwright::HeroHooks
