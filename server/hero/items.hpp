// Every kind of item: gear (a family in a tier), manuals (one a skill) and supplies.
#pragma once

#include "data/hero_item.hpp"
#include "server/hero/sects.hpp"

namespace Orvessa::Keepwright::Server {

inline constexpr std::string_view kWeaponSlot = "vukhi";
inline constexpr std::string_view kArmourSlot = "ao";
inline constexpr std::string_view kHelmSlot = "non";
inline constexpr std::string_view kStarterTier = "STARTER";
inline constexpr std::string_view kPotionKey = "ITEM_THUOC_TRI_THUONG";
inline constexpr std::string_view kRouteChangeKey = "ITEM_TAY_TUY";

/// An item that the tables promise. One of `key`, `tier`, `manualOfLevel` and `manual` says which.
struct Drop {
    std::string key;
    std::string tier;       ///< gear that fits the hero
    std::string slot;       ///< of that gear; empty is any that the town's hall has opened
    int manualOfLevel = 0;  ///< of the skill that the hero's route brings at this level
    bool manual = false;    ///< any manual, mostly of the hero's route
    float chance = 1.0f;
};
RECORD(Drop, key, tier, slot, manualOfLevel, manual, chance);

struct Rarity {
    std::string id;
    std::string name;
};
RECORD(Rarity, id, name);

struct GearFamily {
    std::string id;
    std::string name;
    std::string slot;
    std::string weaponType;
    std::string gender;  ///< empty fits both
    int attack = 0;      ///< these two are multiplied by the tier's strength
    int health = 0;
    int critPct = 0;  ///< and these by its affixes
    int dodgePct = 0;

    bool Fits(const Sect& sect, const Route& route) const;
};
RECORD(GearFamily, id, name, slot, weaponType, gender, attack, health, critPct, dodgePct);

struct GearTier {
    std::string id;
    std::string name;
    std::string rarity;
    int level = 1;
    int sectLevel = 1;
    float strength = 1.0f;
    int affixes = 0;
    int weaponLook = 0;
    int armourLook = 0;
    int price = 0;  ///< in silver
    std::string desc;

    Look FullLook() const {
        return {.armour = armourLook, .helm = armourLook, .weapon = weaponLook};
    }
};
RECORD(GearTier, id, name, rarity, level, sectLevel, strength, affixes, weaponLook, armourLook,
       price, desc);

struct Supply {
    std::string key;
    std::string name;
    std::string rarity;
    int price = 0;  ///< 0: no merchant buys it
    std::string desc;
    std::vector<Drop> holds;  ///< a chest gives the first of these that its luck allows
};
RECORD(Supply, key, name, rarity, price, desc, holds);

/// server/tables/items.json.
struct ItemTables {
    std::vector<ZarnSlotDef> slots;
    std::vector<Rarity> rarities;
    std::vector<GearFamily> families;
    std::vector<GearTier> tiers;
    std::vector<Supply> supplies;
};
RECORD(ItemTables, slots, rarities, families, tiers, supplies);

struct Skill;

/// One key of the catalogue. Gear has a family and a tier, a manual its skill; the rest are
/// supplies.
struct ItemKind {
    std::string key;
    std::string name;
    std::string rarity;
    int price = 0;
    const GearFamily* family = nullptr;
    const GearTier* tier = nullptr;
    const Skill* teaches = nullptr;
    const Supply* supply = nullptr;

    bool IsGear() const { return family != nullptr; }
};

const ItemTables& ItemTablesOf(Realm& realm);
/// Null for an unknown key.
const ItemKind* FindItemKind(Realm& realm, std::string_view key);

// These throw for what the tables lack.
const ItemKind& ItemKindOf(Realm& realm, std::string_view key);
const GearTier& TierOf(Realm& realm, std::string_view id);
const ZarnSlotDef& GearSlotOf(Realm& realm, std::string_view id);
/// The gear of a slot and a tier that fits a hero of this route.
std::string GearKey(Realm& realm, const Sect& sect, const Route& route, std::string_view slot,
                    std::string_view tier);

}  // namespace Orvessa::Keepwright::Server
