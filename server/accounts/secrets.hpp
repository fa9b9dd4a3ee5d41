// The forms in which passwords, tokens and codes are stored. None is stored as it is.
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright::Server {

/// "cost$salt$hash": scrypt, with a fresh salt.
std::string HashPassword(std::string_view password, int cost);
bool PasswordMatches(std::string_view password, std::string_view stored);

std::string NewToken();
/// What the database keeps of a token or a code.
std::string DigestOf(std::string_view secret);

}  // namespace Orvessa::Keepwright::Server
