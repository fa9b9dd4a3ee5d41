// The whole state of the hero layer: sects, strongholds, daily quests and the tower with it.
#pragma once

#include "data/army.hpp"
#include "data/hero_item.hpp"
#include "data/hero_skill.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The hero's base values at one sect level.
struct ZarnSectLevel {
    int level = 1;
    int health = 0;
    int attack = 0;
};
RECORD(ZarnSectLevel, level, health, attack);

/// A passive trait of a sect.
struct ZarnPassiveDef {
    std::string id;
    std::string name;
    std::string desc;
    int minSectLevel = 1;
};
RECORD(ZarnPassiveDef, id, name, desc, minSectLevel);

/// A route (branch) within a sect.
struct ZarnRouteDef {
    std::string id;
    std::string name;
    std::string weaponType;
    bool playable = false;
    std::string note;
    int element = 0;
};
RECORD(ZarnRouteDef, id, name, weaponType, playable, note, element);

/// A sect's definition.
struct ZarnSectDef {
    std::string id;
    std::string displayName;
    bool playable = false;
    std::string weaponType;
    std::vector<std::string> allowedWeapons;
    float attackSpeed = 1.0f;
    float attackRange = 0.0f;
    float moveSpeed = 1.8f;
    std::vector<ZarnSectLevel> levels;
    std::vector<std::string> skills;
    std::vector<ZarnPassiveDef> passives;
    std::string visualProfile;
    std::vector<std::string> preferredTroops;
    std::string note;
    std::string allowedGender = "ANY";
    std::vector<ZarnRouteDef> routes;
    int element = 0;
    float rangedSpeed = 0.0f;
    std::string defaultGender = "M";
    std::string starterWeapon;
    std::string previewVisual;
    std::string desc;
    std::string sourceStatus;
};
RECORD(ZarnSectDef, id, displayName, playable, weaponType, allowedWeapons, attackSpeed, attackRange,
       moveSpeed, levels, skills, passives, visualProfile, preferredTroops, note, allowedGender,
       routes, element, rangedSpeed, defaultGender, starterWeapon, previewVisual, desc,
       sourceStatus);

/// One stronghold that the hero can attack.
struct ZarnStage {
    int id = 0;
    std::string name;
    std::string desc;
    bool unlocked = false;
    bool cleared = false;
    std::string requirement;
    std::string rewardName;
    int rewardGold = 0;
    int rewardElixir = 0;
    std::string defendingSectId;
    std::string defendingMasterName;
    std::string bossDrop;
    std::string defendingElement;
    int rewardSilver = 0;
};
RECORD(ZarnStage, id, name, desc, unlocked, cleared, requirement, rewardName, rewardGold,
       rewardElixir, defendingSectId, defendingMasterName, bossDrop, defendingElement,
       rewardSilver);

/// The result of a stronghold battle.
struct ZarnBattleResult {
    int stage = 0;
    std::string stageName;
    bool victory = false;
    int stars = 0;
    bool firstClear = false;
    std::optional<ZarnItem> item;
    std::vector<ZarnItem> items;  ///< drops
    int rewardGold = 0;
    int rewardElixir = 0;
    bool heroDeployed = false;
    int heroAttack = 0;
    int heroDamage = 0;
    int heroHits = 0;
    int heroSkillHits = 0;
    int heroSkill2Hits = 0;
    int voHocGained = 0;  ///< martial-study points
    bool masterKilled = false;
    std::string defenderMaster;
    int masterDamage = 0;
    int masterSkillHits = 0;
    std::string note;
    bool bossDropRolled = false;
    std::string bossName;
    std::string elementLine;
    int elemDeltaAtk = 0;
    int elemDeltaDef = 0;
    int rewardSilver = 0;
    int lostGold = 0;  ///< for which the storages had no room
    int lostElixir = 0;
};
RECORD(ZarnBattleResult, stage, stageName, victory, stars, firstClear, item, items, rewardGold,
       rewardElixir, heroDeployed, heroAttack, heroDamage, heroHits, heroSkillHits, heroSkill2Hits,
       voHocGained, masterKilled, defenderMaster, masterDamage, masterSkillHits, note,
       bossDropRolled, bossName, elementLine, elemDeltaAtk, elemDeltaDef, rewardSilver, lostGold,
       lostElixir);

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
    int idleXp = 0;       ///< won by idling on floors since the server began to count
    int answers = 0;      ///< the id of the request; 0 when the player asked for nothing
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
       silver, bagUsed, bagMax, bagPending, message, idleXp, answers);

enum class DailyOperation { State = 1, Claim = 2 };

/// The daily quests. The six lists are parallel: entry i of each describes quest i.
struct ZarnDailyState {
    bool hasResult = false;  ///< this answers a claim
    bool ok = false;
    std::string message;
    std::string day;
    std::vector<std::string> ids;
    std::vector<std::string> names;
    std::vector<std::string> rewards;
    std::vector<int> progress;
    std::vector<int> goal;
    std::vector<bool> claimed;
};
RECORD(ZarnDailyState, hasResult, ok, message, day, ids, names, rewards, progress, goal, claimed);

/// The first field of a request `TOWER`.
enum class TowerOperation { State = 1, StartIdling = 2, StopIdling = 3 };

struct ZarnTowerState {
    bool hasResult = false;  ///< this answers a floor action
    bool ok = false;
    std::string message;
    bool active = false;  ///< the hero is idling
    int floor = 0;        ///< where, from 1
    bool online = true;
    int freeLeftSec = 0;  ///< of today's time for real fights
    int paidSec = 0;      ///< idle time left
    int freePerDay = 7200;
    int uyThacSec = 14400;  ///< the idle time that one token buys
    int uyThacToday = 0;    ///< tokens used today
    int uyThacDaily = 2;
    int score = 0;         ///< the hero's strength
    std::vector<int> req;  ///< the strength recommended for each floor
    std::int64_t silverToday = 0;
    int xpToday = 0;
    int minutesToday = 0;
    std::vector<std::string> log;  ///< newest first
    bool heroKo = false;
    std::string status;
};
RECORD(ZarnTowerState, hasResult, ok, message, active, floor, online, freeLeftSec, paidSec,
       freePerDay, uyThacSec, uyThacToday, uyThacDaily, score, req, silverToday, xpToday,
       minutesToday, log, heroKo, status);

}  // namespace Orvessa::Keepwright
