// Keeps the sign-in screens connected.
#pragma once

#include <optional>

#include "core/signal.hpp"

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
    void Answered() { pendingSince_.reset(); }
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

}  // namespace Orvessa::Keepwright
