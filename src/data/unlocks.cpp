/*
 * Decides from building levels whether a unit or a spell can be made. A unit is looked up in up to
 * three places, and the first that knows the kind settles the answer: `ZARN_TROOP_UNLOCK`, then
 * the siege engines, then the thresholds. Spells have the threshold table alone.
 */
#include "data/unlocks.hpp"

#include "core/lookup.hpp"
#include "data/troop_tables.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

/// The level of the ordinary or of the dark building at which a kind unlocks.
template <class Id>
struct Threshold {
    Id id{};
    bool dark = false;
    int level = 0;
};

// A kind without a row stays locked at any level. Otherwise only the building that the row names
// counts: the golem needs dark level 4, so level 10 with dark level 3 gives 3 >= 4 and leaves it
// locked.
template <class Id>
bool IsReached(const Threshold<Id>* threshold, int level, int darkLevel) {
    return threshold != nullptr && (threshold->dark ? darkLevel : level) >= threshold->level;
}

// Rows that leave out `dark` belong to the ordinary building. The two buildings count their levels
// separately, so both runs begin at 1.
constexpr auto kUnitThresholds = std::to_array<Threshold<UnitID>>({
    {.id = UnitID::barbarian, .level = 1},
    {.id = UnitID::archer, .level = 2},
    {.id = UnitID::giant, .level = 3},
    {.id = UnitID::goblin, .level = 4},
    {.id = UnitID::wallbreaker, .level = 5},
    {.id = UnitID::balloon, .level = 6},
    {.id = UnitID::wizard, .level = 7},
    {.id = UnitID::healer, .level = 8},
    {.id = UnitID::dragon, .level = 9},
    {.id = UnitID::pekka, .level = 10},
    {.id = UnitID::babydragon, .level = 11},
    {.id = UnitID::miner, .level = 12},
    {.id = UnitID::electrodragon, .level = 13},
    {.id = UnitID::yeti, .level = 14},
    {.id = UnitID::dragonrider, .level = 15},
    {.id = UnitID::electrotitan, .level = 16},
    {.id = UnitID::minion, .dark = true, .level = 1},
    {.id = UnitID::hogrider, .dark = true, .level = 2},
    {.id = UnitID::valkyrie, .dark = true, .level = 3},
    {.id = UnitID::golem, .dark = true, .level = 4},
    {.id = UnitID::witch, .dark = true, .level = 5},
    {.id = UnitID::lavahound, .dark = true, .level = 6},
    {.id = UnitID::bowler, .dark = true, .level = 7},
    {.id = UnitID::icegolem, .dark = true, .level = 8},
    {.id = UnitID::headhunter, .dark = true, .level = 9},
});

constexpr auto kSpellThresholds = std::to_array<Threshold<SpellID>>({
    {.id = SpellID::lightning, .level = 1},
    {.id = SpellID::healing, .level = 2},
    {.id = SpellID::rage, .level = 3},
    {.id = SpellID::freeze, .level = 4},
    {.id = SpellID::invisibility, .level = 5},
    {.id = SpellID::earthquake, .dark = true, .level = 1},
    {.id = SpellID::haste, .dark = true, .level = 2},
    {.id = SpellID::skeleton, .dark = true, .level = 3},
    {.id = SpellID::bat, .dark = true, .level = 4},
});

}  // namespace

// The `extern` declaration in the header gives this array external linkage; a `constexpr` array
// would otherwise be private to this file. The size stands in both places. Raising it without
// adding a row would append a default one, a barbarian with both levels 0.
constexpr std::array<ZarnTroopUnlock, 14> ZARN_TROOP_UNLOCK = {{
    {.id = UnitID::barbarian, .townHall = 1, .barracks = 1},
    {.id = UnitID::archer, .townHall = 1, .barracks = 2},
    {.id = UnitID::thuongbinh, .townHall = 2, .barracks = 2},
    {.id = UnitID::nothu, .townHall = 2, .barracks = 2},
    {.id = UnitID::khienbinh, .townHall = 3, .barracks = 3},
    {.id = UnitID::phathanh, .townHall = 3, .barracks = 3},
    {.id = UnitID::siegecatapult, .townHall = 3, .barracks = 3},
    {.id = UnitID::kybinh, .townHall = 4, .barracks = 4},
    {.id = UnitID::ysu, .townHall = 4, .barracks = 4},
    {.id = UnitID::thichkhach, .townHall = 5, .barracks = 5},
    {.id = UnitID::siegeballista, .townHall = 5, .barracks = 5},
    {.id = UnitID::thuatsi, .townHall = 6, .barracks = 6},
    {.id = UnitID::xungxa, .townHall = 7, .barracks = 7},
    {.id = UnitID::daituong, .townHall = 8, .barracks = 8},
}};

const ZarnTroopUnlock* ZarnUnlockRule(UnitID id) {
    return FindById(ZARN_TROOP_UNLOCK, id);
}

bool IsUnitUnlocked(UnitID id, int barracksLevel, int darkBarracksLevel) {
    // A rule is final even when it says no; the later tables are not asked. The archer at barracks
    // 1 fails on 1 >= 2 and stays locked, whatever the dark barracks.
    if (const ZarnTroopUnlock* rule = ZarnUnlockRule(id)) {
        return barracksLevel >= rule->barracks;
    }
    if (const ZarnSiegeDef* siege = ZarnSiege(id)) {
        // An engine tied to another building passes here at any barracks level; that building's
        // level is not checked.
        return siege->buildingRequired != "barracks" ||
               barracksLevel >= siege->buildingLevelRequired;
    }
    // Reached by kinds that have neither a rule nor a siege row.
    return IsReached(FindById(kUnitThresholds, id), barracksLevel, darkBarracksLevel);
}

// Haste needs dark level 2, so factory levels 5 and 1 leave it locked.
bool IsSpellUnlocked(SpellID id, int spellFactoryLevel, int darkSpellFactoryLevel) {
    return IsReached(FindById(kSpellThresholds, id), spellFactoryLevel, darkSpellFactoryLevel);
}

}  // namespace Orvessa::Keepwright::Data
