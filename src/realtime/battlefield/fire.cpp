/*
 * Takes a snapshot of the enemy buildings that can shoot, and answers whether a place or a path
 * lies within their range. Soldiers are counted at construction, so a new match state needs a new
 * object.
 */
#include "realtime/battlefield/fire.hpp"

#include <algorithm>

#include "realtime/scene/scene.hpp"
#include "sim/war_map/war_point.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kReach = 8.5f;  ///< metres; the longest that the rules have
constexpr float kCare = 0.5f;
constexpr float kStep = 0.5f;
constexpr int kFewest = 2;  ///< soldiers who draw the fire long enough for a hero to leave it

}  // namespace

BfFire::BfFire(const BfMatch& match, int team) {
    for (const auto& [id, structure] : match.bfB) {
        if (structure.team == team || structure.dead || structure.kind == BfCodes::BB_GATE ||
            Stage::room.isWar) {
            continue;
        }
        const auto soldiers = std::ranges::count_if(match.bfN, [&](const auto& entry) {
            const BfN& npc = entry.second;
            return npc.team == team && Distance(OnFloor(npc.vis), structure.place) < kReach;
        });
        // One own soldier in reach leaves the building free to shoot at heroes; two make it busy.
        shooters_.push_back({.place = structure.place, .isBusy = soldiers >= kFewest});
    }
}

bool BfFire::Reaches(MpPoint place) const {
    return std::ranges::any_of(shooters_, [place](const Shooter& shooter) {
        // Counts busy buildings too, and reaches out to 8.5 + 0.5 + 0.5 = 9.5 metres.
        return Distance(shooter.place, place) < kReach + kCare + kStep;
    });
}

bool BfFire::Threatens(MpPoint from, MpPoint to) const {
    return std::ranges::any_of(shooters_, [&](const Shooter& shooter) {
        // Skips busy buildings, and uses 9 metres from the nearest point of the path.
        return !shooter.isBusy && DistToSegmentXZ(from, to, shooter.place) < kReach + kCare;
    });
}

}  // namespace Orvessa::Keepwright
