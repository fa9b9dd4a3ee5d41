/*
 * Draws the panel's five screens and holds what their buttons do. Each Build clears the canvas,
 * draws the frame, adds the form for the current mode and ends with the message line. Button
 * actions are free functions that get the panel; they read its inputs, check what can be checked
 * locally and send through Go, whose answer later causes another Build. Nothing here is updated in
 * place: a change of mode, message or lock shows only once the screen is rebuilt.
 */
#include "session/account/login_screens.hpp"

#include "core/strings.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "session/hooks.hpp"
#include "session/start/start_loading.hpp"
#include "ui/kit.hpp"
#include "ui/no_theme.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum AccountOperation;
using SessionHooks::Room;

constexpr Color kCard{0.1f, 0.075f, 0.055f, 0.99f};
// Shared by the account and delete screens, though the button does different things there.
constexpr Edges kCloseButton{1290, 146, 1350, 200};

// The three sign-in modes share the default title, as their tabs already tell them apart.
const char* TitleOf(ZARN_Login::Mode mode) {
    switch (mode) {
        case ZARN_Login::Mode::Delete:
            return "XOÁ TÀI KHOẢN";
        case ZARN_Login::Mode::Account:
            return "TÀI KHOẢN";
        default:
            return "CHÀO MỪNG HIỆP KHÁCH";
    }
}

void SwitchLanguage(ZARN_Login& /*panel*/) {
    // The old message is in the language being left. There is no Rebuild here, because Boot has
    // connected it to ZARN_I18N::changed.
    ZARN_Login::lastMessage.clear();
    Language::SwitchDisplayLanguage();
}

/// Starts a request through the panel's lock.
void GoSend(ZARN_Login& panel, AccountOperation operation, std::string_view a,
            std::string_view b = "", std::string_view c = "") {
    // Capturing by reference works because Go runs the request before it returns, while the
    // caller's temporary strings still exist. While the lock holds, Go drops the request and
    // nothing is sent.
    panel.Go([&] { ZARN_Login::Send(operation, a, b, c); });
}

/// Whether two inputs hold the same text; if not, the panel says `complaint`.
bool TypedTwice(ZARN_Login& panel, std::string_view first, std::string_view second,
                const char* complaint = "Hai lần nhập mật khẩu không khớp.") {
    // Two empty inputs count as equal, so an empty password gets past this check and is sent.
    const bool same = panel.inputs.V(first) == panel.inputs.V(second);
    if (!same) {
        panel.Tell(complaint, false);
    }
    return same;
}

// ---- What the buttons of the sign-in screens do

void LogIn(ZARN_Login& panel) {
    GoSend(panel, LOGIN, panel.inputs.V("login"), panel.inputs.V("pass"));
}

void Register(ZARN_Login& panel) {
    if (!panel.agree) {
        panel.Tell("Cần đồng ý Điều khoản sử dụng.", false);
    } else if (TypedTwice(panel, "rpass", "rpass2")) {
        const LoginInputs& inputs = panel.inputs;
        // The third argument carries two values, as name|email. A bar in the name becomes a space
        // so that it cannot be taken for the separator: "An|Binh" without an email is sent as "An
        // Binh|".
        GoSend(panel, REGISTER, inputs.V("rlogin"), inputs.V("rpass"),
               Strings::Replace(inputs.V("rname"), "|", " ") + "|" + inputs.V("remail"));
    }
}

void ToggleAgreement(ZARN_Login& panel) {
    panel.agree = !panel.agree;
    // Ticking the box answers the complaint that the terms must be accepted, so bad news goes.
    // Good news stays.
    if (!ZARN_Login::lastOk) {
        ZARN_Login::lastMessage.clear();
    }
    panel.Rebuild();
}

void ShowTerms(ZARN_Login& /*panel*/) {
    if (StartLoading::instanse) {
        StartLoading::instanse->ZarnShowTerms();
    }
}

void AskForCode(ZARN_Login& panel) {
    GoSend(panel, RECOVER_SEND, panel.inputs.V("clogin"));
}

void ResetPassword(ZARN_Login& panel) {
    const LoginInputs& inputs = panel.inputs;
    // The code travels second and the new password third.
    GoSend(panel, RECOVER_CONFIRM, inputs.V("clogin"), inputs.V("ccode"), inputs.V("cpass"));
}

// ---- What the buttons of the account's screens do

bool IsLinked() {
    // Also false before the first answer has arrived.
    return ZARN_Login::state && ZARN_Login::state->linked;
}

