#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Raw bytes, and their forms as text.
namespace Orvessa {

using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;

inline ByteView AsBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

inline std::string_view AsText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

/// Two lower-case digits a byte.
std::string ToHex(ByteView bytes);

std::string ToBase64(ByteView bytes);

/// Skips spaces and line breaks. Nothing for any other stray letter, or for wrong padding.
std::optional<Bytes> FromBase64(std::string_view text);

}  // namespace Orvessa
