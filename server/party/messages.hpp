// What players and the server tell each other by `PARTY`.
#pragma once

#include <functional>
#include <map>
#include <string_view>

#include "net/wire/rooms/party.hpp"
#include "server/frame/realm.hpp"
#include "server/frame/request.hpp"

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

/// Tells the player how a match ended and what it brought him. If he is away, or was told over a
/// line that proves dead, he finds `line` among what he has missed.
void TellOutcome(Realm& realm, AccountId account, std::string_view text, const std::string& line);

/// How an event ended that the player had left.
void TellWhoeverLeft(Realm& realm, AccountId account, std::string_view event,
                     std::string_view outcome);

/// The player's client enters the room at once, or offers to when it is busy.
void SendMatchFound(Realm& realm, AccountId account, std::string_view roomKey);

/// Found at `realm.State<HomeEvents>()`.
struct HomeEvents {
    /// The player's client asks for the party's status, as it does only while he is at home. He
    /// then reads all that is kept for his return.
    Listeners<const Request&> atHome;
};

/// For `TellOutcome`.
void InstallOutcomes(Realm& realm);

/// Found at `realm.State<PartyOperations>()`. Each queue adds its own when it is installed. The
/// request is read up to its operation.
struct PartyOperations {
    std::map<std::int32_t, std::function<void(Request&)>> byNumber;
};

}  // namespace Orvessa::Keepwright::Server
