// `ROOM_SNAP`: what one player is told of a room in each tick.
#pragma once

#include <optional>

#include "net/wire/message.hpp"
#include "net/wire/rooms/codes.hpp"
#include "sim/rooms/mp_core.hpp"

/// A snapshot is an `RoomOwnState`, the entities, an `RoomObjective`, the events and now and then
/// the names. Then come tails: a tag byte (see `MpCodes::Tail`), and what its reader expects. The
/// server writes the whole with `WriteSnapshot` and lets the mode add its tails; the client reads
/// block by block, so that a cut message still tells what it can.
namespace Orvessa::Keepwright {

/// The player's own hero, as far as its movement goes.
struct RoomOwnState {
    std::int32_t tick = 0;
    std::int32_t serverMs = 0;
    std::int32_t ack = 0;  ///< the last input that was applied
    /// Without its team, items and slow, which travel in tails.
    ZarnMpCore::Mover mover;
    bool dead = false;
};

struct RoomEntity {
    std::uint8_t ent = 0;
    std::uint8_t team = 0;
    float x = 0.0f;
    float z = 0.0f;
    std::int16_t hp = 0;
    std::uint8_t fl = 0;   ///< bits of `MpCodes::Flag`
    std::uint8_t act = 0;  ///< what it has `Fired` last
    std::uint8_t age = 0;  ///< ticks since then

    static auto Fields(auto& entity) {
        return std::tie(entity.ent, entity.team, entity.x, entity.z, entity.hp, entity.fl,
                        entity.act, entity.age);
    }
};

/// The chest, and how many each team has brought home.
struct RoomObjective {
    std::uint8_t state = MpCodes::CHEST_GONE;
    std::uint8_t carrier = 0;  ///< an entity
    float x = 0.0f;
    float z = 0.0f;
    std::uint8_t score0 = 0;
    std::uint8_t score1 = 0;

    static auto Fields(auto& objective) {
        return std::tie(objective.state, objective.carrier, objective.x, objective.z,
                        objective.score0, objective.score1);
    }
};

struct RoomEvent {
    std::int32_t stamp = 0;   ///< counts the room's events
    std::uint8_t kind = 0;    ///< an `MpCodes::Event`
    std::uint8_t source = 0;  ///< an entity
    std::uint8_t target = 0;
    std::int16_t a = 0;  ///< a skill's slot, a hit's damage or an `MpCodes::Status`
    std::int16_t b = 0;  ///< the facing of an action in degrees
    std::int32_t c = 0;  ///< the input that started an action

    static auto Fields(auto& event) {
        return std::tie(event.stamp, event.kind, event.source, event.target, event.a, event.b,
                        event.c);
    }
};

struct RoomName {
    std::uint8_t ent = 0;
    std::int64_t account = 0;  ///< 0 for a bot
    std::string sect;          ///< the code of its model
    std::string skills;        ///< as in `RoomJoin`
    std::string name;

    static auto Fields(auto& name) {
        return std::tie(name.ent, name.account, name.sect, name.skills, name.name);
    }
};

/// The tail `TAIL_OWN_STATUS`.
struct RoomOwnStatus {
    std::uint8_t slow = 0;  ///< ticks
    std::uint8_t trainingState = 0;
    std::string trainingCode;

    static auto Fields(auto& status) {
        return std::tie(status.slow, status.trainingState, status.trainingCode);
    }
};

struct RoomSnapshot {
    RoomOwnState own;
    std::vector<RoomEntity> entities;
    RoomObjective objective;
    std::vector<RoomEvent> events;                 ///< those beyond 255 are left out
    std::optional<std::vector<RoomName>> names{};  ///< of every entity, or none
};

void WriteSnapshot(Packet& packet, const RoomSnapshot& snapshot);

RoomOwnState ReadOwnState(Packet& packet);

}  // namespace Orvessa::Keepwright
