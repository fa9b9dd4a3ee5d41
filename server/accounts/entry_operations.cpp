/*
 * The four account operations that work without a sign-in: registering, logging in, and the two
 * steps of recovering a password. Their inputs arrive in the general fields `a`, `b` and `c`,
 * whose meaning differs for each operation. Those that end well, apart from `RecoverSend`, open a
 * session, which the caller passes on to the client. Each checks everything it can before it
 * changes anything.
 */
#include "server/accounts/credentials.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/operations.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kShortestName = 2;

}  // namespace

Outcome Operations::Register(const Operation& operation) {
    Realm& realm = operation.realm;
    const std::string_view nameAndEmail = operation.c;
    // The third field holds the name and the address, divided by the first bar: "Lan|x" gives the
    // name "Lan" and the address "x". Without a bar the whole field is the name, as `substr(0,
    // npos)` takes all of it.
    const std::size_t bar = nameAndEmail.find('|');
    const Credentials credentials{
        .login = operation.a,
        .password = operation.b,
        .email = bar == nameAndEmail.npos ? "" : nameAndEmail.substr(bar + 1)};
    // All refusals come before `CreateAccount`, so a refused registration leaves no account
    // behind.
    if (auto refusal = CheckNewCredentials(realm, credentials)) {
        return *refusal;
    }
    const auto name = CleanName(nameAndEmail.substr(0, bar), kShortestName);
    if (!name) {
        return Outcomes::kBadName;
    }
    if (IsRude(realm, *name)) {
        return Outcomes::kRudeName;
    }
    if (IsNameTaken(realm, *name)) {
        return Outcomes::kNameTaken;
    }

    // The credentials need the new id, and the session is opened last, when the account is already
    // linked.
    const AccountId account = CreateAccount(realm, *name, operation.device);
    GiveCredentials(realm, account, credentials);
    return Outcomes::Done("REGISTERED", "Đã tạo tài khoản.",
                          OpenSession(operation.request, account, operation.device));
}

Outcome Operations::Login(const Operation& operation) {
    const std::string& login = operation.a;
    const std::string& password = operation.b;
    const auto account = FindAccountByLogin(operation.realm, login);
    if (!account) {
        // The same refusal as for a wrong password below, so the answer does not tell which of the
        // two was wrong.
        return Outcomes::kWrongLogin;
    }
    if (auto refusal =
            CheckPassword(operation.realm, account->id, password, Outcomes::kWrongLogin)) {
        return *refusal;
    }
    return Outcomes::Done("LOGGED_IN", "Đăng nhập thành công.",
                          OpenSession(operation.request, account->id, operation.device));
}

Outcome Operations::RecoverSend(const Operation& operation) {
    const std::string& login = operation.a;
    const auto account = FindAccountByLogin(operation.realm, login);
    // An address that is not verified may belong to someone else and must not receive a code.
    if (account && account->emailVerified) {
        SendCode(operation.realm, account->id, CodePurpose::Recover, account->email);
    }
    // The same whether a code went out or not, or it would tell strangers which accounts exist.
    return Outcomes::Done("RECOVER_SENT",
                          "Nếu tài khoản đã xác minh email, mã sẽ tới đó. Vừa gõ sai mã nhiều lần "
                          "thì hãy đợi ít phút rồi gửi lại.");
}

Outcome Operations::RecoverConfirm(const Operation& operation) {
    Realm& realm = operation.realm;
    const std::string& login = operation.a;
    const std::string& code = operation.b;
    const std::string& password = operation.c;
    // Checked before the code is redeemed, because redeeming deletes it. The other way round, a
    // weak password would cost the player the code.
    if (!IsPasswordValid(password)) {
        return Outcomes::kWeakPassword;
    }
    const auto account = FindAccountByLogin(realm, login);
    if (!account || !RedeemCode(realm, account->id, CodePurpose::Recover, code)) {
        return Outcomes::kWrongCode;
    }
    SetPassword(realm, account->id, password);
    // The old sessions end before the new one opens; in the opposite order the new one would be
    // ended with them.
    EndSessionsOf(operation.request, account->id);
    return Outcomes::Done("RECOVERED", "Đã đặt lại mật khẩu.",
                          OpenSession(operation.request, account->id, operation.device));
}

}  // namespace Orvessa::Keepwright::Server
