// How a match with soldiers and structures stands, as the server tells it: the battlefield, and the
// war. Knows no engine; the views and the HUD read it. See docs/battlefield.md.
#pragma once

#include <map>
#include <optional>

#include "data/battlefield_shop.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "realtime/entities/samples.hpp"

namespace Orvessa::Keepwright {

/// A structure: what the map says of it, and how it stands.
struct BfB : BfStructure {
    int hp = 0;
    bool dead = false;
    bool attackable = false;     ///< now; a locked one takes no harm
    bool hit = false;            ///< in the last tick
    std::vector<int> gateCells;  ///< of the walk grid; empty for all but gates

    /// The share that is left.
    float Health() const {
        return static_cast<float>(hp) / static_cast<float>(std::max<int>(maxHp, 1));
    }
};

/// A soldier, a cart or a general.
struct BfN {
    int id = 0;
    int kind = 0;  ///< a `BfCodes::Npc`
    int team = 0;
    bool elite = false;
    float hp = 1.0f;  ///< the share that is left
    int act = 0;      ///< it swings when this turns 1
    int yaw = 0;      ///< 256 make a turn; 0 is +z, and 64 is +x

    float seen = 0.0f;  ///< unscaled time of the last tail that listed it
    MpSamples buf{12};
    Vec3 vis{0.0f};  ///< where it is drawn

    /// Of its health bar, in metres above the ground.
    float BarHeight() const { return kind == BfCodes::BK_GEN ? 3.0f : 1.8f; }
};

struct BfMatch {
    BfMap map;      ///< the ground, told once
    BfState state;  ///< clock, points, and what the own hero has

    std::map<int, BfB> bfB;  ///< the structures, by id
    std::map<int, BfN> bfN;  ///< by id
    std::vector<BfSack> bfSacks;
    /// The x to which each lane's soldiers have come; see `BfMap::LaneOf`.
    std::array<std::optional<float>, 2 * kBfLanes> bfFront;

    /// A soldier whom no tail lists is forgotten after so many seconds.
    float npcDropSec = 0.5f;
    /// How often one came back right after that, which tells that the time is too short.
    int KvNpcBlinks = 0;

    /// Null for a target's code that is no such thing, or is no more.
    BfB* StructureOf(int code);
    BfN* NpcOf(int code);

    // `now` is in seconds of unscaled time. The walk grid may be null. Its gates open and close
    // with the structures.

    /// Again after a lost link: who and what was there is kept until the next tail.
    void BfReadMap(BfMap told, float now, ZarnMpGrid* grid);
    /// All but the events.
    void BfReadTail(const BfTail& tail, int serverMs, float now, ZarnMpGrid* grid);
    /// The soldier whose death an event tells; null for other events.
    const BfN* FallenIn(const BfEvent& event) const;
    /// What an event takes away, which later tails only leave out.
    void TakeLoss(const BfEvent& event, ZarnMpGrid* grid);

private:
    void TakeStructure(const BfStructureState& told, ZarnMpGrid* grid);
    void TakeNpc(const BfNpcState& told, int serverMs, float now);
    void DropUnseen(float now);

    std::map<int, float> kvNpcDropAt_;  ///< when each was forgotten
};

namespace BfShop {

/// Whether it sells to a hero of that team.
inline bool IsNear(const BfMatch& match, int team, MpPoint hero) {
    return Distance(match.map.camps.at(team).bfSpawn, hero) < kReach;
}

}  // namespace BfShop

}  // namespace Orvessa::Keepwright
