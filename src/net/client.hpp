// The one connection to the game server: TCP, and a UDP side channel after the handshake.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/component.hpp"
#include "net/settings.hpp"
#include "net/wire/socket_loop.hpp"

namespace Orvessa::Tidewire::Client {

/// Lives on the persistent node "Client". Main thread only; its sockets have a thread of their own.
/// Game code sends through `Sender` and listens to `Tidewire`.
class Client : public Component {
public:
    class TCP;
    class UDP;

    /// Of the TCP socket's send and receive buffers.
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

}  // namespace Orvessa::Tidewire::Client

namespace Orvessa::Keepwright {
using Orvessa::Tidewire::Client::Client;
}
