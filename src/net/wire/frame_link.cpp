/*
 * Moves length-prefixed frames over TCP sockets and makes such links by connecting or accepting.
 * Received bytes go through the splitter to `HandOver`, which starts the next read after the whole
 * batch is handed over, so a held or busy link slows its peer through TCP itself. Calls that
 * change a link are posted to the socket's executor, so its state needs no lock. Connecting looks
 * the name up on a thread of its own, tries the addresses on the loop and brings the outcome back
 * to the waiting caller through a promise.
 */
#include "net/wire/frame_link.hpp"

#include <array>
#include <deque>
#include <future>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

#include "core/log.hpp"
#include "net/wire/framing.hpp"
#include "net/wire/socket_loop.hpp"

namespace Orvessa::Tidewire {
namespace {

using asio::ip::tcp;

// A longer frame is gathered over several reads: one of 10000 bytes, with its length, takes at
// least three.
constexpr std::size_t kReadBytes = 4096;

class TcpLink final : public FrameLink, public std::enable_shared_from_this<TcpLink> {
public:
    explicit TcpLink(tcp::socket socket) : socket_(std::move(socket)) {
        asio::error_code ignored;  // a socket that is already dead fails its first read
        socket_.set_option(tcp::no_delay(true), ignored);
        // `Flush` relies on this: `write_some` then reports `would_block` instead of stopping the
        // whole loop.
        socket_.non_blocking(true, ignored);
        // Kept from the start, so that `LocalPort` needs no turn of the loop and still answers
        // after closing.
        localPort_ = socket_.local_endpoint(ignored).port();
    }

    void SetLimits(const Limits& limits) override {
        OnLoop([this, limits] {
            // Frames that are already split are not measured again, and a new `mostUnsent_` is
            // first compared at the next `Send`.
            splitter_.SetLimit(limits.frameBytes);
            mostUnsent_ = limits.unsentBytes;
        });
    }

    void Hold(bool isHeld) override {
        OnLoop([this, isHeld] {
            isHeld_ = isHeld;
            // Goes on only if `HandOver` really stopped. Otherwise a read or a posted `HandOver`
            // is still pending, and another call would start a second read into the same buffer.
            if (!isHeld && std::exchange(hasStopped_, false)) {
                HandOver();
            }
        });
    }

    void Start(Handlers handlers) override {
        OnLoop([this, handlers = std::move(handlers)] {
            handlers_ = handlers;
            // Call `Start` once: a second read would share `receiveBuffer_` with the first.
            Read();
        });
    }

    void Send(Bytes bytes) override {
        OnLoop([this, bytes = std::move(bytes)]() mutable { Queue(std::move(bytes)); });
    }

    void Close() override {
        OnLoop([this] { CloseSocket(); });
    }

    void RetractOnClose() override {
        OnLoop([this] {
            asio::error_code ignored;  // a socket that is already dead delivers nothing
            // With a linger time of zero, closing resets the connection and discards what the
            // system has not sent yet.
            socket_.set_option(tcp::socket::linger(true, 0), ignored);
        });
    }

    void Abort() override {
        OnLoop([this] { End(); });
    }

    int LocalPort() const override { return localPort_; }

private:
    template <class Action>
    void OnLoop(Action action) {
        // Holding `self` is what lets the actions capture a bare `this`. Whether the socket is
        // open is asked when the action runs, so whatever was posted behind a `Close` is dropped.
        asio::post(socket_.get_executor(),
                   [self = shared_from_this(), action = std::move(action)]() mutable {
                       if (self->socket_.is_open()) {
                           action();
                       }
                   });
    }

    void Read() {
        socket_.async_read_some(
            asio::buffer(receiveBuffer_),
            [self = shared_from_this()](asio::error_code error, std::size_t count) {
                self->ReceiveCallback(error, count);
            });
    }

    void ReceiveCallback(asio::error_code error, std::size_t count) {
        if (error || !socket_.is_open()) {
            // After a `Close` this does nothing, as `End` returns early for a closed socket.
            End();
            return;
        }
        received_ = splitter_.CheckData(ByteView(receiveBuffer_).first(count));
        // The oldest frame can then be taken cheaply from the back: A, B, C is stored as C, B, A.
        std::ranges::reverse(received_.frames);
        HandOver();
    }

    /// One frame a turn of the loop: a peer that sends many at once does not hold up the others.
    void HandOver() {
        if (isHeld_) {
            hasStopped_ = true;
            return;
        }
        if (!received_.frames.empty()) {
            // A `Close` from within `onFrame` is merely posted, so the handler is not destroyed
            // while it runs.
            Guarded([&] { handlers_.onFrame(std::move(received_.frames.back())); });
            received_.frames.pop_back();
            OnLoop([this] { HandOver(); });
            return;
        }
        // A fault is looked at after the frames that came before it have been handed over.
        if (received_.fault == FrameSplitter::Fault::OverLong) {
            Log::Warning("[NET] a frame is too long: closing");
            End();
            return;
        }
        // The link stays open here: the splitter has emptied its buffer and takes the next bytes
        // received for a new length.
        if (received_.fault == FrameSplitter::Fault::EmptyFrame) {
            Log::Warning("[NET] a frame length is below 1: buffered bytes discarded");
        }
        Read();
    }

