// What the field does when the simulation tells of buildings, units and spells.
#include <functional>

#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "battle/field/battle_field.hpp"
#include "battle/field/field_templates.hpp"
#include "battle/presentation/check_logs.hpp"
#include "battle/presentation/figures.hpp"
#include "battle/presentation/reactions.hpp"
#include "battle/presentation/shots.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/device.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The muzzle stays at the post of a defender who walks.
Vec3 ShotFrom(const Building& shooter, const Node& muzzle) {
    // The start is the muzzle's own position, shifted by the gap between the building's visual
    // centre and the centre of its cells. Where the two centres coincide, the shot starts exactly
    // at the muzzle.
    return muzzle.Position() + VisualCenter(shooter) - CellCenter(shooter);
}

/// A siege engine's shots are drawn by the raid's presentation.
bool ShootsProjectiles(const BattleUnit& figure) {
    // Both handles must be set, because AttackBuilding dereferences them without another check. A
    // record with zero range or zero shot speed makes the unit strike without a shot.
    return figure.projectileTemplate && figure.shootPoint && figure.data.attackRange > 0 &&
           figure.data.rangedSpeed > 0 && !ZARN_Siege::Is(figure.data.id);
}

/// A building leaves the field before the blow that fells it is told of. The hero still swings.
void ShowFellingBlow(const Battle& battle, Handle<BattleUnit> attacker, std::int64_t target) {
    // Every other kind of unit simply goes without this extra swing.
    if (attacker->data.id != Data::UnitID::chuongmon) {
        return;
    }
    // BuildingDestroyedCallBack has already taken the building off the grid list, so its place is
    // read from the simulation's own list. Asking for a fallen one keeps this from adding a swing
    // at a building that still stands.
    for (const Battle::Building& building : battle._buildings) {
        if (building.building.databaseID == target && !building.IsStanding()) {
            UnitReactions::OnUnitAttack(attacker, Stage::SimToWorld(building.worldCenterPosition));
        }
    }
}

}  // namespace

// ---- The defender's buildings

Sim::BuildingCallbacks BattleField::BuildingCallbacks() {
    // The callbacks hold a bare pointer to this field, so it has to outlive the simulation that
    // calls them and must not move in memory.
    return {.attackCallback = std::bind_front(&BattleField::BuildingAttackCallBack, this),
            .destroyCallback = std::bind_front(&BattleField::BuildingDestroyedCallBack, this),
            .damageCallback = std::bind_front(&BattleField::BuildingDamageCallBack, this),
            .starCallback = [this] { scoreChanged.Raise(); }};
}

// Works in two steps: the reaction needs only the building, while turning and shooting also need
// the target's figure and a record with both a radius and a shot speed. A radius of 3 with a speed
// of 0 therefore gives the reaction and no shot.
void BattleField::BuildingAttackCallBack(std::int64_t id, std::int64_t target) {
    const Handle<Building> building = FindBuilding(id);
    const Handle<BattleUnit> figure = FindUnit(target);
    if (building) {
        BuildingReactions::OnBuildingAttack(building, figure);
    }
    // The reaction above accepts an empty figure, but from here on the figure is dereferenced.
    if (!building || !figure || building->data().radius <= 0 || building->data().rangedSpeed <= 0) {
        return;
    }
    // Turned before the muzzle is asked for, so the shot leaves from where the muzzle stands after
    // the turn.
    building->LookAt(figure->GetNode()->Position());
    // An unknown projectile name gives an empty handle; the building then turns towards its target
    // but fires nothing.
    const auto pattern = FieldTemplates::instance->Projectile(building->GetProjectile());
    const Handle<Node> muzzle = building->GetMuzzle();
    if (pattern && muzzle) {
        // The record's speed counts cells, and multiplying by the cell size turns it into world
        // units: 8 cells a second with a cell of 0.5 is a speed of 4. A figure without a target
        // point is aimed at by its root node.
        Fire(pattern, ShotFrom(*building, *muzzle),
             {.shooter = building,
              .aim = figure->targetPoint ? figure->targetPoint : figure->GetNode(),
              .targetGround = figure,
              .speed = building->data().rangedSpeed * UI_Main::instanse->_grid->cellSize,
              .fromTower = true},
             UI_Projectile::GetCutveHeight(building->id));
    }
}

// Shared by towers and units. The shot is taken by value, so the projectile filled in here reaches
// the listeners of `fired` while the caller's own description stays as it was. The copy is
// returned so that the caller can dress it.
Handle<UI_Projectile> BattleField::Fire(Handle<UI_Projectile> pattern, Vec3 from, Shot shot,
                                        float curveHeight) {
    shot.projectile = pattern->GetNode()->Copy(shots_)->Get<UI_Projectile>();
    shot.projectile->Initialize(from, shot.aim, shot.speed, curveHeight);
    // Raised last, so that listeners receive a projectile that already has its start, aim and
    // speed.
    UI_Projectile::fired.Raise(shot);
    return shot.projectile;
}

