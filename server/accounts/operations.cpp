// The request `ACCOUNT`: the twelve operations of the account panel.
#include <map>

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "net/wire/accounts.hpp"
#include "server/accounts/account.hpp"
#include "server/accounts/handlers.hpp"
#include "server/accounts/mail_codes.hpp"
#include "server/accounts/newcomers.hpp"
#include "server/accounts/passwords.hpp"
#include "server/accounts/rules.hpp"
#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// ---- How an operation can end: a code for logs and tests, and a sentence for the player

struct AccountOutcome {
    // Stays false unless set, so a refusal need not mention it.
    bool ok = false;
    std::string code;  ///< empty when the answer only refreshes the state
    std::string message;
    // Filled by Register, Login and RecoverConfirm. StateAfter then describes this sign-in instead
    // of the connection's.
    std::optional<NewSession> session;  ///< whose token is handed out
    // Above 0 only in the LOCKED refusal that CheckPassword builds.
    int lockSeconds = 0;
};

namespace Outcomes {

// Without a session the answer carries no token, and the state is that of the connection's own
// account.
AccountOutcome Done(std::string code, std::string message, std::optional<NewSession> session = {}) {
    return {.ok = true, .code = code, .message = message, .session = session};
}

// Leaves `ok` false, `session` empty and `lockSeconds` 0, so a refusal made here never hands out a
// token.
AccountOutcome Refused(std::string code, std::string message) {
    return {.code = code, .message = message};
}

const AccountOutcome kUnknownOperation = Refused("BAD_OP", "Yêu cầu không hợp lệ.");
const AccountOutcome kNotSignedIn =
    Refused("NOT_SIGNED_IN", "Phiên đăng nhập không hợp lệ. Hãy đăng nhập lại.");
const AccountOutcome kBadLogin =
    Refused("BAD_LOGIN_NAME", "Tên đăng nhập cần 4–20 ký tự: chữ thường, số, _ hoặc dấu chấm.");
const AccountOutcome kLoginTaken = Refused("LOGIN_TAKEN", "Tên đăng nhập đã có người dùng.");
const AccountOutcome kWeakPassword =
    Refused("WEAK_PASSWORD", "Mật khẩu cần 8–64 ký tự, có cả chữ và số.");
// Shares its code with kOddName. This one is for a wrong length, the other for a fitting length
// that CleanName still turns down.
const AccountOutcome kBadName = Refused("BAD_NAME", "Tên nhân vật cần 2–20 ký tự.");
const AccountOutcome kOddName = Refused("BAD_NAME", "Tên không hợp lệ.");
const AccountOutcome kRudeName = Refused("RUDE_NAME", "Tên nhân vật có từ không phù hợp.");
const AccountOutcome kNameTaken = Refused("NAME_TAKEN", "Tên nhân vật đã có người dùng.");
const AccountOutcome kBadEmail = Refused("BAD_EMAIL", "Email không hợp lệ.");
const AccountOutcome kEmailTaken = Refused("EMAIL_TAKEN", "Email này đã thuộc tài khoản khác.");
const AccountOutcome kNoLogin = Refused("NO_LOGIN_NAME", "Hãy nhập tên đăng nhập.");
const AccountOutcome kNoPassword = Refused("NO_PASSWORD", "Hãy nhập mật khẩu.");
// Serves both an unknown login and a wrong password, so that the sentence does not say which of
// the two was wrong.
const AccountOutcome kWrongLogin = Refused("WRONG_LOGIN", "Sai tên đăng nhập hoặc mật khẩu.");
const AccountOutcome kWrongPassword = Refused("WRONG_PASSWORD", "Mật khẩu không đúng.");
const AccountOutcome kWrongCode = Refused("WRONG_CODE", "Mã không đúng hoặc đã hết hạn.");
const AccountOutcome kCodeTooSoon = Refused("CODE_TOO_SOON", "Hãy chờ một lát rồi gửi lại mã.");
const AccountOutcome kWrongWord = Refused("WRONG_WORD", "Hãy gõ XOA (hoặc DELETE) để xác nhận.");
const AccountOutcome kAlreadyLinked = Refused("ALREADY_LINKED", "Tài khoản đã được liên kết.");
const AccountOutcome kNotLinked = Refused("NOT_LINKED", "Hãy LIÊN KẾT tài khoản trước.");

}  // namespace Outcomes

