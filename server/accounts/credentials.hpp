// The checks that several account operations share. Each gives the refusal, or nothing.
#pragma once

#include <optional>
#include <string_view>

#include "server/accounts/outcomes.hpp"

namespace Orvessa::Keepwright::Server {

/// What a player chooses when registering or linking.
struct Credentials {
    std::string_view login;
    std::string_view password;
    std::string_view email;  ///< may be blank
};

std::optional<Outcome> CheckNewCredentials(Realm& realm, const Credentials& credentials);
/// For credentials that passed the check. The address stays to be verified.
void GiveCredentials(Realm& realm, AccountId account, const Credentials& credentials);

/// `wrong` is the refusal for a wrong password that does not lock the account.
std::optional<Outcome> CheckPassword(Realm& realm, AccountId account, std::string_view password,
                                     const Outcome& wrong = Outcomes::kWrongPassword);

}  // namespace Orvessa::Keepwright::Server
