// Names, art keys and display statistics of the siege engines and the recruitable troops. The
// battle takes its numbers from the server's unit records, not from here.
#pragma once

#include <array>
#include <span>
#include <string_view>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// The definition of one unit kind; statistics are those of level 1.
struct ZarnSiegeDef {
    UnitID id = UnitID::barbarian;
    std::string_view visual;        ///< art key of the sprite set
    std::string_view projectileFx;  ///< siege engines only
    std::string_view nameVI;        ///< display name, Vietnamese in every language
    int townHallRequired = 0;       ///< not shown, and not asked for: the unlock row decides
    std::string_view buildingRequired;
    int buildingLevelRequired = 0;
    std::span<const std::string_view> preferredTargetGroup;  ///< in order of preference
    int health = 0;
    int housing = 0;
    int trainTime = 0;  ///< seconds
    int reqElixir = 0;  ///< cost of training
    float damage = 0.0f;
    float attackRange = 0.0f;  ///< cells; 0 is melee
    float attackSpeed = 0.0f;  ///< seconds between attacks
    float moveSpeed = 0.0f;
    float priorityMultiplier = 0.0f;
    float splashRange = 0.0f;
    std::string_view targetPriority;  ///< a `TargetPriority` name
};

extern const std::array<ZarnSiegeDef, 2> ZARN_SIEGE;
extern const std::array<ZarnSiegeDef, 10> ZARN_CA_TROOPS;  ///< the troops that players recruit
extern const std::array<ZarnSiegeDef, 1> ZARN_NPC_TROOPS;  ///< the bandit

// The row of a kind in one table, or null.
const ZarnSiegeDef* ZarnSiege(UnitID id);
const ZarnSiegeDef* ZarnCaTroop(UnitID id);
const ZarnSiegeDef* ZarnNpcTroop(UnitID id);

/// The row of a kind in any of the three tables, or null.
const ZarnSiegeDef* ZarnTroopDef(UnitID id);

}  // namespace Orvessa::Keepwright::Data
