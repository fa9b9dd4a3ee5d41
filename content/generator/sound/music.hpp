// Turns the scores into the loops that the game plays.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Sound {

/// The stems of each piece, the full home and battle tracks, and the sound manager's own two.
void WriteMusic(Output& output);

}  // namespace Orvessa::Keepwright::Content::Sound
