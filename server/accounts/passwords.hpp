// An account's login name and password, and the lock after too many wrong tries.
#pragma once

#include <string_view>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Neither is checked here.
void LinkAccount(Realm& realm, AccountId id, std::string_view login, std::string_view password);
/// Also lifts a lock.
void SetPassword(Realm& realm, AccountId id, std::string_view password);

struct PasswordVerdict {
    bool right = false;
    int lockSeconds = 0;  ///< while above 0, no password is right
};

/// Counts a wrong try.
PasswordVerdict TryPassword(Realm& realm, AccountId id, std::string_view password);

}  // namespace Orvessa::Keepwright::Server
