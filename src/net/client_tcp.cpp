/*
 * Opens the framed TCP link, sends packets over it, and passes what the link reports on to the
 * main thread. The link's callbacks leave the client alone: they post actions through `Threading`,
 * each with a weak reference to the part that opened the link. Whether that part still lives is
 * tested when the action runs, not when it is posted.
 */
#include "net/client_tcp.hpp"

#include "core/log.hpp"
#include "net/receiver.hpp"
#include "net/threading.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

using PartLife = std::weak_ptr<const void>;

void PostFrame(const PartLife& part, Bytes frame) {
    Threading::ExecuteOnMainThread([part, frame = std::move(frame)]() mutable {
        using enum Receiver::Handshake;
        // Frames of a destroyed part still reach their handlers; only its handshake is dropped.
        Receiver::Dispatch(std::move(frame), part.expired() ? Ignore : Accept);
    });
}

void PostEnd(const PartLife& part) {
    Threading::ExecuteOnMainThread([part] {
        if (!part.expired()) {
            Client::instance()->Disconnect(true);
        }
    });
}

void LogSendError(const std::string& error) {
    Log::Info("Error sending data to server via TCP: {}", error);
}

}  // namespace

bool Client::TCP::Connect(const HostAndPort& server) {
    link_ = ConnectFrameLink(loop_, {.server = server,
                                     .timeout = std::chrono::milliseconds(connectTimeout),
                                     .bufferSize = dataBufferSize});
    if (!link_) {
        return false;
    }
    link_->Start({.onFrame = [part = Life()](Bytes frame) { PostFrame(part, std::move(frame)); },
                  .onEnd = [part = Life()] { PostEnd(part); },
                  .onSendError = LogSendError});
    return true;
}

void Client::TCP::SendData(const Packet& packet) {
    if (link_) {
        link_->Send(packet.ToArray());
    }
}

void Client::TCP::Close() {
    // The member is emptied first, so a second call finds null and does nothing.
    if (const auto link = std::exchange(link_, nullptr)) {
        link->Close();
    }
}

}  // namespace Orvessa::Tidewire::Client
