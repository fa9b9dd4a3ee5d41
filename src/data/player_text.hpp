// Small functions around the texts that players type.
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright::Data {

/// The Base64 form in which names and messages travel and are stored.
std::string EncodeString(std::string_view text);
/// The reverse. What is not the Base64 of valid UTF-8, such as "Player", comes back unchanged.
std::string DecodeString(std::string_view text);

/// Whether the text, trimmed, is one bare address (an RFC 5322 addr-spec).
bool IsEmailValid(std::string_view text);

/// The filter for names and messages. It lets everything through.
bool IsMessageGoodToSend(std::string_view text);

/// A code of `length` random decimal digits.
std::string RandomCode(int length);

/// The MD5 digest as 32 lower-case hexadecimal digits.
std::string EncrypteToMD5(std::string_view text);

}  // namespace Orvessa::Keepwright::Data
