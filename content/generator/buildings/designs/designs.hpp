#pragma once

#include "content/generator/buildings/pieces/style.hpp"
#include "content/generator/kit/mesh/builder.hpp"

// Every building's design. Each stands around the origin on y = 0, with its door toward -z, and
// fills the footprint that the catalogue gives it, one unit to a cell.

namespace Orvessa::Keepwright::Content::Models {

using Design = void (*)(const Builder& site, const Style& style);

// halls.cpp
/// The communal hall, which has a model of its own for the levels 1, 4 and 8 to 11.
void Hall(const Builder& site, int level);
void MartialHall(const Builder& site, const Style& style);
void Library(const Builder& site, const Style& style);
void Academy(const Builder& site, const Style& style);
void ClanHall(const Builder& site, const Style& style);

// economy.cpp
void GoldMine(const Builder& site, const Style& style);
void Treasury(const Builder& site, const Style& style);
void Farm(const Builder& site, const Style& style);
void Granary(const Builder& site, const Style& style);
void BlackWell(const Builder& site, const Style& style);
void BlackStore(const Builder& site, const Style& style);

// village.cpp
void Cottage(const Builder& site, const Style& style);
void Market(const Builder& site, const Style& style);
void LotusPond(const Builder& site, const Style& style);
/// A tree, a rock or a thicket of bamboo, by stage.
void Obstacle(const Builder& site, const Style& style);
/// Scaffolding and materials for a footprint of that many cells a side.
void ConstructionSite(const Builder& site, int footprint);
/// Empty, and three cells a side. The game stretches it round what is being built.
void Scaffold(const Builder& site);

// army.cpp
void Forge(const Builder& site, const Style& style);
void NightBarracks(const Builder& site, const Style& style);
void Camp(const Builder& site, const Style& style);
void Garrison(const Builder& site, const Style& style);

// shrines.cpp
void Apothecary(const Builder& site, const Style& style);
void NightApothecary(const Builder& site, const Style& style);
void KingAltar(const Builder& site, const Style& style);
void QueenAltar(const Builder& site, const Style& style);

// defences.cpp
void ArcherTower(const Builder& site, const Style& style);
void Watchtower(const Builder& site, const Style& style);
void LightningTower(const Builder& site, const Style& style);
void ThunderRod(const Builder& site, const Style& style);
void BombTower(const Builder& site, const Style& style);
void Beacon(const Builder& site, const Style& style);

void GreatCrossbow(const Builder& site, const Style& style);
void RepeatingCrossbow(const Builder& site, const Style& style);
void StoneThrower(const Builder& site, const Style& style);
void RocketRack(const Builder& site, const Style& style);
void WindWheel(const Builder& site, const Style& style);

void PotTrap(const Builder& site, const Style& style);
void KegTrap(const Builder& site, const Style& style);
void SpikeTrap(const Builder& site, const Style& style);
void SkyLanternTrap(const Builder& site, const Style& style);
void KiteTrap(const Builder& site, const Style& style);
void GraveTrap(const Builder& site, const Style& style);

}  // namespace Orvessa::Keepwright::Content::Models
