// How the game's other screens lead into a room.
#pragma once

namespace Orvessa::Keepwright {

void OpenRoomDoors();

}  // namespace Orvessa::Keepwright
