// Strongholds and the result of attacking one.
#pragma once

#include "data/hero_item.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// One stronghold that the hero can attack.
struct ZarnStage {
    int id = 0;
    std::string name;
    std::string desc;
    // This flag and `cleared` both start false, so a stage that sets neither reads as locked and
    // not yet beaten.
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
};
RECORD(ZarnStage, id, name, desc, unlocked, cleared, requirement, rewardName, rewardGold,
       rewardElixir, defendingSectId, defendingMasterName, bossDrop, defendingElement);

/// The result of a stronghold battle.
struct ZarnBattleResult {
    int stage = 0;
    std::string stageName;
    // With `stars` at 0 beside it, a result that nobody has filled in reads as a defeat, not as a
    // win.
    bool victory = false;
    int stars = 0;
    bool firstClear = false;
    // Holds one item or none, while `items` can hold several and is empty when nothing dropped.
    // Both keep full `ZarnItem` values, which is why the item header has to be included here.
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
    // Signed like `elemDeltaDef`, so either can hold a value below zero; 0 is the starting value.
    int elemDeltaAtk = 0;
    int elemDeltaDef = 0;
};
// Follows the declaration order of the struct, so a field added above needs its place here too.
RECORD(ZarnBattleResult, stage, stageName, victory, stars, firstClear, item, items, rewardGold,
       rewardElixir, heroDeployed, heroAttack, heroDamage, heroHits, heroSkillHits, heroSkill2Hits,
       voHocGained, masterKilled, defenderMaster, masterDamage, masterSkillHits, note,
       bossDropRolled, bossName, elementLine, elemDeltaAtk, elemDeltaDef);

}  // namespace Orvessa::Keepwright
