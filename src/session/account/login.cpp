/*
 * Runs the account panel from opening to the server's answer, and keeps its connection alive while
 * a player signs in. A button reaches Go, which locks, starts the watchdog, runs the request and
 * shows a waiting message; Send fills the request and OnPacket receives the answer. OnPacket then
 * signs in, signs out or just rebuilds the screen. What the screens show lives in the static
 * `state`, `lastMessage` and `lastOk` and in the panel's mode, so a change to them is drawn by the
 * next Rebuild. Rebuild does nothing while the canvas is hidden.
 */
#include "session/account/login.hpp"

#include <algorithm>

#include "data/player_text.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "net/client.hpp"
#include "net/sender.hpp"
#include "net/tidewire.hpp"
#include "net/wire/accounts.hpp"
#include "services/language/i18n.hpp"
#include "session/account/login_screens.hpp"
#include "session/player.hpp"
#include "session/start/start_loading.hpp"
#include "session/telemetry/funnel.hpp"
#include "session/version.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

// ---- The account panel

namespace {

// How long Go refuses a second request, unless Unlock ends the wait earlier.
constexpr float kLockSeconds = 3.0f;
/// Of the preference.
constexpr const char* kLastLogin = "zarn_last_login";
/// In the order of `Mode`.
constexpr std::string_view kModeNames[] = {"login", "register", "recover", "account", "delete"};

/// What Enter presses in an input that does not belong to a form's "Go".
constexpr std::pair<std::string_view, std::string_view> kSentBy[] = {
    {"clogin", "Send"}, {"klogin", "Link"}, {"kpass", "Link"}, {"kpass2", "Link"},
    {"kemail", "Link"}, {"pold", "PGo"},    {"pnew", "PGo"},   {"pnew2", "PGo"},
    {"eaddr", "ESend"}, {"ecode", "ECon"}};

}  // namespace

void ZARN_Login::Boot() {
    // Later calls find the panel and do nothing, so the two signals are connected once.
    if (!I) {
        I = Node::Create("~ZARN_Login")->Add<ZARN_Login>();
        I->GetNode()->KeepAcrossScenes();
        // The language button names the other language.
        ZARN_I18N::changed.Connect(I.Get(), &ZARN_Login::Rebuild);
        I->inputs.submitted.Connect(I.Get(), &ZARN_Login::Submit);
    }
}

void ZARN_Login::ShowLogin() {
    if (I) {
        I->Open(Mode::Login);
    }
}

void ZARN_Login::ShowAccount() {
    if (I) {
        I->Open(Mode::Account);
        // Goes out without Go, so it neither locks the buttons nor starts the reply timeout. The
        // panel opens at once with the last known state, and the answer redraws it.
        Send(STATUS);
    }
}

void ZARN_Login::Open(Mode mode) {
    if (!canvas_) {
        canvas_ = Kit::MakeCanvas("~ZARN_LoginPanel", CanvasOrder::kLogin);
        canvas_->Add<Stage::Page>([this] { Press("Close"); });  // some of its forms have none
        canvas_->SetParent(GetNode());
    }
    // Has to come before SwitchTo, whose Rebuild skips a canvas that is not active.
    canvas_->SetActive(true);
    // What was asked before has no answer here: its connection may be gone.
    watchdog_.StopWaiting();
    SwitchTo(mode);
    if (mode == Mode::Login) {
        OfferLastLogin();
    }
    ZARN_Funnel::Ev("login_screen", kModeNames[static_cast<int>(mode)]);
}

/// Once, so that the player can empty the field.
void ZARN_Login::OfferLastLogin() {
    // Relies on SwitchTo having just built the login screen: that is what creates this input, and
    // Find gives null before then.
    if (const auto login = inputs.Find("login"); login->Text().empty()) {
        login->SetTextSilently(LastLogin());
    }
}

void ZARN_Login::Hide() {
    if (IsOpen()) {
        I->canvas_->SetActive(false);
    }
}

bool ZARN_Login::IsOpen() {
    return I && I->canvas_ && I->canvas_->ActiveSelf();
}

void ZARN_Login::SwitchTo(Mode mode) {
    mode_ = mode;
    lastMessage.clear();
    Rebuild();
}

void ZARN_Login::Tell(std::string message, bool ok) {
    lastMessage = std::move(message);
    lastOk = ok;
    Rebuild();
}

void ZARN_Login::Rebuild() {
    if (IsOpen()) {
        // The builder is a temporary. What stays is the root it returns, in which Press looks up
        // buttons by name.
        root_ = LoginScreens(*this, canvas_).Build();
    }
}

