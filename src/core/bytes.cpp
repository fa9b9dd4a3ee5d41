/*
 * Converts bytes to hex and Base64 and back, with OpenSSL doing the Base64 blocks.
 */
#include "core/bytes.hpp"

#include <fmt/format.h>
#include <openssl/evp.h>

#include "core/strings.hpp"

namespace Orvessa {

std::string ToHex(ByteView bytes) {
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string ToBase64(ByteView bytes) {
    // Four letters for each three bytes begun, and one for the closing zero that OpenSSL writes: 4
    // bytes need 9. The resize drops that zero.
    Bytes text((bytes.size() + 2) / 3 * 4 + 1);
    text.resize(EVP_EncodeBlock(text.data(), bytes.data(), static_cast<int>(bytes.size())));
    return std::string(AsText(text));
}

std::optional<Bytes> FromBase64(std::string_view text) {
    constexpr std::string_view kAlphabet =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    const std::string packed = Strings::Join(Strings::Words(text, " \t\r\n"), "");
    const std::string_view letters = Strings::TrimEnd(packed, "=");
    const std::size_t padding = packed.size() - letters.size();
    // Checked here because the decoder's own result is not looked at below.
    if (packed.size() % 4 != 0 || padding > 2 ||
        letters.find_first_not_of(kAlphabet) != std::string_view::npos) {
        return std::nullopt;
    }
    Bytes bytes(packed.size() / 4 * 3);
    EVP_DecodeBlock(bytes.data(), AsBytes(packed).data(), static_cast<int>(packed.size()));
    // The decoder turns padding into zero bytes: "TQ==" gives 3, of which 1 is kept.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace Orvessa