    void Queue(Bytes bytes) {
        // Compares what already waits, without the new bytes, so one large message can pass the
        // limit. With a limit of 100 and 100 waiting, 50 more are taken; the next call finds 150
        // and ends the link.
        if (unsentBytes_ > mostUnsent_) {
            Log::Warning("[NET] the peer does not read what it is sent: closing");
            End();
            return;
        }
        unsentBytes_ += bytes.size();
        unsent_.push_back(std::move(bytes));
        // With more than one entry a `Flush` is already waiting for the socket and will reach the
        // new bytes in order.
        if (unsent_.size() == 1) {
            Flush();
        }
    }

    /// Writes at once what the socket takes, so that a `Close` right after a `Send` loses nothing.
    void Flush() {
        asio::error_code error;
        while (!unsent_.empty() && !error) {
            // A write may take a part: of 1000 bytes it takes 600, `sentOfFirst_` becomes 600, and
            // the next write offers the other 400.
            const std::size_t count =
                socket_.write_some(asio::buffer(unsent_.front()) + sentOfFirst_, error);
            unsentBytes_ -= count;
            sentOfFirst_ += count;
            if (sentOfFirst_ == unsent_.front().size()) {
                unsent_.pop_front();
                sentOfFirst_ = 0;
            }
        }
        if (error == asio::error::would_block) {
            // The error can be ignored: if the wait ends because the socket was closed, `unsent_`
            // is empty and `Flush` does nothing.
            socket_.async_wait(tcp::socket::wait_write,
                               [self = shared_from_this()](asio::error_code) { self->Flush(); });
        } else if (error) {
            // Emptying the queue also lets the next `Send` find itself first and try the socket
            // again.
            DropUnsent();
            if (handlers_.onSendError) {
                handlers_.onSendError(error.message());
            }
        }
    }

    void DropUnsent() {
        unsent_.clear();
        unsentBytes_ = 0;
        sentOfFirst_ = 0;
    }

    void CloseSocket() {
        asio::error_code ignored;
        // Cancels the pending read and wait, whose callbacks then let go of the link.
        socket_.close(ignored);
        DropUnsent();
        handlers_ = {};  // they may hold this link, or one whose handlers do
    }

    void End() {
        if (!socket_.is_open()) {
            return;
        }
        // Taken out first, because `CloseSocket` clears the handlers. The check above keeps
        // `onEnd` from being called twice.
        const auto onEnd = std::move(handlers_.onEnd);
        CloseSocket();
        if (onEnd) {
            onEnd();
        }
    }

    tcp::socket socket_;
    int localPort_ = 0;
    Handlers handlers_;
    std::array<std::uint8_t, kReadBytes> receiveBuffer_{};
    FrameSplitter splitter_;
    FrameSplitter::Result received_;  ///< not yet handed over; the last frame is the next
    bool isHeld_ = false;
    bool hasStopped_ = false;  ///< handing over, because it is held
    std::deque<Bytes> unsent_;
    std::size_t mostUnsent_ = kMaxFrameBytes;
    // The sum of the sizes in `unsent_`, less `sentOfFirst_`.
    std::size_t unsentBytes_ = 0;
    std::size_t sentOfFirst_ = 0;
};

using Endpoints = std::vector<tcp::endpoint>;

/// None when the name has no address.
Endpoints EndpointsOf(const HostAndPort& server) {
    asio::io_context context;
    asio::error_code ignored;
    const auto all = tcp::resolver(context).resolve(server.host, std::to_string(server.port),
                                                    tcp::resolver::numeric_service, ignored);
    return {all.begin(), all.end()};
}

using Moment = std::chrono::steady_clock::time_point;

/// Tries the addresses of a host in turn. Each may take half of the time that is left, and the last
/// one all of it: so the first answers also on a slow line, however many there are.
class ConnectAttempt : public std::enable_shared_from_this<ConnectAttempt> {
public:
    ConnectAttempt(asio::io_context& context, const Endpoints& endpoints, int bufferSize,
                   Moment latest)
        : socket_(context),
          patience_(context),
          bufferSize_(bufferSize),
          latest_(latest),
          untried_(endpoints.begin(), endpoints.end()) {}

    std::future<std::shared_ptr<FrameLink>> Result() { return result_.get_future(); }

    void Abandon() {
        // Closing makes a pending connect fail; its callback calls `TryNext`, which sees this flag
        // and gives null instead of trying another address.
        abandoned_ = true;
        asio::error_code ignored;
        socket_.close(ignored);
    }

