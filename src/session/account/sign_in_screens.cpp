// The screens of the start scene: login, register and recover.
#include "core/strings.hpp"
#include "session/account/login_screens.hpp"
#include "session/start/start_loading.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum AccountOperation;

// Input values are read by key at the press, so these keys must match the ones that BuildLogin
// gives its fields.
void LogIn(ZARN_Login& panel) {
    GoSend(panel, LOGIN, panel.inputs.V("login"), panel.inputs.V("pass"));
}

void Register(ZARN_Login& panel) {
    // Nothing is sent until the terms are accepted and both passwords pass the comparison, in that
    // order.
    if (!panel.agree) {
        panel.Tell("Cần đồng ý Điều khoản sử dụng.", false);
    } else if (TypedTwice(panel, "rpass", "rpass2")) {
        const LoginInputs& inputs = panel.inputs;
        // The last argument carries name and email with a bar between them. A bar typed in the
        // name would shift that border, so it becomes a space: the name "A|B" with no email gives
        // "A B|".
        GoSend(panel, REGISTER, inputs.V("rlogin"), inputs.V("rpass"),
               Strings::Replace(inputs.V("rname"), "|", " ") + "|" + inputs.V("remail"));
    }
}

void ToggleAgreement(ZARN_Login& panel) {
    panel.agree = !panel.agree;
    // The tick and the highlight are chosen while the screen is built, so the new value shows only
    // after a rebuild.
    panel.Rebuild();
}

void ShowTerms(ZARN_Login& /*panel*/) {
    if (StartLoading::instanse) {
        StartLoading::instanse->ZarnShowTerms();
    }
}

// First of two steps: it needs only the login name. ResetPassword reads the same field again, so
// the name has to stay filled in until the code arrives.
void AskForCode(ZARN_Login& panel) {
    GoSend(panel, RECOVER_SEND, panel.inputs.V("clogin"));
}

void ResetPassword(ZARN_Login& panel) {
    const LoginInputs& inputs = panel.inputs;
    // The new password has one field on this screen, so there is no comparison as in Register.
    GoSend(panel, RECOVER_CONFIRM, inputs.V("clogin"), inputs.V("ccode"), inputs.V("cpass"));
}

}  // namespace

void LoginScreens::BuildLogin() {
    Hint("L1", "Tên đăng nhập", 20, {640, 310, 1280, 340});
    Field("login", {640, 344, 1280, 404});
    Hint("L2", "Mật khẩu", 20, {640, 420, 1280, 450});
    Field("pass", {640, 454, 1280, 514});
    AddButton("Go", "VÀO GAME", {.size = 30, .primary = true, .locks = true}, {640, 560, 1280, 640},
              LogIn);
    Hint("Note",
         "Chưa có tài khoản? Chọn ĐĂNG KÝ.\n"
         "Đăng nhập trên máy mới bằng đúng tên và mật khẩu — nhân vật vẫn còn nguyên.",
         18, {600, 680, 1320, 760}, TextAlign::Center);
}

void LoginScreens::BuildRegister() {
    constexpr struct {
        const char* name;
        const char* hint;
        const char* key;
    } kRows[] = {{"R1", "Tên đăng nhập (4–20: chữ thường, số, _ .)", "rlogin"},
                 {"R2", "Mật khẩu (≥ 8 ký tự, có chữ và số)", "rpass"},
                 {"R3", "Nhập lại mật khẩu", "rpass2"},
                 {"R4", "Tên nhân vật (2–20)", "rname"},
                 {"R5", "Email (tuỳ chọn — để lấy lại mật khẩu)", "remail"}};
    constexpr float kRowHeight = 88;

    float down = 0;
    // Each row sits 88 units below the one before. The fifth has down = 352, which puts its field
    // at 676 to 728, just above the agreement button at 740. A sixth row would reach 816 and cover
    // the buttons, so they would have to move as well.
    for (const auto& row : kRows) {
        Hint(row.name, row.hint, 18, Edges{640, 296, 1280, 322}.Moved(0, down));
        Field(row.key, Edges{640, 324, 1280, 376}.Moved(0, down));
        down += kRowHeight;
    }
    // Label and highlight both come from panel_.agree, which ToggleAgreement flips.
    AddButton("Agree", std::string(panel_.agree ? "☑" : "☐") + " Tôi đồng ý Điều khoản sử dụng",
              {.size = 17, .primary = panel_.agree}, {640, 740, 1050, 784}, ToggleAgreement);
    AddButton("Terms", "XEM ĐIỀU KHOẢN", {}, {1060, 740, 1280, 784}, ShowTerms);
    AddButton("Go", "TẠO TÀI KHOẢN", {.size = 26, .primary = true, .locks = true},
              {640, 798, 1280, 866}, Register);
}

void LoginScreens::BuildRecover() {
    Hint("C0", "Chỉ dùng được nếu tài khoản đã XÁC MINH email.", 18, {600, 296, 1320, 326},
         TextAlign::Center);
    Hint("C1", "Tên đăng nhập", 18, {640, 334, 1280, 360});
    Field("clogin", {640, 362, 1280, 414});
    AddButton("Send", "GỬI MÃ VỀ EMAIL", {.size = 22}, {640, 424, 1280, 480}, AskForCode);
    Hint("C2", "Mã 6 số trong email", 18, {640, 500, 1280, 526});
    Field("ccode", {640, 528, 1280, 580});
    Hint("C3", "Mật khẩu mới", 18, {640, 590, 1280, 616});
    Field("cpass", {640, 618, 1280, 670});
    AddButton("Go", "ĐẶT LẠI MẬT KHẨU", {.size = 24, .primary = true, .locks = true},
              {640, 700, 1280, 768}, ResetPassword);
}

}  // namespace Orvessa::Keepwright
