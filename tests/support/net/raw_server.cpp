/*
 * Plays the server with blocking system sockets, so that a test decides byte by byte what the
 * client receives. The constructor finds a port that is free for both TCP and UDP. `Accept` must
 * come before the other traffic, because it sets the connection and the client port by which
 * datagrams are checked and addressed. Failed calls wrapped in `Checked` become exceptions,
 * timeouts among them.
 */
#include "tests/support/net/raw_server.hpp"

#include <system_error>
#include <utility>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace Orvessa::Testing {
namespace {

struct Address {
    // Port 0 asks the system to choose a free one. Port and address are kept in network byte
    // order.
    explicit Address(int port = 0)
        : inet{.sin_family = AF_INET,
               .sin_port = htons(port),
               .sin_addr = {htonl(INADDR_LOOPBACK)}} {}

    sockaddr* Raw() { return reinterpret_cast<sockaddr*>(&inet); }
    int Port() const { return ntohs(inet.sin_port); }

    sockaddr_in inet;
    socklen_t size = sizeof(inet);
};

template <class Result>
Result Checked(Result result) {
    if (result < 0) {
        throw std::system_error(errno, std::generic_category(), "RawServer");
    }
    return result;
}

int OpenSocket(int type) {
    const int opened = Checked(socket(AF_INET, type | SOCK_CLOEXEC, 0));
    const timeval patience{.tv_sec = 30};
    // Bounds `accept` as well as the reading calls; when the time is up they fail, and `Checked`
    // throws.
    setsockopt(opened, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
    return opened;
}

void CloseSocket(int& socket) {
    if (socket >= 0) {
        // Leaves -1 behind, so closing again does nothing.
        close(std::exchange(socket, -1));
    }
}

}  // namespace

RawServer::RawServer() : datagrams_(OpenSocket(SOCK_DGRAM)) {
    Address address;
    // The system picks a port for TCP, and UDP then tries the same number. If that is taken, both
    // steps start again with a new listener.
    do {
        CloseSocket(listener_);
        listener_ = OpenSocket(SOCK_STREAM);
        // Back to port 0, or another round would ask for the port that has just failed.
        address = Address();
        Checked(bind(listener_, address.Raw(), address.size));
        Checked(getsockname(listener_, address.Raw(), &address.size));
    } while (bind(datagrams_, address.Raw(), address.size) != 0);
    port_ = address.Port();
    Checked(listen(listener_, SOMAXCONN));
}

RawServer::~RawServer() {
    for (int* socket : {&connection_, &queueFiller_, &listener_, &datagrams_}) {
        CloseSocket(*socket);
    }
}

void RawServer::Accept() {
    HangUp();
    Address client;
    connection_ = Checked(accept(listener_, client.Raw(), &client.size));
    clientPort_ = client.Port();
}

void RawServer::Write(const Bytes& bytes) {
    // Without the flag, writing to a client that has closed would raise SIGPIPE and end the whole
    // test process.
    Checked(send(connection_, bytes.data(), bytes.size(), MSG_NOSIGNAL));
}

Bytes RawServer::Read(std::size_t count) {
    Bytes bytes(count);
    // Waits for the full count; a client that closes early makes the result shorter, or empty.
    bytes.resize(Checked(recv(connection_, bytes.data(), count, MSG_WAITALL)));
    return bytes;
}

void RawServer::HangUp() {
    CloseSocket(connection_);
}

void RawServer::StopAnswering() {
    // The system ignores connects while the queue of those not yet taken is full.
    Checked(listen(listener_, 0));
    // On Linux a backlog of 0 still has room for one connection. This one takes it, and stays open
    // to keep it.
    queueFiller_ = OpenSocket(SOCK_STREAM);
    Address own(port_);
    Checked(connect(queueFiller_, own.Raw(), own.size));
}

Bytes RawServer::ReadDatagram() {
    // The length field of UDP has 16 bits, so no datagram is cut off.
    Bytes bytes(UINT16_MAX);
    Address sender;
    bytes.resize(
        Checked(recvfrom(datagrams_, bytes.data(), bytes.size(), 0, sender.Raw(), &sender.size)));
    if (sender.Port() != clientPort_) {
        throw std::runtime_error("the datagram is not from the port of the TCP connection");
    }
    return bytes;
}

void RawServer::SendDatagram(const Bytes& bytes, bool asStranger) {
    // Never bound, so the system gives it a port of its own when it sends.
    int stranger = OpenSocket(SOCK_DGRAM);
    Address client(clientPort_);
    sendto(asStranger ? stranger : datagrams_, bytes.data(), bytes.size(), 0, client.Raw(),
           client.size);
    CloseSocket(stranger);
}

}  // namespace Orvessa::Testing
