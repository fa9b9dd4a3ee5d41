/*
 * Keeps a connection to the game server over TCP, with UDP beside it, and turns received frames
 * into `Tidewire` events. The socket thread hands frames to the main thread, where `Dispatch`
 * picks a handler by kind. `ConnectToServer` opens TCP and prepares UDP; the server's
 * initialization frame then supplies the id and a token, after which UDP opens on the same local
 * port. Losing UDP leaves TCP running, while the end of TCP disconnects the client.
 */
#include "net/client.hpp"

#include <atomic>
#include <map>

#include "core/digest.hpp"
#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/registry.hpp"
#include "launch/device.hpp"
#include "net/sender.hpp"
#include "net/threading.hpp"
#include "net/tidewire.hpp"
#include "net/wire/socket_loop.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

/// Eleven unpredictable lower-case letters and digits.
std::string GenerateToken() {
    constexpr std::size_t kLength = 11;
    constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
    // The bytes above the last whole round of the alphabet would favour its first letters.
    constexpr std::size_t kFairBytes = 256 - 256 % kLetters.size();

    std::string token;
    while (token.size() < kLength) {
        const std::uint8_t byte = Digest::SecureRandom(1).front();
        // 256 % 36 is 4, so bytes 252 to 255 are drawn again and each character comes from exactly
        // seven byte values. Byte 37 gives index 1, the letter "b".
        if (byte < kFairBytes) {
            token += kLetters[byte % kLetters.size()];
        }
    }
    return token;
}

// ---- Received frames: each becomes, by its kind, one event of `Tidewire`

using ID = Packet::ID;
using PacketHandler = void (*)(Packet&);

void Initialization(Packet& packet) {
    const int id = packet.ReadInt();
    const std::string token = packet.ReadString();
    const Handle<Client> client = Client::instance();
    // The subscribers run first, so their requests leave before the echo.
    client->ConnectionResponse(id, GenerateToken(), token);
    // A subscriber may have disconnected or destroyed the client in the meantime.
    if (!client || !client->isConnected()) {
        return;
    }
    Packet echo(ID::INITIALIZATION);
    echo.Write(token);
    Sender::SendTCPData(echo);
    // Comes after `ConnectionResponse`, because the first datagram already carries the id stored
    // there.
    client->udp()->Connect(client->tcp()->LocalPort());
}

void ReceiveNull(Packet& packet) {
    Tidewire::OnEmptyReceived.Raise(packet.ReadInt());
}

void ReceiveCustom(Packet& packet) {
    Tidewire::OnPacketReceived.Raise(packet);
}

void ReceiveBytes(Packet& packet) {
    // Read in a statement of its own, since C++ does not fix the order in which arguments are
    // evaluated and the id comes first in the frame.
    const int id = packet.ReadInt();
    Tidewire::OnByteArrayReceived.Raise(id, packet.ReadBytes(packet.ReadInt()));
}

template <auto& event, auto read>
void ReceiveValue(Packet& packet) {
    const int id = packet.ReadInt();
    event.Raise(id, (packet.*read)(true));
}

constexpr auto ReceiveString = ReceiveValue<Tidewire::OnStringReceived, &Packet::ReadString>;
constexpr auto ReceiveBoolean = ReceiveValue<Tidewire::OnBooleanReceived, &Packet::ReadBool>;
constexpr auto ReceiveFloat = ReceiveValue<Tidewire::OnFloatReceived, &Packet::ReadFloat>;
constexpr auto ReceiveLong = ReceiveValue<Tidewire::OnLongReceived, &Packet::ReadLong>;
constexpr auto ReceiveShort = ReceiveValue<Tidewire::OnShortReceived, &Packet::ReadShort>;
constexpr auto ReceiveVector3 = ReceiveValue<Tidewire::OnVector3Received, &Packet::ReadVector3>;
constexpr auto ReceiveQuaternion =
    ReceiveValue<Tidewire::OnQuaternionReceived, &Packet::ReadQuaternion>;
constexpr auto ReceiveByte = ReceiveValue<Tidewire::OnByteReceived, &Packet::ReadByte>;
constexpr auto ReceiveInteger = ReceiveValue<Tidewire::OnIntegerReceived, &Packet::ReadInt>;

