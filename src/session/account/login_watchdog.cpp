/*
 * Two timers guard the sign-in connection: pendingSince_ runs from a request to its answer,
 * reconnectAt_ from the start of a reconnect attempt to its result. Check compares both with the
 * clock and takes at most one step per call. Each attempt goes through Reconnect and ends in
 * OnReconnect, whether by signal, by exception or by timeout.
 */
#include "session/account/login_watchdog.hpp"

#include "engine/scene/time.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "session/account/login.hpp"
#include "session/version.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kAttemptSeconds = 12.0f;

bool IsConnected() {
    return Client::Existing() && Client::Existing()->isConnected();
}

}  // namespace

void LoginWatchdog::RequestSent() {
    pendingSince_ = Time::Real();
}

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
        // Reached only when no attempt runs and the pause is over. An attempt that fails at second
        // 100 sets nextRetry_ to 105, so the first check from then on tries again.
        Log::Warning("[ZARN_AUTH] mat ket noi o man dang nhap -> noi lai");
        Reconnect("Mất kết nối với máy chủ — đang kết nối lại…");
    }
}

void LoginWatchdog::Reconnect(const char* message) {
    // The unanswered request is given up here, so the panel is unlocked for the player to press
    // again.
    pendingSince_.reset();
    reconnectAt_ = Time::Real();
    panel_.Unlock();
    panel_.Tell(message, false);

    // Dropping an earlier subscription first keeps one result from calling OnReconnect twice.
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