// ---- Checks that several operations share. Each gives the refusal, or nothing.

/// What a player chooses when registering or linking.
struct Credentials {
    // These are views into the texts of the Operation, so Credentials must not outlive it.
    std::string_view login;
    std::string_view password;
    std::string_view email;  ///< may be blank
};

// The checks of form come before the lookup, and the first failure decides the answer. Whether
// another account has the e-mail address is not asked here.
std::optional<AccountOutcome> CheckNewCredentials(Realm& realm, const Credentials& credentials) {
    if (!IsLoginValid(credentials.login)) {
        return Outcomes::kBadLogin;
    }
    if (!IsPasswordValid(credentials.password)) {
        return Outcomes::kWeakPassword;
    }
    // A blank address is allowed and means none. Anything else must pass CleanEmail, or the whole
    // request is refused.
    if (!Strings::IsBlank(credentials.email) && !CleanEmail(credentials.email)) {
        return Outcomes::kBadEmail;
    }
    if (FindAccountByLogin(realm, credentials.login)) {
        return Outcomes::kLoginTaken;
    }
    return std::nullopt;
}

/// For credentials that passed the check. The address stays to be verified.
void GiveCredentials(Realm& realm, AccountId account, const Credentials& credentials) {
    LinkAccount(realm, account, credentials.login, credentials.password);
    // After the check only a blank address can fail here, and then the account simply gets none.
    if (const auto email = CleanEmail(credentials.email)) {
        SetEmail(realm, account, *email, /*verified=*/false);
    }
}

/// `wrong` is the refusal for a wrong password that does not lock the account.
std::optional<AccountOutcome> CheckPassword(
    Realm& realm, AccountId account, std::string_view password, Guesser guesser = Guesser::Owner,
    const AccountOutcome& wrong = Outcomes::kWrongPassword) {
    // The guesser goes along because tries are judged by who makes them. The default, Owner, fits
    // only calls for a connection that has signed in.
    const PasswordVerdict verdict = TryPassword(realm, account, password, guesser);
    if (verdict.right) {
        return std::nullopt;
    }
    // 0 seconds means that the password was wrong but the account is not locked, so the caller's
    // own refusal applies.
    if (verdict.lockSeconds == 0) {
        return wrong;
    }
    // A lock overrides `wrong`, for a login too. With 30 seconds left, the sentence says 30 and
    // `lockSeconds` carries the same 30 to the client.
    return AccountOutcome{
        .code = "LOCKED",
        .message = fmt::format("Sai mật khẩu nhiều lần. Thử lại sau {} giây.", verdict.lockSeconds),
        .lockSeconds = verdict.lockSeconds};
}

/// What every operation is given. Each names its own three texts.
struct Operation {
    Request& request;
    Realm& realm;
    // The meaning of the three texts changes with the operation. Register reads login, password
    // and "name|email"; Delete reads password, token and confirming word.
    std::string a;
    std::string b;
    std::string c;
    std::string device;
    // Run fills this only for rows with `needsSignIn`; the operations before a sign-in must not
    // read it. It is a copy from before the operation, so later changes to the account do not show
    // in it.
    Account account;  ///< the connection's, for the operations that need a sign-in
};

// ---- Before a sign-in. Success hands out a token for the request `AUTH`.

constexpr int kShortestName = 2;

