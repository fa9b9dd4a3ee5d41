// How the battlefield stands: a tail of every snapshot.
#pragma once

#include <array>
#include <optional>

#include "net/wire/battlefield/map.hpp"

namespace Orvessa::Keepwright {

/// Per-tick places travel as twentieths of a metre.
std::int16_t ToBfUnits(float metres);
float FromBfUnits(std::int16_t units);

/// The match, and what the viewer has. Ticks last 33 ms.
struct BfState {
    std::uint8_t bfPhase = 0;  ///< a `BfCodes::Phase`
    std::int16_t bfLeft = 0;   ///< seconds of it
    std::int16_t bfS0 = 0;     ///< each team's points
    std::int16_t bfS1 = 0;
    std::uint8_t bfWin = 0;        ///< once it is over: a team, or `BfCodes::DRAW`
    std::uint8_t bfWinReason = 0;  ///< a `BfCodes::Reason`
    std::int16_t bfQl = 0;         ///< supplies, which the shop takes
    std::uint8_t bfPot = 0;        ///< health potions and speed scrolls
    std::uint8_t bfScr = 0;
    std::int16_t bfPotCd = 0;  ///< ticks
    std::int16_t bfSpd = 0;    ///< of a speed scroll left
    std::int16_t bfDeadT = 0;  ///< until the hero stands up again
    std::int16_t bfMaxHp = 0;
    std::uint8_t bfTeam = 0;
    std::uint8_t bfMana = 0;    ///< mana potions
    std::int16_t bfManaCd = 0;  ///< ticks
    std::uint8_t bfK = 0;       ///< kills, deaths, assists
    std::uint8_t bfD = 0;
    std::uint8_t bfA = 0;
    std::array<std::int16_t, 2> bfHallOpen{};  ///< seconds for which a team's hall can be attacked
    std::array<std::int16_t, 2> bfGenBack{};   ///< seconds until a team's general returns

    static auto Fields(auto& state) {
        return std::tie(state.bfPhase, state.bfLeft, state.bfS0, state.bfS1, state.bfWin,
                        state.bfWinReason, state.bfQl, state.bfPot, state.bfScr, state.bfPotCd,
                        state.bfSpd, state.bfDeadT, state.bfMaxHp, state.bfTeam, state.bfMana,
                        state.bfManaCd, state.bfK, state.bfD, state.bfA, state.bfHallOpen[0],
                        state.bfHallOpen[1], state.bfGenBack[0], state.bfGenBack[1]);
    }
};

struct BfStructureState {
    enum Flag : std::uint8_t { DEAD = 1, ATTACKABLE = 2, HIT = 4 };

    std::uint8_t id = 0;
    std::int32_t hp = 0;
    std::uint8_t flags = 0;

    bool operator==(const BfStructureState&) const = default;
    static auto Fields(auto& structure) {
        return std::tie(structure.id, structure.hp, structure.flags);
    }
};

/// A soldier, a cart or a general.
struct BfNpcState {
    static constexpr int kTeamBit = 1 << 4;
    static constexpr int kEliteBit = 1 << 5;

    std::int16_t id = 0;
    std::uint8_t kindAndTeam = 0;  ///< a `BfCodes::Npc` in the low four bits, and the two above
    std::int16_t x = 0;
    std::int16_t z = 0;
    std::uint8_t health = 0;  ///< of 255
    std::uint8_t act = 0;     ///< it swings when this turns 1
    std::uint8_t yaw = 0;     ///< 256 make a turn; 0 is +z, and 64 is +x

    int Kind() const { return kindAndTeam % kTeamBit; }
    int Team() const { return (kindAndTeam & kTeamBit) != 0 ? 1 : 0; }
    bool IsElite() const { return (kindAndTeam & kEliteBit) != 0; }

    MpPoint Place() const { return {FromBfUnits(x), FromBfUnits(z)}; }

    static auto Fields(auto& npc) {
        return std::tie(npc.id, npc.kindAndTeam, npc.x, npc.z, npc.health, npc.act, npc.yaw);
    }
};

struct BfSack {
    static constexpr std::uint8_t kNobody = 255;

