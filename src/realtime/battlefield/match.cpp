/*
 * Keeps the client's picture of a match in step with the server: the map sets up the structures,
 * each tail overwrites what it carries, and events take away at once what has fallen. The map has
 * to be read before the tails, because structures with unknown ids are skipped, whereas soldiers
 * are created by the tails themselves. A change of `dead` goes through `SetDead`, so that the gate
 * cells of the walk grid follow it.
 */
#include "realtime/battlefield/match.hpp"

#include <algorithm>
#include <utility>

#include "net/wire/battlefield/map.hpp"

namespace Orvessa::Keepwright {
namespace {

// Touches the grid only when the flag really changes, so repeated tails cost nothing there.
// `gateCells` must be filled before the first call, or the gate's cells stay as they were.
void SetDead(BfB& structure, bool dead, ZarnMpGrid* grid) {
    if (structure.dead != dead && grid != nullptr) {
        SetBfGate(*grid, structure.gateCells, structure.team, /*stands=*/!dead);
    }
    structure.dead = dead;
}

template <class Value>
Value* FindOrNull(std::map<int, Value>& values, int id) {
    const auto found = values.find(id);
    return found != values.end() ? &found->second : nullptr;
}

}  // namespace

BfB* BfMatch::StructureOf(int code) {
    return FindOrNull(bfB, code - BfCodes::CODE_BLD);
}

BfN* BfMatch::NpcOf(int code) {
    return FindOrNull(bfN, code - BfCodes::CODE_NPC);
}

void BfMatch::BfReadMap(BfMap told, float now, ZarnMpGrid* grid) {
    // `told` is moved from here on, so the rest reads `map`.
    map = std::move(told);
    if (grid != nullptr) {
        CloseBfGates(*grid, map);
    }
    for (auto& [id, npc] : bfN) {
        npc.seen = now;  // whoever still lives is listed again soon
    }
    // Emptying `bfB` drops structures that the new map lacks; the old ones are kept aside for
    // their health and deaths.
    const std::map<int, BfB> known = std::exchange(bfB, {});
    for (const BfStructure& structure : map.structures) {
        BfB& added = bfB[structure.id];
        added = {structure};
        const auto before = known.find(structure.id);
        added.hp = before != known.end() ? before->second.hp : structure.maxHp;
        if (grid != nullptr) {
            added.gateCells = CellsOfBfGate(*grid, map, structure);
        }
        // A new entry starts as standing and its gate was closed above, so a gate that had already
        // fallen is opened again by this change of the flag.
        if (before != known.end()) {
            SetDead(added, before->second.dead, grid);
        }
    }
}

void BfMatch::BfReadTail(const BfTail& tail, int serverMs, float now, ZarnMpGrid* grid) {
    state = tail.state;
    bfSacks = tail.sacks;
    if (tail.structures) {
        for (const BfStructureState& told : *tail.structures) {
            TakeStructure(told, grid);
        }
    }
    if (tail.npcs) {
        for (const BfNpcState& told : *tail.npcs) {
            TakeNpc(told, serverMs, now);
        }
        // Must come after the loop: those just listed have `seen` equal to `now` and stay. A tail
        // without a soldier list removes nobody.
        DropUnseen(now);
    }
    if (tail.fronts) {
        std::ranges::transform(*tail.fronts, bfFront.begin(), [](std::int16_t front) {
            // A negative front means that the lane has none.
            return front < 0 ? std::nullopt : std::optional(FromBfUnits(front));
        });
    }
}

void BfMatch::TakeStructure(const BfStructureState& told, ZarnMpGrid* grid) {
    if (BfB* structure = FindOrNull(bfB, told.id)) {
        structure->hp = told.hp;
        structure->attackable = (told.flags & BfStructureState::ATTACKABLE) != 0;
        structure->hit = (told.flags & BfStructureState::HIT) != 0;
        SetDead(*structure, (told.flags & BfStructureState::DEAD) != 0, grid);
    }
}

void BfMatch::TakeNpc(const BfNpcState& told, int serverMs, float now) {
    constexpr float kBlink = 3.0f;  // seconds
    constexpr float kFull = 255.0f;
    const MpPoint place = told.Place();
    const auto [entry, isNew] = bfN.try_emplace(told.id);
    BfN& npc = entry->second;
    if (isNew) {
        npc.id = told.id;
        // Drawn at once where it stands; otherwise it would start from the origin of the field.
        npc.vis = {place.x, 0.0f, place.z};
        // Taking the entry out counts each return once: forgotten at 10 s and back at 12 s is a
        // blink, back at 13.5 s is not.
        const auto dropped = kvNpcDropAt_.extract(told.id);
        KvNpcBlinks += dropped && now - dropped.mapped() < kBlink ? 1 : 0;
    }
    npc.kind = told.Kind();
    npc.team = told.Team();
    npc.elite = told.IsElite();
    // Health comes as 0 to 255, so 51 gives 0.2.
    npc.hp = static_cast<float>(told.health) / kFull;
    npc.act = told.act;
    npc.yaw = told.yaw;
    npc.seen = now;
    // Samples carry the server's time in milliseconds, not `now`.
    npc.buf.Add({.t = static_cast<double>(serverMs), .x = place.x, .z = place.z});
}

void BfMatch::DropUnseen(float now) {
    std::erase_if(bfN, [&](const auto& entry) {
        const bool isUnseen = now - entry.second.seen > npcDropSec;
        if (isUnseen) {
            kvNpcDropAt_[entry.first] = now;
        }
        return isUnseen;
    });
}

// A soldier's death names its code in `b`, a general's only the team in `a`, so the general is
// found by kind and team. The pointer leads into `bfN` and is void once `TakeLoss` has erased that
// soldier.
const BfN* BfMatch::FallenIn(const BfEvent& event) const {
    const auto fallen = std::ranges::find_if(bfN, [&](const auto& entry) {
        const BfN& npc = entry.second;
        return (event.type == BfCodes::BE_NDIE && BfCodes::CODE_NPC + npc.id == event.b) ||
               (event.type == BfCodes::BE_GDOWN && npc.kind == BfCodes::BK_GEN &&
                npc.team == event.a);
    });
    return fallen != bfN.end() ? &fallen->second : nullptr;
}

// The soldier is erased without a note in `kvNpcDropAt_`, so this is no blink. A structure stays
// in `bfB`, marked as dead.
void BfMatch::TakeLoss(const BfEvent& event, ZarnMpGrid* grid) {
    if (const BfN* fallen = FallenIn(event)) {
        bfN.erase(fallen->id);
    }
    BfB* structure = event.type == BfCodes::BE_BDOWN ? StructureOf(event.b) : nullptr;
    if (structure != nullptr) {
        SetDead(*structure, true, grid);
    }
}

}  // namespace Orvessa::Keepwright
