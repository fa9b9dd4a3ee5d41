// How the server's texts, which are Vietnamese, write numbers.
#pragma once

#include <string>

#include "core/format.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Server {

/// "12.500".
inline std::string Written(std::int64_t number) {
    return Strings::Replace(Grouped(number), ",", ".");
}

}  // namespace Orvessa::Keepwright::Server
