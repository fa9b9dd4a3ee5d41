// What the weather does to the town's surfaces from one frame to the next.
#pragma once

namespace Orvessa::Keepwright {

/// Lets the clouds' shadows drift over the town; none without a weather.
void CloudTick();

/// Lets the plants sway in the wind; they stand still without a weather.
void SwayPlants();

}  // namespace Orvessa::Keepwright