void ZARN_Login::Update() {
    // The account and delete screens are not watched, so the panel starts no reconnection from
    // there.
    if (IsOpen() && IsSigningIn()) {
        watchdog_.Check();
    }
}

std::string ZARN_Login::LastLogin() {
    return Preferences::GetString(kLastLogin);
}

std::string ZARN_Login::Token() {
    return Preferences::GetString(Player::password_key());
}

bool ZARN_Login::Locked() const {
    // A request at 100.0 s locks until 103.0 s: a press at 102.9 is dropped without a message, one
    // at 103.0 passes. Unlock sets the limit to 0, which is in the past.
    return Time::Real() < lockUntil_;
}

void ZARN_Login::Go(const std::function<void()>& request) {
    if (Locked()) {
        return;
    }
    lockUntil_ = Time::Real() + kLockSeconds;
    watchdog_.RequestSent();
    request();
    // The lock is already set here, so this rebuild draws the locking buttons as unusable.
    Tell("Đang xử lý…", true);
}

void ZARN_Login::Send(AccountOperation operation, std::string_view a, std::string_view b,
                      std::string_view c) {
    SendRequest(ID, AccountRequest{.operation = operation,
                                   .a = std::string(a),
                                   .b = std::string(b),
                                   .c = std::string(c),
                                   .device = ZARN_Device::Id()});
}

void ZARN_Login::OnPacket(Packet& packet) {
    const auto [operation, answer] = ReadLayout<AccountAnswer>(packet);
    // Every answer replaces the state, also one that reports no result. Such an answer leaves the
    // message line as it was.
    state = answer;
    if (I) {
        I->watchdog_.StopWaiting();
    }
    if (answer.hasResult) {
        NoteResult(operation, answer);
    }

    // These three may bring a token. Without one, as after a wrong password, they fall through to
    // the last branch, which shows the message.
    const bool signsIn =
        operation == REGISTER || operation == LOGIN || operation == RECOVER_CONFIRM;
    const bool deleted = operation == DELETE && answer.code == "ACCOUNT_DELETED";
    if (signsIn && !answer.token.empty()) {
        SignIn(answer);
    } else if (answer.ok && (deleted || operation == LOGOUT)) {
        if (deleted) {
            // Otherwise the login screen would go on offering the name of an account that is gone.
            Preferences::Delete(kLastLogin);
        }
        // It stays over the start screen, whose own line opens empty. So would older news.
        Toast(deleted ? std::string_view(answer.message) : "");
        SignOut();
    } else if (IsOpen()) {
        // Must precede Rebuild, because a button reads the lock only while it is being built.
        I->Unlock();
        I->Rebuild();
    }
}

void ZARN_Login::NoteResult(AccountOperation operation, const ZarnAuthState& answer) {
    const int number = static_cast<int>(operation);
    ++results;
    lastOk = answer.ok;
    lastMessage = answer.message;
    ZARN_Funnel::Ev(answer.ok ? "auth_ok" : "auth_fail", fmt::format("{}:{}", number, answer.code));
    Log::Info("[ZARN_AUTH] op {} -> {} [{}] {}", number, answer.ok ? "OK" : "TU CHOI", answer.code,
              answer.message);
}

void ZARN_Login::SignIn(const ZarnAuthState& answer) {
    Preferences::SetString(Player::password_key(), answer.token);
    // An empty name in the answer leaves the stored one alone, so the login screen can still offer
    // it.
    if (!answer.loginName.empty()) {
        Preferences::SetString(kLastLogin, answer.loginName);
    }
    if (!answer.displayName.empty()) {
        Preferences::SetString(Player::username_key(), Data::EncodeString(answer.displayName));
    }
    Preferences::Save();
    // Closes the panel and wipes its inputs once the token is saved, before the start scene is
    // told to authenticate.
    Leave();
    if (StartLoading::instanse) {
        StartLoading::instanse->ZarnAuthenticate();
    }
}

void ZARN_Login::SignOut() {
    Preferences::Delete(Player::password_key());
    Preferences::Delete(Player::username_key());
    Preferences::Save();
    Leave();
    Player::RestartGame();
}

void ZARN_Login::Leave() {
    if (I) {
        // The next person at this machine must not find what this one has typed.
        I->inputs.ClearAll();
        I->agree = false;
        I->Unlock();
    }
    Hide();
}

void ZARN_Login::TestMode(std::string_view mode) {
    // The position in kModeNames is the value of the Mode: "recover" is found at index 2, which is
    // Mode::Recover. An unknown name opens nothing.
    const auto* name = std::ranges::find(kModeNames, mode);
    if (I && name != std::end(kModeNames)) {
        I->Open(static_cast<Mode>(name - kModeNames));
    }
}

