#pragma once

namespace Orvessa::Keepwright {

/// Lists the hero's panels, and has their host and the home cards made when the game starts.
void InstallHeroScreens();

}  // namespace Orvessa::Keepwright
