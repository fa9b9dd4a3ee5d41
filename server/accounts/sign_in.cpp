#include "core/log.hpp"
#include "data/player_text.hpp"
#include "net/wire/accounts.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A device id is no secret, so it opens a new account but never an existing one.
std::optional<NewSession> CreateDeviceAccount(Request& request, const std::string& device,
                                              const std::string& encodedName) {
    const auto name = CleanName(Data::DecodeString(encodedName), 1);
    if (!name || device.empty() || HasDeviceAnAccount(request.realm, device)) {
        return std::nullopt;
    }
    return OpenSession(request, CreateAccount(request.realm, *name, device), device);
}

}  // namespace

void HandleSignIn(Request& request) {
    Realm& realm = request.realm;
    const auto sent = ReadLayout<SignInRequest>(request.packet);
    const std::string token =
        !sent.token.empty()
            ? sent.token
            : CreateDeviceAccount(request, sent.device, sent.name).value_or(NewSession()).token;
    const std::optional<SignIn> signIn = FindSession(realm, token);
    realm.SetSignIn(request.peer, signIn.value_or(SignIn()));
    if (!signIn) {
        Log::Info("client {}: sign-in refused", request.peer);
        request.Answer(SignInAnswer());
        return;
    }

    // A banned account signs in too: the answer to its first sync is what tells the player.
    MarkSessionSeen(realm, signIn->session);
    Initialization initialization{.data = {.accountID = signIn->account,
                                           .password = token,
                                           .versions = AccountRulesOf(realm).clientVersions}};
    realm.State<AccountEvents>().signingIn.Raise(realm, signIn->account, initialization);
    realm.db.AfterCommit([peer = request.peer, account = signIn->account] {
        Log::Info("client {}: signed in as account {}", peer, account);
    });
    request.Answer(SignInAnswer{.status = PlainStatus::Done,
                                .data = std::move(initialization.data),
                                .unreadReports = initialization.unreadReports});
}

}  // namespace Orvessa::Keepwright::Server
