// A scripted client: it sends requests and waits for answers, without the engine.
#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <string>

#include "data/auth_state.hpp"
#include "data/initialization_data.hpp"
#include "net/wire/frame_link.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Testing {

/// A wait that comes to nothing throws, which fails the test.
class TestClient {
public:
    using Packet = Keepwright::Packet;
    using RequestsID = Keepwright::RequestsID;

    /// Connects and does the handshake. Without a `device`, it is a device of its own.
    explicit TestClient(int port, std::string device = "");
    ~TestClient();

    const std::string& Device() const { return device_; }

    /// For the fields, see `MakeMessage`.
    template <class... Fields>
    void Send(RequestsID id, const Fields&... fields) {
        SendMessage(MakeMessage(id, fields...));
    }

    /// Sends, and waits for the answer of the same id.
    template <class... Fields>
    Packet Ask(RequestsID id, const Fields&... fields) {
        Send(id, fields...);
        return Receive(id);
    }

    /// The oldest message of that id, positioned after the id. Other messages are kept.
    Packet Receive(RequestsID id);
    /// Whether a message of that id is waiting once the server has dealt with all that was sent.
    bool HasReceived(RequestsID id);

    void SendMessage(Packet message);
    /// Bytes as they are, in no frame.
    void SendRaw(Bytes bytes) { link_->Send(std::move(bytes)); }
    /// Returns when all that was sent has left for the server, which need not have read it.
    void Flush();
    /// False when the server keeps the connection.
    [[nodiscard]] bool WaitUntilDropped();

    /// Makes an account for this device and signs in to it.
    Keepwright::Data::InitializationData SignUp(std::string_view name = "Tester");
    /// Nothing when the server refuses.
    std::optional<Keepwright::Data::InitializationData> SignIn(std::string_view token,
                                                               std::string_view name = "");
    Keepwright::ZarnAuthState Operate(Keepwright::AccountOperation operation,
                                      std::string_view a = "", std::string_view b = "",
                                      std::string_view c = "");

private:
    struct Message {
        std::optional<RequestsID> id;  ///< none for the greeting
        Packet packet;
    };

    void Keep(Bytes frame);
    Packet Take(std::optional<RequestsID> id);

    std::string device_;
    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<Message> inbox_;
    bool dropped_ = false;
    Tidewire::SocketLoop loop_;
    std::shared_ptr<Tidewire::FrameLink> link_;
};

}  // namespace Orvessa::Testing
