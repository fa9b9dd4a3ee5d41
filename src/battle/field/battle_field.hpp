// Draws a simulation on the home grid, for the battle screen and the replay viewer alike.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/battle_pieces.hpp"
#include "base/building/building.hpp"
#include "base/building/floating_widgets.hpp"
#include "launch/option.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

/// The bars over units and buildings: makes them, and knows when a live battle shows them. A replay
/// shows those of the hurt.
class HealthBars {
public:
    /// Bars always show; otherwise, only for a while after a change.
    static constexpr OnWhenOne ZarnBarsAll{"-zarnbarsall", true};
    /// Fills the bar and puts it over a world point, or hides it. It may have been destroyed.
    static void Show(Handle<UI_Bar> bar, bool shown, float fill, Vec3 point);

    explicit HealthBars(std::string name);

    /// Full and hidden.
    Handle<UI_Bar> Add(Handle<UI_Bar> pattern) const;
    void RemoveAll() const { healthBarGrid->DestroyChildren(); }
    /// For a new battle.
    void Reset();

    bool ShowsFor(int index, const Battle::Unit& unit);
    bool ShowsFor(int index, const Battle::Building& building);

    const Handle<Node> healthBarGrid;

private:
    struct Change {
        float health = 0;
        float time = 0;
    };

    /// Hurt, and changed no more than `hold` seconds ago.
    bool BarVisible(int key, float health, float maxHealth, float hold);
    /// Blows push the camera once the bars are in place: they move and grow with the view.
    void FollowPush() const;

    std::unordered_map<int, Change> lastChanges_;
    bool showsAll_ = true;
    Subscriber subscriber_;
};

struct BuildingOnGrid {
    std::int64_t id = 0;  ///< its database id
    int index = -1;       ///< in the simulation's `_buildings`
    Handle<Building> building{};
};

/// A point of the home grid, without the battle's border, in the grid node's own space.
Vec3 BattlePositionToWorldPosotion(Battle::BattleVector2 point);

/// Owns the buildings, figures, shots and spell areas of one battle, makes and removes them as the
/// simulation's callbacks say, and tells `Stage` of them.
class BattleField {
public:
    enum class Mode { Live, Replay };

    explicit BattleField(Mode mode);

    enum class Town { Foreign, Own };

    /// Replaces whatever stands on the grid, and makes the simulation of these buildings.
    void Open(std::vector<Battle::Building> battleBuildings, Town town = Town::Foreign);
    /// Destroys all that it made, and empties the grid.
    void Close();
    /// Only tells `Stage`: for when the whole scene is going.
    void LeaveStage();

    /// For `Battle::AddUnit` and `Battle::AddSpell`.
    Sim::UnitCallbacks UnitCallbacks();
    Sim::SpellCallbacks SpellCallbacks();

    /// Brings figures and bars into line with the simulation. Call both in every frame.
    void UpdateUnits();
    void UpdateBuildings();

    // By database id; empty for what is not on the field.
    Handle<BattleUnit> FindUnit(std::int64_t id) const;
    Handle<Building> FindBuilding(std::int64_t id) const;

    std::shared_ptr<Battle> battle;  ///< the last one opened; it outlasts `Close`
    std::vector<Handle<BattleUnit>> unitsOnGrid;
    std::vector<BuildingOnGrid> buildingsOnGrid;
    std::vector<Handle<UI_SpellEffect>> spellEffects;
    HealthBars bars;

    Signal<> scoreChanged;  ///< the percentage or the stars
    Signal<> lootChanged;

private:
    bool IsLive() const { return mode_ == Mode::Live; }
    void AddBuilding(int index, Data::Building record);
    void ClearUnitsOnGrid();
    void ClearBuildingsOnGrid();
    void ClearEffects();

    // ---- What the simulation tells; see field_events.cpp

    void UnitSpawnCallBack(std::int64_t id);
    void UnitAttackCallBack(std::int64_t id, std::int64_t target);
    void AttackBuilding(Handle<BattleUnit> attacker, Handle<Building> building);
    void AttackUnit(Handle<BattleUnit> attacker, std::int64_t target);
    void UnitDiedCallBack(std::int64_t id);
    void UnitDamageCallBack(std::int64_t id, float damage);
    void SpellSpawnCallBack(std::int64_t id, Data::SpellID kind, Battle::BattleVector2 target,
                            float radius);
    void SpellPalseCallBack(std::int64_t id);
    void SpellEndCallBack(std::int64_t id);

    Sim::BuildingCallbacks BuildingCallbacks();
    void BuildingAttackCallBack(std::int64_t id, std::int64_t target);
    void BuildingDamageCallBack(std::int64_t id, float damage);
    void BuildingDestroyedCallBack(std::int64_t id, double percentage);

    /// Makes the shot's projectile from a template, and announces it.
    Handle<UI_Projectile> Fire(Handle<UI_Projectile> pattern, Vec3 from, Shot shot,
                               float curveHeight);

    Mode mode_;
    Handle<Node> shots_;  ///< the parent of the projectiles in flight
    bool isOpen_ = false;
};

}  // namespace Orvessa::Keepwright
