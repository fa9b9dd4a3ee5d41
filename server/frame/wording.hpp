// How the server writes its texts, which are Vietnamese, and takes those of players.
#pragma once

#include <string>
#include <string_view>

#include "core/format.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Server {

/// "12.500".
inline std::string Written(std::int64_t number) {
    return Strings::Replace(Grouped(number), ",", ".");
}

/// What a player has typed for others to read. Without line breaks, he cannot write a line that
/// seems to be somebody else's.
std::string OneLine(std::string_view typed);

}  // namespace Orvessa::Keepwright::Server