    void TryNext() {
        if (abandoned_ || untried_.empty()) {
            result_.set_value(nullptr);
            return;
        }
        const Moment now = std::chrono::steady_clock::now();
        // With 8 seconds left and three addresses that do not answer, the shares are 4, 2 and 2
        // seconds.
        patience_.expires_at(now + (latest_ - now) / (untried_.size() > 1 ? 2 : 1));
        patience_.async_wait([self = shared_from_this()](asio::error_code) { self->EndShare(); });
        const tcp::endpoint endpoint = untried_.front();
        untried_.pop_front();
        // Addresses may differ in family, and a socket opened for IPv4 cannot connect to an IPv6
        // one.
        Reopen(endpoint.protocol());
        socket_.async_connect(endpoint, [self = shared_from_this()](asio::error_code error) {
            self->ConnectCallback(error);
        });
    }

private:
    /// Buffer sizes must be set before connecting: the window is agreed on in the first segments.
    void Reopen(tcp protocol) {
        asio::error_code ignored;  // the connect reports what matters
        socket_.close(ignored);
        socket_.open(protocol, ignored);
        if (bufferSize_ > 0) {
            socket_.set_option(tcp::socket::receive_buffer_size(bufferSize_), ignored);
            socket_.set_option(tcp::socket::send_buffer_size(bufferSize_), ignored);
        }
    }

    /// Closing the socket calls `ConnectCallback`.
    void EndShare() {
        // Asks the clock, not the error code: a wait that ran out may be called after `TryNext`
        // has set a later expiry, and must not close the socket of the next address.
        const bool isOver = patience_.expiry() <= std::chrono::steady_clock::now();
        if (asio::error_code ignored; isOver) {
            socket_.close(ignored);
        }
    }

    void ConnectCallback(asio::error_code error) {
        patience_.cancel();
        // A connect may succeed just before `EndShare` or `Abandon` closes the socket; then there
        // is no error, but no connection either.
        if (error || !socket_.is_open()) {
            TryNext();
            return;
        }
        result_.set_value(std::make_shared<TcpLink>(std::move(socket_)));
    }

    tcp::socket socket_;
    asio::steady_timer patience_;  ///< with the address that is being tried
    int bufferSize_ = 0;
    Moment latest_;
    std::deque<tcp::endpoint> untried_;
    bool abandoned_ = false;
    std::promise<std::shared_ptr<FrameLink>> result_;
};

void AcceptNext(const std::shared_ptr<tcp::acceptor>& acceptor,
                const std::function<void(std::shared_ptr<FrameLink>)>& onConnection) {
    acceptor->async_accept([acceptor, onConnection](asio::error_code error, tcp::socket socket) {
        // Waits for the next connection first, so neither a failed accept nor an exception from
        // `onConnection` ends the listening. The callback's copy of `acceptor` keeps it alive.
        AcceptNext(acceptor, onConnection);
        if (!error) {
            onConnection(std::make_shared<TcpLink>(std::move(socket)));
        }
    });
}

}  // namespace

std::shared_ptr<FrameLink> ConnectFrameLink(SocketLoop& loop, const ConnectOptions& options) {
    // The resolver would wrap it round to some other port.
    if (!std::in_range<std::uint16_t>(options.server.port)) {
        return nullptr;
    }
    // One deadline for both steps: of 5 seconds, a look-up that takes 2 leaves 3 for connecting.
    const Moment latest = std::chrono::steady_clock::now() + options.timeout;
    auto endpoints = LookUpInBackground([server = options.server] { return EndpointsOf(server); });
    if (endpoints.wait_until(latest) != std::future_status::ready) {
        return nullptr;
    }
    const auto attempt = std::make_shared<ConnectAttempt>(loop.Context(), endpoints.get(),
                                                          options.bufferSize, latest);
    auto link = attempt->Result();
    // From here on the attempt is touched on the loop alone, as it has no lock.
    loop.Post([attempt] { attempt->TryNext(); });
    if (link.wait_until(latest) == std::future_status::ready) {
        return link.get();
    }
    // If the connection was made in the meantime, the unclaimed link is destroyed with the
    // promise, which closes its socket.
    loop.Post([attempt] { attempt->Abandon(); });
    return nullptr;
}

int ListenOnLoopback(SocketLoop& loop, int port,
                     std::function<void(std::shared_ptr<FrameLink>)> onConnection) {
    const tcp::endpoint endpoint(asio::ip::address_v4::loopback(), port);
    const auto acceptor = std::make_shared<tcp::acceptor>(loop.Context(), endpoint);
    AcceptNext(acceptor, onConnection);
    // For port 0 the system has chosen one by now, so the socket is asked instead of returning
    // `port`.
    return acceptor->local_endpoint().port();
}

}  // namespace Orvessa::Tidewire
