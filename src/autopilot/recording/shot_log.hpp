// Where a run's films go, and the list of what they show, for whoever cuts them.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The folder of the films: `-zarnrecdir`, or "rec" in the output folder.
std::filesystem::path RecDir(const Autopilot& run);
/// The film of that name there. Whatever `name` holds, it stays one name.
std::filesystem::path FilmFile(const Autopilot& run, std::string_view name);

/// Notes that `file`, a film's name without folder and ending, shows this from second `t` on.
void ShotLog(Autopilot& run, std::string_view file, float t, std::string_view kind, float zoom);
/// Saves all rows so far as "shots_<tag>.csv" in the folder of the films.
void FlushShots(const Autopilot& run, std::string_view tag);

}  // namespace Orvessa::Keepwright
