/*
 * Decodes a frame in two steps: `Dispatch` reads the kind and finds its handler in a table, and
 * the handler reads the rest and raises the matching `Tidewire` event. The handshake differs: it
 * goes to the client, is echoed over TCP and then opens the UDP channel. Handlers run inside
 * `Dispatch`, whose local packet ends with the call.
 */
#include "net/receiver.hpp"

#include <map>
#include <stdexcept>

#include <fmt/format.h>

#include "net/client_tcp.hpp"
#include "net/client_udp.hpp"
#include "net/sender.hpp"
#include "net/tidewire.hpp"
#include "net/tools.hpp"

namespace Orvessa::Tidewire::Client::Receiver {
namespace {

using ID = Packet::ID;
using PacketHandler = void (*)(Packet&);

// The client gets a newly made token to send with and the server's token to receive with; only the
// server's is echoed.
void Initialization(Packet& packet) {
    const int id = packet.ReadInt();
    const std::string token = packet.ReadString();
    const Handle<Client> client = Client::instance();
    // The subscribers run first, so their requests leave before the echo.
    client->ConnectionResponse(id, Tools::GenerateToken(), token);
    // A subscriber may have disconnected or destroyed the client during the call above, so both
    // are tested before anything is sent.
    if (!client || !client->isConnected()) {
        return;
    }
    Packet echo(ID::INITIALIZATION);
    echo.Write(token);
    Sender::SendTCPData(echo);
    // Must follow `ConnectionResponse`, because the UDP announcement carries the client id that
    // the handshake brought. Both sockets use the same local port number.
    client->udp()->Connect(client->tcp()->LocalPort());
}

void ReceiveNull(Packet& packet) {
    Tidewire::OnEmptyReceived.Raise(packet.ReadInt());
}

void ReceiveCustom(Packet& packet) {
    Tidewire::OnPacketReceived.Raise(packet);
}

void ReceiveBytes(Packet& packet) {
    const int id = packet.ReadInt();
    // The inner read gives the count for the outer one: three bytes under id 7 arrive as 7, 3 and
    // then the bytes.
    Tidewire::OnByteArrayReceived.Raise(id, packet.ReadBytes(packet.ReadInt()));
}

template <auto& event, auto read>
void ReceiveValue(Packet& packet) {
    // Read in a statement of its own, because C++ does not fix the order in which arguments are
    // evaluated and the id precedes the value in the frame.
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

}  // namespace

void Dispatch(Bytes frame, Handshake handshake) {
    Packet packet(std::move(frame));
    const auto kind = static_cast<ID>(packet.ReadInt());
    if (kind == ID::INITIALIZATION && handshake == Handshake::Ignore) {
        return;
    }
    const auto handler = packetHandlers.find(kind);
    if (handler == packetHandlers.end()) {
        // For a posted frame this ends only its own action in `Threading::UpdateMain`; the frames
        // behind it still run.
        throw PacketError(fmt::format("unknown packet kind {}", static_cast<int>(kind)));
    }
    handler->second(packet);
}

}  // namespace Orvessa::Tidewire::Client::Receiver
