/*
 * Answers what a building level allows, from fixed tables that nothing changes at run time. The
 * building limits are written compactly per kind and unrolled at compile time into one row per
 * kind and town-hall level. The cap functions all read their arrays through CapAt, which tolerates
 * any level, and two reverse lookups search the same arrays for the lowest level that suffices.
 * Unlock checks for units go through up to three sources in a fixed order, where the first that
 * knows the kind decides; spells have a single table.
 */
#include "data/progression.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "data/troop_tables.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

/// The limits of one kind at town-hall levels 1 to 11.
struct KindProgression {
    // Both arrays are indexed by town-hall level minus 1.
    std::string_view key;
    std::array<int, kLastProgressionLevel> count;
    std::array<int, kLastProgressionLevel> maxLevel;
};

// Where a count is 0 its maxLevel is 0 too, as for "mortor" at levels 1 and 2; keep the pair in
// step. A maxLevel may run ahead of the town hall: "goldmine" may reach 6 at town hall 3. The
// order of the kinds here fixes the order of the rows in ZARN_PROGRESSION.
constexpr auto kKinds = std::to_array<KindProgression>({
    {.key = "townhall",
     .count = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {11, 11, 11, 11, 11, 11, 11, 11, 11, 11, 11}},
    {.key = "cannon",
     .count = {1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 5},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "archertower",
     .count = {1, 2, 2, 3, 3, 3, 4, 4, 5, 5, 6},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "mortor",
     .count = {0, 0, 1, 1, 2, 2, 2, 2, 3, 3, 4},
     .maxLevel = {0, 0, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "wall",
     .count = {50, 80, 100, 125, 150, 175, 200, 225, 250, 275, 300},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "armycamp",
     .count = {1, 1, 2, 2, 2, 2, 2, 2, 2, 2, 2},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "barracks",
     .count = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "laboratory",
     .count = {0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {0, 1, 2, 3, 4, 5, 7, 8, 8, 8, 8}},
    {.key = "voduong",
     .count = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 8, 8, 8}},
    {.key = "tangkinh",
     .count = {0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "donthu",
     .count = {0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "cho",
     .count = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
     .maxLevel = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}},
    {.key = "goldmine",
     .count = {1, 2, 3, 4, 5, 6, 6, 7, 7, 7, 7},
     .maxLevel = {2, 4, 6, 7, 8, 8, 8, 8, 9, 10, 11}},
    {.key = "elixirmine",
     .count = {1, 2, 3, 4, 5, 6, 6, 7, 7, 7, 7},
     .maxLevel = {2, 4, 6, 7, 8, 8, 8, 8, 9, 10, 11}},
    {.key = "goldstorage",
     .count = {1, 1, 2, 2, 2, 2, 2, 2, 2, 2, 2},
     .maxLevel = {1, 3, 6, 7, 7, 8, 8, 8, 9, 10, 11}},
    {.key = "elixirstorage",
     .count = {1, 1, 2, 2, 2, 2, 2, 2, 2, 2, 2},
     .maxLevel = {1, 3, 6, 7, 7, 8, 8, 8, 9, 10, 11}},
});

/// Levels 1 to 8 of every kind, then levels 9 to 11 of every kind.
constexpr Progression ListProgression() {
    // With 16 kinds the first block fills rows 0 to 127 and the second rows 128 to 175. The second
    // kind, "cannon", therefore has its level 3 at 1 * 8 + 2 = 10 and its level 9 at 128 + 1 * 3 =
    // 131, so a kind's rows are not contiguous.
    constexpr int kFirstBlockLevels = 8;
    Progression rows{};
    auto row = rows.begin();
    // The iterator is captured by reference, so the second call goes on where the first one
    // stopped.
    const auto addLevels = [&row](int first, int last) {
        for (const KindProgression& kind : kKinds) {
            for (int level = first; level <= last; ++level) {
                *row++ = {.townHallLevel = level,
                          .key = kind.key,
                          .count = kind.count[level - 1],
                          .maxLevel = kind.maxLevel[level - 1]};
            }
        }
    };
    addLevels(1, kFirstBlockLevels);
    addLevels(kFirstBlockLevels + 1, kLastProgressionLevel);
    return rows;
}

// The index of the first sufficient cap is the building level itself, since the arrays start at
// level 0. When no cap suffices, find_if gives the end, index 9, and min brings it back to 8. That
// result looks the same as a real match at level 8, so a caller that must tell them apart has to
// compare with the cap.
int LowestLevelAllowing(const LevelCaps& caps, int wanted) {
    const auto cap = std::ranges::find_if(caps, [wanted](int value) { return value >= wanted; });
    return std::min(static_cast<int>(cap - caps.begin()), kLastCapLevel);
}

/// The level of the ordinary or of the dark building at which a kind unlocks.
template <class Id>
struct Threshold {
    Id id{};
    // Selects which of the two building levels passed to IsReached is compared; the other one is
    // ignored.
    bool dark = false;
    int level = 0;
};

// A null threshold, meaning a kind without a row, counts as locked. For a dark row such as
// hogrider at level 2, an ordinary level of 10 with a dark level of 1 is not enough.
template <class Id>
bool IsReached(const Threshold<Id>* threshold, int level, int darkLevel) {
    return threshold != nullptr && (threshold->dark ? darkLevel : level) >= threshold->level;
}

// The last source that IsUnitUnlocked consults, so a row here has no say over a kind that
// ZARN_TROOP_UNLOCK or the siege definitions already cover. The lowest level is 1, which keeps a
// kind locked while its building is at level 0.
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

// Ordinary and dark rows each count their levels from 1, against separate factories.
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

// The array length in the header must equal the number of kinds times 11, here 16 * 11 = 176.
// Extra kinds would write past the end, which fails to compile in a constant expression, but a
// missing kind would leave blank rows with an empty key.
constexpr Progression ZARN_PROGRESSION = ListProgression();

// Each minLevel is within the maxLevel that kKinds allows at the town hall one level below
// toLevel, so the requirement can be met before the upgrade. Some have no slack: hall 9 asks for
// laboratory 8, exactly the limit at hall 8. Check both tables when changing either.
constexpr std::array<ZarnMhReq, 36> ZARN_MH_REQ = {{
    {.toLevel = 2, .building = BuildingID::goldstorage, .minLevel = 1},
    {.toLevel = 2, .building = BuildingID::elixirstorage, .minLevel = 1},
    {.toLevel = 2, .building = BuildingID::barracks, .minLevel = 1},
    {.toLevel = 3, .building = BuildingID::goldstorage, .minLevel = 2},
    {.toLevel = 3, .building = BuildingID::elixirstorage, .minLevel = 2},
    {.toLevel = 3, .building = BuildingID::barracks, .minLevel = 2},
    {.toLevel = 3, .building = BuildingID::armycamp, .minLevel = 2},
    {.toLevel = 4, .building = BuildingID::goldstorage, .minLevel = 5},
    {.toLevel = 4, .building = BuildingID::elixirstorage, .minLevel = 5},
    {.toLevel = 4, .building = BuildingID::armycamp, .minLevel = 3},
    {.toLevel = 4, .building = BuildingID::archertower, .minLevel = 3},
    {.toLevel = 5, .building = BuildingID::goldstorage, .minLevel = 6},
    {.toLevel = 5, .building = BuildingID::elixirstorage, .minLevel = 6},
    {.toLevel = 5, .building = BuildingID::barracks, .minLevel = 4},
    {.toLevel = 5, .building = BuildingID::laboratory, .minLevel = 3},
    {.toLevel = 6, .building = BuildingID::goldstorage, .minLevel = 7},
    {.toLevel = 6, .building = BuildingID::elixirstorage, .minLevel = 7},
    {.toLevel = 6, .building = BuildingID::cannon, .minLevel = 5},
    {.toLevel = 6, .building = BuildingID::voduong, .minLevel = 4},
    {.toLevel = 7, .building = BuildingID::goldstorage, .minLevel = 7},
    {.toLevel = 7, .building = BuildingID::elixirstorage, .minLevel = 7},
    {.toLevel = 7, .building = BuildingID::mortor, .minLevel = 5},
    {.toLevel = 7, .building = BuildingID::laboratory, .minLevel = 5},
    {.toLevel = 8, .building = BuildingID::goldstorage, .minLevel = 8},
    {.toLevel = 8, .building = BuildingID::elixirstorage, .minLevel = 8},
    {.toLevel = 8, .building = BuildingID::armycamp, .minLevel = 6},
    {.toLevel = 8, .building = BuildingID::voduong, .minLevel = 6},
    {.toLevel = 9, .building = BuildingID::goldstorage, .minLevel = 8},
    {.toLevel = 9, .building = BuildingID::elixirstorage, .minLevel = 8},
    {.toLevel = 9, .building = BuildingID::laboratory, .minLevel = 8},
    {.toLevel = 10, .building = BuildingID::goldstorage, .minLevel = 9},
    {.toLevel = 10, .building = BuildingID::elixirstorage, .minLevel = 9},
    {.toLevel = 10, .building = BuildingID::cannon, .minLevel = 9},
    {.toLevel = 11, .building = BuildingID::goldstorage, .minLevel = 10},
    {.toLevel = 11, .building = BuildingID::elixirstorage, .minLevel = 10},
    {.toLevel = 11, .building = BuildingID::mortor, .minLevel = 10},
}};

// Level 0 is raised to 1, so the result is at least 5 and the table's leading 0 is never returned.
int ZarnHeroCap(int townHallLevel) {
    return CapAt(ZARN_HERO_CAP, std::max(townHallLevel, 1));
}

// Unlike the hero cap, level 0 or below gives 0 cells here.
int ZarnGateCells(int townHallLevel) {
    return CapAt(ZARN_GATE_CELLS, townHallLevel);
}

// Even without a laboratory the cap is 1. The last step skips a value: level 7 allows 8, level 8
// allows 10.
int ZarnTroopCapForLab(int laboratoryLevel) {
    return CapAt(ZARN_TROOP_BY_LAB, laboratoryLevel);
}

int ZarnSkillCapForVoduong(int martialHallLevel) {
    return CapAt(ZARN_SKILL_BY_VODUONG, martialHallLevel);
}

// At library level 0 the cap is 0, whereas the martial hall's table starts at 1.
int ZarnManualCapForTangkinh(int libraryLevel) {
    return CapAt(ZARN_SKILL_BY_TANGKINH, libraryLevel);
}

// Troop level 5 needs laboratory 4. Levels 9 and 10 both give 8, because the cap jumps from 8 to
// 10 there.
int ZarnLabForTroopLevel(int troopLevel) {
    return LowestLevelAllowing(ZARN_TROOP_BY_LAB, troopLevel);
}

// Skill level 9 gives 8, and so does 10, although the cap at level 8 is 9.
int ZarnVoduongForSkillLevel(int skillLevel) {
    return LowestLevelAllowing(ZARN_SKILL_BY_VODUONG, skillLevel);
}

// Clamping keeps the index inside the nine entries: town hall 11 reads entry 8, and a negative
// level reads entry 0.
int CapAt(const LevelCaps& caps, int level) {
    return caps[std::clamp(level, 0, kLastCapLevel)];
}

// Returns copies in table order. A level without rows, such as 1 or 12, gives an empty list.
std::vector<ZarnMhReq> ZarnMhReqFor(int toLevel) {
    std::vector<ZarnMhReq> requirements;
    for (const ZarnMhReq& requirement : ZARN_MH_REQ) {
        if (requirement.toLevel == toLevel) {
            requirements.push_back(requirement);
        }
    }
    return requirements;
}

// A row here takes precedence over the siege definitions and kUnitThresholds, so siegecatapult is
// decided by its barracks level 3 in this table.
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
    // The dark barracks level plays no part for a kind with a row here.
    if (const ZarnTroopUnlock* rule = ZarnUnlockRule(id)) {
        return barracksLevel >= rule->barracks;
    }
    // A siege kind tied to a building other than the barracks passes whatever the two levels are,
    // since neither describes that building.
    if (const ZarnSiegeDef* siege = ZarnSiege(id)) {
        return siege->buildingRequired != "barracks" ||
               barracksLevel >= siege->buildingLevelRequired;
    }
    // Reached by kinds that the two sources above do not know; one that is missing here as well
    // stays locked.
    return IsReached(FindById(kUnitThresholds, id), barracksLevel, darkBarracksLevel);
}

bool IsSpellUnlocked(SpellID id, int spellFactoryLevel, int darkSpellFactoryLevel) {
    return IsReached(FindById(kSpellThresholds, id), spellFactoryLevel, darkSpellFactoryLevel);
}

}  // namespace Orvessa::Keepwright::Data
