// The twelve operations of the request `ACCOUNT`.
#pragma once

#include <string>

#include "server/accounts/account.hpp"
#include "server/accounts/outcomes.hpp"
#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// What every operation is given. Each names its own three texts.
struct Operation {
    Request& request;
    Realm& realm;
    std::string a;
    std::string b;
    std::string c;
    std::string device;
    Account account;  ///< the connection's, for the operations that need a sign-in
};

namespace Operations {

// Before sign-in: entry_operations.cpp. Success hands out a token for the request `AUTH`.
Outcome Register(const Operation& operation);
Outcome Login(const Operation& operation);
Outcome RecoverSend(const Operation& operation);
Outcome RecoverConfirm(const Operation& operation);

// Signed in: owner_operations.cpp.
Outcome Link(const Operation& operation);
Outcome ChangePassword(const Operation& operation);
Outcome Logout(const Operation& operation);
Outcome Status(const Operation& operation);
Outcome EmailSend(const Operation& operation);
Outcome EmailConfirm(const Operation& operation);
Outcome RevokeOthers(const Operation& operation);
Outcome Delete(const Operation& operation);

}  // namespace Operations

}  // namespace Orvessa::Keepwright::Server
