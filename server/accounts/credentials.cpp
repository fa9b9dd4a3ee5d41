/*
 * Checks and stores what a player chooses as login, password and address, and checks a password
 * against an account. An empty result means that the check passed; otherwise the caller hands the
 * refusal on. `GiveCredentials` checks nothing again, so `CheckNewCredentials` must come first.
 */
#include "server/accounts/credentials.hpp"

#include <fmt/format.h>

#include "core/strings.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"

namespace Orvessa::Keepwright::Server {

std::optional<Outcome> CheckNewCredentials(Realm& realm, const Credentials& credentials) {
    if (!IsLoginValid(credentials.login)) {
        return Outcomes::kBadLogin;
    }
    if (!IsPasswordValid(credentials.password)) {
        return Outcomes::kWeakPassword;
    }
    // The address is optional: a blank one passes, and only one that was typed but cannot be
    // cleaned is refused.
    if (!Strings::IsBlank(credentials.email) && !CleanEmail(credentials.email)) {
        return Outcomes::kBadEmail;
    }
    if (FindAccountByLogin(realm, credentials.login)) {
        return Outcomes::kLoginTaken;
    }
    return std::nullopt;
}

void GiveCredentials(Realm& realm, AccountId account, const Credentials& credentials) {
    LinkAccount(realm, account, credentials.login, credentials.password);
    if (const auto email = CleanEmail(credentials.email)) {
        SetEmail(realm, account, *email, /*verified=*/false);
    }
}

std::optional<Outcome> CheckPassword(Realm& realm, AccountId account, std::string_view password,
                                     const Outcome& wrong) {
    const PasswordVerdict verdict = TryPassword(realm, account, password);
    if (verdict.right) {
        return std::nullopt;
    }
    // Zero seconds means that the account is not locked, and the caller chooses the refusal. A
    // lock replaces `wrong` with a message that names the waiting time.
    if (verdict.lockSeconds == 0) {
        return wrong;
    }
    return Outcome{
        .code = "LOCKED",
        .message = fmt::format("Sai mật khẩu nhiều lần. Thử lại sau {} giây.", verdict.lockSeconds),
        .lockSeconds = verdict.lockSeconds};
}

}  // namespace Orvessa::Keepwright::Server
