// The enumerations of the records. Their names, odd spellings included, are the wire format.
#pragma once

#include "data/enumeration.hpp"

namespace Orvessa::Keepwright::Data {

/// There are no kinds 17 and 18. `guard` is a ranged garrison post, `voduong` the martial hall,
/// `tangkinh` the scripture library, `donthu` the army post and `cho` the market.
ENUMERATION(BuildingID, townhall, goldmine, goldstorage, elixirmine, elixirstorage, darkelixirmine,
            darkelixirstorage, buildershut, armycamp, barracks, darkbarracks, wall, cannon,
            archertower, mortor, airdefense, wizardtower, hiddentesla = 19, bombtower, xbow,
            infernotower, decoration, obstacle, boomb, springtrap, airbomb, giantbomb,
            seekingairmine, skeletontrap, clancastle, spellfactory, darkspellfactory, laboratory,
            airsweeper, kingaltar, qeenaltar, guard, voduong, tangkinh, donthu, cho);

/// `chuongmon` is the hero; the kinds after it are defined in `troop_tables.hpp`.
ENUMERATION(UnitID, barbarian, archer, goblin, healer, wallbreaker, giant, miner, balloon, wizard,
            dragon, pekka, babydragon, electrodragon, yeti, dragonrider, electrotitan, minion,
            hogrider, valkyrie, golem, witch, lavahound, bowler, icegolem, headhunter, skeleton,
            bat, chuongmon, siegecatapult, siegeballista, khienbinh, phathanh, santac, thuongbinh,
            kybinh, ysu, xungxa, nothu, thichkhach, thuatsi, daituong);

ENUMERATION(SpellID, lightning, healing, rage, jump, freeze, invisibility, recall, earthquake,
            haste, skeleton, bat);

ENUMERATION(ResearchType, unit = 1, spell);

/// The buildings that a unit prefers; `none` and `all` both mean no preference.
ENUMERATION(TargetPriority, none, all, defenses, resources, walls);

/// What a defence can hit.
ENUMERATION(BuildingTargetType, none, ground, air, all);

ENUMERATION(UnitMoveType, ground, jump, fly, underground);

/// A raid, a clan-war attack or a stage of the hero layer.
ENUMERATION(BattleType, normal = 1, war, quest);

ENUMERATION(ChatType, global = 1, clan);

ENUMERATION(ClanRank, member, leader, coleader, elder);

ENUMERATION(ClanJoinType, AnyoneCanJoin = 0, NotAcceptingNewMembers = -1, TakingJoinRequests = 1);

/// The store's packs: three sizes of each resource.
ENUMERATION(BuyResourcePack, gold_10, gold_50, gold_100, elixir_10, elixir_50, elixir_100, dark_10,
            dark_50, dark_100);

/// A basic attack, a skill hit or damage over time.
ENUMERATION(ZarnHitKind, Normal, Skill, Dot);

}  // namespace Orvessa::Keepwright::Data