const std::map<ID, PacketHandler> packetHandlers = {
    {ID::INITIALIZATION, Initialization},
    {ID::NULL_, ReceiveNull},
    {ID::CUSTOM, ReceiveCustom},
    {ID::STRING, ReceiveString},
    {ID::BOOLEAN, ReceiveBoolean},
    {ID::FLOAT, ReceiveFloat},
    {ID::LONG, ReceiveLong},
    {ID::SHORT, ReceiveShort},
    {ID::VECTOR3, ReceiveVector3},
    {ID::QUATERNION, ReceiveQuaternion},
    {ID::BYTE, ReceiveByte},
    {ID::BYTES, ReceiveBytes},
    {ID::INTEGER, ReceiveInteger},
};

enum class Handshake { Accept, Ignore };

/// Takes a frame without its length, on the main thread. Throws for an unknown kind, and for a
/// frame that is too short for its kind.
void Dispatch(Bytes frame, Handshake handshake) {
    Packet packet(std::move(frame));
    const auto kind = static_cast<ID>(packet.ReadInt());
    // Just the handshake is dropped: other kinds from a closed connection or a datagram still
    // reach their handlers.
    if (kind == ID::INITIALIZATION && handshake == Handshake::Ignore) {
        return;
    }
    const auto handler = packetHandlers.find(kind);
    if (handler == packetHandlers.end()) {
        throw PacketError(fmt::format("unknown packet kind {}", static_cast<int>(kind)));
    }
    handler->second(packet);
}

// ---- The two channels, whose handlers run on the socket thread

using PartLife = std::weak_ptr<const void>;

void PostFrame(const PartLife& part, Bytes frame) {
    Threading::ExecuteOnMainThread([part, frame = std::move(frame)]() mutable {
        using enum Handshake;
        // Tested when the main thread runs this, not when the frame arrived, so a handshake queued
        // by a part that has since gone cannot overwrite a newer connection's id and tokens.
        Dispatch(std::move(frame), part.expired() ? Ignore : Accept);
    });
}

void PostEnd(const PartLife& part) {
    Threading::ExecuteOnMainThread([part] {
        // A late end from a part already gone must not close the connection that followed it.
        if (!part.expired()) {
            Client::instance()->Disconnect(true);
        }
    });
}

void LogTcpSendError(const std::string& error) {
    Log::Info("Error sending data to server via TCP: {}", error);
}

constexpr int kMaxCloseLogs = 3;

void LogUdpOnlyClose() {
    // Shared by the socket thread and `UDP::Connect`, hence atomic. The count runs for the whole
    // process: calls that see 0, 1 and 2 log, later ones stay silent.
    static std::atomic<int> udpCloseLogs = 0;
    if (udpCloseLogs++ < kMaxCloseLogs) {
        Log::Info("[NET] UDP loi -> chi dong UDP, giu ket noi TCP");
    }
}

void LogUdpSendError(const std::string& error) {
    Log::Info("Error sending data to server via UDP: {}", error);
}

/// Throws for a datagram without a whole frame, which closes the channel.
void CheckData(ByteView datagram) {
    // The capture is evaluated at once, on the socket thread, so a bad datagram throws to the
    // channel and not in the main thread's queue.
    Threading::ExecuteOnMainThread([frame = FrameOfDatagram(datagram)]() mutable {
        // A datagram proves nothing about its sender, so it may not renew the handshake.
        Dispatch(std::move(frame), Handshake::Ignore);
    });
}

// ---- The client

constexpr const char* kNoAddress = "0.0.0.0";

std::optional<Settings> LoadSettings() {
    try {
        if (const auto asset = Resources::Load<TextAsset>("Settings")) {
            return Keepwright::Data::FromJson<Settings>(asset->text);
        }
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
    }
    return std::nullopt;
}

}  // namespace

Client::Client() = default;
Client::~Client() = default;

// Does not set `instance_` itself; `Initialize` does that for the new component.
Handle<Client> Client::instance() {
    return instance_ ? instance_ : Node::Create("Client")->Add<Client>();
}

// Runs in the background for `OpenConnection`. A failure gives a placeholder address and not an
// exception, so it costs UDP and leaves TCP, which is given the host name itself.
std::string Client::ZarnResolve(const std::string& host) {
    try {
        return ResolveHost(host);
    } catch (const std::exception& error) {
        Log::Warning("[NET] khong phan giai duoc {}: {}", host, error.what());
        return kNoAddress;
    }
}

void Client::Initialize() {
    if (!instance_) {
        instance_ = this;
    }
    settings = LoadSettings();
    GetNode()->KeepAcrossScenes();
    for (const Handle<Threading>& pump : FindAll<Threading>()) {
        pump->DestroyNow();
    }
    GetNode()->Add<Threading>();
    loop_.RunInBackground();
}

