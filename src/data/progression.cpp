#include "data/progression.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Data {
namespace {

/// The limits of one kind at town-hall levels 1 to 11.
struct KindProgression {
    std::string_view key;
    std::array<int, kLastProgressionLevel> count;
    std::array<int, kLastProgressionLevel> maxLevel;
};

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
    constexpr int kFirstBlockLevels = 8;
    Progression rows{};
    auto row = rows.begin();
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

int LowestLevelAllowing(const LevelCaps& caps, int wanted) {
    const auto cap = std::ranges::find_if(caps, [wanted](int value) { return value >= wanted; });
    return std::min(static_cast<int>(cap - caps.begin()), kLastCapLevel);
}

}  // namespace

constexpr Progression ZARN_PROGRESSION = ListProgression();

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

int ZarnHeroCap(int townHallLevel) {
    return CapAt(ZARN_HERO_CAP, std::max(townHallLevel, 1));
}

int ZarnGateCells(int townHallLevel) {
    return CapAt(ZARN_GATE_CELLS, townHallLevel);
}

int ZarnTroopCapForLab(int laboratoryLevel) {
    return CapAt(ZARN_TROOP_BY_LAB, laboratoryLevel);
}

int ZarnSkillCapForVoduong(int martialHallLevel) {
    return CapAt(ZARN_SKILL_BY_VODUONG, martialHallLevel);
}

int ZarnLabForTroopLevel(int troopLevel) {
    return LowestLevelAllowing(ZARN_TROOP_BY_LAB, troopLevel);
}

int ZarnVoduongForSkillLevel(int skillLevel) {
    return LowestLevelAllowing(ZARN_SKILL_BY_VODUONG, skillLevel);
}

int CapAt(const LevelCaps& caps, int level) {
    return caps[std::clamp(level, 0, kLastCapLevel)];
}

std::vector<ZarnMhReq> ZarnMhReqFor(int toLevel) {
    std::vector<ZarnMhReq> requirements;
    for (const ZarnMhReq& requirement : ZARN_MH_REQ) {
        if (requirement.toLevel == toLevel) {
            requirements.push_back(requirement);
        }
    }
    return requirements;
}

}  // namespace Orvessa::Keepwright::Data
