// The hero's items, equipment slots and shop goods.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// One item: gear, a manual or a material.
struct ZarnItem {
    std::int64_t id = 0;  ///< database id
    std::string key;      ///< its kind
    std::string name;
    std::string slot;  ///< equipment slot; "vukhi" is the weapon
    std::string weaponType;
    bool compatible = true;
    int attack = 0;
    int health = 0;
    std::string desc;
    bool equipped = false;
    std::string slotName;  ///< of a manual, who studies it: a sect, or one route of it
    std::string iconId;
    int requiredSectLevel = 1;
    bool levelOk = true;
    bool changesLook = false;

    std::string sourceKey;
    std::string sourceTable;
    int sourceLine = 0;
    int sourceReqLevel = 0;
    std::string sourceStats;

    std::string kind = "equip";
    std::string teachesSkill;  ///< skill id that a manual teaches
    std::string teachesName;
    bool canLearn = false;
    std::string learnHint;
    std::vector<std::string> learnBlockers;

    std::string rarity = "trang";
    std::string rarityName = "Trắng";
    int itemLevel = 1;
    std::vector<std::string> affixText;
    int resistElem = 0;
    std::string dropNote;
    int statAttack = 0;
    int statHealth = 0;
    int sellPrice = 0;
    bool sellable = false;
    std::string affix;
    int weaponElem = 0;
    int plus = 0;  ///< enhancement level
    int stack = 1;
    std::string serial;
    int roll = 0;
    bool washed = false;  ///< the forge has changed one of its lines

    /// Worth more than its kind: no quick sale takes it.
    bool IsForged() const { return plus > 0 || washed; }
};
RECORD(ZarnItem, id, key, name, slot, weaponType, compatible, attack, health, desc, equipped,
       slotName, iconId, requiredSectLevel, levelOk, changesLook, sourceKey, sourceTable,
       sourceLine, sourceReqLevel, sourceStats, kind, teachesSkill, teachesName, canLearn,
       learnHint, learnBlockers, rarity, rarityName, itemLevel, affixText, resistElem, dropNote,
       statAttack, statHealth, sellPrice, sellable, affix, weaponElem, plus, stack, serial, roll,
       washed);

/// An equipment slot.
struct ZarnSlotDef {
    std::string id;
    int sourcePos = 0;
    std::string sourceEnum;
    std::string name;
    int uiX = 0;
    int uiY = 0;
    bool implemented = false;
    int unlockTH = 0;  ///< town-hall level that unlocks it
    std::string visualLayer;
    std::string note;
};
RECORD(ZarnSlotDef, id, sourcePos, sourceEnum, name, uiX, uiY, implemented, unlockTH, visualLayer,
       note);

/// One good of the item shop.
struct ZarnShopView {
    std::optional<ZarnItem> item;
    int costGold = 0;
    int costElixir = 0;
    bool canBuy = false;
    std::string blocker;  ///< why it cannot be bought
};
RECORD(ZarnShopView, item, costGold, costElixir, canBuy, blocker);

}  // namespace Orvessa::Keepwright