void BattleField::BuildingDamageCallBack(std::int64_t id, float /*damage*/) {
    if (const Handle<Building> building = FindBuilding(id)) {
        BuildingReactions::OnBuildingDamaged(building);
    }
    // Raised even when the building has no figure on the field, because the loot changes in the
    // simulation either way.
    lootChanged.Raise();
}

// The score and the figure are handled apart: a building without a figure still changes the score,
// and one that is worth no percentage still disappears.
void BattleField::BuildingDestroyedCallBack(std::int64_t id, double percentage) {
    if (IsLive() && ZARN_Device::TestMode()) {
        Log::Info("[ZARN_DESTROY] db={} p={} total={} f={}", id,
                  Format::Number(percentage, "0.0000"),
                  Format::Number(battle->percentage, "0.0000"), battle->frameCount);
    }
    // A building that adds nothing to the percentage leaves the score as it was, so nobody needs
    // to redraw it.
    if (percentage > 0) {
        scoreChanged.Raise();
    }
    if (const Handle<Building> building = FindBuilding(id)) {
        // The reaction comes first because it is handed the building, whose node is destroyed on
        // the next line. The grid entry goes too, or later searches of the list would meet a
        // destroyed building.
        BuildingReactions::OnBuildingDestroyed(building);
        building->GetNode()->Destroy();
        std::erase_if(buildingsOnGrid,
                      [&](const BuildingOnGrid& entry) { return entry.building == building; });
    }
}

// ---- The attacker's units and spells

Sim::UnitCallbacks BattleField::UnitCallbacks() {
    // Healing is bound to a free function and so bypasses the field; the other four go through
    // this object, which must outlive them.
    return {.spawnCallback = std::bind_front(&BattleField::UnitSpawnCallBack, this),
            .attackCallback = std::bind_front(&BattleField::UnitAttackCallBack, this),
            .dieCallback = std::bind_front(&BattleField::UnitDiedCallBack, this),
            .damageCallback = std::bind_front(&BattleField::UnitDamageCallBack, this),
            .healCallback = UnitReactions::OnUnitHealed};
}

Sim::SpellCallbacks BattleField::SpellCallbacks() {
    return {.spawnCallback = std::bind_front(&BattleField::SpellSpawnCallBack, this),
            .pulseCallback = std::bind_front(&BattleField::SpellPalseCallBack, this),
            .doneCallback = std::bind_front(&BattleField::SpellEndCallBack, this)};
}

// Turns a simulated unit into a figure: finds its record by id, picks a template, copies it onto
// the grid, gives it a bar and lists it, and only then tells the stage and the presentation.
void BattleField::UnitSpawnCallBack(std::int64_t id) {
    const auto unit = std::ranges::find(
        battle->_units, id, [](const Battle::Unit& each) { return each.unit.databaseID; });
    if (unit == battle->_units.end()) {
        return;
    }
    const FieldTemplates& templates = *FieldTemplates::instance;
    // A kind's own template wins; the hero and the added troops have none and borrow one. If
    // neither exists, the unit fights on in the simulation without a figure.
    const Handle<BattleUnit> own = templates.GetUnitTemplate(unit->unit.id);
    const Handle<BattleUnit> pattern = own ? own : templates.HeroTemplate(unit->unit.id);
    if (!pattern) {
        return;
    }

    // Copied beneath the grid, because the position set below is local to the grid.
    const Handle<Node> node = pattern->GetNode()->Copy(UI_Main::instanse->_grid);
    const Handle<BattleUnit> figure = node->Get<BattleUnit>();
    // The target and the current position start out equal, so the figure does not glide in from
    // the template's place.
    figure->positionTarget = BattlePositionToWorldPosotion(unit->positionOnGrid());
    node->SetLocalPosition(figure->positionTarget);
    // The index is the unit's offset in the simulation's list, so the fourth unit gets 3. The
    // stage receives the same index below.
    figure->Initialize(static_cast<int>(unit - battle->_units.begin()), id, unit->unit);
    figure->healthBar = bars.Add(templates.healthBarTemplate);
    unitsOnGrid.push_back(figure);

    Stage::AddUnit({.id = id, .index = figure->i, .node = node});
    if (IsLive()) {
        Stage::RaidEvents::unitSpawned.Raise(node);
    }
    UnitFigures::OnUnitSpawned(figure);
    // By his bar, which lies over those of his soldiers, the player finds the hero among them.
    const Handle<Node> hero = Stage::HeroNode();
    // Repeated at every spawn, since a bar added later would otherwise lie over his. Before the
    // hero has spawned there is no node, and the empty handle skips the step.
    if (const auto bar = hero ? hero->Get<BattleUnit>()->healthBar : Handle<UI_Bar>()) {
        bar->GetNode()->SetAsLastSibling();
    }
}

