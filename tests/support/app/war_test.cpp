/*
 * Takes the whole game into a war and gives tests a hold on both ends of it. WatchWars hooks the
 * server's room opener before play starts, so that EndWar can later reach the war itself. On the
 * client's side the helpers go through the lab, and therefore need EnterWar to have returned.
 */
#include "tests/support/app/war_test.hpp"

#include "net/wire/rooms/snapshot.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/event_queue.hpp"
#include "realtime/scene/scene.hpp"
#include "server/war/war_room.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

namespace {

/// The war that was opened last.
struct OpenedWar {
    Server::WarRoom* room = nullptr;
};

void WatchWars(Server::Realm& realm) {
    auto& open = realm.State<Server::RoomModes>().byName["kv"];
    // Captures a copy of the former opener; through a reference the new one would call itself
    // without end.
    open = [open](Server::Realm& at, const Server::RoomKey& key) {
        Server::NewRoom opened = open(at, key);
        // Borrowed: the opened room still owns its mode. The pointer is null if the mode is no
        // WarRoom.
        at.State<OpenedWar>().room = dynamic_cast<Server::WarRoom*>(opened.mode.get());
        return opened;
    };
}

}  // namespace

void WarTest::EnterWar(std::vector<std::string> options) {
    SignIn({.seeds = {"warlord"},
            .options = std::move(options),
            .login = "hero_99",
            .extraTopic = WatchWars});
    PlayUntil([] { return bool(ZARN_KvQueue::Icon()); });
    Press("~ZARN_KVHome/Elements/BFIcon/Btn");
    RunFrames(2);
    Press("Pr");
    AwaitWar();
}

void WarTest::EndWar() {
    server->Do([](Server::Realm& realm) {
        Server::Kharu::War& war = realm.State<OpenedWar>().room->TheWar();
        // Sets the clock to the end of both phases: with 60 s of preparation and 300 s of battle
        // it would read 360.
        war.seconds = war.rules.preparationSeconds + war.rules.battleSeconds;
    });
}

std::size_t WarTest::BuiltVillages() {
    return std::ranges::count_if(Villages().villages,
                                 [](const auto& entry) { return entry.second.isBuilt; });
}

void WarTest::AwaitWar() {
    constexpr std::size_t kVillages = 20;
    PlayUntil(&ZARN_MpLab::ArenaReady);
    for (std::size_t built = 1; built <= kVillages; ++built) {  // a busy machine is slow
        // Waits for one more village at a time, so each wait starts afresh. Once all are built,
        // the remaining rounds pass at once, even with fewer than 20.
        PlayUntil([built] { return BuiltVillages() >= built || Villages().AreBuilt(); });
    }
    RunFor(1.5f);  // the covers go
}

MpWar& WarTest::War() {
    return *ZARN_MpLab::I->Find<MpWar>();
}

MpWarVillages& WarTest::Villages() {
    return *ZARN_MpLab::I->Find<MpWarVillages>();
}

void WarTest::LookAt(MpPoint place) {
    ZARN_MpLab::I->Find<MpBattlefield>()->KvView = InRoom(place);
    RunFor(1.0f);  // the camera follows smoothly
}

Packet WarTest::Snapshot() {
    // Acknowledges the latest input and lists the entities the client knows, each with 90 health.
    // Their numbers must fit a byte.
    RoomSnapshot snapshot{.own = {.ack = MpInputTicks::seq}};
    for (const auto& [number, entity] : ZARN_MpLab::I->entities.ents) {
        snapshot.entities.push_back({.ent = static_cast<std::uint8_t>(number), .hp = 90});
    }
    Packet packet(RequestsID::ROOM_SNAP);
    WriteSnapshot(packet, snapshot);
    return packet;
}

}  // namespace Orvessa::Testing
