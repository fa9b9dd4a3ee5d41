// Brings a player home from whatever he looks at, since a match calls him.
#pragma once

namespace Orvessa::Keepwright {

/// A match has to wait in a room, in a raid, and in the search for one, which may be paid already.
bool IsFreeForMatch();

/// Closes all that covers the town, questions too. Call it for whoever is free.
void LeavePagesForMatch();

}  // namespace Orvessa::Keepwright
