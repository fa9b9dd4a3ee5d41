#pragma once

#include <string>

#include "core/unicode.hpp"
#include "engine/text/characters.hpp"

namespace Orvessa::Testing {

/// A text without the invisible marks that go with what players wrote.
inline std::string Seen(std::string_view text) {
    std::u32string characters = Unicode::Decode(text);
    std::erase_if(characters, [](char32_t each) { return each != U'\n' && IsInvisible(each); });
    return Unicode::Encode(characters);
}

}  // namespace Orvessa::Testing
