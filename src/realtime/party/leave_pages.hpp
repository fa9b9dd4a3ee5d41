// Brings a player home from whatever page he reads, since a match calls him.
#pragma once

namespace Orvessa::Keepwright {

/// Closes the page that covers the town. False, and nothing closes, where a match has to wait:
/// in a room, in a raid, and in the search for one, which may be paid already.
bool LeavePagesForMatch();

}  // namespace Orvessa::Keepwright
