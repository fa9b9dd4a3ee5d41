// The numbers by which the messages of the battlefield name things.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright {

/// Teams are 0 and 1. Lanes are 0 (top), 1 (middle) and 2 (bottom).
struct BfCodes {
    /// The kinds of structures.
    enum Structure : std::uint8_t {
        BB_OUTER = 1,  ///< a lane's tower
        BB_GATE = 2,   ///< of a fortress; while it stands, it stops the enemy
        BB_INNER = 3,  ///< a tower within the fortress
        BB_HALL = 4,
    };

    /// The kinds of soldiers.
    enum Npc : std::uint8_t {
        BK_MELEE = 1,
        BK_ARCHER = 2,
        BK_SIEGE = 3,
        BK_ELITE = 4,
        BK_CART = 8,
        BK_GEN = 9,
    };

    /// What has happened. `BfEvent` tells what its numbers mean for each.
    enum Event : std::uint8_t {
        BE_HITN = 1,
        BE_NDIE = 2,
        BE_HITB = 3,
        BE_BDOWN = 4,
        BE_SHOT = 5,
        BE_NATK = 6,  ///< in the war only
        BE_GTELE = 7,
        BE_GSLAM = 8,
        BE_CART = 9,
        BE_CARTHIT = 10,
        BE_CARTOK = 11,
        BE_CARTDOWN = 12,
        BE_SACKPICK = 13,
        BE_SACKOK = 14,
        BE_GDOWN = 15,
        BE_GBACK = 16,
        BE_HALLOPEN = 17,
        BE_KILL = 18,
        BE_BUY = 19,
        BE_POT = 20,
        BE_WIN = 21,
        BE_HURT = 22,
        BE_LOCKED = 23,
        BE_KVSHOT = 24,  ///< in the war only
        BE_STREAK = 25,
        BE_STREAKEND = 26,
        BE_FIRSTBLOOD = 27,
    };

    // A target's code is a hero's entity, or one of these plus an id.
    static constexpr int CODE_NPC = 1000;
    static constexpr int CODE_BLD = 30000;
    static constexpr bool IsNpc(int code) { return code >= CODE_NPC && code < CODE_BLD; }
    static constexpr bool IsStructure(int code) { return code >= CODE_BLD; }

    enum Phase : std::uint8_t { PREPARING = 0, FIGHTING = 1, OVER = 3 };

    static constexpr std::uint8_t DRAW = 2;  ///< as the winner

    enum Reason : std::uint8_t {
        BY_NOTHING = 0,  ///< a draw
        BY_HALL = 1,
        BY_POINTS = 2,
        BY_STRUCTURES = 3,
        BY_DELIVERIES = 4,
    };

    enum Item : std::int32_t { POTION = 1, SCROLL = 2, MANA = 3 };

    /// The value of a `BE_BUY`.
    enum Purchase : std::int16_t { BOUGHT = 1, TOO_POOR = 0, NOT_AT_HOME = -1, FULL = -2 };

    /// The commands of a `ROOM_CMD`. Each carries a value, as an int.
    enum Command : std::int32_t {
        CMD_BUY = 2,   ///< an `Item`
        CMD_MANA = 4,  ///< drinks a mana potion
    };

    static constexpr std::uint8_t MAP_TAG = 191;  ///< of `BfMap` in `ROOM_JOINED`

    /// The tags of a snapshot's tails.
    enum Tail : std::uint8_t {
        TAIL_STATE = '{',  ///< a `BfTail`
        TAIL_GLORY = 't',  ///< a list of `BfGloryRow`
    };
};

}  // namespace Orvessa::Keepwright
