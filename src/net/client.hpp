// The one connection to the game server: TCP, and a UDP side channel after the handshake.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "data/record.hpp"
#include "engine/scene/component.hpp"
#include "net/wire/datagram_link.hpp"
#include "net/wire/packet.hpp"
#include "net/wire/socket_loop.hpp"

namespace Orvessa::Tidewire::Client {

/// The server address of last resort: the resource "Settings".
struct Settings {
    std::string ip = "127.0.0.1";
    int port = 5555;
};
RECORD(Settings, ip, port);

/// Lives on the persistent node "Client". Main thread only; its sockets have a thread of their own.
/// Game code sends through `Sender` and listens to `Tidewire`.
class Client : public Component {
public:
    class TCP;
    class UDP;

    /// The size of the TCP socket's send and receive buffers.
    static constexpr int dataBufferSize = 4096;
    /// Milliseconds of the machine's time.
    static inline int connectTimeout = 5000;

    /// Made on first use, and again after its node was destroyed.
    static Handle<Client> instance();
    /// The client if there is one.
    static Handle<Client> Existing() { return instance_; }

    /// The host's address, IPv4 if it has one; "0.0.0.0" and a warning when it has none.
    static std::string ZarnResolve(const std::string& host);

    Client();
    ~Client() override;

    /// Blocks for up to `connectTimeout`. A failure is announced before this returns, a success
    /// when the server's handshake has come. Does nothing while connected.
    void ConnectToServer();
    /// Does nothing unless connected. `callEvent` raises `Tidewire::OnDisconnectedFromServer`.
    void Disconnect(bool callEvent = true);
    /// Disconnects from a server that does not answer. What it has not received by then never
    /// reaches it, where an old order could come after the next sign-in.
    void GiveUp();
    /// Takes the handshake's values and announces the connection.
    void ConnectionResponse(int id, std::string sendToken, std::string receiveToken);

    /// True from the TCP connect on, so already before the handshake.
    bool isConnected() const { return isConnected_; }
    int id() const { return id_; }
    const std::string& sendToken() const { return sendToken_; }
    const std::string& receiveToken() const { return receiveToken_; }

    /// Absent when the resource could not be loaded; every connect then fails.
    std::optional<Settings> settings;

    /// The parts of the latest attempt; null before the first.
    TCP* tcp() const { return tcp_.get(); }
    UDP* udp() const { return udp_.get(); }

private:
    void OnCreated() override { Initialize(); }
    void OnDestroyed() override;
    void Initialize();
    bool OpenConnection();

    static inline Handle<Client> instance_;

    SocketLoop loop_;  ///< before the parts, whose sockets it must outlive
    std::unique_ptr<TCP> tcp_;
    std::unique_ptr<UDP> udp_;
    int id_ = 0;
    std::string sendToken_ = "xxxxx";
    std::string receiveToken_ = "xxxxx";
    bool isConnected_ = false;
};

/// Hands its frames and its end to the main thread. The client keeps only its latest part, so a
/// part that has been destroyed is stale: its end and its handshake no longer count.
class Client::TCP : private Subscriber {
public:
    explicit TCP(SocketLoop& loop) : loop_(loop) {}

    /// Blocks; false when the server refused or was late.
    bool Connect(const HostAndPort& server);
    /// The packet's bytes as they are. Does nothing when closed.
    void SendData(const Packet& packet);
    void RetractOnClose();
    void Close();

    /// 0 when closed.
    int LocalPort() const { return link_ ? link_->LocalPort() : 0; }

private:
    SocketLoop& loop_;
    std::shared_ptr<FrameLink> link_;
};

/// The side channel. It hears only the server's address and port. Whatever goes wrong here closes
/// this channel alone, until the next connect.
class Client::UDP {
public:
    UDP(SocketLoop& loop, HostAndPort endPoint) : loop_(loop), endPoint_(std::move(endPoint)) {}

    /// Opens the channel and announces it to the server with the client id.
    void Connect(int localPort);
    /// Puts the client id in front of the packet, and sends it when the channel is open.
    void SendData(Packet& packet);
    void Close();

private:
    SocketLoop& loop_;
    HostAndPort endPoint_;
    std::shared_ptr<DatagramLink> link_;
};

}  // namespace Orvessa::Tidewire::Client

namespace Orvessa::Keepwright {
using Orvessa::Tidewire::Client::Client;
}
