#include "battle/presentation/battle_sounds.hpp"

#include "battle/presentation/hooks.hpp"
#include "effects/flat/fx.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::BattleSounds {
namespace {

using Spot = ZARN_BattleSfx::BuildingSpot;

ZARN_BattleSfx::Field FieldOf(std::span<const Spot> buildings) {
    const std::shared_ptr<Battle>& battle = Stage::RunningBattle();
    return {.cellSize = ZARN_FX::CellSize(),
            .buildings = buildings,
            .metalTuning = battle && battle->switches.zarnKim};
}

ZARN_BattleSfx::Troop TroopOf(Handle<BattleUnit> unit) {
    return {.at = unit->GetNode()->Position(),
            .data = &unit->data,
            .isHero = unit->GetNode() == Stage::HeroNode(),
            .figure = RaidLayers::heroFigureOf(unit)};
}

}  // namespace

void UnitAttack(Handle<BattleUnit> attacker, Vec3 target) {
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
    ZARN_BattleSfx::BuildingAttack(FieldOf({}), attacker.GetNode()->Position(), &attacker.data(),
                                   target ? std::optional(TroopOf(target)) : std::nullopt);
}

}  // namespace Orvessa::Keepwright::BattleSounds