void ZARN_Login::TestSet(std::string_view key, std::string_view text) {
    if (const Handle<InputField> input = I ? I->inputs.Find(key) : nullptr) {
        input->SetText(text);
    }
}

void ZARN_Login::TestAgree() {
    if (I) {
        I->agree = true;
        I->Rebuild();
    }
}

bool ZARN_Login::TestClick(std::string_view name) {
    return I && I->Press(name);
}

/// Enter sends the form that it is pressed in. Only the one that deletes the account has no such
/// button: that has to be pressed itself.
void ZARN_Login::Submit(const std::string& key) {
    // "ecode" is in the table and presses "ECon"; "rpass" is not, so it presses "Go".
    const auto* row =
        std::ranges::find(kSentBy, key, &std::pair<std::string_view, std::string_view>::first);
    Press(row == std::end(kSentBy) ? "Go" : row->second);
}

bool ZARN_Login::Press(std::string_view name) const {
    const Handle<Button> button = root_ ? root_->Find<Button>(name) : nullptr;
    // Enter and the autopilot pass through this check too, so neither can press a button that the
    // lock has disabled.
    if (!button || !button->IsInteractable()) {
        return false;
    }
    button->clicked.Raise();
    return true;
}

// ---- Reconnecting while the player signs in

namespace {

// After this long without a result, an attempt counts as failed.
constexpr float kAttemptSeconds = 12.0f;

bool IsConnected() {
    return Client::Existing() && Client::Existing()->isConnected();
}

}  // namespace

void LoginWatchdog::RequestSent() {
    pendingSince_ = Time::Real();
}

// Takes at most one step per call, and a running attempt is judged first. If the connection drops
// at 100 s, the attempt is given up just after 112 s and the next one may start 5 s later, at
// about 117 s. As nextRetry_ starts at 0, the first loss is acted on at once.
void LoginWatchdog::Check() {
    const float now = Time::Real();
    if (reconnectAt_ && now - *reconnectAt_ > kAttemptSeconds) {
        // A connection that never greeted would count as sound, and never be tried again.
        Client::instance()->Disconnect(false);
        OnReconnect(false);
    } else if (pendingSince_ && now - *pendingSince_ > REPLY_TIMEOUT) {
        Log::Warning("[ZARN_AUTH] {} s khong co tra loi -> noi lai", REPLY_TIMEOUT);
        Client::instance()->Disconnect(false);
        Reconnect("Không nhận được phản hồi từ máy chủ — đang kết nối lại…");
    } else if (!IsConnected() && !reconnectAt_ && now >= nextRetry_) {
        Log::Warning("[ZARN_AUTH] mat ket noi o man dang nhap -> noi lai");
        Reconnect("Mất kết nối với máy chủ — đang kết nối lại…");
    }
}

void LoginWatchdog::Reconnect(const char* message) {
    // The old request is lost with its connection. Left set, it would time out again on the next
    // call and cut the new attempt short.
    pendingSince_.reset();
    reconnectAt_ = Time::Real();
    // Before Tell, so that the rebuilt buttons can be pressed again.
    panel_.Unlock();
    panel_.Tell(message, false);

    // An earlier attempt may still be connected; dropping it first keeps one result from being
    // handled twice.
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    Tidewire::OnConnectingToServerResult.Connect(this, &LoginWatchdog::OnReconnect);
    try {
        Tidewire::Connect();
    } catch (const std::exception& error) {
        Log::Warning("[ZARN_AUTH] noi lai loi: {}", error.what());
        OnReconnect(false);
    }
}

void LoginWatchdog::OnReconnect(bool ok) {
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    reconnectAt_.reset();
    nextRetry_ = Time::Real() + RETRY_GAP;
    if (ok) {
        ZarnVersion::Send();
    }
    Log::Info("[ZARN_AUTH] noi lai {}", ok ? "OK" : "THAT BAI");
    // The lost request is not repeated, so the player is asked to press again. A registration may
    // have succeeded before its answer was lost, hence the hint about a name already in use.
    if (ok) {
        panel_.Tell(
            "Đã kết nối lại. Hãy bấm nút một lần nữa (nếu báo tên đã có người dùng: chuyển sang "
            "ĐĂNG NHẬP).",
            true);
    } else {
        panel_.Tell(
            fmt::format("Không kết nối được máy chủ. Kiểm tra mạng — tự thử lại sau {} giây.",
                        RETRY_GAP),
            false);
    }
}

}  // namespace Orvessa::Keepwright
