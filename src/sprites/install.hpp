#pragma once

namespace Orvessa::Keepwright {

/// Gives the interface its troop pictures, and starts raw capture mode when that is asked for.
void InstallSprites();

}  // namespace Orvessa::Keepwright
