// Bare sockets in the server's place: they share no code with the client, and can send rubbish.
#pragma once

#include <cstddef>

#include "core/bytes.hpp"

namespace Orvessa::Testing {

/// A TCP and a UDP socket on one free port of 127.0.0.1. Calls block, and throw after 30 s.
class RawServer {
public:
    RawServer();
    ~RawServer();
    RawServer(const RawServer&) = delete;

    int Port() const { return port_; }

    /// Takes the next connection in place of the last. A connect succeeds before it is taken.
    void Accept();
    void Write(const Bytes& bytes);
    /// That many bytes; fewer when the client has closed.
    Bytes Read(std::size_t count);
    void HangUp();
    /// From now on, connects are neither taken nor refused.
    void StopAnswering();

    Bytes ReadDatagram();
    /// To the port of the client's TCP connection; a stranger sends from another port.
    void SendDatagram(const Bytes& bytes, bool asStranger = false);

private:
    int listener_ = -1;
    int datagrams_ = -1;
    int connection_ = -1;
    int queueFiller_ = -1;
    int port_ = 0;
    int clientPort_ = 0;
};

}  // namespace Orvessa::Testing
