#pragma once

#include <string>

#include "core/digest.hpp"

namespace Orvessa::Keepwright {

/// The client's own id of one order, by which the server knows a repetition: that many random
/// lower-case hexadecimal digits.
inline std::string NewRequestId(std::size_t digits) {
    return ToHex(Digest::SecureRandom((digits + 1) / 2)).substr(0, digits);
}

}  // namespace Orvessa::Keepwright
