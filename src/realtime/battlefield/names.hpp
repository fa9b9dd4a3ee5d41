// What the things and the heroes of a battlefield are called.
#pragma once

#include <string>
#include <string_view>

#include "realtime/battlefield/match.hpp"
#include "realtime/entities/hero_name.hpp"

namespace Orvessa::Keepwright {

std::string_view BfBldName(const BfStructure& structure);
/// What must be done before that kind of structure can be attacked.
std::string_view BfLockWhy(int kind);

/// "?" for null.
std::string BfGloryName(const Ent* hero);

/// The rank behind the number of a `BfGloryRow`.
std::string_view BfTitle(int title);
/// Of so many kills in a row.
std::string_view BfStreakWord(int streak);

}  // namespace Orvessa::Keepwright
