// The ground of the battlefield, from a table that plans one half of it.
#pragma once

#include "data/record.hpp"
#include "net/wire/battlefield/map.hpp"
#include "net/wire/rooms/joined.hpp"
#include "server/battlefield/rules.hpp"

namespace Orvessa::Keepwright::Server {

/// In metres, as everything in these tables.
struct PlannedPoint {
    float x = 0.0f;
    float z = 0.0f;
};
RECORD(PlannedPoint, x, z);

struct PlannedArea {
    float x = 0.0f;
    float z = 0.0f;
    float width = 0.0f;
    float depth = 0.0f;
};
RECORD(PlannedArea, x, z, width, depth);

struct PlannedStructure {
    int lane = 0;
    PlannedPoint place;
};
RECORD(PlannedStructure, lane, place);

/// The structures of one kind.
struct PlannedStructures {
    int health = 0;
    float radius = 0.0f;
    std::vector<PlannedStructure> places;
};
RECORD(PlannedStructures, health, radius, places);

/// Trees that stand in nobody's way. In cells, since the client plants them so.
struct PlannedClump {
    int x = 0;
    int z = 0;
    int width = 0;
    int depth = 0;
};
RECORD(PlannedClump, x, z, width, depth);

/// server/tables/battlefield_map.json: team 0's half, which begins at x = 0. Team 1's is its mirror
/// image.
struct BattlefieldPlan {
    float cell = 0.0f;  ///< the side of one
    int length = 0;     ///< cells
    int width = 0;      ///< cells

    PlannedStructures towers;  ///< one for each lane
    PlannedStructures gates;
    PlannedStructures innerTowers;
    PlannedStructures halls;

    /// From the fortress to the middle of the field; top, middle and bottom.
    std::vector<std::vector<PlannedPoint>> lanes;
    std::vector<PlannedPoint> cartRoute;  ///< from the store to the depot
    PlannedPoint spawn;
    PlannedPoint store;
    PlannedPoint depot;
    PlannedPoint generalPost;

    std::vector<PlannedArea> blocked;  ///< where nobody can walk
    std::vector<PlannedArea> gateways;
    std::vector<PlannedClump> clumps;
};
RECORD(BattlefieldPlan, cell, length, width, towers, gates, innerTowers, halls, lanes, cartRoute,
       spawn, store, depot, generalPost, blocked, gateways, clumps);

struct BattlefieldGround {
    BfMap map;
    RoomArena arena;  ///< with every gate closed
};

BattlefieldGround GroundOf(const BattlefieldPlan& plan, const BattlefieldRules& rules);

}  // namespace Orvessa::Keepwright::Server