// Refuses first and writes last: nothing is stored until the credentials and the name have passed
// every check.
AccountOutcome Register(const Operation& operation) {
    Realm& realm = operation.realm;
    const std::string_view nameAndEmail = operation.c;
    // The third text holds two values, split at the first bar. "Lan|x" has its bar at 3, so the
    // name is "Lan" and the address "x". Without a bar the address is empty and the whole text is
    // the name.
    const std::size_t bar = nameAndEmail.find('|');
    const Credentials credentials{
        .login = operation.a,
        .password = operation.b,
        .email = bar == nameAndEmail.npos ? "" : nameAndEmail.substr(bar + 1)};
    if (auto refusal = CheckNewCredentials(realm, credentials)) {
        return *refusal;
    }
    // When there is no bar, `bar` is npos and substr takes everything.
    const std::string_view typedName = nameAndEmail.substr(0, bar);
    const auto name = CleanName(typedName, kShortestName);
    if (!name) {
        // The name is already refused; the length only picks the sentence. "A" has length 1, below
        // 2, and gets kBadName. A name of fitting length gets kOddName, because a sentence about
        // the length would mislead.
        const int length = Unicode::Length(Strings::Trim(typedName));
        return length >= kShortestName && length <= kLongestName ? Outcomes::kOddName
                                                                 : Outcomes::kBadName;
    }
    // This check and the next look at the cleaned name, the one that gets stored, not at what was
    // typed.
    if (IsRude(realm, *name)) {
        return Outcomes::kRudeName;
    }
    if (IsNameTaken(realm, *name)) {
        return Outcomes::kNameTaken;
    }

    // Comes after all refusals, so a refused attempt neither waits nor counts among the 300 an
    // hour. It must also come before the account is made, since it may throw Postponed to have the
    // request wait 6 seconds.
    AdmitNewcomer(operation.request);
    // The account has to exist first, because GiveCredentials needs its id.
    const AccountId account = CreateAccount(realm, *name, operation.device);
    GiveCredentials(realm, account, credentials);
    return Outcomes::Done("REGISTERED", "Đã tạo tài khoản.",
                          OpenSession(operation.request, account, operation.device));
}

// Missing input gets its own refusal before any lookup, so it is never counted as a wrong try.
AccountOutcome Login(const Operation& operation) {
    const std::string& login = operation.a;
    const std::string& password = operation.b;
    if (Strings::IsBlank(login)) {
        return Outcomes::kNoLogin;
    }
    // Only a truly empty password counts as missing. One made of spaces goes on and is tried like
    // any other.
    if (password.empty()) {
        return Outcomes::kNoPassword;
    }
    const auto account = FindAccountByLogin(operation.realm, login);
    if (!account) {
        return Outcomes::kWrongLogin;
    }
    // Nobody has signed in yet, so GuesserAt works out who is trying from the request, the account
    // and the device. Passing kWrongLogin makes a wrong password that does not lock read like an
    // unknown login.
    if (auto refusal = CheckPassword(operation.realm, account->id, password,
                                     GuesserAt(operation.request, account->id, operation.device),
                                     Outcomes::kWrongLogin)) {
        return *refusal;
    }
    return Outcomes::Done("LOGGED_IN", "Đăng nhập thành công.",
                          OpenSession(operation.request, account->id, operation.device));
}

// Changes nothing in the account. It only has a code sent, which RecoverConfirm takes together
// with the new password.
AccountOutcome RecoverSend(const Operation& operation) {
    const std::string& login = operation.a;
    if (Strings::IsBlank(login)) {
        return Outcomes::kNoLogin;
    }
    const auto account = FindAccountByLogin(operation.realm, login);
    // A code goes only to an address that its owner has proved to read. An unverified one might be
    // mistyped and belong to somebody else.
    if (account && account->emailVerified) {
        // The result is dropped on purpose: it would tell whether a code is now waiting. The
        // guesser matters because a stranger must not replace a code that the owner waits for.
        SendCode(operation.realm, account->id, CodePurpose::Recover, account->email,
                 GuesserAt(operation.request, account->id, operation.device));
    }
    // One answer, whether a code went out or not: it must not tell strangers which accounts exist.
    return Outcomes::Done("RECOVER_SENT",
                          "Vừa gõ sai mã nhiều lần thì hãy đợi ít phút rồi gửi lại. Nếu tài khoản "
                          "đã xác minh email, mã là dòng cuối của tệp " +
                              NameOfMailFile(operation.realm));
}

