// The account panel.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/signal.hpp"
#include "data/auth_state.hpp"
#include "net/wire/packet.hpp"
#include "session/account/login_inputs.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

class ZARN_Login;

/// A player may sit at the sign-in screens for long. This reconnects when the connection is lost or
/// a request stays unanswered, and says so on the panel. It never sends a request again.
class LoginWatchdog : public Subscriber {
public:
    static constexpr int REPLY_TIMEOUT = 15;  ///< seconds
    static constexpr int RETRY_GAP = 5;

    explicit LoginWatchdog(ZARN_Login& panel) : panel_(panel) {}

    void RequestSent();
    /// The answer has come, or is not wanted any more.
    void StopWaiting() { pendingSince_.reset(); }
    /// Every frame while a sign-in screen shows.
    void Check();

private:
    void Reconnect(const char* message);
    void OnReconnect(bool ok);

    ZARN_Login& panel_;
    std::optional<float> pendingSince_;
    std::optional<float> reconnectAt_;  ///< while an attempt runs
    float nextRetry_ = 0.0f;
};

/// Where a player registers, signs in or recovers a password (in the start scene), and looks after
/// the account (in the game). Every operation is one request, whose answer carries the account's
/// state. It outlives scenes; its screens are built by `LoginScreens`.
class ZARN_Login : public Component {
public:
    enum class Mode { Login, Register, Recover, Account, Delete };
    using enum AccountOperation;
    static constexpr RequestsID ID = RequestsID::ACCOUNT;

    static inline Handle<ZARN_Login> I;
    /// The account as the last answer described it.
    static inline OfAccount<ZarnAuthState> state;
    /// The message line, and whether it shows as good news.
    static inline std::string lastMessage;
    static inline bool lastOk = false;
    /// Counts the answers that reported an outcome.
    static inline int results = 0;

    static void Boot();
    static void ShowLogin();
    static void ShowAccount();
    static void Hide();
    static bool IsOpen();
    /// The stored sign-in token, or empty.
    static std::string Token();
    /// The login name that was used last on this machine; empty before the first.
    static std::string LastLogin();

    static void Send(AccountOperation operation, std::string_view a = "", std::string_view b = "",
                     std::string_view c = "");
    static void OnPacket(Packet& packet);

    // ---- For its screens

    Mode GetMode() const { return mode_; }
    /// Login, register or recover.
    bool IsSigningIn() const { return mode_ != Mode::Account && mode_ != Mode::Delete; }
    void SwitchTo(Mode mode);
    /// Runs `request` unless one was started within the last three seconds.
    void Go(const std::function<void()>& request);
    bool Locked() const;
    void Unlock() { lockUntil_ = 0.0f; }
    /// Puts a text on the message line.
    void Tell(std::string message, bool ok);
    /// Builds the current screen anew, while the panel shows. Only the inputs are kept.
    void Rebuild();

    LoginInputs inputs;
    bool agree = false;  ///< the terms are ticked

    // ---- For the autopilot

    /// "login", "register", "recover", "account" or "delete".
    static void TestMode(std::string_view mode);
    static void TestSet(std::string_view key, std::string_view text);
    static void TestAgree();
    /// False when the screen has no usable button of that name.
    static bool TestClick(std::string_view name);

private:
    void Update() override;
    void Open(Mode mode);
    void OfferLastLogin();
    void Submit(const std::string& key);
    /// False when the screen has no usable button of that name.
    bool Press(std::string_view name) const;
    static void NoteResult(AccountOperation operation, const ZarnAuthState& answer);
    static void SignIn(const ZarnAuthState& answer);
    static void SignOut();
    static void Leave();

    Handle<Node> canvas_;
    Handle<Node> root_;  ///< of the current screen
    Mode mode_ = Mode::Login;
    float lockUntil_ = 0.0f;
    LoginWatchdog watchdog_{*this};
};

}  // namespace Orvessa::Keepwright