    std::int16_t id = 0;
    std::int16_t x = 0;
    std::int16_t z = 0;
    std::uint8_t carrier = kNobody;  ///< an entity
    std::uint8_t team = 0;           ///< whose cart it was on

    MpPoint Place() const { return {FromBfUnits(x), FromBfUnits(z)}; }

    static auto Fields(auto& sack) {
        return std::tie(sack.id, sack.x, sack.z, sack.carrier, sack.team);
    }
};

struct BfHeroExtra {
    static constexpr std::uint8_t kHeldByMachine = 1;

    std::uint8_t ent = 0;
    std::int16_t maxHp = 0;
    std::uint8_t flags = 0;

    bool operator==(const BfHeroExtra&) const = default;
    static auto Fields(auto& hero) { return std::tie(hero.ent, hero.maxHp, hero.flags); }
};

/// See `BfCodes::Event`. Unused numbers are 0.
///
/// | type | a | b | value | x, z |
/// |---|---|---|---|---|
/// | `BE_HITN`, `BE_HITB` | attacker | target's code | damage | its place |
/// | `BE_NDIE` | | target's code | | its place |
/// | `BE_BDOWN` | | target's code | points | |
/// | `BE_SHOT` | shooter's code | | | target's place |
/// | `BE_GTELE`, `BE_GSLAM` | | | radius x 10 | the middle |
/// | `BE_CART`, `BE_CARTHIT`, `BE_CARTOK`, `BE_CARTDOWN` | team | | | the cart's place |
/// | `BE_SACKPICK`, `BE_SACKOK` | hero | | points | |
/// | `BE_GDOWN`, `BE_GBACK`, `BE_HALLOPEN` | team | | | |
/// | `BE_KILL`, `BE_FIRSTBLOOD` | killer | victim | | |
/// | `BE_STREAKEND` | killer | victim | length | |
/// | `BE_STREAK` | hero | | length | |
/// | `BE_BUY` | hero | an `Item` | a `Purchase` | |
/// | `BE_POT` | | | | hero's place |
/// | `BE_HURT` | | hero | damage | |
/// | `BE_LOCKED` | hero | target's code | | its place |
/// | `BE_WIN` | winner | reason | | |
struct BfEvent {
    std::uint8_t type = 0;
    std::int16_t a = 0;
    std::int16_t b = 0;
    std::int16_t value = 0;
    std::int16_t x = 0;
    std::int16_t z = 0;

    MpPoint Place() const { return {FromBfUnits(x), FromBfUnits(z)}; }

    static auto Fields(auto& event) {
        return std::tie(event.type, event.a, event.b, event.value, event.x, event.z);
    }
};

struct BfTail {
    static constexpr std::size_t kMostEvents = 255;
    static constexpr std::int16_t kNoFront = -1;
    /// How far each lane's soldiers have come, along x; see `BfMap::LaneOf`.
    using Fronts = std::array<std::int16_t, 2 * kBfLanes>;

    BfState state;
    // What is left out has not changed.
    std::optional<std::vector<BfStructureState>> structures;
    std::optional<std::vector<BfNpcState>> npcs;
    std::vector<BfSack> sacks;
    std::optional<Fronts> fronts;
    std::optional<std::vector<BfHeroExtra>> heroes;
    std::vector<BfEvent> events;  ///< up to `kMostEvents`
};

BfTail ReadBfTail(Packet& packet);
void WriteBfTail(Packet& packet, const BfTail& tail);

/// One hero on the board of the tail `TAIL_GLORY`, best first.
struct BfGloryRow {
    std::uint8_t ent = 0;
    std::int16_t points = 0;
    std::uint8_t kills = 0;
    std::uint8_t deaths = 0;
    std::uint8_t assists = 0;
    std::uint8_t title = 0;   ///< 0 is the highest of five
    std::uint8_t streak = 0;  ///< kills since the hero last fell

    bool operator==(const BfGloryRow&) const = default;
    static auto Fields(auto& row) {
        return std::tie(row.ent, row.points, row.kills, row.deaths, row.assists, row.title,
                        row.streak);
    }
};

}  // namespace Orvessa::Keepwright
