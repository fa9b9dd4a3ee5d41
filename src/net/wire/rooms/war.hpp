// The war's own messages: what a player of it sends, and the sections and tails that it adds to
// those of a room.
#pragma once

#include <optional>

#include "core/numbers.hpp"
#include "net/wire/battlefield/map.hpp"
#include "net/wire/message.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

// ---- Tails of a snapshot: squads, villages and carts

// Each tail has a struct with `Read` and `Write`, and begins with its `kTag`. `Write` writes the
// tag; whoever has read it calls `Read`. A count that cannot be true throws `PacketError`, as a
// tail that is cut short does. Places travel in twentieths of a metre.

struct WarSquadState {
    std::uint8_t hp = 0;  ///< percent
    std::uint8_t state = 0;
    std::uint8_t level = 0;

    // The bits of `state`.
    static constexpr std::uint8_t kFights = 1U << 0U;
    static constexpr std::uint8_t kIsHit = 1U << 1U;

    static auto Fields(auto& squad) { return std::tie(squad.hp, squad.state, squad.level); }
};

/// All squads that the viewer's side sees, the viewer's own first.
struct WarOverviewTail {
    static constexpr std::uint8_t kTag = '~';

    struct Squad {
        MpPoint at;
        std::uint8_t team = 0;
        std::uint8_t men = 0;
        std::int16_t sid = 0;
        std::uint8_t kind = 0;             ///< an index of `KV_UNITS`
        std::optional<WarSquadState> own;  ///< only of the viewer's own
    };

    std::vector<Squad> squads;
    std::vector<MpPoint> spots;  ///< where it is fought
    std::int32_t gold = -1;      ///< the viewer's; below 0 when it has not changed

    static WarOverviewTail Read(Packet& packet);
    void Write(Packet& packet) const;
};

/// Whose village stands on a plot, and how it is laid out.
struct WarPlotTail {
    static constexpr std::uint8_t kTag = 127;

    /// As in `Data::Building`.
    struct Building {
        std::uint8_t id = 0;
        std::uint8_t level = 0;
        std::uint8_t x = 0;
        std::uint8_t y = 0;
        std::uint8_t columns = 0;
        std::uint8_t rows = 0;
        std::uint8_t zarnTag = 0;

        static auto Fields(auto& building) {
            return std::tie(building.id, building.level, building.x, building.y, building.columns,
                            building.rows, building.zarnTag);
        }
    };

    std::uint8_t plot = 0;
    std::string name;
    bool mine = false;
    std::vector<Building> buildings;

    static WarPlotTail Read(Packet& packet);
    void Write(Packet& packet) const;
};

/// The health of a village's buildings, in the order of its layout, without walls and obstacles.
struct WarBuildingsTail {
    static constexpr std::uint8_t kTag = 'y';
    static constexpr std::uint8_t kDestroyed = 255;
    static constexpr std::uint8_t kJustHit = 0x80;  ///< beside the percentage

    std::uint8_t plot = 0;
    std::vector<std::uint8_t> buildings;

    static WarBuildingsTail Read(Packet& packet);
    void Write(Packet& packet) const;
};

/// Walls that lie in ruins, by their place among the walls of the village's layout.
struct WarWallsTail {
    static constexpr std::uint8_t kTag = 'u';
    static constexpr int kMost = 255;

    std::uint8_t plot = 0;
    std::vector<std::int16_t> fallen;

    static WarWallsTail Read(Packet& packet);
    void Write(Packet& packet) const;
};

/// How large the viewer's army may grow.
struct WarArmyTail {
    static constexpr std::uint8_t kTag = 'x';

    std::int16_t cap = 0;    ///< troops
    std::uint8_t sqMax = 0;  ///< squads

    /// Nothing for a tail without room for its fields.
    static std::optional<WarArmyTail> Read(Packet& packet);
    void Write(Packet& packet) const;
};

struct WarCartsTail {
    static constexpr std::uint8_t kTag = 'v';

    struct Cart {
        MpPoint at;
        std::uint8_t team = 0;
        std::uint8_t hp = 0;  ///< percent
    };
    std::vector<Cart> carts;

    static WarCartsTail Read(Packet& packet);
    void Write(Packet& packet) const;
};

/// Who commands a squad. A village's garrison has nobody.
struct WarOwnersTail {
    static constexpr std::uint8_t kTag = 'w';

    struct Owner {
        std::int16_t sid = 0;
        std::uint8_t owner = 0;  ///< an entity

        static auto Fields(auto& entry) { return std::tie(entry.sid, entry.owner); }
    };
    std::vector<Owner> owners;

    static WarOwnersTail Read(Packet& packet);
    void Write(Packet& packet) const;
};

// ---- What the player sends in a `ROOM_CMD`: an operation, and all else in one int

struct WarCommand {
    enum Operation : std::int32_t {
        View = 20,   ///< a `WarView`
        Buy = 21,    ///< an index of `KV_UNITS`
        March = 22,  ///< a `WarMarch`
        Hold = 23,   ///< a `WarMarch` that is no attack; our own addition
    };
};

/// The point that the player looks at: the server sends what is near it.
struct WarView {
    MpPoint at;

    static constexpr float kToTheMetre = 10.0f;

    std::int32_t Pack() const {
        const int x = Clamp(RoundToInt(at.x * kToTheMetre), 0, 0x7FFF);
        const int z = Clamp(RoundToInt(at.z * kToTheMetre), 0, 0xFFFF);
        return (x << 16) | z;
    }
    static WarView Unpack(std::int32_t value) {
        const auto bits = static_cast<std::uint32_t>(value);
        return {.at = {static_cast<float>(bits >> 16U) / kToTheMetre,
                       static_cast<float>(bits & 0xFFFFU) / kToTheMetre}};
    }
};

/// Sends one squad to a point. Squads are numbered from 0 to 1023.
struct WarMarch {
    int sid = 0;
    MpPoint to;
    bool holds = false;  ///< it is no attack, as the operation says

    static constexpr int kMostSquads = 1024;
    static constexpr float kToTheMetre = 4.0f;

    /// Nothing for a squad that the message cannot name.
    std::optional<std::int32_t> Pack() const {
        if (sid < 0 || sid >= kMostSquads) {
            return std::nullopt;
        }
        const auto quarters = [](float metres) {
            return static_cast<std::uint32_t>(
                Clamp(RoundToInt(static_cast<double>(metres) * kToTheMetre), 0, 0x7FF));
        };
        const auto squad = static_cast<std::uint32_t>(sid);
        return static_cast<std::int32_t>((squad << 22U) | (quarters(to.x) << 11U) | quarters(to.z));
    }
    static WarMarch Unpack(std::int32_t value) {
        const auto bits = static_cast<std::uint32_t>(value);
        return {.sid = static_cast<int>(bits >> 22U),
                .to = {static_cast<float>((bits >> 11U) & 0x7FFU) / kToTheMetre,
                       static_cast<float>(bits & 0x7FFU) / kToTheMetre}};
    }
};

/// The war's section of `ROOM_JOINED`, after the tag. A `BfMap` follows: its structures are the
/// halls, one for each played plot, numbered from 1.
struct WarMapHead {
    static constexpr std::uint8_t kTag = 220;

    std::int32_t seed = 0;    ///< of the land, which names its file
    std::uint8_t active = 0;  ///< plots of each side that are played

    static auto Fields(auto& head) { return std::tie(head.seed, head.active); }
};

}  // namespace Orvessa::Keepwright
