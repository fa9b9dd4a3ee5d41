#include "realtime/doors.hpp"

#include "realtime/mp_lab.hpp"
#include "screens/hooks.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

using SessionHooks::Room;

/// The one open match of three against three.
constexpr std::string_view kPassDefence = "lab@thuai";

void EnterRoom(Room room) {
    ZARN_MpLab::KeyOverride.reset();
    if (room == Room::PassDefence) {
        ZARN_MpLab::KeyOverride = kPassDefence;
    }
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/room != Room::Practice);
}

}  // namespace

void EnterWorldRoom(const std::string& roomKey) {
    ZARN_MpLab::KeyOverride = roomKey;
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
}

void OpenRoomDoors() {
    SessionHooks::enterRoom.Fill(EnterRoom);
    HeroHooks::enterWorldRoom.Fill(EnterWorldRoom);
}

}  // namespace Orvessa::Keepwright