// The line is rich text: names and addresses go through Literal, while the colour tags are added
// around them. An unlinked account gets a warning and no name.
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

// Gives three lines: name and character ID, the login line, then in smaller type the session count
// and the devices, with the current device marked.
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
    // Calls Go directly instead of GoSend so that the inputs are emptied only if the request
    // really went out. A press during the lock leaves the typed text in place. Send has to come
    // before Clear, which wipes what it reads.
    panel.Go([&inputs = panel.inputs] {
        ZARN_Login::Send(CHANGEPASS, inputs.V("pold"), inputs.V("pnew"), ZARN_Login::Token());
        inputs.Clear({"pold", "pnew", "pnew2"});
    });
}

void SendEmailCode(ZARN_Login& panel) {
    GoSend(panel, EMAIL_SEND, panel.inputs.V("eaddr"));
}

void ConfirmEmail(ZARN_Login& panel) {
    // Only the code is sent; the address went with EMAIL_SEND.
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
    // Signing out deletes the stored token, and an unlinked account has no login name and password
    // to return with. So this is refused here, without asking the server.
    if (IsLinked()) {
        GoSend(panel, LOGOUT, ZARN_Login::Token());
    } else {
        panel.Tell("Hãy LIÊN KẾT trước — đăng xuất khi chưa liên kết sẽ MẤT tài khoản.", false);
    }
}

void DeleteAccount(ZARN_Login& panel) {
    panel.Go([&inputs = panel.inputs] {
        // The token is the second argument here but the third in ChangePassword. Password and word
        // are both passed although the screen shows just one of them; an input that was never
        // shown reads as empty.
        ZARN_Login::Send(DELETE, inputs.V("dpass"), ZARN_Login::Token(), inputs.V("dword"));
        inputs.Clear({"dpass", "dword"});
    });
}

void BackToAccount(ZARN_Login& panel) {
    // SwitchTo rather than ShowAccount: the state already held is drawn again, without a new
    // STATUS request.
    panel.SwitchTo(ZARN_Login::Mode::Account);
}

// The room is a template argument, so each instance takes just the panel, like the other button
// actions.
template <Room room>
void LeaveFor(ZARN_Login& /*panel*/) {
    ZARN_Login::Hide();
    SessionHooks::enterRoom(room);
}

}  // namespace

Handle<Node> LoginScreens::Build() {
    // Has to come first, as it would also remove a new frame. BuildFrame follows because it makes
    // the root_ that the forms draw into.
    ClearCanvas();
    BuildFrame();
    switch (panel_.GetMode()) {
        case Mode::Login:
            BuildLogin();
            break;
        case Mode::Register:
            BuildRegister();
            break;
        case Mode::Recover:
            BuildRecover();
            break;
        case Mode::Account:
            BuildAccount();
            break;
        case Mode::Delete:
            BuildDelete();
            break;
    }
    // Drawn for every mode, even when BuildAccount stops early because the state has not arrived.
    Kit::Txt(root_, "Msg", ZARN_Login::lastMessage, 22,
             ZARN_Login::lastOk ? LoginColors::OK : LoginColors::NO, TextAlign::Center,
             {580, 880, 1340, 950});
    return root_;
}

void LoginScreens::ClearCanvas() {
    for (const Handle<Node>& child : canvas_->Children()) {
        // Hides the kept inputs too. Field shows again just those that the new screen asks for, so
        // inputs of the previous screen do not linger.
        child->SetActive(false);
        if (!child->Name().starts_with(LoginInputs::kKept)) {
            child->Destroy();
        }
    }
}

void LoginScreens::BuildFrame() {
    const bool signingIn = panel_.IsSigningIn();
    // Sign-in screens get an opaque backdrop; the account and delete screens let a quarter of what
    // lies behind show through.
    ZARN_NoTheme::Mark(Kit::Veil(canvas_, "Dim", {0.04f, 0.03f, 0.02f, signingIn ? 1.0f : 0.75f}));
    // The root spans the whole reference size and carries the shift, so everything placed inside
    // it can use plain reference coordinates.
    root_ =
        AddRect(canvas_, "Root", Shifted(Edges::Sized(0, 0, kReferenceSize.x, kReferenceSize.y)));
    ZARN_NoTheme::Mark(root_);

    AddEdgedCard(root_, {560, 130, 1360, 960}, kCard);
    Kit::Txt(root_, "Title", TitleOf(panel_.GetMode()), 40, Kit::GOLD, TextAlign::Center,
             {560, 150, 1360, 210}, Kit::kBold);
    // The account screen has no logo, and Shifted accordingly leaves it unshifted.
    if (panel_.GetMode() != Mode::Account) {
        AddLogo(root_, Edges{-165, 360, 495, 716});
    }
    if (signingIn) {
        AddButton("Lang", ZARN_I18N::EN() ? "Tiếng Việt" : "English", {}, {1200, 78, 1360, 120},
                  SwitchLanguage);
        BuildTabs();
    }
}

