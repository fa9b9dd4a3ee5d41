#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

/// Numbers from text, the same in every locale. Spaces around the number and a leading sign are
/// allowed; anything else, or a value out of range, gives nothing.
namespace Orvessa::Parse {

std::optional<int> Int(std::string_view text);
std::optional<std::int64_t> Int64(std::string_view text);

/// Also reads exponents, "NaN" and "Infinity".
std::optional<float> Float(std::string_view text);
std::optional<double> Double(std::string_view text);

/// Hexadecimal digits only: no sign, prefix or space.
std::optional<std::uint32_t> Hex(std::string_view text);

}  // namespace Orvessa::Parse
