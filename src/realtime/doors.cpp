/*
 * Connects the game's screens to the rooms. Each entry settles the room key before it enters,
 * because the key is handed over through a static override rather than as an argument. A start
 * option adds a helper that waits for the town, enters a new war and removes itself.
 */
#include "realtime/doors.hpp"

#include "base/building/building.hpp"
#include "base/ui_build.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "features/shop/trees.hpp"
#include "launch/option.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/hooks.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

using SessionHooks::Room;

void EnterRoom(Room room) {
    // A key left from an earlier entry would otherwise still be set for a room that names none.
    ZARN_MpLab::KeyOverride.reset();
    if (room == Room::PassDefence) {
        // The one open match.
        ZARN_MpLab::KeyOverride = GameModes::kPassDefence.RoomKey(GameModes::kPassDefence.key);
    }
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/room != Room::Practice);
}

constexpr OnWhenOne EntersWar{"-zarnkventer"};

constexpr float kPatience = 120.0f;  // seconds for the town to load
constexpr float kSettling = 3.0f;

}  // namespace

void EnterWorldRoom(const std::string& roomKey) {
    if (UI_Build::instanse) {
        UI_Build::instanse->Cancel();  // its bar would lie over the room
    }
    // A building left selected, like an open tree window, belongs to the town, so it is closed
    // before the room opens.
    if (Building::selectedInstanse) {
        Building::selectedInstanse->Deselected();
    }
    ZarnTreeUI::Close();
    ZARN_MpLab::KeyOverride = roomKey;
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
}

void OpenRoomDoors() {
    SessionHooks::enterRoom.Fill(EnterRoom);
    HeroHooks::enterWorldRoom.Fill(EnterWorldRoom);
}

// ---- For developers

void ZARN_KvAutoEnter::Boot() {
    if (EntersWar()) {
        CreatePersistent<ZARN_KvAutoEnter>("~KvAutoEnter");
    }
}

void ZARN_KvAutoEnter::Start() {
    Run(EnterOnceHome());
}

Steps ZARN_KvAutoEnter::EnterOnceHome() {
    const float latest = Time::Unscaled() + kPatience;
    // When the 120 seconds run out, the wait ends as well and the entry goes ahead.
    co_await Until([=] { return ZARN_SliceUI::AtHome() || Time::Unscaled() > latest; });
    co_await RealSeconds(kSettling);
    EnterWorldRoom(GameModes::kWar.NewRoomKey("kv"));
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
