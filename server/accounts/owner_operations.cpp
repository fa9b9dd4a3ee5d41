/*
 * Carries out what a signed-in player can do to the account: link it, change its password, verify
 * an address, end sessions or delete it. The functions trust `operation.account` to be filled in
 * beforehand and do not look it up themselves. Each one goes through its refusals first and
 * changes something only after the last of them. Where a token is sent along, it must belong to
 * the connection's own session. EmailSend and EmailConfirm work as a pair, and the address stays
 * with the code between the two.
 */
#include <fmt/format.h>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "server/accounts/credentials.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/operations.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A token in a request only confirms the connection's sign-in; it never chooses the account.
bool IsOwnToken(const Operation& operation, std::string_view token) {
    const auto signIn = FindSession(operation.realm, token);
    // An unknown token finds no session and gives false. So does a valid one from another device
    // of the same account.
    return signIn && signIn->session == operation.request.session;
}

bool IsDeletionWord(std::string_view word) {
    // Trimming, upper case and composed accents let " xoa " and "xóa" both match the exact
    // comparisons below.
    const std::string upper = Unicode::Compose(Unicode::ToUpper(Strings::Trim(word)));
    // A Vietnamese keyboard may put the accent on by itself.
    return upper == "XOA" || upper == "XOÁ" || upper == "XÓA" || upper == "DELETE";
}

// Keeps the session named last, which is the connection's own, and gives the number of those
// ended.
int EndOtherSessions(const Operation& operation) {
    return EndSessionsOf(operation.request, operation.account.id, operation.request.session);
}

}  // namespace

Outcome Operations::Link(const Operation& operation) {
    const Credentials credentials{
        .login = operation.a, .password = operation.b, .email = operation.c};
    // An account that has a login already keeps it; this operation cannot replace it.
    if (operation.account.IsLinked()) {
        return Outcomes::kAlreadyLinked;
    }
    if (auto refusal = CheckNewCredentials(operation.realm, credentials)) {
        return *refusal;
    }
    GiveCredentials(operation.realm, operation.account.id, credentials);
    return Outcomes::Done("LINKED", "Đã liên kết tài khoản.");
}

Outcome Operations::ChangePassword(const Operation& operation) {
    const std::string& oldPassword = operation.a;
    const std::string& newPassword = operation.b;
    const std::string& token = operation.c;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    if (!operation.account.IsLinked()) {
        return Outcomes::kNotLinked;
    }
    // Comes before the old password is tried, so that a weak new one costs no try.
    if (!IsPasswordValid(newPassword)) {
        return Outcomes::kWeakPassword;
    }
    if (auto refusal = CheckPassword(operation.realm, operation.account.id, oldPassword)) {
        return *refusal;
    }
    SetPassword(operation.realm, operation.account.id, newPassword);
    // Runs once the new password is set, so a device put out here cannot come back with the old
    // one.
    EndOtherSessions(operation);
    return Outcomes::Done("PASSWORD_CHANGED", "Đã đổi mật khẩu. Các máy khác đã bị đăng xuất.");
}

Outcome Operations::Logout(const Operation& operation) {
    const std::string& token = operation.a;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    if (!operation.account.IsLinked()) {
        return Outcomes::kNotLinked;  // the token is the only way back in
    }
    EndSession(operation.request, operation.request.session);
    return Outcomes::Done("LOGGED_OUT", "Đã đăng xuất.");
}

// Has no code, which marks an answer that brings only the state.
Outcome Operations::Status(const Operation&) {
    return {.ok = true};
}

Outcome Operations::EmailSend(const Operation& operation) {
    const auto email = CleanEmail(operation.a);
    if (!operation.account.IsLinked()) {
        return Outcomes::kNotLinked;
    }
    if (!email) {
        return Outcomes::kBadEmail;
    }
    if (IsEmailTaken(operation.realm, *email, operation.account.id)) {
        return Outcomes::kEmailTaken;
    }
    // 0 means that no code at this address is good at present, so the player has nothing to type
    // in and must wait.
    if (SendCode(operation.realm, operation.account.id, CodePurpose::VerifyEmail, *email) == 0) {
        return Outcomes::kCodeTooSoon;
    }
    return Outcomes::Done("EMAIL_SENT", "Đã gửi mã 6 số tới email.");
}

Outcome Operations::EmailConfirm(const Operation& operation) {
    const std::string& code = operation.a;
    const auto email =
        RedeemCode(operation.realm, operation.account.id, CodePurpose::VerifyEmail, code);
    if (!email) {
        return Outcomes::kWrongCode;
    }
    // Another account may have taken the address between sending and confirming, so it is checked
    // a second time before it is stored.
    if (IsEmailTaken(operation.realm, *email, operation.account.id)) {
        return Outcomes::kEmailTaken;
    }
    SetEmail(operation.realm, operation.account.id, *email, /*verified=*/true);
    return Outcomes::Done("EMAIL_VERIFIED", "Đã xác minh email.");
}

Outcome Operations::RevokeOthers(const Operation& operation) {
    const std::string& token = operation.a;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    const int ended = EndOtherSessions(operation);
    return Outcomes::Done("OTHERS_REVOKED", fmt::format("Đã đăng xuất {} máy khác.", ended));
}

Outcome Operations::Delete(const Operation& operation) {
    const std::string& password = operation.a;
    const std::string& token = operation.b;
    const std::string& word = operation.c;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    // A linked account proves itself by password. One without a password has only the typed word
    // to guard against a slip.
    if (operation.account.IsLinked()) {
        if (auto refusal = CheckPassword(operation.realm, operation.account.id, password)) {
            return *refusal;
        }
    } else if (!IsDeletionWord(word)) {
        return Outcomes::kWrongWord;
    }
    // Names no session to keep, so the connection's own ends too.
    EndSessionsOf(operation.request, operation.account.id);
    DeleteAccount(operation.realm, operation.account.id);
    return Outcomes::Done("ACCOUNT_DELETED", "Đã xoá tài khoản.");
}

}  // namespace Orvessa::Keepwright::Server
