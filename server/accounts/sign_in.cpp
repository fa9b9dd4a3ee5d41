// Signing in, and the base game's other requests about accounts.
#include <algorithm>

#include "core/log.hpp"
#include "data/player_text.hpp"
#include "data/release_table.hpp"
#include "net/wire/accounts.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/newcomers.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A device id is no secret, so it opens a new account but never an existing one.
std::optional<NewSession> CreateDeviceAccount(Request& request, const std::string& device,
                                              const std::string& encodedName) {
    const auto name = NameOfDevice(request.realm, Data::DecodeString(encodedName));
    // The refusals come before AdmitNewcomer and CreateAccount, so an unusable name, an empty
    // device id or a device that has an account leaves no new account behind.
    if (!name || device.empty() || HasDeviceAnAccount(request.realm, device)) {
        return std::nullopt;
    }
    AdmitNewcomer(request);
    return OpenSession(
        request, CreateAccount(request.realm, FreeName(request.realm, *name), device), device);
}

std::optional<Account> OwnerOf(Realm& realm, std::string_view typedEmail) {
    const auto email = CleanEmail(typedEmail);
    return email ? FindAccountByVerifiedEmail(realm, *email) : std::nullopt;
}

RenameStatus Rename(Realm& realm, AccountId account, std::string_view typedName) {
    // The typed name is tidied first, since IsRude finds words by the single blanks between them:
    // "  Bad   An " is tested as "Bad An".
    const auto name = CleanName(typedName, 1);
    if (!name) {
        return RenameStatus::Invalid;
    }
    if (IsRude(realm, *name)) {
        return RenameStatus::Rude;
    }
    if (IsNameTaken(realm, *name, account)) {
        return RenameStatus::Taken;
    }
    SetName(realm, account, *name);
    return RenameStatus::Renamed;
}

EmailStatus ConfirmEmail(Realm& realm, AccountId account, std::string_view code) {
    // The code is for the account that this connection is signed in to, so the try counts as the
    // owner's, as GuesserAt would decide too.
    const auto email = RedeemCode(realm, account, CodePurpose::VerifyEmail, code, Guesser::Owner);
    if (!email) {
        return EmailStatus::Failed;
    }
    // Two accounts may hold codes for one address at the same time; the first to confirm gets it,
    // and the other ends here.
    if (IsEmailTaken(realm, *email, account)) {
        return EmailStatus::OfAnotherAccount;
    }
    SetEmail(realm, account, *email, /*verified=*/true);
    return EmailStatus::Done;
}

}  // namespace

void HandleVersion(Request& request) {
    const auto client = ReadLayout<VersionRequest>(request.packet);
    // The answer starts out as the server's own version, and the client's three values are
    // compared with it. A "DEV" build with another marker gets both match and blocked as false.
    VersionAnswer own{.marker = ZarnReleaseTable::Fingerprint()};
    own.match =
        client.protocol == own.protocol && client.data == own.data && client.marker == own.marker;
    // A developer is only warned; any other build is told to update.
    own.blocked = !own.match && client.build != "DEV";
    request.Answer(own);
}

void HandleSignIn(Request& request) {
    Realm& realm = request.realm;
    const auto sent = ReadLayout<SignInRequest>(request.packet);
    // A token that was sent is used as it is, and a wrong one never leads to a new account.
    // Without one, a device account is tried; if that is refused, the default NewSession brings no
    // usable token, and the sign-in is refused below.
    const std::string token =
        !sent.token.empty()
            ? sent.token
            : CreateDeviceAccount(request, sent.device, sent.name).value_or(NewSession()).token;
    const std::optional<SignIn> signIn = FindSession(realm, token);
    // A refused try also clears the sign-in that the connection may have had.
    realm.SetSignIn(request.peer, signIn.value_or(SignIn()));
    if (!signIn) {
        Log::Info("client {}: sign-in refused", request.peer);
        request.Answer(SignInAnswer());
        return;
    }

    // A banned account signs in too: the answer to its first sync is what tells the player.
    MarkSessionSeen(realm, signIn->session);
    // The password field carries the session token, not the account's password.
    Initialization initialization{.data = {.accountID = signIn->account,
                                           .password = token,
                                           .versions = AccountRulesOf(realm).clientVersions}};
    // Listeners are handed the initialization before the answer is built from it, so what they add
    // to it reaches the client.
    realm.State<AccountEvents>().signingIn.Raise(realm, signIn->account, initialization);
    // The line is logged only once the sign-in is committed. Peer and account are copied, since
    // the request may be gone by then.
    realm.db.AfterCommit([peer = request.peer, account = signIn->account] {
        Log::Info("client {}: signed in as account {}", peer, account);
    });
    request.Answer(SignInAnswer{.status = PlainStatus::Done,
                                .data = std::move(initialization.data),
                                .unreadReports = initialization.unreadReports});
    // This comes after the answer, so listeners here can no longer change what it holds.
    realm.State<AccountEvents>().signedIn.Raise(realm, signIn->account);
}

void HandleSendCode(Request& request) {
    const auto sent = ReadLayout<MailCodeRequest>(request.packet);
    const auto account = OwnerOf(request.realm, sent.email);
    // The code goes to the address in the account, not to the typed text. An address without an
    // account gives 0 seconds, and so the same answer as a code that SendCode did not send.
    const int seconds = account
                            ? SendCode(request.realm, account->id, CodePurpose::Recover,
                                       account->email, GuesserAt(request, account->id, sent.device))
                            : 0;
    request.Answer(MailCodeAnswer{.status = seconds > 0 ? EmailStatus::Done : EmailStatus::Failed,
                                  .seconds = seconds});
}

void HandleConfirmCode(Request& request) {
    const auto sent = ReadLayout<MailCodeConfirmation>(request.packet);
    const auto account = OwnerOf(request.realm, sent.email);
    MailConfirmationAnswer answer;
    if (account && RedeemCode(request.realm, account->id, CodePurpose::Recover, sent.code,
                              GuesserAt(request, account->id, sent.device))) {
        // This does not sign the connection in: the client gets a token to send through
        // HandleSignIn. From here on the device also counts as the account's own.
        answer = {.status = EmailStatus::Done,
                  .token = OpenSession(request, account->id, sent.device).token};
    }
    request.Answer(answer);
}

void HandleEmailCode(Request& request) {
    const auto email = CleanEmail(ReadLayout<MailCodeRequest>(request.packet).email);
    MailCodeAnswer answer;
    if (email && IsEmailTaken(request.realm, *email, request.account)) {
        answer.status = EmailStatus::OfAnotherAccount;
    } else if (email) {
        answer.seconds = SendCode(request.realm, request.account, CodePurpose::VerifyEmail, *email,
                                  Guesser::Owner);
        answer.status = answer.seconds > 0 ? EmailStatus::Done : EmailStatus::Failed;
    }
    request.Answer(answer);
}

void HandleEmailConfirm(Request& request) {
    // The address that the code went to counts, not the one that comes with it.
    const std::string code = ReadLayout<MailCodeConfirmation>(request.packet).code;
    request.Answer(
        MailConfirmationAnswer{.status = ConfirmEmail(request.realm, request.account, code)});
}

void HandleLogOut(Request& request) {
    EndSession(request, request.session);
}

void HandleRename(Request& request) {
    // The name arrives encoded and must be decoded before its length and letters are checked.
    const std::string name = Data::DecodeString(request.packet.ReadString());
    request.Answer(Rename(request.realm, request.account, name));
}

}  // namespace Orvessa::Keepwright::Server
