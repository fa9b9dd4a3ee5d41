// The logs that the clients of rooms send, kept beside the database for whoever looks into a match.
#pragma once

#include "server/frame/request.hpp"

namespace Orvessa::Keepwright::Server {

/// "<database>.rooms.log", readable by its owner only.
std::filesystem::path RoomLogOf(const std::filesystem::path& database);

/// Appends a `ROOM_LOG`. Once a run of the server has kept as much as its table allows, the rest is
/// dropped.
void KeepClientLog(Request& request);

}  // namespace Orvessa::Keepwright::Server
