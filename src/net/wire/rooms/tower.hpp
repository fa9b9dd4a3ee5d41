// The tail `TowerCodes::TAIL` of a snapshot: how a fight on a floor of the tower stands.
#pragma once

#include "net/wire/message.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

struct TowerCodes {
    static constexpr std::uint8_t TAIL = '}';

    enum Phase : std::uint8_t { PREPARING = 0, FIGHTING = 1, COUNTDOWN = 2, ENDED = 3 };

    /// Why a floor has ended.
    enum End : std::int16_t { NOT_ENDED = 0, HERO_FELL = 1, TIME_IS_UP = 2, HEALING = 4, WEAK = 5 };

    enum Event : std::uint8_t {
        MONSTER_HIT = 1,
        MONSTER_DIED = 2,
        HERO_HIT = 4,
        DRANK = 6,    ///< b is the bottle
        BOUGHT = 7,   ///< b is the bottle, c a `Purchase`
        REFUSED = 8,  ///< c below 0: too weak; otherwise the seconds that are left
        OVER = 9,
        TIME_ADDED = 10,
        HERO_DODGED = 11,
        /// c is the seconds until it stands up; below 1 it has, and b is how often it still can, or
        /// `LAST_REVIVAL`.
        HERO_DOWN = 12,
        MONSTER_CRIT = 13,
        MONSTER_STATUS = 14,  ///< b is an `MpCodes::Status`, c the ticks for which it lasts
    };

    static constexpr std::int16_t LAST_REVIVAL = -1;

    enum Bottle : std::int16_t { POTION = 1, MANA = 3 };
    enum Purchase : std::int16_t { DONE = 1, TOO_FAR = -1, FULL = -2, TOO_POOR = -3 };
    enum Loot : std::uint8_t { SILVER = 1, IRON = 2, GEAR = 3 };
    /// The amount of gear that waits for room in the bag.
    static constexpr int kWaits = 2;

    /// Where the apothecary stands, from the middle of the floor.
    static constexpr MpPoint kApothecary{1.0f, 1.8f};

    /// The commands of a `ROOM_CMD`.
    enum Command : std::int32_t { CMD_BUY_POTION = 5, CMD_BUY_MANA = 6 };
};

/// Lengths are in twentieths of a metre, times in seconds.
struct TowerState {
    std::uint8_t tttFloor = 0;
    std::uint8_t tttPhase = TowerCodes::PREPARING;
    std::int16_t tttLeft = 0;  ///< of the countdown
    std::int16_t tttFree = 0;  ///< of today's free time
    std::int16_t tttPaid = 0;
    std::int16_t tttMaxHp = 0;
    std::uint8_t tttPot = 0;
    std::int16_t unusedPotion = 0;
    std::uint8_t tttMana = 0;
    std::int16_t unusedMana = 0;
    std::int16_t tttKills = 0;
    std::int32_t tttSilver = 0;  ///< picked up on this visit

    static auto Fields(auto& state) {
        return std::tie(state.tttFloor, state.tttPhase, state.tttLeft, state.tttFree, state.tttPaid,
                        state.tttMaxHp, state.tttPot, state.unusedPotion, state.tttMana,
                        state.unusedMana, state.tttKills, state.tttSilver);
    }
};

struct TowerMonster {
    static constexpr int kKinds = 1 << 5;
    static constexpr int kEliteBit = 1 << 5;
    static constexpr int kBossBit = 1 << 6;

    std::int16_t id = 0;
    std::uint8_t flags = 0;  ///< its kind in the low five bits, and the two above
    std::int16_t x = 0;
    std::int16_t z = 0;
    std::uint8_t health = 0;  ///< of 255
    std::uint8_t act = 0;     ///< not 0 while it strikes
    std::uint8_t yaw = 0;     ///< 256 make a turn; 0 is +z, and 64 is +x

    int Kind() const { return flags % kKinds; }
    bool IsElite() const { return (flags & kEliteBit) != 0; }
    bool IsBoss() const { return (flags & kBossBit) != 0; }

    static auto Fields(auto& monster) {
        return std::tie(monster.id, monster.flags, monster.x, monster.z, monster.health,
                        monster.act, monster.yaw);
    }
};

struct TowerEvent {
    std::uint8_t kind = 0;  ///< a `TowerCodes::Event`
    std::int16_t id = 0;
    std::int16_t b = 0;
    std::int16_t c = 0;
    std::int16_t x = 0;
    std::int16_t z = 0;

    static auto Fields(auto& event) {
        return std::tie(event.kind, event.id, event.b, event.c, event.x, event.z);
    }
};

struct TowerLoot {
    std::uint8_t type = 0;  ///< a `TowerCodes::Loot`
    std::int32_t amount = 0;
    std::string item;  ///< its key

    static auto Fields(auto& loot) { return std::tie(loot.type, loot.amount, loot.item); }
};

struct TowerTail {
    TowerState state;
    std::vector<TowerMonster> monsters;
    std::vector<TowerEvent> events;
    std::vector<TowerLoot> loot;
};

inline void WriteTowerTail(Packet& packet, const TowerTail& tail) {
    packet.Write(TowerCodes::TAIL);
    WriteLayout(packet, tail.state);
    WriteRoomList<TowerMonster, std::int16_t>(packet, tail.monsters);
    WriteRoomList(packet, tail.events);
    WriteRoomList(packet, tail.loot);
}

/// `packet` is past the tag.
inline TowerTail ReadTowerTail(Packet& packet) {
    TowerTail tail{.state = ReadLayout<TowerState>(packet)};
    tail.monsters = ReadLayouts<TowerMonster>(packet, packet.ReadShort());
    tail.events = ReadRoomList<TowerEvent>(packet);
    tail.loot = ReadRoomList<TowerLoot>(packet);
    return tail;
}

}  // namespace Orvessa::Keepwright