void Client::OnDestroyed() {
    // Closed without an event, the parts are dropped while the loop they were built on still runs;
    // it stops last.
    Disconnect(false);
    tcp_.reset();
    udp_.reset();
    loop_.Stop();
}

void Client::ConnectToServer() {
    if (isConnected_) {
        return;
    }
    // True means that TCP is open. Success is announced later, by `ConnectionResponse`, while a
    // failure is announced here.
    isConnected_ = OpenConnection();
    if (!isConnected_) {
        Tidewire::OnConnectingToServerResult.Raise(false);
    }
}

bool Client::OpenConnection() {
    if (!settings) {
        return false;
    }
    const std::string host = Keepwright::ZARN_ServerAddr::Ip(settings->ip);
    const int port = Keepwright::ZARN_ServerAddr::Port(settings->port);
    // One deadline covers the TCP connection and the look-up running beside it: with 5000 ms
    // allowed and 3000 spent on TCP, the address has 2000 left.
    const auto latest =
        std::chrono::steady_clock::now() + std::chrono::milliseconds(connectTimeout);
    std::future<std::string> address = LookUpInBackground([host] { return ZarnResolve(host); });
    tcp_ = std::make_unique<TCP>(loop_);
    const bool isOpen = tcp_->Connect({host, port});
    const bool isFound = isOpen && address.wait_until(latest) == std::future_status::ready;
    udp_ = std::make_unique<UDP>(loop_, HostAndPort{isFound ? address.get() : kNoAddress, port});
    return isOpen;
}

void Client::Disconnect(bool callEvent) {
    if (!isConnected_) {
        return;
    }
    // Cleared before the links close and the event goes out, so a nested call returns at once.
    // While it was true, both parts existed, as `OpenConnection` creates them before it reports
    // success.
    isConnected_ = false;
    tcp_->Close();
    udp_->Close();
    if (callEvent) {
        Tidewire::OnDisconnectedFromServer.Raise();
    }
}

void Client::GiveUp() {
    if (isConnected_) {
        // Has to precede `Disconnect`, which empties the link and would leave nothing to retract.
        tcp_->RetractOnClose();
    }
    Disconnect();
}

void Client::ConnectionResponse(int id, std::string sendToken, std::string receiveToken) {
    id_ = id;
    sendToken_ = std::move(sendToken);
    receiveToken_ = std::move(receiveToken);
    Tidewire::OnConnectingToServerResult.Raise(true);
}

bool Client::TCP::Connect(const HostAndPort& server) {
    link_ = ConnectFrameLink(loop_, {.server = server,
                                     .timeout = std::chrono::milliseconds(connectTimeout),
                                     .bufferSize = dataBufferSize});
    if (!link_) {
        return false;
    }
    // The callbacks hold the part's life weakly and no pointer to the part, as they can run after
    // it is gone.
    link_->Start({.onFrame = [part = Life()](Bytes frame) { PostFrame(part, std::move(frame)); },
                  .onEnd = [part = Life()] { PostEnd(part); },
                  .onSendError = LogTcpSendError});
    return true;
}

void Client::TCP::SendData(const Packet& packet) {
    if (link_) {
        link_->Send(packet.ToArray());
    }
}

void Client::TCP::RetractOnClose() {
    if (link_) {
        link_->RetractOnClose();
    }
}

void Client::TCP::Close() {
    // Emptied first, so a second `Close` finds nothing and sends stop at once.
    if (const auto link = std::exchange(link_, nullptr)) {
        link->Close();
    }
}

void Client::UDP::Connect(int localPort) {
    // A repeated handshake keeps the open channel.
    if (link_) {
        return;
    }
    try {
        link_ = DatagramLink::Open(loop_, {.local = {.port = localPort},
                                           .peer = endPoint_,
                                           .onDatagram = CheckData,
                                           .onEnd = LogUdpOnlyClose,
                                           .onSendError = LogUdpSendError});
    } catch (const std::exception&) {
        LogUdpOnlyClose();
    }
    // No content is written: the datagram carries the id that `SendData` inserts.
    Packet announcement;
    SendData(announcement);
}

void Client::UDP::SendData(Packet& packet) {
    // Changes the caller's packet, even without a link, so sending the same packet twice would
    // insert the id twice.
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