void LoginScreens::BuildTabs() {
    constexpr struct {
        const char* name;
        const char* label;
        Mode mode;
    } kTabs[] = {{"Tablogin", "ĐĂNG NHẬP", Mode::Login},
                 {"Tabregister", "ĐĂNG KÝ", Mode::Register},
                 {"Tabrecover", "QUÊN MẬT KHẨU", Mode::Recover}};
    // Each tab is 235 wide, so this step leaves a gap of 10. The third tab runs from 1090 to 1325,
    // within the card's right edge at 1360.
    constexpr float kStep = 245;

    Edges edges{600, 226, 835, 276};
    for (const auto& tab : kTabs) {
        // The mode is copied into the callback, which outlives both the loop and this table.
        Kit::Button4(root_, tab.name, tab.label, 20, edges, tab.mode == panel_.GetMode(),
                     [&panel = panel_, mode = tab.mode] { panel.SwitchTo(mode); });
        edges = edges.Moved(kStep, 0);
    }
}

Placement LoginScreens::Shifted(const Edges& edges) const {
    // From the canvas's middle, so that the card keeps its place on a screen that is not 16:9.
    const float shift = panel_.GetMode() == Mode::Account ? 0 : LOGO_SHIFT;
    // Turns reference coordinates into offsets from the centre. Without a shift, an edge at half
    // the reference width lands on 0, and the anchors below pin that to the middle of the canvas.
    Placement placement = edges.Moved(shift - kReferenceSize.x / 2, -kReferenceSize.y / 2);
    placement.anchorMin = Anchor::kCenter;
    placement.anchorMax = Anchor::kCenter;
    return placement;
}

void LoginScreens::Field(std::string_view key, const Edges& edges) {
    // Inputs hang from the canvas and not from root_, so they miss the root's offset and need
    // Shifted themselves. Labels and buttons inherit it.
    panel_.inputs.Field(canvas_, key, Shifted(edges));
}

void LoginScreens::Hint(std::string name, std::string_view text, float size, const Edges& edges,
                        TextAlign align) {
    Kit::Txt(root_, std::move(name), text, size, LoginColors::DIM, align, edges);
}

void LoginScreens::Heading(std::string name, std::string_view text, float size,
                           const Edges& edges) {
    Kit::Txt(root_, std::move(name), text, size, Kit::GOLD, TextAlign::Left, edges, Kit::kBold);
}

void LoginScreens::AddButton(std::string name, std::string_view label, const ButtonLook& look,
                             const Edges& edges, Press press) {
    // The callback holds the panel and not `this`, because this builder is gone by the time the
    // button is pressed.
    const Handle<Button> button =
        Kit::Button4(root_, std::move(name), label, look.size, edges, look.primary,
                     [&panel = panel_, press] { press(panel); });
    // Fixed at build time: the button does not come back by itself when the lock runs out, but
    // with the next rebuild. Buttons without `locks` stay pressable, though Go still holds back
    // the requests they start.
    button->interactable = !(look.locks && panel_.Locked());
}

void LoginScreens::BuildLogin() {
    Hint("L1", "Tên đăng nhập", 20, {640, 310, 1280, 340});
    Field("login", {640, 344, 1280, 404});
    Hint("L2", "Mật khẩu", 20, {640, 420, 1280, 450});
    Field("pass", {640, 454, 1280, 514});
    // Buttons are found by name: Submit presses "Go" for any input that kSentBy does not list, so
    // renaming one means changing that side too.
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
                 {"R5", "Email (tuỳ chọn — xác minh sau để lấy lại mật khẩu)", "remail"}};
    // The fifth row is moved down by 4 × 88 = 352, so its input spans 676 to 728 and ends just
    // above the terms button at 740. A sixth row would not fit without moving the buttons.
    constexpr float kRowHeight = 88;

    float down = 0;
    for (const auto& row : kRows) {
        Hint(row.name, row.hint, 18, Edges{640, 296, 1280, 322}.Moved(0, down));
        Field(row.key, Edges{640, 324, 1280, 376}.Moved(0, down));
        down += kRowHeight;
    }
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
    // Enter in "clogin" presses this button, while the code and password inputs below press "Go".
    AddButton("Send", "GỬI MÃ VỀ EMAIL", {.size = 22}, {640, 424, 1280, 480}, AskForCode);
    Hint("C2", "Mã 6 số trong email", 18, {640, 500, 1280, 526});
    Field("ccode", {640, 528, 1280, 580});
    Hint("C3", "Mật khẩu mới", 18, {640, 590, 1280, 616});
    Field("cpass", {640, 618, 1280, 670});
    AddButton("Go", "ĐẶT LẠI MẬT KHẨU", {.size = 24, .primary = true, .locks = true},
              {640, 700, 1280, 768}, ResetPassword);
}

