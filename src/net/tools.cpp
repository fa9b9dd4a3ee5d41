#include "net/tools.hpp"

#include <string_view>

#include "core/digest.hpp"

namespace Orvessa::Tidewire::Client::Tools {

std::string GenerateToken() {
    constexpr std::size_t kLength = 11;
    constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
    // The bytes above the last whole round of the alphabet would favour its first letters.
    constexpr std::size_t kFairBytes = 256 - 256 % kLetters.size();

    std::string token;
    while (token.size() < kLength) {
        const std::uint8_t byte = Digest::SecureRandom(1).front();
        if (byte < kFairBytes) {
            token += kLetters[byte % kLetters.size()];
        }
    }
    return token;
}

}  // namespace Orvessa::Tidewire::Client::Tools