// Takes the login, the mailed code and the new password. The code stands in for the old password,
// which is not asked for.
AccountOutcome RecoverConfirm(const Operation& operation) {
    Realm& realm = operation.realm;
    const std::string& login = operation.a;
    const std::string& code = operation.b;
    const std::string& password = operation.c;
    if (Strings::IsBlank(login)) {
        return Outcomes::kNoLogin;
    }
    // Must come before RedeemCode, which uses up a right code. Otherwise a weak password would
    // cost the player the code as well.
    if (!IsPasswordValid(password)) {
        return Outcomes::kWeakPassword;
    }
    const auto account = FindAccountByLogin(realm, login);
    // An unknown login stops at the first half, so no code is tried. It gets the same refusal as a
    // wrong code.
    if (!account || !RedeemCode(realm, account->id, CodePurpose::Recover, code,
                                GuesserAt(operation.request, account->id, operation.device))) {
        return Outcomes::kWrongCode;
    }
    SetPassword(realm, account->id, password);
    // Whoever knew the old password may still be signed in, so the account's sessions end. This
    // has to precede OpenSession, or the session made for this player would end with them.
    EndSessionsOf(operation.request, account->id);
    return Outcomes::Done("RECOVERED", "Đã đặt lại mật khẩu.",
                          OpenSession(operation.request, account->id, operation.device));
}

// ---- Signed in

/// A token in a request only confirms the connection's sign-in; it never chooses the account.
bool IsOwnToken(const Operation& operation, std::string_view token) {
    // Sessions are compared, not accounts. A valid token of the same player's other device is
    // refused too, and an unknown token finds nothing and gives false.
    const auto signIn = FindSession(operation.realm, token);
    return signIn && signIn->session == operation.request.session;
}

bool IsDeletionWord(std::string_view word) {
    // The comparison below is exact, so the word is brought to one form first: " xoa " becomes
    // "XOA". Compose joins a letter and a separate accent mark into one character, as keyboards
    // may send either.
    const std::string upper = Unicode::Compose(Unicode::ToUpper(Strings::Trim(word)));
    // A Vietnamese keyboard may put the accent on by itself.
    return upper == "XOA" || upper == "XOÁ" || upper == "XÓA" || upper == "DELETE";
}

// The third argument names the session to keep, the one of this connection. Gives how many others
// ended, which the callers use to choose their sentence.
int EndOtherSessions(const Operation& operation) {
    return EndSessionsOf(operation.request, operation.account.id, operation.request.session);
}

// Gives a login and password to an account that has none. Unlike in Register, the third text is
// the address alone. The session goes on, so no new token is handed out.
AccountOutcome Link(const Operation& operation) {
    const Credentials credentials{
        .login = operation.a, .password = operation.b, .email = operation.c};
    // Comes first, so that an account never has its login replaced by way of this operation.
    if (operation.account.IsLinked()) {
        return Outcomes::kAlreadyLinked;
    }
    if (auto refusal = CheckNewCredentials(operation.realm, credentials)) {
        return *refusal;
    }
    GiveCredentials(operation.realm, operation.account.id, credentials);
    return Outcomes::Done("LINKED", "Đã liên kết tài khoản.");
}

AccountOutcome ChangePassword(const Operation& operation) {
    const std::string& oldPassword = operation.a;
    const std::string& newPassword = operation.b;
    const std::string& token = operation.c;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    if (!operation.account.IsLinked()) {
        return Outcomes::kNotLinked;
    }
    // Checked before the old password is tried, so a weak choice does not lead to a counted try.
    if (!IsPasswordValid(newPassword)) {
        return Outcomes::kWeakPassword;
    }
    if (auto refusal = CheckPassword(operation.realm, operation.account.id, oldPassword)) {
        return *refusal;
    }
    SetPassword(operation.realm, operation.account.id, newPassword);
    // The player stays signed in here, while a device that got in with the old password is put
    // out.
    const int ended = EndOtherSessions(operation);
    return Outcomes::Done("PASSWORD_CHANGED", ended > 0
                                                  ? "Đã đổi mật khẩu. Các máy khác đã bị đăng xuất."
                                                  : "Đã đổi mật khẩu.");
}

