// Sessions: the sign-in token of one account on one device.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/auth_state.hpp"
#include "server/accounts/passwords.hpp"
#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

struct NewSession {
    SignIn signIn;
    std::string token;  ///< known only now: the database keeps its digest
};

/// Replaces the session that the account had on this device.
NewSession OpenSession(Request& request, AccountId account, std::string_view device);
/// For a device on which the account has none.
NewSession AddSession(Realm& realm, AccountId account, std::string_view device);

std::optional<SignIn> FindSession(Realm& realm, std::string_view token);
void MarkSessionSeen(Realm& realm, std::int64_t session);

/// The token stops working. The request's own connection is signed out if it used it, and any other
/// that did is ended.
void EndSession(Request& request, std::int64_t session);
/// Gives how many there were.
int EndSessionsOf(Request& request, AccountId account, std::int64_t apartFrom = 0);

/// A device is the account's own from its first sign-in until the account signs out its others.
Guesser GuesserAt(const Request& request, AccountId account, std::string_view device);

/// The most recently seen first.
std::vector<ZarnAuthDevice> DevicesOf(Realm& realm, SignIn current);

}  // namespace Orvessa::Keepwright::Server
