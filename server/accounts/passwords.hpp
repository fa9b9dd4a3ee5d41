// An account's login name and password, and the lock after too many wrong tries.
#pragma once

#include <string>
#include <string_view>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

// ---- The forms in which passwords, tokens and codes are stored. None is stored as it is.

/// "cost$salt$hash": scrypt, with a fresh salt.
std::string HashPassword(std::string_view password, int cost);
bool PasswordMatches(std::string_view password, std::string_view stored);

std::string NewToken();
/// What the database keeps of a token or a code.
std::string DigestOf(std::string_view secret);

/// Neither is checked here.
void LinkAccount(Realm& realm, AccountId id, std::string_view login, std::string_view password);
/// Replaces the password, and lifts a lock.
void SetPassword(Realm& realm, AccountId id, std::string_view password);

struct PasswordVerdict {
    bool right = false;
    int lockSeconds = 0;  ///< while above 0, no password is right
};

/// Counts a wrong try.
PasswordVerdict TryPassword(Realm& realm, AccountId id, std::string_view password);

}  // namespace Orvessa::Keepwright::Server
