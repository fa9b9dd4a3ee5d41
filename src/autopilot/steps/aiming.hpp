// What a scenario has the hero attack, and which way it aims: only at what stands and can be
// attacked, which trees and rocks cannot. To a wall the hero finds no way, so it is never sent to
// one.
#pragma once

#include "autopilot/steps/battle_probes.hpp"

namespace Orvessa::Keepwright {

/// The building nearest to the hero, or with `farther` the second nearest if there is one; walls
/// and the building `exclude` apart. -1 when there is none, or no hero.
int PaPick(const Battle& battle, int exclude, bool farther);
int PaPick(int exclude = -1, bool farther = false);

/// The nearest too, but rather a guard that is near.
int MxNearestAlive(const Battle& battle);

/// What a straight skill strikes in one direction.
struct StraightAim {
    Vec2 direction{1, 0};
    int bestN = 0;            ///< buildings
    bool hitsMaster = false;  ///< one of them is a hero
};

using AimScore = int (*)(const StraightAim&);
inline int CountBuildings(const StraightAim& aim) {
    return aim.bestN;
}

/// The direction with the highest score, of 72 around the hero; of equals the first. To the right
/// when none scores above 0.
StraightAim McBestDir(const Battle& battle, const Data::ZarnHeroSlot& skill,
                      AimScore score = CountBuildings);
StraightAim McBestDir(const Data::ZarnHeroSlot& skill, AimScore score = CountBuildings);

}  // namespace Orvessa::Keepwright
