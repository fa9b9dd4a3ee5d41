// An account's login name and password, the lock after too many wrong tries, and tokens.
#pragma once

#include <string>
#include <string_view>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Neither the login nor the password is checked here.
void LinkAccount(Realm& realm, AccountId id, std::string_view login, std::string_view password);
/// Replaces the password, and lifts the locks.
void SetPassword(Realm& realm, AccountId id, std::string_view password);

/// Whose wrong tries count together: those of the account's own devices and signed-in connections,
/// and those of everybody else, who could otherwise lock the owner out. See `GuesserAt`.
enum class Guesser { Stranger, Owner };

struct PasswordVerdict {
    bool right = false;
    int lockSeconds = 0;  ///< while above 0, no password is right
};

/// Counts a wrong try.
PasswordVerdict TryPassword(Realm& realm, AccountId id, std::string_view password, Guesser guesser);

// ---- Tokens and codes, which are stored as digests

std::string NewToken();
std::string DigestOf(std::string_view secret);

}  // namespace Orvessa::Keepwright::Server