AccountOutcome Logout(const Operation& operation) {
    const std::string& token = operation.a;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    if (!operation.account.IsLinked()) {
        return Outcomes::kNotLinked;  // the token is the only way back in
    }
    // Ends this session alone; the player's other devices stay signed in.
    EndSession(operation.request, operation.request.session);
    return Outcomes::Done("LOGGED_OUT", "Đã đăng xuất.");
}

// The empty code makes StateAfter leave `hasResult` false, so the client gets the fresh state with
// no sentence to show.
AccountOutcome Status(const Operation&) {
    return {.ok = true};
}

// Stores nothing in the account. The new address waits with its code until EmailConfirm, and until
// then the old one stays in place.
AccountOutcome EmailSend(const Operation& operation) {
    const auto email = CleanEmail(operation.a);
    if (!operation.account.IsLinked()) {
        return Outcomes::kNotLinked;
    }
    if (!email) {
        return Outcomes::kBadEmail;
    }
    // The account's own id goes along, because only another account's claim on the address is a
    // reason to refuse.
    if (IsEmailTaken(operation.realm, *email, operation.account.id)) {
        return Outcomes::kEmailTaken;
    }
    // 0 means that no code at this address is good now: the last one went elsewhere, or its tries
    // are used up. If one went to this same address a moment ago, its remaining seconds come back
    // and the answer is still EMAIL_SENT.
    if (SendCode(operation.realm, operation.account.id, CodePurpose::VerifyEmail, *email,
                 Guesser::Owner) == 0) {
        return Outcomes::kCodeTooSoon;
    }
    return Outcomes::Done("EMAIL_SENT", "Máy chủ này không gửi thư: mã 6 số là dòng cuối của tệp " +
                                            NameOfMailFile(operation.realm));
}

AccountOutcome EmailConfirm(const Operation& operation) {
    const std::string& code = operation.a;
    // The address comes from the redeemed code, not from the packet, so a player can only verify
    // the one that the code was sent to.
    const auto email = RedeemCode(operation.realm, operation.account.id, CodePurpose::VerifyEmail,
                                  code, Guesser::Owner);
    if (!email) {
        return Outcomes::kWrongCode;
    }
    // Asked again, as another account may have taken the address since EmailSend. The code is used
    // up by now, so the player needs a new one after this refusal.
    if (IsEmailTaken(operation.realm, *email, operation.account.id)) {
        return Outcomes::kEmailTaken;
    }
    SetEmail(operation.realm, operation.account.id, *email, /*verified=*/true);
    return Outcomes::Done("EMAIL_VERIFIED", "Đã xác minh email.");
}

AccountOutcome RevokeOthers(const Operation& operation) {
    const std::string& token = operation.a;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    const int ended = EndOtherSessions(operation);
    return Outcomes::Done("OTHERS_REVOKED", ended > 0
                                                ? fmt::format("Đã đăng xuất {} máy khác.", ended)
                                                : "Không có máy nào khác đang đăng nhập.");
}

// Asks for the token and one more proof: the password of a linked account, or the typed word where
// there is no password to ask for.
AccountOutcome Delete(const Operation& operation) {
    const std::string& password = operation.a;
    const std::string& token = operation.b;
    const std::string& word = operation.c;
    if (!IsOwnToken(operation, token)) {
        return Outcomes::kNotSignedIn;
    }
    if (operation.account.IsLinked()) {
        if (auto refusal = CheckPassword(operation.realm, operation.account.id, password)) {
            return *refusal;
        }
    } else if (!IsDeletionWord(word)) {
        return Outcomes::kWrongWord;
    }
    // Without a session to keep, this connection's own one ends as well.
    EndSessionsOf(operation.request, operation.account.id);
    DeleteAccount(operation.realm, operation.account.id);
    return Outcomes::Done("ACCOUNT_DELETED", "Đã xoá tài khoản.");
}

