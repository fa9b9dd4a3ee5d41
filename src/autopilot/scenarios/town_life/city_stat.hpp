// What the phases of the 3D town ask of it, and how they describe it.
#pragma once

#include <string>

#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// Living attackers.
int Enemies();
/// The alarm and the crowd in one line.
std::string CityStat();

/// The first site that is no decoration and whose type holds that text; null without one.
const Site* LifeSite(std::string_view type);
/// "HALL@20,20/LV1 FARM@24,13/LV1", with a star for decorations.
std::string SitesText();
/// The middle of the buildings' footprints; the origin without any.
Vec2 MiddleOfSites();

}  // namespace Orvessa::Keepwright
