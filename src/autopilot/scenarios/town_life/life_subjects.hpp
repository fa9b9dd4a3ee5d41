// Birds, animals and people of the town, caught by the camera.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Stands in the name of every picture.
inline constexpr TextOption LifeTag{"-zarnlifetag", "T"};

/// "LIFE_T_WIDE".
std::string LifePicture(std::string_view suffix);
/// Saves "LIFE_T_clip_000.png" and so on, ten a second.
Steps FilmLife(Autopilot& run, std::string_view series, int count);
/// Looks twice a second, and gives for how many seconds it did.
StepsOf<float> Search(std::function<bool()> found, float patience);

/// Only with "-zarnbird": the next that flies over the town, whose hall is there.
Steps FollowBird(Autopilot& run, Vec3 hall);
/// Only with "-zarnanimal deer" or another kind; "-zarnaniclip 1" films it too.
Steps FollowAnimal(Autopilot& run);
/// Someone with a barrow, someone at a meal, and someone who wipes their brow.
Steps ShootPeople(Autopilot& run);

}  // namespace Orvessa::Keepwright