// ---- The request

struct OperationRow {
    AccountOutcome (*run)(const Operation&) = nullptr;
    // True unless a row says otherwise, so a new operation needs a sign-in by default.
    bool needsSignIn = true;
};

// Ties each operation to its function. Only the two ways in and the two steps of recovery run
// without a sign-in.
const std::map<AccountOperation, OperationRow> kOperations = {
    {AccountOperation::REGISTER, {.run = Register, .needsSignIn = false}},
    {AccountOperation::LOGIN, {.run = Login, .needsSignIn = false}},
    {AccountOperation::LINK, {.run = Link}},
    {AccountOperation::CHANGEPASS, {.run = ChangePassword}},
    {AccountOperation::LOGOUT, {.run = Logout}},
    {AccountOperation::STATUS, {.run = Status}},
    {AccountOperation::EMAIL_SEND, {.run = EmailSend}},
    {AccountOperation::EMAIL_CONFIRM, {.run = EmailConfirm}},
    {AccountOperation::RECOVER_SEND, {.run = RecoverSend, .needsSignIn = false}},
    {AccountOperation::RECOVER_CONFIRM, {.run = RecoverConfirm, .needsSignIn = false}},
    {AccountOperation::REVOKE_OTHERS, {.run = RevokeOthers}},
    {AccountOperation::DELETE, {.run = Delete}},
};

// Takes the Operation by value because it fills in the account before passing it on.
AccountOutcome Run(AccountOperation which, Operation operation) {
    const auto row = kOperations.find(which);
    // The number comes from the client and may match no row.
    if (row == kOperations.end()) {
        return Outcomes::kUnknownOperation;
    }
    if (row->second.needsSignIn) {
        // The account is the one that the connection signed in to, never one named in the texts. A
        // connection without a sign-in, or whose account is gone, is refused before the operation
        // runs.
        const auto account = FindAccount(operation.realm, operation.request.account);
        if (!account) {
            return Outcomes::kNotSignedIn;
        }
        operation.account = *account;
    }
    return row->second.run(operation);
}

// Describes the account as it is after the operation, for refusals as well, so the panel can
// redraw from any answer.
ZarnAuthState StateAfter(const Request& request, const AccountOutcome& outcome) {
    ZarnAuthState state{.hasResult = !outcome.code.empty(),
                        .ok = outcome.ok,
                        .code = outcome.code,
                        .message = outcome.message,
                        .lockSeconds = outcome.lockSeconds};
    SignIn signIn{.account = request.account, .session = request.session};
    // After a registration, login or recovery the state belongs to the account just entered, not
    // to the one that this connection had before.
    if (outcome.session) {
        signIn = outcome.session->signIn;
        state.token = outcome.session->token;
    }
    // Looked up afresh, since the copy in Operation is older than the changes. If there is no
    // account, the fields below keep their defaults.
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
    // A Postponed thrown by Register passes straight through here, so no answer goes out for that
    // attempt.
    const AccountOutcome outcome = Run(sent.operation, {.request = request,
                                                        .realm = request.realm,
                                                        .a = sent.a,
                                                        .b = sent.b,
                                                        .c = sent.c,
                                                        .device = sent.device});
    // Logs the code and never the three texts, which may hold passwords and tokens.
    if (!outcome.ok) {
        Log::Info("client {}: account operation {} refused: {}", request.peer,
                  static_cast<int>(sent.operation), outcome.code);
    }
    // StateAfter must run after Run, or the answer would show the state before the change.
    request.Answer(
        AccountAnswer{.operation = sent.operation, .state = StateAfter(request, outcome)});
}

}  // namespace Orvessa::Keepwright::Server
