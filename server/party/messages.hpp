// What the server tells players by `PARTY`.
#pragma once

#include <string_view>

#include "net/wire/rooms/party.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

template <class Layout>
Packet PartyMessage(PartyAnswer::Operation operation, const Layout& layout) {
    Packet packet(RequestsID::PARTY);
    packet.Write(static_cast<std::int32_t>(operation));
    WriteLayout(packet, layout);
    return packet;
}

/// A passing message, or a window of its own when it has several lines.
void SendNotice(Realm& realm, AccountId account, std::string_view text);

/// The player's client enters the room at once, or offers to when it is busy.
void SendMatchFound(Realm& realm, AccountId account, std::string_view roomKey);

}  // namespace Orvessa::Keepwright::Server
