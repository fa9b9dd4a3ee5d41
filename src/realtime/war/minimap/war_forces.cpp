/*
 * Works out when a hall's mark flashes, tallies living halls and soldiers by side, and words that
 * tally as coloured rich text.
 */
#include "realtime/war/minimap/war_forces.hpp"

#include "realtime/battlefield/wording.hpp"

namespace Orvessa::Keepwright {

bool WarHallAlarm::Tick(int hp, float now) {
    constexpr float kFlashes = 3.0f;
    // The first call has nothing to compare with and just records the health. A loss at second 10
    // lets the mark flash until 13; another at 12 moves the end to 15.
    if (kvHallLastHp && hp < *kvHallLastHp) {
        kvHallHitT = now + kFlashes;
    }
    kvHallLastHp = hp;
    return now < kvHallHitT;
}

WarForces WarForces::Of(const BfMatch& match, const WarSquads& squads, int team) {
    WarForces forces;
    // Whoever is not of `team` counts as the enemy.
    const auto sideOf = [&](int who) -> Side& { return who == team ? forces.own : forces.enemy; };
    for (const auto& [id, structure] : match.bfB) {
        if (structure.kind == BfCodes::BB_HALL && !structure.dead) {
            ++sideOf(structure.team).villages;
        }
    }
    for (const WarOverviewTail::Squad& squad : squads.kvSq) {
        sideOf(squad.team).soldiers += squad.men;
    }
    return forces;
}

std::string WarForces::KvMiniInfo() const {
    return "<color=#7CC4FF>" + Worded("Ta {} lính · {} làng", own.soldiers, own.villages) +
           "</color>   <color=#FF7A6A>" +
           Worded("Địch thấy {} lính · {} làng", enemy.soldiers, enemy.villages) + "</color>";
}

}  // namespace Orvessa::Keepwright
