#pragma once

#include <algorithm>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Everyday work on UTF-8 text that needs no knowledge of characters. See also unicode.hpp.
namespace Orvessa::Strings {

inline constexpr std::string_view kSpaces = " \t\r\n\v\f";

std::string_view Trim(std::string_view text, std::string_view letters = kSpaces);
std::string_view TrimStart(std::string_view text, std::string_view letters = kSpaces);
std::string_view TrimEnd(std::string_view text, std::string_view letters = kSpaces);

/// Empty, or nothing but spaces.
bool IsBlank(std::string_view text);

bool Contains(std::string_view text, std::string_view part);

// These two look for several texts at once: any range, or a braced list.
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

bool EqualsIgnoreCase(std::string_view a, std::string_view b);

/// Keeps empty pieces: "a,,b" gives three, and "" gives one.
std::vector<std::string> Split(std::string_view text, char separator);

/// The pieces between any of the separators, without empty ones.
std::vector<std::string> Words(std::string_view text, std::string_view separators = kSpaces);

std::string Join(std::span<const std::string> pieces, std::string_view separator);

/// Every occurrence, from left to right.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

}  // namespace Orvessa::Strings
