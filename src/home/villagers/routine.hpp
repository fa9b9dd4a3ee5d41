// How people spend their day.
#pragma once

#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

// ---- Meals, breaks and sweat: what people do in passing

/// Ends whatever was done in passing. Harmless when there is nothing.
void EndLife(Civ& civ);

/// Lets some sweat fall, if the day is warm and it is time; the next follows after `pause`.
void SweatNow(Crowd& crowd, Civ& civ, Vec2 pause, int drops);

/// One step of everyone's day: the daily round, a guard's duty, or the way to a shelter.
void LiveOn(Crowd& crowd, float seconds);

/// What someone should go back to, after they were doing this.
constexpr St Resumable(St state) {
    return state == St::SOCIAL_IDLE ? St::SOCIAL_IDLE : St::TRAVEL_TO_WORK;
}

// The two ways on from almost everything.
void GoToWork(Crowd& crowd, Civ& civ);
void GoToPlaza(Crowd& crowd, Civ& civ);

}  // namespace Orvessa::Keepwright
