/*
 * Keeps arriving messages in an inbox until the test asks for them. The link's callbacks fill the
 * inbox or note the end of the connection, and Take waits for either; mutex_ guards both, and
 * changed_ wakes the waiters. Ask sends a request and takes the oldest message of the same id, so
 * one left over from earlier would be taken for the answer.
 */
#include "tests/support/server/test_client.hpp"

#include <algorithm>
#include <future>

#include <fmt/format.h>

#include "core/digest.hpp"
#include "data/player_text.hpp"
#include "net/wire/framing.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

namespace {

constexpr std::chrono::seconds kPatience{30};

}  // namespace

// Eight random bytes in hex give a device name of 16 digits.
TestClient::TestClient(int port, std::string device)
    : device_(device.empty() ? ToHex(Digest::SecureRandom(8)) : std::move(device)) {
    loop_.RunInBackground();
    link_ = ConnectFrameLink(loop_, {.server = {"127.0.0.1", port}, .timeout = kPatience});
    if (!link_) {
        throw std::runtime_error("cannot connect");
    }
    const auto noteEnd = [this] {
        const std::scoped_lock lock(mutex_);
        dropped_ = true;
        changed_.notify_all();
    };
    link_->Start({.onFrame = [this](Bytes frame) { Keep(std::move(frame)); }, .onEnd = noteEnd});

    // The greeting has no request id. Keep has already read its packet id, so the number skipped
    // next is the one after that. The string is sent back as the handshake.
    Packet greeting = Take(std::nullopt);
    greeting.ReadInt();
    Packet echo(Packet::ID::INITIALIZATION);
    echo.Write(greeting.ReadString());
    echo.WriteLength();
    SendRaw(echo.ToArray());
}

TestClient::~TestClient() {
    // The link and the loop are declared last, so they are destroyed before the mutex and inbox
    // that the callbacks use.
    link_->Close();
}

void TestClient::SendMessage(Packet message) {
    SendRaw(Orvessa::Tidewire::FrameOfMessage(std::move(message)));
}

Packet TestClient::Receive(RequestsID id) {
    return Take(id);
}

bool TestClient::HasReceived(RequestsID id) {
    // Requests are served in order, and this one is always answered.
    Ask(RequestsID::VERSION, 0, "", "", "", "");
    // The message is looked for but not taken, so a later Receive still gets it.
    const std::scoped_lock lock(mutex_);
    return std::ranges::find(inbox_, std::optional(id), &Message::id) != inbox_.end();
}

void TestClient::Flush() {
    std::promise<void> flushed;
    // The lambda refers to a local promise, which the wait below keeps alive until the loop has
    // run it.
    loop_.Post([&] { flushed.set_value(); });
    flushed.get_future().wait();
}

bool TestClient::WaitUntilDropped() {
    std::unique_lock lock(mutex_);
    return changed_.wait_for(lock, kPatience, [this] { return dropped_; });
}

Data::InitializationData TestClient::SignUp(std::string_view name) {
    // An empty token asks for a new account. A refusal throws here, as there is no value.
    return SignIn("", name).value();
}

std::optional<Data::InitializationData> TestClient::SignIn(std::string_view token,
                                                           std::string_view name) {
    Packet answer = Ask(RequestsID::AUTH, device_, token, Data::EncodeString(name));
    if (answer.ReadInt() != 1) {
        return std::nullopt;
    }
    return ReadRecord<Data::InitializationData>(answer);
}

ZarnAuthState TestClient::Operate(AccountOperation operation, std::string_view a,
                                  std::string_view b, std::string_view c) {
    Packet answer = Ask(RequestsID::ACCOUNT, operation, a, b, c, device_);
    if (answer.ReadInt() != static_cast<int>(operation)) {
        throw std::runtime_error("the answer is to another operation");
    }
    return ReadRecord<ZarnAuthState>(answer);
}

void TestClient::Keep(Bytes frame) {
    // Reading the ids here moves the packet on to its first field, where receivers start. Packets
    // other than CUSTOM stay without an id.
    Message message{.packet = Packet(std::move(frame))};
    if (static_cast<Packet::ID>(message.packet.ReadInt()) == Packet::ID::CUSTOM) {
        message.id = static_cast<RequestsID>(message.packet.ReadInt());
    }
    const std::scoped_lock lock(mutex_);
    inbox_.push_back(std::move(message));
    changed_.notify_all();
}

Packet TestClient::Take(std::optional<RequestsID> id) {
    std::unique_lock lock(mutex_);
    const auto find = [&] { return std::ranges::find(inbox_, id, &Message::id); };
    changed_.wait_for(lock, kPatience, [&] { return dropped_ || find() != inbox_.end(); });
    // Searches again whatever ended the wait, so a message that came before the connection dropped
    // is still handed out.
    const auto found = find();
    if (found == inbox_.end()) {
        throw std::runtime_error(fmt::format("no message {} came{}", id ? static_cast<int>(*id) : 0,
                                             dropped_ ? ": the connection was dropped" : ""));
    }
    Packet packet = std::move(found->packet);
    inbox_.erase(found);
    return packet;
}

}  // namespace Orvessa::Testing
