// Films of one swing of the hero, with tables of how its blade moved.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/looks/hero_views.hpp"

namespace Orvessa::Keepwright {

/// On a fixed step, what `ChooseTrial` has the hero do, in the folder "core_<view>".
Steps FilmCoreAttack(Autopilot& run, HeroView view);
/// In slow motion, the figure's own picture, without the battle, in "rt_atk_<view>".
Steps FilmFigureAlone(Autopilot& run, HeroView view);

}  // namespace Orvessa::Keepwright
