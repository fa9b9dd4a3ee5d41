/*
 * Answers the account panel's packet, which names one operation and carries three general text
 * fields and a device. A table maps the operation to its function and tells whether the player
 * must be signed in. `Run` checks that and calls the function, and `StateAfter` turns the outcome
 * into the state that the panel shows. A refusal is answered in the same form as a success, so the
 * client gets a full state either way.
 */
#include <map>

#include "core/log.hpp"
#include "net/wire/accounts.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/operations.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct OperationRow {
    Outcome (*run)(const Operation&) = nullptr;
    // True by default, so a row that does not mention it is closed to clients that are not signed
    // in.
    bool needsSignIn = true;
};

// The four operations open to everyone are those that lead into an account: a player who needs
// them has no session yet.
const std::map<AccountOperation, OperationRow> kOperations = {
    {AccountOperation::REGISTER, {.run = Operations::Register, .needsSignIn = false}},
    {AccountOperation::LOGIN, {.run = Operations::Login, .needsSignIn = false}},
    {AccountOperation::LINK, {.run = Operations::Link}},
    {AccountOperation::CHANGEPASS, {.run = Operations::ChangePassword}},
    {AccountOperation::LOGOUT, {.run = Operations::Logout}},
    {AccountOperation::STATUS, {.run = Operations::Status}},
    {AccountOperation::EMAIL_SEND, {.run = Operations::EmailSend}},
    {AccountOperation::EMAIL_CONFIRM, {.run = Operations::EmailConfirm}},
    {AccountOperation::RECOVER_SEND, {.run = Operations::RecoverSend, .needsSignIn = false}},
    {AccountOperation::RECOVER_CONFIRM, {.run = Operations::RecoverConfirm, .needsSignIn = false}},
    {AccountOperation::REVOKE_OTHERS, {.run = Operations::RevokeOthers}},
    {AccountOperation::DELETE, {.run = Operations::Delete}},
};

Outcome Run(AccountOperation which, Operation operation) {
    // The number comes from the client and may match no row, which is a refusal and not an error.
    const auto row = kOperations.find(which);
    if (row == kOperations.end()) {
        return Outcomes::kUnknownOperation;
    }
    if (row->second.needsSignIn) {
        const auto account = FindAccount(operation.realm, operation.request.account);
        if (!account) {
            return Outcomes::kNotSignedIn;
        }
        // Filled only for operations that need a sign-in. The others must find their account
        // themselves, by the login that was typed.
        operation.account = *account;
    }
    return row->second.run(operation);
}

ZarnAuthState StateAfter(const Request& request, const Outcome& outcome) {
    // An outcome with an empty code counts as having no result, yet the account's state below is
    // still filled in.
    ZarnAuthState state{.hasResult = !outcome.code.empty(),
                        .ok = outcome.ok,
                        .code = outcome.code,
                        .message = outcome.message,
                        .lockSeconds = outcome.lockSeconds};
    SignIn signIn{.account = request.account, .session = request.session};
    // A session that the operation opened takes the place of the request's own, so the answer
    // describes the account just entered. The token is sent only in that case.
    if (outcome.session) {
        signIn = outcome.session->signIn;
        state.token = outcome.session->token;
    }
    // Read again after the operation, so that a change it made shows in the answer. When the
    // account is gone, these fields keep their defaults.
    if (const auto account = FindAccount(request.realm, signIn.account)) {
        state.accountId = account->id;
        state.displayName = account->name;
        state.linked = account->IsLinked();
        state.loginName = account->login;
        state.email = account->email;
        state.emailVerified = account->emailVerified;
        state.devices = DevicesOf(request.realm, signIn);
        state.sessions = static_cast<int>(state.devices.size());
    }
    return state;
}

}  // namespace

void HandleAccountOperation(Request& request) {
    const auto sent = ReadLayout<AccountRequest>(request.packet);
    const Outcome outcome = Run(sent.operation, {.request = request,
                                                 .realm = request.realm,
                                                 .a = sent.a,
                                                 .b = sent.b,
                                                 .c = sent.c,
                                                 .device = sent.device});
    if (!outcome.ok) {
        // The log gets the operation and the refusal code only. The text fields stay out of it
        // because they can hold passwords.
        Log::Info("client {}: account operation {} refused: {}", request.peer,
                  static_cast<int>(sent.operation), outcome.code);
    }
    request.Answer(
        AccountAnswer{.operation = sent.operation, .state = StateAfter(request, outcome)});
}

}  // namespace Orvessa::Keepwright::Server
