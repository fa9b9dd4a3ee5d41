// The numbers by which the messages of a room name events, statuses and flags.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright {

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

    /// Of `ROOM_CMD`. A mode adds its own.
    enum Command : std::int32_t {
        CMD_RESET = 1,
        CMD_LOCK = 3,  ///< with the code of the target that the player has locked; 0 is none
    };
};

}  // namespace Orvessa::Keepwright
