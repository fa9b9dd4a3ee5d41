/*
 * Joins the item tables into one catalogue by key, and answers lookups in it and in the tables.
 * The first lookup that needs the catalogue fills it with each gear family in each tier, then the
 * manuals, then the supplies, and leaves it in the realm's state for later calls. Its kinds point
 * back into the families, tiers, skills and supplies they were made from, so those must stay in
 * place while the catalogue is used.
 */
#include "server/hero/items.hpp"

#include <stdexcept>

#include "core/lookup.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/skills.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Made from the tables on first use.
struct Catalogue {
    // The transparent comparison finds a string_view without building a string. Map nodes do not
    // move, so pointers to kinds stay good while others are added.
    std::map<std::string, ItemKind, std::less<>> kinds;

    // A key that is already there keeps its first kind, and the later one is dropped.
    void Add(const ItemKind& kind) { kinds.emplace(kind.key, kind); }
};

// Fill and GearKey both spell gear keys through this, so a key from GearKey can be found in the
// catalogue.
std::string KeyOf(const GearFamily& family, std::string_view tier) {
    return fmt::format("ITEM_{}_{}", family.id, tier);
}

void Fill(Catalogue& catalogue, Realm& realm) {
    const ItemTables& tables = ItemTablesOf(realm);
    // Every family comes in every tier: 3 families and 4 tiers would give 12 kinds.
    for (const GearFamily& family : tables.families) {
        for (const GearTier& tier : tables.tiers) {
            catalogue.Add({.key = KeyOf(family, tier.id),
                           .name = family.name + " " + tier.name,
                           .rarity = tier.rarity,
                           .price = tier.price,
                           .family = &family,
                           .tier = &tier});
        }
    }
    for (const Skill& skill : AllSkills(realm)) {
        catalogue.Add({.key = skill.ManualKey(),
                       .name = "Bí Kíp: " + skill.name,
                       .rarity = "xanh",
                       .price = HeroRulesOf(realm).manualSilver,
                       .teaches = &skill});
    }
    for (const Supply& supply : tables.supplies) {
        catalogue.Add({.key = supply.key,
                       .name = supply.name,
                       .rarity = supply.rarity,
                       .price = supply.price,
                       .supply = &supply});
    }
}

const Catalogue& CatalogueOf(Realm& realm) {
    Catalogue& catalogue = realm.State<Catalogue>();
    // An empty map is the sign that nothing has been filled in yet.
    if (catalogue.kinds.empty()) {
        Fill(catalogue, realm);
    }
    return catalogue;
}

template <class Found>
const Found& Known(const Found* found, std::string_view id) {
    if (found == nullptr) {
        throw std::out_of_range(fmt::format("the item tables lack {}", id));
    }
    return *found;
}

}  // namespace

// An empty weapon type or gender sets no condition, so a family with neither fits every hero.
bool GearFamily::Fits(const Sect& sect, const Route& route) const {
    return (weaponType.empty() || weaponType == route.weaponType) &&
           (gender.empty() || gender == sect.gender);
}

const ItemTables& ItemTablesOf(Realm& realm) {
    return realm.tables.Get<ItemTables>("items");
}

std::vector<const ItemKind*> AllItemKinds(Realm& realm) {
    std::vector<const ItemKind*> kinds;
    for (const auto& entry : CatalogueOf(realm).kinds) {
        kinds.push_back(&entry.second);
    }
    return kinds;
}

const ItemKind* FindItemKind(Realm& realm, std::string_view key) {
    const Catalogue& catalogue = CatalogueOf(realm);
    const auto found = catalogue.kinds.find(key);
    return found == catalogue.kinds.end() ? nullptr : &found->second;
}

const ItemKind& ItemKindOf(Realm& realm, std::string_view key) {
    return Known(FindItemKind(realm, key), key);
}

const GearTier& TierOf(Realm& realm, std::string_view id) {
    return Known(FindById(ItemTablesOf(realm).tiers, id), id);
}

const Affix& AffixOf(Realm& realm, std::string_view id) {
    return Known(FindById(ItemTablesOf(realm).affixes, id), id);
}

const ZarnSlotDef& GearSlotOf(Realm& realm, std::string_view id) {
    return Known(FindById(ItemTablesOf(realm).slots, id), id);
}

// The first family in table order that fits wins, so that order decides where several would do.
std::string GearKey(Realm& realm, const Sect& sect, const Route& route, std::string_view slot,
                    std::string_view tier) {
    for (const GearFamily& family : ItemTablesOf(realm).families) {
        if (family.slot == slot && family.Fits(sect, route)) {
            return KeyOf(family, tier);
        }
    }
    throw std::out_of_range(fmt::format("no gear of the slot {} fits {}", slot, route.id));
}

}  // namespace Orvessa::Keepwright::Server
