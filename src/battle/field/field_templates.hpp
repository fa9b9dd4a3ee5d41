// What the objects of a battlefield are made from, and how other players' towns come onto the home
// grid.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/battle_pieces.hpp"
#include "base/home/ui_main.hpp"

namespace Orvessa::Keepwright {

/// One to a scene, on an inactive node; the battle screen and the replay viewer share it.
class FieldTemplates : public Component {
public:
    static inline Handle<FieldTemplates> instance;

    static void Build();

    /// The template of an opponent's building. A guard borrows the archer tower's.
    static BuildingPrefab BattleTemplate(Data::BuildingID kind);
    /// Gives the building its record's footprint, where that has one. A guard covers one cell.
    static void FixFootprint(Building& building, const Data::Building& record);

    /// Empty for a kind without a template of its own.
    Handle<BattleUnit> GetUnitTemplate(Data::UnitID kind) const;
    /// The template that the hero and the added troops borrow; empty for other kinds.
    Handle<BattleUnit> HeroTemplate(Data::UnitID kind) const;
    /// By a name that `Building::GetProjectile` gives; empty for any other.
    Handle<UI_Projectile> Projectile(const std::string& name) const;

    std::vector<Handle<BattleUnit>> battleUnits;
    Handle<UI_Bar> healthBarTemplate;
    Handle<UI_SpellEffect> spellEffectTemplate;

private:
    std::map<std::string, Handle<UI_Projectile>> projectiles_;
};

/// Puts a building of another town on the home grid, on its record's cell.
Handle<Building> PlaceForeignBuilding(const BuildingPrefab& prefab, const Data::Building& record);

/// Shows the home screen, and rebuilds the player's town from the last sync.
void ShowOwnTown();

/// 1 for a town without a hall.
int LastTownHallLevel(const std::vector<Data::Building>& buildings);

}  // namespace Orvessa::Keepwright
