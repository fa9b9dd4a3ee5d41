// What each level of the town hall, the laboratory and the martial hall allows, and what a
// town-hall upgrade requires.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// Higher town halls keep the limits of this level.
inline constexpr int kLastProgressionLevel = 11;

/// The limit of one building kind at one town-hall level; 0 and 0 while it is not yet available.
struct ProgressionRow {
    int townHallLevel = 0;
    std::string_view key;  ///< a `BuildingID` name
    int count = 0;
    int maxLevel = 0;
};
using Progression = std::array<ProgressionRow, 176>;
extern const Progression ZARN_PROGRESSION;

/// A cap by the level of some building, from level 0.
inline constexpr int kLastCapLevel = 8;
using LevelCaps = std::array<int, kLastCapLevel + 1>;
inline constexpr LevelCaps ZARN_HERO_CAP = {0, 5, 8, 12, 16, 20, 24, 27, 30};
inline constexpr LevelCaps ZARN_TROOP_BY_LAB = {1, 2, 3, 4, 5, 6, 7, 8, 10};
inline constexpr LevelCaps ZARN_SKILL_BY_VODUONG = {1, 2, 3, 4, 5, 6, 7, 8, 9};
inline constexpr LevelCaps ZARN_SKILL_BY_TANGKINH = {0, 2, 3, 4, 5, 6, 7, 8, 9};
inline constexpr LevelCaps ZARN_GATE_CELLS = {0, 3, 3, 6, 6, 8, 8, 10, 10};
inline constexpr LevelCaps ZARN_WALL_CAP_CANDIDATE = {0, 20, 30, 45, 60, 80, 105, 130, 160};

/// A level outside the table takes its nearest entry.
int CapAt(const LevelCaps& caps, int level);

int ZarnHeroCap(int townHallLevel);
/// How many wall cells may be gates.
int ZarnGateCells(int townHallLevel);
int ZarnTroopCapForLab(int laboratoryLevel);
int ZarnSkillCapForVoduong(int martialHallLevel);
/// How far the manuals that the library sells can raise a skill.
int ZarnManualCapForTangkinh(int libraryLevel);

// The lowest building level that allows a troop or skill level; the last one when none does.
int ZarnLabForTroopLevel(int troopLevel);
int ZarnVoduongForSkillLevel(int skillLevel);

/// A requirement of the main hall: `building` needs `minLevel` before the hall reaches `toLevel`.
struct ZarnMhReq {
    int toLevel = 0;
    BuildingID building = BuildingID::townhall;
    int minLevel = 0;
};
extern const std::array<ZarnMhReq, 36> ZARN_MH_REQ;

std::vector<ZarnMhReq> ZarnMhReqFor(int toLevel);

// ---- From which building levels on each unit and spell kind can be made

/// The lowest town-hall and barracks levels for training a kind.
struct ZarnTroopUnlock {
    UnitID id = UnitID::barbarian;
    int townHall = 0;
    int barracks = 0;
};

extern const std::array<ZarnTroopUnlock, 14> ZARN_TROOP_UNLOCK;

/// The kind's row, or null.
const ZarnTroopUnlock* ZarnUnlockRule(UnitID id);

/// The two first kinds, which need no learning.
constexpr bool IsStarterTroop(UnitID id) {
    return id == UnitID::barbarian || id == UnitID::archer;
}

/// Does not look at the town hall: the caller compares that with the kind's `ZarnUnlockRule`.
bool IsUnitUnlocked(UnitID id, int barracksLevel, int darkBarracksLevel);
bool IsSpellUnlocked(SpellID id, int spellFactoryLevel, int darkSpellFactoryLevel);

}  // namespace Orvessa::Keepwright::Data
