// How a match of an event ends for its players.
#pragma once

#include "server/party/event_rules.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

struct EventEnd {
    std::string_view event;  ///< its name
    int winner = 0;          ///< a team, or `BfCodes::DRAW`
    EventRewards rewards;
    /// What each player did, a line for each deed. Who has done something hears of it even when
    /// nothing is paid.
    std::map<AccountId, std::string> deeds{};
};

/// Ends an arranged match for good. One that people registered for pays those who are still there.
void CloseEvent(const RoomKey& key, Field& field, const EventEnd& end);

}  // namespace Orvessa::Keepwright::Server
