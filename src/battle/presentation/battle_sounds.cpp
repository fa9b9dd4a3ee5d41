/*
 * Translates the battle on show into the plain structs that `ZARN_BattleSfx` takes, then passes an
 * attack on to it. Small helpers build the field, the troop and its hero figure afresh for each
 * call, so nothing is kept between two attacks.
 */
#include "battle/presentation/battle_sounds.hpp"

#include "effects/flat/fx.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/figure/char_3d.hpp"
#include "services/audio/battle_sfx.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::BattleSounds {
namespace {

using Spot = ZARN_BattleSfx::BuildingSpot;

ZARN_BattleSfx::Field FieldOf(std::span<const Spot> buildings) {
    // With no battle running, `metalTuning` is simply false.
    const std::shared_ptr<Battle>& battle = Stage::RunningBattle();
    return {.cellSize = ZARN_FX::CellSize(),
            .buildings = buildings,
            .metalTuning = battle && battle->switches.zarnKim};
}

ZARN_BattleSfx::HeroFigure FigureOn(Handle<Node> unit) {
    using enum ZARN_BattleSfx::HeroFigure;
    const Handle<ZARN_Char3D> figure = unit->Get<ZARN_Char3D>();
    if (!figure) {
        return None;
    }
    return figure->Layers().fixedSkills->SkillIdx() >= 0 ? Casting : Idle;
}

ZARN_BattleSfx::Troop TroopOf(Handle<BattleUnit> unit) {
    return {.at = unit->GetNode()->Position(),
            .data = &unit->data,
            .isHero = unit->GetNode() == Stage::HeroNode(),
            .figure = FigureOn(unit)};
}

}  // namespace

void UnitAttack(Handle<BattleUnit> attacker, Vec3 target) {
    // The field holds only a span over this vector, so it must live until the call below returns.
    // Pieces whose node is gone make no spot.
    std::vector<Spot> spots;
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        if (piece.node) {
            spots.push_back(
                {.at = piece.node->Position(),
                 .kind = Stage::RunningBattle()->_buildings.at(piece.index).building.id});
        }
    }
    ZARN_BattleSfx::UnitAttack(FieldOf(spots), TroopOf(attacker), target);
}

void BuildingAttack(const Building& attacker, Handle<BattleUnit> target) {
    // `TroopOf` dereferences its handle, so a target that is gone must become `nullopt` before it
    // gets there.
    ZARN_BattleSfx::BuildingAttack(FieldOf({}), attacker.GetNode()->Position(), &attacker.data(),
                                   target ? std::optional(TroopOf(target)) : std::nullopt);
}

}  // namespace Orvessa::Keepwright::BattleSounds
