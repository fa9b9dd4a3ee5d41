// What a phase may ask about the battle on the battle screen. Without one, each gives its nothing.
#pragma once

#include <cstdint>
#include <string>

#include "autopilot/driver/autopilot.hpp"
#include "engine/math/vectors.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Probe {

/// The battle screen's simulation, which outlives its battle; null before the first.
std::shared_ptr<Battle> Sim();
/// The hero's unit, dead or alive; null before it is deployed. Ask again after every wait.
const Battle::Unit* HeroU();
/// `Sim` and `HeroU` for a step that needs them: when one is gone, the phase ends as failed.
Battle& NeedSim(Autopilot& run);
const Battle::Unit& NeedHero(Autopilot& run);

/// There is no battle, it has ended, or the hero is missing or dead.
bool McOver();
bool HeroIsManual();
/// "pos(x,y) hp .. nl .. manual .. moving ..", or "-".
std::string HeroStr();
/// In battle cells.
Vec2 HeroPos();
Vec2 HeroScreen();
/// The building stands. Any index may be given.
bool McAlive(int building);
/// The name of its kind, or "-".
std::string KindOf(int building);
/// The centre of a building on the screen. Any index may be given.
Vec2 BScreen(int building);

/// How many casts of the slot the simulation has accepted. Any slot may be given.
int C(int slot);
/// The blows that the hero has landed; 0 without a battle.
int HeroHits();
/// The skill effects started since the program began.
int VfxPlays();

struct BuildingSearch {
    bool walls = false;
    bool nonWalls = false;
    float maxDist = 0;  ///< cells from the hero; never reached
    float minDist = 0;
};

/// The standing building nearest to the hero, defending heroes apart; -1 when there is none.
int NearestBuilding(const Battle& battle, const BuildingSearch& search);
int NearestBuilding(const BuildingSearch& search);

/// The account whose town is to be raided; 0 when none is named.
std::int64_t DefenderAccount();

}  // namespace Orvessa::Keepwright::Probe
