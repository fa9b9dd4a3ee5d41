/*
 * Turns control characters into spaces before it trims, so that line breaks at either end can go
 * too.
 */
#include "server/frame/wording.hpp"

#include <algorithm>

#include "core/unicode.hpp"

namespace Orvessa::Keepwright::Server {

std::string OneLine(std::string_view typed) {
    std::u32string text = Unicode::Decode(typed);
    std::ranges::replace_if(text, Unicode::IsControl, U' ');
    return Unicode::Compose(Strings::Trim(Unicode::Encode(text)));
}

}  // namespace Orvessa::Keepwright::Server
