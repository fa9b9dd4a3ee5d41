// What the things and the heroes of a battlefield are called.
#pragma once

#include <string>
#include <string_view>

#include "realtime/battlefield/match.hpp"
#include "realtime/entities/entity.hpp"

namespace Orvessa::Keepwright {

std::string_view BfBldName(const BfStructure& structure);
/// What must be done before that kind of structure can be attacked.
std::string_view BfLockWhy(int kind);

/// In rich text. Whoever has no name is called by the sect.
std::string BfName(const Ent& hero);
/// "?" for null.
std::string BfGloryName(const Ent* hero);

/// The rank behind the number of a `BfGloryRow`.
std::string_view BfTitle(int title);
/// Of so many kills in a row.
std::string_view BfStreakWord(int streak);

}  // namespace Orvessa::Keepwright
