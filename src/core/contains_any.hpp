// Looks for several parts of a text at once.
#pragma once

#include <algorithm>
#include <initializer_list>

#include "core/strings.hpp"

namespace Orvessa::Strings {

/// `parts` is any range of texts, or a braced list.
template <class Parts = std::initializer_list<std::string_view>>
bool ContainsAny(std::string_view text, const Parts& parts) {
    return std::ranges::any_of(parts,
                               [text](std::string_view part) { return Contains(text, part); });
}

}  // namespace Orvessa::Strings
