// The screens of the game scene: account and delete.
#include "core/strings.hpp"
#include "engine/text/rich_text.hpp"
#include "session/account/login_screens.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum AccountOperation;
using SessionHooks::Room;

// Shared by the account and delete screens, so the button stays in one place; 60 wide and 54 high.
constexpr Edges kCloseButton{1290, 146, 1350, 200};

// Also false before any state has arrived, so the delete screen then asks for the word and not the
// password.
bool IsLinked() {
    return ZARN_Login::state && ZARN_Login::state->linked;
}

// The login name and email pass through `Literal`, unlike the colour tags here, which are meant as
// markup. The verified note appears only when there is an email to speak of.
std::string LoginLine(const ZarnAuthState& state) {
    if (!state.linked) {
        return "<color=#FF8A70>CHƯA LIÊN KẾT — mất máy / xoá game là mất tài khoản!</color>";
    }
    std::string line = "Tên đăng nhập: <color=#FFD660>" + Literal(state.loginName) + "</color>";
    if (!state.email.empty()) {
        line += "  ·  email " + Literal(state.email);
        line += state.emailVerified ? " <color=#8CEB80>(đã xác minh)</color>"
                                    : " <color=#FF8A70>(chưa xác minh)</color>";
    }
    return line;
}

// Gives three lines: name and ID, the login line, and the sessions in smaller type. A current
// device D last seen at T is written `D (máy này) T`, and the devices are joined with commas.
std::string Summary(const ZarnAuthState& state) {
    std::vector<std::string> devices;
    for (const ZarnAuthDevice& device : state.devices) {
        devices.push_back(fmt::format("{}{} {}", Literal(device.device),
                                      device.current ? " (máy này)" : "",
                                      Literal(device.lastSeen)));
    }
    return fmt::format(
        "{}  ·  ID nhân vật {}\n{}\n<size=80%>{} phiên đang đăng nhập · máy: {}</size>",
        Literal(state.displayName), state.accountId, LoginLine(state), state.sessions,
        Strings::Join(devices, ", "));
}

void ChangePassword(ZARN_Login& panel) {
    if (!TypedTwice(panel, "pnew", "pnew2", "Hai lần nhập mật khẩu mới không khớp.")) {
        return;
    }
    // The values are read before `Clear` empties the boxes, so the passwords do not stay in the
    // form after sending. The capture refers to the panel's own inputs, not to a local.
    panel.Go([&inputs = panel.inputs] {
        ZARN_Login::Send(CHANGEPASS, inputs.V("pold"), inputs.V("pnew"), ZARN_Login::Token());
        inputs.Clear({"pold", "pnew", "pnew2"});
    });
}

void SendEmailCode(ZARN_Login& panel) {
    GoSend(panel, EMAIL_SEND, panel.inputs.V("eaddr"));
}

void ConfirmEmail(ZARN_Login& panel) {
    GoSend(panel, EMAIL_CONFIRM, panel.inputs.V("ecode"));
}

void Link(ZARN_Login& panel) {
    if (TypedTwice(panel, "kpass", "kpass2")) {
        const LoginInputs& inputs = panel.inputs;
        GoSend(panel, LINK, inputs.V("klogin"), inputs.V("kpass"), inputs.V("kemail"));
    }
}

void RevokeOthers(ZARN_Login& panel) {
    GoSend(panel, REVOKE_OTHERS, ZARN_Login::Token());
}

void LogOut(ZARN_Login& panel) {
    // Logging out of an account that is not linked would lose it, so nothing is sent then and the
    // player is told to link first.
    if (IsLinked()) {
        GoSend(panel, LOGOUT, ZARN_Login::Token());
    } else {
        panel.Tell("Hãy LIÊN KẾT trước — đăng xuất khi chưa liên kết sẽ MẤT tài khoản.", false);
    }
}

// Passes on both the password and the typed word, although the screen shows a box for just one of
// them: `dpass` when the account is linked, `dword` otherwise.
void DeleteAccount(ZARN_Login& panel) {
    panel.Go([&inputs = panel.inputs] {
        ZARN_Login::Send(DELETE, inputs.V("dpass"), ZARN_Login::Token(), inputs.V("dword"));
        inputs.Clear({"dpass", "dword"});
    });
}

void BackToAccount(ZARN_Login& panel) {
    panel.SwitchTo(ZARN_Login::Mode::Account);
}

// The room is a template argument, so each instance is a plain function that a button can take as
// its handler.
template <Room room>
void LeaveFor(ZARN_Login& /*panel*/) {
    ZARN_Login::Hide();
    SessionHooks::enterRoom(room);
}

}  // namespace

