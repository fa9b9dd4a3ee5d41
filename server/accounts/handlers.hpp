// The requests that the accounts topic answers.
#pragma once

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// `VERSION`: whether client and server run the same protocol and data.
void HandleVersion(Request& request);

/// `AUTH`: signs the connection in.
void HandleSignIn(Request& request);

/// `ACCOUNT`: one of the account panel's operations.
void HandleAccountOperation(Request& request);

/// `SENDCODE` and `CONFIRMCODE`: a new token for whoever reads the account's verified address.
void HandleSendCode(Request& request);
void HandleConfirmCode(Request& request);

}  // namespace Orvessa::Keepwright::Server
