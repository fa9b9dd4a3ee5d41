#pragma once

#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

/// Films all skills and battle scenes, measures, and ends the program: with a failure when
/// something could not be filmed or written.
Steps CaptureAll(Lab& lab);

/// Logs why the run has failed, and ends the program.
void FailCapture(Lab& lab, std::string_view why);

}  // namespace Orvessa::Keepwright
