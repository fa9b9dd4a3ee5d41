// What the snapshots of the war say beyond the heroes and the battlefield: squads, villages, carts.
#pragma once

#include <optional>

#include "net/wire/message.hpp"

/// Each tail has a struct with `Read` and `Write`, and begins with its `kTag`. `Write` writes the
/// tag; whoever has read it calls `Read`. A count that cannot be true throws `PacketError`, as a
/// tail that is cut short does. Places travel in twentieths of a metre.
namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
