// The whole state of the hero layer.
#pragma once

#include "data/hero_item.hpp"
#include "data/hero_sect.hpp"
#include "data/hero_skill.hpp"
#include "data/hero_stage.hpp"
#include "data/record.hpp"
#include "data/unit.hpp"

namespace Orvessa::Keepwright {

/// One troop kind of the army.
struct ZarnArmyRow {
    std::string unitType;  ///< a `UnitID` name
    std::string name;
    int total = 0;
    int garrison = 0;  ///< how many stay at home
    int attack = 0;
    int formation = 0;  ///< how many the formation takes into battle
    std::string role;
};
RECORD(ZarnArmyRow, unitType, name, total, garrison, attack, formation, role);

/// One line of the hero's stats panel.
struct ZarnStatLine {
    std::string group;
    std::string name;
    std::string value;
    std::string note;
};
RECORD(ZarnStatLine, group, name, value, note);

/// The player's hero, sect, skills, gear, bag and army, as the server sends them all at once.
struct ZarnState {
    int guildCreateSilver = 0;
    bool sectChosen = false;  ///< there is a hero only then
    std::string sectId;
    std::string routeId;
    std::string sectName;
    int sectLevel = 1;

    int heroLevel = 1;
    int heroXp = 0;
    int heroXpNeed = 128;
    int heroCap = 10;        ///< highest hero level allowed now
    float heroHpPct = 1.0f;  ///< fraction of full health
    int heroKoSec = 0;       ///< until a knocked-out hero can fight again
    int heroFullSec = 0;     ///< until the hero's health is full
    int sectMaxLevel = 1;
    std::string weaponType;
    int townHallLevel = 1;
    std::string heroName;
    std::string heroVisual;
    int heroBaseAttack = 0;
    int heroWeaponAttack = 0;
    int heroArmorHealth = 0;
    int heroElement = 0;
    std::string heroElementName;
    int heroSkillBonus = 0;
    std::vector<ZarnStatLine> heroStats;
    std::string heroElemText;
    int heroBaseHealth = 0;

    std::optional<Data::Unit> hero;  ///< the hero as a battle unit
    std::vector<ZarnSlotDef> slots;
    std::string characterTitle;
    int voHoc = 0;  ///< martial-study points
    std::vector<ZarnShopView> shop;

    std::vector<ZarnArmyRow> army;
    std::vector<std::int64_t> garrisonUnitIds;  ///< units kept at home
    int garrisonCap = 0;
    int garrisonUsed = 0;
    bool formationSet = false;  ///< a battle formation is set
    int voDuongLevel = 0;       ///< martial hall
    int tangKinhLevel = 0;      ///< scripture library
    int donThuLevel = 0;        ///< garrison post

    int skillCap = 0;  ///< highest skill level allowed now
    std::vector<ZarnSkillState> skills;
    std::optional<ZarnLoadoutView> loadout;
    std::vector<ZarnPassiveDef> passives;
    std::vector<ZarnSectDef> sects;
    std::string nextLevelDesc;
    int sectUpGold = 0;
    int sectUpElixir = 0;
    std::vector<ZarnRequirement> sectUpRequirements;
    bool canSectUp = false;

    std::vector<ZarnItem> items;
    std::vector<ZarnStage> stages;
    bool shopOpen = false;
    int wallCap = 0;
    int wallCapNext = 0;  ///< at the next town-hall level
    int wallCount = 0;
    int armyCarry = 0;  ///< housing that one battle may take; 0 or less: any
    int armyCarryNext = 0;
    bool newbieTttDone = true;  ///< the newcomer task in the tower is done
    int newbieTttKills = 20;    ///< kills in one run that it asks for

    int awayAtk = 0;            ///< attacks on the town while away
    int awayWin = 0;            ///< of those, defences won
    std::int64_t awayGold = 0;  ///< lost while away
    std::int64_t awayElixir = 0;
    std::int64_t awayFoeBattle = 0;  ///< battle id of the worst raider
    std::string awayFoe;             ///< the worst raider's name, Base64

    int thMax = 0;  ///< above 0: the highest town-hall level
    int silver = 0;
    int bagUsed = 0;
    int bagMax = 0;
    int bagPending = 0;   ///< rewards waiting for bag space
    std::string message;  ///< about the last action
};
RECORD(ZarnState, guildCreateSilver, sectChosen, sectId, routeId, sectName, sectLevel, heroLevel,
       heroXp, heroXpNeed, heroCap, heroHpPct, heroKoSec, heroFullSec, sectMaxLevel, weaponType,
       townHallLevel, heroName, heroVisual, heroBaseAttack, heroWeaponAttack, heroArmorHealth,
       heroElement, heroElementName, heroSkillBonus, heroStats, heroElemText, heroBaseHealth, hero,
       slots, characterTitle, voHoc, shop, army, garrisonUnitIds, garrisonCap, garrisonUsed,
       formationSet, voDuongLevel, tangKinhLevel, donThuLevel, skillCap, skills, loadout, passives,
       sects, nextLevelDesc, sectUpGold, sectUpElixir, sectUpRequirements, canSectUp, items, stages,
       shopOpen, wallCap, wallCapNext, wallCount, armyCarry, armyCarryNext, newbieTttDone,
       newbieTttKills, awayAtk, awayWin, awayGold, awayElixir, awayFoeBattle, awayFoe, thMax,
       silver, bagUsed, bagMax, bagPending, message);

}  // namespace Orvessa::Keepwright
