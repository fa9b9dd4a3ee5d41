// How an account operation can end: a code for logs and tests, and a sentence for the player.
#pragma once

#include <optional>
#include <string>

#include "server/accounts/sessions.hpp"

namespace Orvessa::Keepwright::Server {

// Operations return it by value, so each caller holds its own copy of the shared refusals below.
struct Outcome {
    // False by default; Refused relies on that and does not set it.
    bool ok = false;
    std::string code;  ///< empty when the answer only refreshes the state
    std::string message;
    // Empty for refusals and for operations that keep the connection's present sign-in.
    std::optional<NewSession> session;  ///< whose token is handed out
    // Refused leaves it 0, so a refusal because of a lock has to set it itself.
    int lockSeconds = 0;
};

namespace Outcomes {

// The session is optional, since only an operation that signs the player in has a token to give.
inline Outcome Done(std::string code, std::string message, std::optional<NewSession> session = {}) {
    return {.ok = true, .code = code, .message = message, .session = session};
}

inline Outcome Refused(std::string code, std::string message) {
    return {.code = code, .message = message};
}

// `inline` lets every source file that includes this header share one object instead of defining
// its own.
inline const Outcome kUnknownOperation = Refused("BAD_OP", "Yêu cầu không hợp lệ.");
inline const Outcome kNotSignedIn =
    Refused("NOT_SIGNED_IN", "Phiên đăng nhập không hợp lệ. Hãy đăng nhập lại.");
inline const Outcome kBadLogin =
    Refused("BAD_LOGIN_NAME", "Tên đăng nhập cần 4–20 ký tự: chữ thường, số, _ hoặc dấu chấm.");
inline const Outcome kLoginTaken = Refused("LOGIN_TAKEN", "Tên đăng nhập đã có người dùng.");
inline const Outcome kWeakPassword =
    Refused("WEAK_PASSWORD", "Mật khẩu cần 8–64 ký tự, có cả chữ và số.");
inline const Outcome kBadName = Refused("BAD_NAME", "Tên nhân vật cần 2–20 ký tự.");
inline const Outcome kRudeName = Refused("RUDE_NAME", "Tên nhân vật có từ không phù hợp.");
inline const Outcome kNameTaken = Refused("NAME_TAKEN", "Tên nhân vật đã có người dùng.");
inline const Outcome kBadEmail = Refused("BAD_EMAIL", "Email không hợp lệ.");
inline const Outcome kEmailTaken = Refused("EMAIL_TAKEN", "Email này đã thuộc tài khoản khác.");
// Names both login and password, so the player is not told which one was wrong.
inline const Outcome kWrongLogin = Refused("WRONG_LOGIN", "Sai tên đăng nhập hoặc mật khẩu.");
inline const Outcome kWrongPassword = Refused("WRONG_PASSWORD", "Mật khẩu không đúng.");
inline const Outcome kWrongCode = Refused("WRONG_CODE", "Mã không đúng hoặc đã hết hạn.");
inline const Outcome kCodeTooSoon = Refused("CODE_TOO_SOON", "Hãy chờ một lát rồi gửi lại mã.");
inline const Outcome kWrongWord = Refused("WRONG_WORD", "Hãy gõ XOA (hoặc DELETE) để xác nhận.");
inline const Outcome kAlreadyLinked = Refused("ALREADY_LINKED", "Tài khoản đã được liên kết.");
// For operations that make sense only once the account has a login and password.
inline const Outcome kNotLinked = Refused("NOT_LINKED", "Hãy LIÊN KẾT tài khoản trước.");

}  // namespace Outcomes

}  // namespace Orvessa::Keepwright::Server
