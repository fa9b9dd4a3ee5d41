// Small records with round numbers, from which a test puts a battle together.
// Cells are the town's, without the border.
#pragma once

#include <memory>
#include <vector>

#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Samples {

/// A square building that does not fight.
Data::Building House(Data::BuildingID kind, int x, int y, int size = 3, int health = 100);
Data::Building Wall(int x, int y, int health = 100);
/// The walls on the rim of the square from (low, low) to (high, high).
std::vector<Data::Building> WallRing(int low, int high, int health = 100);
/// 3 by 3, 1,000 health; hits anything within 6 cells for 10, once a second, without a projectile.
Data::Building Defence(Data::BuildingID kind, int x, int y);
/// The defender's hero: 1 by 1, 1,000 health; sees 5 cells, strays 3, hits for 10 once a second.
Data::Building Master(int x, int y);

/// Melee: 100 health, a cell a second, 10 damage once a second, against anything.
Data::Unit Troop(Data::UnitID kind = Data::UnitID::goblin);
/// A `Troop` that never picks a target, and so stays where it is put.
Data::Unit Bystander(Data::UnitID kind = Data::UnitID::goblin);
/// A `Troop` with 1,000 health, 30 damage, 100 resource and these skills.
Data::Unit Hero(std::vector<Data::ZarnHeroSlot> skills);
/// A skill of that `Data::ZarnTarget` mode that is not cast automatically.
Data::ZarnHeroSlot Skill(int targetMode);
/// Radius 3, one pulse a second.
Data::Spell Spell(Data::SpellID kind, int pulses, float value, float value2 = 0.0f);

/// Numbers the buildings from 1, and shares the town equally among all but the walls.
std::vector<Data::Building> Town(std::vector<Data::Building> buildings);

/// A battle on `Town(buildings)`, with switches of its own.
std::unique_ptr<Battle> StartBattle(std::vector<Data::Building> buildings,
                                    Sim::Switches switches = {},
                                    const Sim::BuildingCallbacks& callbacks = {});
void RunFrames(Battle& battle, int frames);

}  // namespace Orvessa::Keepwright::Samples
