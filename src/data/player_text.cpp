/*
 * Converts player text between plain and Base64 form, checks email addresses, and makes numeric
 * codes and MD5 digests. An address is split at its last @, and each side must match one of two
 * forms: atoms joined by dots on either side, or else a quoted string on the left and a bracketed
 * literal on the right. The functions keep no state between calls.
 */
#include "data/player_text.hpp"

#include <algorithm>
#include <random>

#include "core/bytes.hpp"
#include "core/digest.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

bool IsPrintable(char character) {
    // Bytes of non-ASCII text fail whether char is signed (negative) or unsigned (above '~').
    return character >= ' ' && character <= '~';
}

bool IsAtom(std::string_view text) {
    // The empty test is needed because all_of holds for an empty range, so a blank piece between
    // two dots would pass.
    return !text.empty() && std::ranges::all_of(text, IsPrintable) &&
           text.find_first_of(" ()<>[]:;@\\,\"") == std::string_view::npos;
}

bool IsDotAtom(std::string_view text) {
    return std::ranges::all_of(Strings::Split(text, '.'), IsAtom);
}

/// What stands between `open` and `close`, when they enclose the text and all of it is printable.
std::optional<std::string_view> Enclosed(std::string_view text, char open, char close) {
    // The size test keeps a single quote character from counting as both ends.
    if (text.size() < 2 || text.front() != open || text.back() != close ||
        !std::ranges::all_of(text, IsPrintable)) {
        return std::nullopt;
    }
    return text.substr(1, text.size() - 2);
}

bool IsQuotedString(std::string_view text) {
    const std::optional<std::string_view> inner = Enclosed(text, '"', '"');
    if (!inner) {
        return false;
    }
    bool escaped = false;
    for (const char character : *inner) {
        if (character == '"' && !escaped) {
            return false;
        }
        escaped = character == '\\' && !escaped;
    }
    return !escaped;
}

bool IsDomainLiteral(std::string_view text) {
    const std::optional<std::string_view> inner = Enclosed(text, '[', ']');
    return inner && inner->find_first_of(" []\\") == std::string_view::npos;
}

}  // namespace

std::string EncodeString(std::string_view text) {
    return ToBase64(AsBytes(text));
}

std::string DecodeString(std::string_view text) {
    // "abcd" is well-formed Base64, but its bytes 69 B7 1D are not UTF-8, so it comes back as
    // typed.
    const std::optional<Bytes> bytes = FromBase64(text);
    if (!bytes ||
        Unicode::Decode(AsText(*bytes)).find(Unicode::kReplacement) != std::u32string::npos) {
        return std::string(text);
    }
    return std::string(AsText(*bytes));
}

bool IsEmailValid(std::string_view text) {
    const std::string_view address = Strings::Trim(text);
    // A quoted local part may itself contain an @, so the last one separates the domain.
    const std::size_t at = address.rfind('@');
    if (at == std::string_view::npos) {
        return false;
    }
    const std::string_view local = address.substr(0, at);
    const std::string_view domain = address.substr(at + 1);
    return (IsDotAtom(local) || IsQuotedString(local)) &&
           (IsDotAtom(domain) || IsDomainLiteral(domain));
}

bool IsMessageGoodToSend(std::string_view /*text*/) {
    return true;
}

std::string RandomCode(int length) {
    // Such codes confirm accounts, so they come from the system and not from a seeded stream.
    std::random_device source;
    std::uniform_int_distribution<int> digit('0', '9');
    std::string code;
    for (int index = 0; index < length; ++index) {
        code += static_cast<char>(digit(source));
    }
    return code;
}

std::string EncrypteToMD5(std::string_view text) {
    return ToHex(Digest::Md5(AsBytes(text)));
}

}  // namespace Orvessa::Keepwright::Data
