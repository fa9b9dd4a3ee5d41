// Every kind of item: gear (a family in a tier), manuals (one a skill) and supplies.
#pragma once

#include "data/hero_item.hpp"
#include "data/item_rules.hpp"
#include "server/hero/sects.hpp"

namespace Orvessa::Keepwright::Server {

inline constexpr std::string_view kWeaponSlot = "vukhi";
inline constexpr std::string_view kArmourSlot = "ao";
inline constexpr std::string_view kHelmSlot = "non";
inline constexpr std::string_view kStarterTier = "STARTER";
inline constexpr std::string_view kPotionKey = "ITEM_THUOC_TRI_THUONG";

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

/// A line that better gear has beside its attack and health.
struct AffixLine {
    std::string id;  ///< of its `Affix`
    int value = 0;

    bool operator==(const AffixLine&) const = default;
};
RECORD(AffixLine, id, value);

inline constexpr std::string_view kCritAffix = "CHIMANG";
inline constexpr std::string_view kDodgeAffix = "NETRANH";
inline constexpr std::string_view kAttackAffix = "CONG";
inline constexpr std::string_view kHealthAffix = "MAU";

/// A kind of line, and the values that the forge can draw for it.
struct Affix {
    std::string id;
    std::string name;
    std::string unit;
    int least = 1;
    int most = 1;
};
RECORD(Affix, id, name, unit, least, most);

struct GearFamily {
    std::string id;
    std::string name;
    std::string slot;
    std::string weaponType;
    std::string gender;  ///< empty fits both
    int attack = 0;      ///< these two are multiplied by the tier's strength
    int health = 0;
    AffixLine line;  ///< new gear has it as often as its tier has affixes

    bool Fits(const Sect& sect, const Route& route) const;
};
RECORD(GearFamily, id, name, slot, weaponType, gender, attack, health, line);

/// What a piece makes of its wearer's element; zero for all but the finest.
struct TierElement {
    float blow = 0.0f;        ///< how strongly a weapon's blows carry it
    float power = 0.0f;       ///< what a weapon adds to its advantage, as a share of the damage
    float resistance = 0.0f;  ///< the share that armour takes off the element which overcomes it
};
RECORD(TierElement, blow, power, resistance);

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
    TierElement element;

    Look FullLook() const {
        return {.armour = armourLook, .helm = armourLook, .weapon = weaponLook};
    }
};
RECORD(GearTier, id, name, rarity, level, sectLevel, strength, affixes, weaponLook, armourLook,
       price, desc, element);

struct Supply {
    std::string key;
    std::string name;
    std::string rarity;
    int price = 0;        ///< 0: no merchant buys it
    bool stacks = false;  ///< any number of them takes one place in the bag
    std::string desc;
    std::vector<Drop> holds;  ///< a chest gives the first of these that its luck allows
};
RECORD(Supply, key, name, rarity, price, stacks, desc, holds);

/// server/tables/items.json.
struct ItemTables {
    std::vector<ZarnSlotDef> slots;
    std::vector<Rarity> rarities;
    std::vector<Affix> affixes;
    std::vector<int> plusPct;  ///< entry k: what plus k + 1 adds to a piece's attack and health
    std::vector<GearFamily> families;
    std::vector<GearTier> tiers;
    std::vector<Supply> supplies;
};
RECORD(ItemTables, slots, rarities, affixes, plusPct, families, tiers, supplies);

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
    bool Stacks() const { return supply != nullptr && supply->stacks; }
};

const ItemTables& ItemTablesOf(Realm& realm);
std::vector<const ItemKind*> AllItemKinds(Realm& realm);
/// Null for an unknown key.
const ItemKind* FindItemKind(Realm& realm, std::string_view key);

// These throw for what the tables lack.
const ItemKind& ItemKindOf(Realm& realm, std::string_view key);
const GearTier& TierOf(Realm& realm, std::string_view id);
const Affix& AffixOf(Realm& realm, std::string_view id);
const ZarnSlotDef& GearSlotOf(Realm& realm, std::string_view id);
/// The gear of a slot and a tier that fits a hero of this route.
std::string GearKey(Realm& realm, const Sect& sect, const Route& route, std::string_view slot,
                    std::string_view tier);

}  // namespace Orvessa::Keepwright::Server
