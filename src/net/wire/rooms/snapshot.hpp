// `ROOM_SNAP`: what one player is told of a room in each tick.
#pragma once

#include <cstdint>
#include <optional>

#include "net/wire/message.hpp"
#include "sim/rooms/mp_core.hpp"

/// A snapshot is a `RoomOwnState`, the entities, a `RoomObjective`, the events and now and then
/// the names. Then come tails: a tag byte (see `MpCodes::Tail`), and what its reader expects. The
/// server writes the whole with `WriteSnapshot` and lets the mode add its tails; the client reads
/// block by block, so that a cut message still tells what it can.
namespace Orvessa::Keepwright {

/// The numbers by which the messages of a room name events, statuses and flags.
struct MpCodes {
    /// What has happened, in a snapshot.
    enum Event : std::uint8_t {
        EV_ATK = 1,
        EV_SKILL = 2,
        EV_HIT = 3,
        EV_MISS = 4,
        EV_DEATH = 5,
        EV_RESPAWN = 6,
        EV_PICK = 7,  ///< the chest was picked up
        EV_DROP = 8,
        EV_EXTRACT = 9,  ///< it was brought home
        EV_CHEST = 10,   ///< a new one lies there
        EV_DASH = 11,
        EV_DODGE = 12,
        EV_ST = 14,  ///< a status began
    };

    enum Status : std::int16_t {
        ST_SLOW = 1,
        ST_ROOT = 2,
        ST_STUN = 3,
        ST_FREEZE = 4,
        ST_PARA = 5,
        ST_PULL = 6,
        ST_KNOCK = 7,
        ST_POISON = 8,
        ST_BURN = 9,
        ST_REFLECT = 10,
        ST_HEAL = 11,
        ST_SHIELD = 12,
        ST_IMMORTAL = 13,
        ST_CURSE = 15,
        ST_WEAK = 16,
    };

    /// The bits of an entity's flags.
    enum Flag : std::uint8_t {
        FL_DOWN = 1U << 0U,
        FL_CARRIES = 1U << 1U,
        FL_BOT = 1U << 5U,
    };

    enum Chest : std::uint8_t {
        CHEST_LIES = 0,
        CHEST_CARRIED = 1,
        CHEST_GONE = 2,  ///< a new one is about to appear
    };

    /// The tags of a snapshot's tails. A mode adds its own.
    enum Tail : std::uint8_t {
        TAIL_OWN_STATUS = '|',
        TAIL_CHEST_MATCH = 'z',  ///< a `ChestMatchState`
    };

    /// What the chat carries.
    enum Chat : std::int32_t {
        CHAT_PHRASE = 0,  ///< by its index
        CHAT_TEXT = 1,
    };

    /// The commands of a `ROOM_CMD`. A mode adds its own.
    enum Command : std::int32_t {
        CMD_RESET = 1,
        CMD_LOCK = 3,  ///< with the code of the target that the player has locked; 0 is none
    };
};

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

/// The tail `TAIL_CHEST_MATCH`: how a 3v3 match stands.
struct ChestMatchState {
    enum Phase : std::uint8_t { PREPARING = 0, PLAYING = 1, SWAPPING = 2, OVER = 3 };
    static constexpr std::uint8_t kDraw = 2;
    static constexpr std::uint8_t kUndecided = 255;

    std::uint8_t taPhase = PREPARING;
    std::uint8_t taRound = 1;         ///< 1 or 2
    std::uint8_t taAtt = 0;           ///< the team that attacks
    std::int16_t taLeft = 0;          ///< ticks of the phase
    std::uint8_t taR1 = 0;            ///< chests taken in the first round
    std::uint8_t taWin = kUndecided;  ///< a team, or a draw

    static auto Fields(auto& state) {
        return std::tie(state.taPhase, state.taRound, state.taAtt, state.taLeft, state.taR1,
                        state.taWin);
    }
};

}  // namespace Orvessa::Keepwright
