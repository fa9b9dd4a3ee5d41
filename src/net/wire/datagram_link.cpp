/*
 * Runs one UDP socket on a loop and passes what arrives to the handlers in `Options`. `Open`
 * starts the first receive, and `ReceiveCallback` starts the next once a datagram is dealt with,
 * so at most one is under way. `Send` and `Close` are posted to the socket's executor, where they
 * take turns with the receive callbacks. Pending callbacks share ownership of the link, so it
 * outlives the caller's pointer while it receives.
 */
#include "net/wire/datagram_link.hpp"

#include <algorithm>

#include <asio/io_context.hpp>
#include <asio/ip/udp.hpp>
#include <asio/post.hpp>

namespace Orvessa::Tidewire {
namespace {

using asio::ip::udp;

// More than the 65507 bytes that UDP over IPv4 can carry, so a datagram is not cut short.
constexpr std::size_t kMaxDatagramBytes = 65536;

udp::endpoint EndpointOf(const HostAndPort& place) {
    return {asio::ip::make_address(place.host), static_cast<unsigned short>(place.port)};
}

udp::endpoint LocalEndpointOf(const DatagramLink::Options& options) {
    if (!options.local.host.empty()) {
        return EndpointOf(options.local);
    }
    return {EndpointOf(options.peer).protocol(), static_cast<unsigned short>(options.local.port)};
}

class UdpLink final : public DatagramLink, public std::enable_shared_from_this<UdpLink> {
public:
    UdpLink(asio::io_context& context, Options options)
        : options_(std::move(options)), socket_(context, LocalEndpointOf(options_)) {
        if (!options_.peer.host.empty()) {
            peer_ = EndpointOf(options_.peer);
            socket_.connect(*peer_);
            // Connecting turns the any-address into this machine's own.
            peer_ = socket_.remote_endpoint();
        }
    }

    void Receive() {
        socket_.async_receive_from(
            asio::buffer(buffer_), sender_,
            [self = shared_from_this()](asio::error_code error, std::size_t count) {
                self->ReceiveCallback(error, count);
            });
    }

    void Send(Bytes datagram) override {
        asio::post(socket_.get_executor(),
                   [self = shared_from_this(), datagram] { self->SendNow(datagram); });
    }

    void Close() override {
        asio::post(socket_.get_executor(), [self = shared_from_this()] { self->CloseSocket(); });
    }

private:
    void ReceiveCallback(asio::error_code error, std::size_t count) {
        // After `Close` the cancelled receive ends here without `onEnd`; as no new one starts, its
        // hold on the link goes.
        if (!socket_.is_open()) {
            return;
        }
        if (!error && Deliver(ByteView(buffer_).first(count))) {
            Receive();
            return;
        }
        CloseSocket();
        if (options_.onEnd) {
            options_.onEnd();
        }
    }

    bool Deliver(ByteView datagram) {
        // The system filters by sender too, but not what came between binding and connecting.
        if (peer_ && sender_ != *peer_) {
            // True keeps the link receiving: a stranger's datagram is skipped, not an error.
            return true;
        }
        try {
            options_.onDatagram(datagram);
            return true;
        } catch (const std::exception&) {
            return false;
        }
    }

    void SendNow(const Bytes& datagram) {
        if (!socket_.is_open()) {
            return;
        }
        asio::error_code error;
        socket_.send(asio::buffer(datagram), 0, error);
        if (error && options_.onSendError) {
            options_.onSendError(error.message());
        }
    }

    void CloseSocket() {
        asio::error_code ignored;
        socket_.close(ignored);
    }

    Options options_;
    udp::socket socket_;
    std::optional<udp::endpoint> peer_;
    // A member, since the receive writes here after `Receive` has returned. The next receive
    // overwrites it, like `buffer_`, so `onDatagram` must copy what it keeps.
    udp::endpoint sender_;
    Bytes buffer_ = Bytes(kMaxDatagramBytes);
};

}  // namespace

std::shared_ptr<DatagramLink> DatagramLink::Open(SocketLoop& loop, Options options) {
    const auto link = std::make_shared<UdpLink>(loop.Context(), std::move(options));
    // Not in the constructor: `shared_from_this` needs a `shared_ptr` that already owns the link.
    link->Receive();
    return link;
}

std::string ResolveHost(const std::string& host) {
    asio::error_code notAnAddress;
    const asio::ip::address address = asio::ip::make_address(host, notAnAddress);
    if (!notAnAddress) {
        return address.to_string();
    }

    asio::io_context context;
    const auto all = udp::resolver(context).resolve(host, "", udp::resolver::flags{});
    if (all.empty()) {
        throw std::runtime_error("the name has no address");
    }
    const auto isV4 = [](const auto& entry) { return entry.endpoint().address().is_v4(); };
    const auto first = std::find_if(all.begin(), all.end(), isV4);
    return (first != all.end() ? first : all.begin())->endpoint().address().to_string();
}

}  // namespace Orvessa::Tidewire
