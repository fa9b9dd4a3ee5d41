// Calls the player to a match that begins, whatever its mode.
#pragma once

#include <string>

#include "net/wire/rooms/modes.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

class MatchCall {
public:
    /// Takes the player into the room, from whatever page or question he reads. While he is in
    /// another room, in a raid, or in the search for one, which may be paid already, it waits.
    static void Begin(const std::string& roomKey);
    /// The server has named the mode's match that runs without the player, or none. If he was busy
    /// when it began and is free now, this enters it, or tells him that it is over.
    static void Follow(const GameMode& mode, const std::string& runningKey);

private:
    /// The room of a match that began while he was busy.
    static inline OfAccount<std::string> awaited_;
};

}  // namespace Orvessa::Keepwright
