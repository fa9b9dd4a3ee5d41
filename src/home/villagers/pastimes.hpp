// Meals, breaks and sweat: what people do in passing.
#pragma once

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

/// By luck, and never in danger, someone sits down to a bowl of rice. True when they do.
bool StartMeal(Crowd& crowd, Civ& civ);
/// Likewise, someone who works wipes their brow.
bool StartWipe(Crowd& crowd, Civ& civ);
/// Ends whatever was done in passing. Harmless when there is nothing.
void EndLife(Civ& civ);

/// Tools raise dust, and warm work makes one sweat.
void LifeWorkFx(Crowd& crowd, Civ& civ);
/// Lets some sweat fall, if the day is warm and it is time; the next follows after `pause`.
void SweatNow(Crowd& crowd, Civ& civ, Vec2 pause, int drops);

}  // namespace Orvessa::Keepwright
