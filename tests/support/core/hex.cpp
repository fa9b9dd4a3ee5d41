/*
 * Turns hex words, split at spaces and bars, into bytes in the order they are written.
 */
#include "tests/support/core/hex.hpp"

#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa::Testing {

Bytes Hex(std::string_view text) {
    Bytes bytes;
    for (const std::string& pair : Strings::Words(text, " |")) {
        // The cast keeps the low eight bits, so a word should have two digits at most.
        bytes.push_back(static_cast<std::uint8_t>(Parse::Hex(pair).value()));
    }
    return bytes;
}

}  // namespace Orvessa::Testing