// The target's id does not say what it names, so buildings are tried first. Everything else goes
// to AttackUnit, including a building that has just fallen, which is why ShowFellingBlow follows
// there.
void BattleField::UnitAttackCallBack(std::int64_t id, std::int64_t target) {
    const Handle<BattleUnit> attacker = FindUnit(id);
    if (!attacker) {
        return;
    }
    if (const Handle<Building> building = FindBuilding(target)) {
        AttackBuilding(attacker, building);
    } else {
        AttackUnit(attacker, target);
        ShowFellingBlow(*battle, attacker, target);
    }
}

// A shooter sends off its projectile first and then swings; a unit without shots only swings. The
// events and the log are kept to live battles, while the reaction also plays in a replay.
void BattleField::AttackBuilding(Handle<BattleUnit> attacker, Handle<Building> building) {
    if (ShootsProjectiles(*attacker)) {
        const Handle<Node> projectile =
            Fire(attacker->projectileTemplate, attacker->shootPoint->Position(),
                 {.shooter = attacker,
                  .aim = building->shootTarget(),
                  .targetGround = building,
                  .speed = attacker->data.rangedSpeed * UI_Main::instanse->_grid->cellSize,
                  .kind = attacker->data.id},
                 /*curveHeight=*/0);
        OrbShots::SkinProjectile(projectile, attacker->data.id);
    }
    // The figure and the raid's listeners get the building's node position, whereas the reaction
    // below gets a point worked out for this attacker and building.
    const Vec3 point = building->GetNode()->Position();
    attacker->Attack(point);
    if (IsLive()) {
        Stage::RaidEvents::unitAttacked.Raise(attacker, point);
    }
    UnitReactions::OnUnitAttack(attacker, UnitReactions::AttackVisualPoint(*attacker, *building));
    if (IsLive()) {
        CheckLogs::LogAttackTarget(*attacker, *building);
    }
}

// The swing plays even if the target has no figure. No projectile is fired on this path, whatever
// the attacker's record says.
void BattleField::AttackUnit(Handle<BattleUnit> attacker, std::int64_t target) {
    attacker->Attack();
    if (IsLive()) {
        // There is no building to point at, so listeners get a point one step forward of the
        // attacker.
        Stage::RaidEvents::unitAttacked.Raise(attacker, attacker->GetNode()->Position() + kForward);
    }
    // A unit may be given itself as its target; it then swings without a reaction towards anyone.
    if (const Handle<BattleUnit> other = FindUnit(target); other && other != attacker) {
        UnitReactions::OnUnitAttack(attacker, other->GetNode()->Position());
    }
}

void BattleField::UnitDiedCallBack(std::int64_t id) {
    if (const Handle<BattleUnit> figure = FindUnit(id)) {
        // The presentation is told while the figure still exists; afterwards the node goes, and
        // then its place in the list.
        UnitFigures::OnUnitDied(figure);
        figure->GetNode()->Destroy();
        std::erase(unitsOnGrid, figure);
    }
}

// Passes the id on without looking for a figure, so the listeners must cope with a unit that has
// none.
void BattleField::UnitDamageCallBack(std::int64_t id, float /*damage*/) {
    if (IsLive()) {
        Stage::RaidEvents::unitDamaged.Raise(id);
    }
    UnitReactions::OnUnitDamaged(id);
}

void BattleField::SpellSpawnCallBack(std::int64_t id, Data::SpellID kind,
                                     Battle::BattleVector2 target, float radius) {
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    // The converted position is local to the grid, while the effect is copied without a parent and
    // needs world coordinates.
    const Vec3 point = grid.GetNode()->ToWorld(BattlePositionToWorldPosotion(target));
    const Handle<Node> node = FieldTemplates::instance->spellEffectTemplate->GetNode()->Copy();
    node->SetPosition(point);
    spellEffects.push_back(node->Get<UI_SpellEffect>());
    // The radius comes in cells: 3 cells of 0.5 make 1.5 world units. The id is stored so that
    // later pulses and the end can find this effect.
    spellEffects.back()->Initialize(kind, id, radius * grid.cellSize);
    if (IsLive()) {
        Stage::RaidEvents::spellSpawned.Raise(kind, point);
    }
}

// An id without an effect, such as one that has already ended, is passed over.
void BattleField::SpellPalseCallBack(std::int64_t id) {
    const auto effect = std::ranges::find(spellEffects, id, &UI_SpellEffect::DatabaseID);
    if (effect != spellEffects.end()) {
        (*effect)->Pulse();
    }
}

void BattleField::SpellEndCallBack(std::int64_t id) {
    const auto effect = std::ranges::find(spellEffects, id, &UI_SpellEffect::DatabaseID);
    if (effect != spellEffects.end()) {
        (*effect)->End();
        // Dropped from the list only after End has been called through it. From then on a pulse
        // with this id finds nothing.
        spellEffects.erase(effect);
    }
}

}  // namespace Orvessa::Keepwright
