// Looks for several texts in another at once. They are any range, or a braced list.
#pragma once

#include <algorithm>
#include <initializer_list>

#include "core/strings.hpp"

namespace Orvessa::Strings {

template <class Parts = std::initializer_list<std::string_view>>
bool ContainsAny(std::string_view text, const Parts& parts) {
    return std::ranges::any_of(parts,
                               [text](std::string_view part) { return Contains(text, part); });
}

template <class Starts = std::initializer_list<std::string_view>>
bool StartsWithAny(std::string_view text, const Starts& starts) {
    return std::ranges::any_of(starts,
                               [text](std::string_view start) { return text.starts_with(start); });
}

}  // namespace Orvessa::Strings
