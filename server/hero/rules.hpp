// The numbers of the hero's growth.
#pragma once

#include "server/hero/items.hpp"
#include "server/town/goods.hpp"

namespace Orvessa::Keepwright::Server {

/// What the next level of the sect asks for.
struct SectStep {
    int hall = 1;
    int heroLevel = 1;
    Goods cost;
};
RECORD(SectStep, hall, heroLevel, cost);

/// What the next level of a skill asks for.
struct SkillStep {
    int voHoc = 0;  ///< martial-study points
    Goods cost;
    std::vector<std::string> items;  ///< keys; one of each is used up
};
RECORD(SkillStep, voHoc, cost, items);

/// server/tables/hero.json.
struct HeroRules {
    float health = 0.0f;
    float attack = 0.0f;
    float healthPerLevel = 0.0f;
    float attackPerLevel = 0.0f;
    float healthPerSectLevel = 0.0f;
    float attackPerSectLevel = 0.0f;
    float moveSpeed = 0.0f;
    float innerForce = 0.0f;  ///< what skills spend
    float innerForceRegen = 0.0f;

    int firstLevelXp = 0;
    int xpPerLevel = 0;
    int voHocPerLevel = 0;
    int raidXpPerStar = 0;
    std::vector<Drop> raidDrops;         ///< of a raid that was won
    std::vector<SectStep> sectLevels;    ///< from level 2
    std::vector<SkillStep> skillLevels;  ///< from level 2
    float skillGrowth = 0.0f;            ///< the share that each level adds to a skill's effect
    float cooldownCut = 0.0f;            ///< and the share that it takes off the cooldown

    int manualGold = 0;
    int manualGoldPerLevel = 0;  ///< by the hero level at which the skill would come by itself
    int manualSilver = 0;
    int bagSize = 0;
    std::vector<int> garrisonByPost;  ///< troops, from level 0
    std::vector<int> carryByHall;     ///< housing, from level 0
    int guildSilver = 0;
    int newbieKills = 0;

    int XpToPass(int level) const { return firstLevelXp + xpPerLevel * (level - 1); }
    int TopSectLevel() const { return static_cast<int>(sectLevels.size()) + 1; }
    int TopSkillLevel() const { return static_cast<int>(skillLevels.size()) + 1; }
};
RECORD(HeroRules, health, attack, healthPerLevel, attackPerLevel, healthPerSectLevel,
       attackPerSectLevel, moveSpeed, innerForce, innerForceRegen, firstLevelXp, xpPerLevel,
       voHocPerLevel, raidXpPerStar, raidDrops, sectLevels, skillLevels, skillGrowth, cooldownCut,
       manualGold, manualGoldPerLevel, manualSilver, bagSize, garrisonByPost, carryByHall,
       guildSilver, newbieKills);

inline const HeroRules& HeroRulesOf(Realm& realm) {
    return realm.tables.Get<HeroRules>("hero");
}

}  // namespace Orvessa::Keepwright::Server
