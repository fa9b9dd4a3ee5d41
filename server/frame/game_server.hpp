// A realm behind a port of 127.0.0.1.
#pragma once

#include <vector>

#include "net/wire/socket_loop.hpp"
#include "server/frame/gateway.hpp"

namespace Orvessa::Keepwright::Server {

class GameServer {
public:
    /// Opens the database, installs the topics, plants the seeds and takes the port.
    /// Throws when any of it fails. Nothing is served until the loop runs.
    GameServer(const Options& options, const std::vector<Topic>& topics);
    ~GameServer();

    int Port() const { return port_; }
    Orvessa::Tidewire::SocketLoop& Loop() { return loop_; }
    /// While the loop runs, only for what is posted to it.
    Realm& TheRealm() { return realm_; }

private:
    void HoldUdpPort();

    Orvessa::Tidewire::SocketLoop loop_;
    Realm realm_;
    Gateway gateway_{realm_, loop_};
    int port_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
