/*
 * Runs the datagram channel beside the TCP connection. Arriving frames go to `Receiver` on the
 * main thread, and outgoing packets get the client id in front. A failed open and the link's end
 * are only logged here, so neither touches the TCP link.
 */
#include "net/client_udp.hpp"

#include <atomic>

#include "core/log.hpp"
#include "net/receiver.hpp"
#include "net/threading.hpp"
#include "net/wire/framing.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

constexpr int kMaxCloseLogs = 3;

// Logs at most three times per process, since the counter is static and is not reset by a new
// connect.
void LogUdpOnlyClose() {
    static std::atomic<int> udpCloseLogs = 0;
    if (udpCloseLogs++ < kMaxCloseLogs) {
        Log::Info("[NET] UDP loi -> chi dong UDP, giu ket noi TCP");
    }
}

void LogSendError(const std::string& error) {
    Log::Info("Error sending data to server via UDP: {}", error);
}

/// Throws for a datagram without a whole frame, which closes the channel.
void CheckData(ByteView datagram) {
    // The frame is cut out before the post, so a bad datagram throws in the link's callback and
    // not later on the main thread.
    Threading::ExecuteOnMainThread([frame = FrameOfDatagram(datagram)]() mutable {
        // A datagram proves nothing about its sender, so it may not renew the handshake.
        Receiver::Dispatch(std::move(frame), Receiver::Handshake::Ignore);
    });
}

}  // namespace

void Client::UDP::Connect(int localPort) {
    if (link_) {
        return;
    }
    try {
        link_ = DatagramLink::Open(loop_, {.local = {.port = localPort},
                                           .peer = endPoint_,
                                           .onDatagram = CheckData,
                                           .onEnd = LogUdpOnlyClose,
                                           .onSendError = LogSendError});
    } catch (const std::exception&) {
        LogUdpOnlyClose();
    }
    Packet announcement;
    SendData(announcement);
}

void Client::UDP::SendData(Packet& packet) {
    // Inserted even when the channel is closed, so the packet is changed either way. After
    // `Sender::SendUDPData` the order is client id, length, kind, fields.
    packet.InsertInt(Client::instance()->id());
    if (link_) {
        link_->Send(packet.ToArray());
    }
}

void Client::UDP::Close() {
    if (const auto link = std::exchange(link_, nullptr)) {
        link->Close();
    }
}

}  // namespace Orvessa::Tidewire::Client
