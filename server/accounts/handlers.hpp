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

/// The settings panel's `EMAILCODE`, `EMAILCONFIRM`, `LOGOUT` (which has no answer) and `RENAME`.
void HandleEmailCode(Request& request);
void HandleEmailConfirm(Request& request);
void HandleLogOut(Request& request);
void HandleRename(Request& request);

}  // namespace Orvessa::Keepwright::Server
