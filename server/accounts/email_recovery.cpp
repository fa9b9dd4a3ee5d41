/*
 * Lets a player back in through a mailed code, without the login or password. Both requests find
 * the account by its verified address; the first sends a recovery code, the second redeems it and
 * opens a session, whose token goes back in the answer. The password stays as it is.
 */
#include "net/wire/accounts.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::optional<Account> OwnerOf(Realm& realm, std::string_view typedEmail) {
    const auto email = CleanEmail(typedEmail);
    return email ? FindAccountByVerifiedEmail(realm, *email) : std::nullopt;
}

}  // namespace

void HandleSendCode(Request& request) {
    const auto sent = ReadLayout<MailCodeRequest>(request.packet);
    const auto account = OwnerOf(request.realm, sent.email);
    // Zero stands for no usable code, whether no account was found or `SendCode` declined.
    const int seconds =
        account ? SendCode(request.realm, account->id, CodePurpose::Recover, account->email) : 0;
    request.Answer(MailCodeAnswer{.status = seconds > 0 ? EmailStatus::Done : EmailStatus::Failed,
                                  .seconds = seconds});
}

void HandleConfirmCode(Request& request) {
    const auto sent = ReadLayout<MailCodeConfirmation>(request.packet);
    const auto account = OwnerOf(request.realm, sent.email);
    MailConfirmationAnswer answer;
    // Redeeming uses the code up, so the session is opened at once. In any other case the answer
    // goes out with its defaults.
    if (account && RedeemCode(request.realm, account->id, CodePurpose::Recover, sent.code)) {
        answer = {.status = EmailStatus::Done,
                  .token = OpenSession(request, account->id, sent.device).token};
    }
    request.Answer(answer);
}

}  // namespace Orvessa::Keepwright::Server
