#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The real-time rooms, and the duel. Other modes join at `RoomModes`.
void InstallRooms(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
