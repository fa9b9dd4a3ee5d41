// The ways into a room.
#pragma once

#include <string>

namespace Orvessa::Keepwright {

/// Enters the room of that key, in the town's 3D scene. Nothing while another is open.
void EnterWorldRoom(const std::string& roomKey);

/// Opens the rooms to the game's other screens.
void OpenRoomDoors();

}  // namespace Orvessa::Keepwright