void LoginScreens::BuildAccount() {
    AddButton("Close", "X", {.size = 28, .primary = true}, kCloseButton,
              [](ZARN_Login&) { ZARN_Login::Hide(); });
    // The code below dereferences the state, so this has to return before it. The close button is
    // added earlier and is therefore there during loading too.
    if (!ZARN_Login::state) {
        Hint("W", "Đang tải…", 24, {600, 400, 1320, 460}, TextAlign::Center);
        return;
    }
    // The box ends at 330 and both forms begin at 340, so a long device list is cut with an
    // ellipsis instead of running into them.
    Kit::Txt(root_, "Who", Summary(*ZARN_Login::state), 20, LoginColors::INK, TextAlign::TopLeft,
             {600, 222, 1330, 330})
        ->SetOverflow(TextOverflow::Ellipsis);
    // Either form must end above 740, where the room buttons start; the linked one comes closest,
    // at 732.
    if (IsLinked()) {
        BuildLinkedAccount();
    } else {
        BuildLinkForm();
    }
    BuildRoomButtons();
    AddButton("Rev", "ĐĂNG XUẤT MÁY KHÁC", {}, {640, 790, 850, 846}, RevokeOthers);
    AddButton("Out", "ĐĂNG XUẤT", {}, {858, 790, 1068, 846}, LogOut);
    AddButton("Del", "XOÁ TÀI KHOẢN", {}, {1076, 790, 1280, 846},
              [](ZARN_Login& panel) { panel.SwitchTo(Mode::Delete); });
}

// The field names are the keys that the handlers above read with `V` and empty with `Clear`, so a
// field renamed here has to be renamed there too.
void LoginScreens::BuildLinkedAccount() {
    Heading("P0", "ĐỔI MẬT KHẨU", 18, {600, 340, 1320, 368});
    Field("pold", {640, 372, 1280, 420});
    Field("pnew", {640, 426, 1280, 474});
    Field("pnew2", {640, 480, 1280, 528});
    AddButton("PGo", "ĐỔI MẬT KHẨU", {.size = 20}, {640, 534, 950, 582}, ChangePassword);

    Heading("E0", "XÁC MINH EMAIL (để lấy lại mật khẩu)", 18, {600, 596, 1320, 624});
    Field("eaddr", {640, 628, 1060, 676});
    AddButton("ESend", "GỬI MÃ", {.size = 18}, {1070, 628, 1280, 676}, SendEmailCode);
    Field("ecode", {640, 684, 1060, 732});
    AddButton("ECon", "XÁC MINH", {.size = 18}, {1070, 684, 1280, 732}, ConfirmEmail);
}

void LoginScreens::BuildLinkForm() {
    Heading("K0", "LIÊN KẾT TÀI KHOẢN (giữ nhân vật khi đổi máy)", 20, {600, 340, 1320, 372});
    Field("klogin", {640, 380, 1280, 432});
    Field("kpass", {640, 442, 1280, 494});
    Field("kpass2", {640, 504, 1280, 556});
    Field("kemail", {640, 566, 1280, 618});
    AddButton("Link", "LIÊN KẾT", {.size = 24, .primary = true, .locks = true},
              {640, 632, 1280, 692}, Link);
}

void LoginScreens::BuildRoomButtons() {
    AddButton("Mp", "PHÒNG THỬ", {}, {640, 740, 850, 782}, LeaveFor<Room::Practice>);
    AddButton("MpW", "3v3 THẾ GIỚI", {}, {858, 740, 1068, 782}, LeaveFor<Room::World>);
    AddButton("MpTA", "THỦ ẢI 3v3", {.primary = true}, {1076, 740, 1280, 782},
              LeaveFor<Room::PassDefence>);
}

void LoginScreens::BuildDelete() {
    AddButton("Close", "X", {.size = 28, .primary = true}, kCloseButton, BackToAccount);
    Kit::Txt(root_, "DW",
             "Xoá tài khoản là VĨNH VIỄN và không khôi phục được.\n"
             "Nhân vật, thành trì, quân, đồ, Kim Nguyên Bảo, bang hội và bạn bè sẽ mất hết.\n"
             "Tên đăng nhập, email và mã máy bị xoá khỏi máy chủ ngay.",
             21, LoginColors::INK, TextAlign::Center, {600, 236, 1320, 400});
    Hint("D1", IsLinked() ? "Nhập mật khẩu để xác nhận" : "Gõ XOA (hoặc DELETE) để xác nhận", 18,
         {640, 430, 1280, 458});
    // Has to follow the same test as the hint above, or the hint would ask for something other
    // than what the box is for.
    Field(IsLinked() ? "dpass" : "dword", {640, 460, 1280, 512});
    AddButton("DGo", "XOÁ VĨNH VIỄN", {.size = 24, .locks = true}, {640, 560, 1280, 628},
              DeleteAccount);
    AddButton("DNo", "GIỮ TÀI KHOẢN", {.size = 24, .primary = true}, {640, 650, 1280, 718},
              BackToAccount);
}

}  // namespace Orvessa::Keepwright