void LoginScreens::BuildAccount() {
    AddButton("Close", "X", {.size = 28, .primary = true}, kCloseButton,
              [](ZARN_Login&) { ZARN_Login::Hide(); });
    // Until the answer to STATUS arrives there is only the close button. OnPacket then rebuilds
    // the screen with the rest.
    if (!ZARN_Login::state) {
        Hint("W", "Đang tải…", 24, {600, 400, 1320, 460}, TextAlign::Center);
        return;
    }
    // The device list can be long. The ellipsis keeps it inside this box, which ends at 330, just
    // above the form's heading at 340.
    Kit::Txt(root_, "Who", Summary(*ZARN_Login::state), 20, LoginColors::INK, TextAlign::TopLeft,
             {600, 222, 1330, 330})
        ->SetOverflow(TextOverflow::Ellipsis);
    // Both forms fill the same area, and a successful LINK answer that sets `linked` swaps one for
    // the other on the rebuild.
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

void LoginScreens::BuildLinkedAccount() {
    Heading("P0", "ĐỔI MẬT KHẨU", 18, {600, 340, 1320, 368});
    Field("pold", {640, 372, 1280, 420});
    Field("pnew", {640, 426, 1280, 474});
    Field("pnew2", {640, 480, 1280, 528});
    // This name and "ESend" and "ECon" below are the ones kSentBy uses, so that Enter sends the
    // part of the screen it was pressed in.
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
    // Named "Link", which is what Enter presses in any of the four inputs above.
    AddButton("Link", "LIÊN KẾT", {.size = 24, .primary = true, .locks = true},
              {640, 632, 1280, 692}, Link);
}

// Starts at 740, below either form: the linked one ends at 732 and the link form at 692.
void LoginScreens::BuildRoomButtons() {
    AddButton("Mp", "PHÒNG THỬ", {}, {640, 740, 850, 782}, LeaveFor<Room::Practice>);
    AddButton("MpW", "3v3 THẾ GIỚI", {}, {858, 740, 1068, 782}, LeaveFor<Room::World>);
    AddButton("MpTA", "THỦ ẢI 3v3", {.primary = true}, {1076, 740, 1280, 782},
              LeaveFor<Room::PassDefence>);
}

void LoginScreens::BuildDelete() {
    // Returns to the account instead of hiding the panel. The canvas's Page action presses
    // whatever is named "Close", so it takes the same step back.
    AddButton("Close", "X", {.size = 28, .primary = true}, kCloseButton, BackToAccount);
    Kit::Txt(root_, "DW",
             "Xoá tài khoản là VĨNH VIỄN và không khôi phục được.\n"
             "Nhân vật, thành trì, quân, đồ, Kim Nguyên Bảo, bang hội và bạn bè sẽ mất hết.\n"
             "Tên đăng nhập, email và mã máy bị xoá khỏi máy chủ ngay.",
             21, LoginColors::INK, TextAlign::Center, {600, 236, 1320, 400});
    Hint("D1", IsLinked() ? "Nhập mật khẩu để xác nhận" : "Gõ XOA (hoặc DELETE) để xác nhận", 18,
         {640, 430, 1280, 458});
    // Follows the same test as the hint above: a linked account confirms with its password, while
    // an unlinked one has none and types the word.
    Field(IsLinked() ? "dpass" : "dword", {640, 460, 1280, 512});
    // Not named "Go" on purpose of the lookup in Submit: Enter in either input finds no such
    // button here, so nothing is deleted by it.
    AddButton("DGo", "XOÁ VĨNH VIỄN", {.size = 24, .locks = true}, {640, 560, 1280, 628},
              DeleteAccount);
    AddButton("DNo", "GIỮ TÀI KHOẢN", {.size = 24, .primary = true}, {640, 650, 1280, 718},
              BackToAccount);
}

}  // namespace Orvessa::Keepwright
