/*
 * Builds one table of building limits at first use and answers lookups from it. `TemplateRows`
 * lays out the rows, then `ZarnExtendAvailability` puts the progression's limits over them and
 * holds the kinds outside `ZARN_OWN` at level 3. The lookups use the town-hall level as the row
 * index. The server's wall cap stays out of the table: `GetBuildingLimits` and `ZarnWallCap` apply
 * it to their own results, so a change to it shows at the next call.
 */
#include "data/building_limits.hpp"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <iterator>
#include <utility>

#include "core/lookup.hpp"
#include "data/progression.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

using Limits = std::vector<BuildingCount>;

constexpr int kLastTemplateLevel = 15;
/// The template's other kinds stay as they stand at this level.
constexpr int kFrozenLevel = 3;

/// The kinds that are not frozen.
constexpr auto ZARN_OWN = std::to_array<std::string_view>(
    {"townhall", "buildershut", "goldmine", "elixirmine", "goldstorage", "elixirstorage",
     "armycamp", "barracks", "wall", "cannon", "archertower", "mortor", "laboratory", "voduong",
     "tangkinh", "donthu", "cho"});

/// A kind of the base template, listed from `firstLevel` on.
struct TemplateKind {
    std::string_view key;
    int firstLevel;
    int count;
    int maxLevel;
};

/// Only what outlasts `ZarnExtendAvailability`: the progression replaces the template's other
/// early kinds, and the freeze removes every kind that would come after level 3.
constexpr auto kTemplateKinds = std::to_array<TemplateKind>({
    {.key = "buildershut", .firstLevel = 1, .count = 5, .maxLevel = 1},
    {.key = "clancastle", .firstLevel = 3, .count = 1, .maxLevel = 1},
    {.key = "boomb", .firstLevel = 3, .count = 2, .maxLevel = 2},
});

/// Sets the limit of a kind, which moves to the end of the list.
void ZarnLimit(Limits& limits, std::string_view id, int count, int maxLevel) {
    // `id` is still read after the erase, so it must not view a string inside `limits`. Erasing
    // first leaves one row to a kind, and the last call for it wins.
    std::erase_if(limits, [id](const BuildingCount& limit) { return limit.id == id; });
    limits.push_back({.id = std::string(id), .count = count, .maxLevel = maxLevel});
}

void ZarnFreezeTemplate(Limits& limits, const Limits& frozen) {
    Limits kept;
    for (const BuildingCount& limit : limits) {
        if (std::ranges::find(ZARN_OWN, limit.id) != ZARN_OWN.end()) {
            kept.push_back(limit);
        } else if (const BuildingCount* early = FindById(frozen, limit.id)) {
            // Such a kind takes its whole entry from level 3: at level 7, `clancastle` gets the
            // count and maximum level of row 3. A kind that row 3 lacks is dropped.
            kept.push_back(*early);
        }
    }
    limits = std::move(kept);
}

std::vector<BuildingAvailability> TemplateRows() {
    // Row 0 is a placeholder without a list; it makes the index of each later row equal to its
    // level.
    std::vector<BuildingAvailability> rows = {{.level = 0, .buildings = std::nullopt}};
    for (int level = 1; level <= kLastTemplateLevel; ++level) {
        Limits limits;
        for (const TemplateKind& kind : kTemplateKinds) {
            if (level >= kind.firstLevel) {
                ZarnLimit(limits, kind.key, kind.count, kind.maxLevel);
            }
        }
        rows.push_back({.level = level, .buildings = std::move(limits)});
    }
    return rows;
}

std::vector<BuildingAvailability> ZarnExtendAvailability(std::vector<BuildingAvailability> rows) {
    for (BuildingAvailability& row : rows) {
        if (!row.buildings) {
            continue;
        }
        for (const ProgressionRow& step : ZARN_PROGRESSION) {
            // A row gets the steps of one level, with nothing carried over from lower ones. Rows
            // past the last progression level repeat that level's steps.
            if (step.townHallLevel == std::min(row.level, kLastProgressionLevel)) {
                ZarnLimit(*row.buildings, step.key, step.count, step.maxLevel);
            }
        }
        // Rows are handled in ascending order, so row 3 already has its progression limits when
        // row 4 copies from it. Freezing after the steps also undoes what they set for kinds
        // outside `ZARN_OWN`.
        if (row.level > kFrozenLevel) {
            ZarnFreezeTemplate(*row.buildings, *rows[kFrozenLevel].buildings);
        }
    }
    return rows;
}

bool IsSwitchedOn(const char* variable) {
    const char* value = std::getenv(variable);
    return value != nullptr && std::string_view(value) == "1";
}

}  // namespace

const bool ZarnWallCapCandidate = IsSwitchedOn("ZARN_WALLCAP_CANDIDATE");

const std::vector<BuildingAvailability>& buildingAvailability() {
    // Built once, on the first call, even if several threads make it at the same time.
    static const std::vector<BuildingAvailability> rows = ZarnExtendAvailability(TemplateRows());
    return rows;
}

std::optional<BuildingCount> LimitsByTable(int townHallLevel, std::string_view globalID) {
    // Level 0 is refused because its row has no list to dereference below.
    if (townHallLevel < 1 || townHallLevel > kLastTemplateLevel) {
        return std::nullopt;
    }
    const BuildingCount* row = FindById(*buildingAvailability()[townHallLevel].buildings, globalID);
    return row != nullptr ? std::optional(*row) : std::nullopt;
}

std::optional<BuildingCount> LimitsByTable(int townHallLevel, BuildingID kind) {
    return LimitsByTable(townHallLevel, ToString(kind));
}

std::optional<BuildingCount> GetBuildingLimits(int townHallLevel, std::string_view globalID) {
    std::optional<BuildingCount> limit = LimitsByTable(townHallLevel, globalID);
    // The cap replaces just the count: `maxLevel` stays the table's, and a level that lists no
    // wall still yields nothing.
    if (limit && globalID == "wall" && zarnWallCapFromServer >= 1) {
        limit->count = zarnWallCapFromServer;
    }
    return limit;
}

std::optional<BuildingCount> GetBuildingLimits(int townHallLevel, BuildingID kind) {
    return GetBuildingLimits(townHallLevel, ToString(kind));
}

std::optional<BuildingAvailability> GetTownHallLimits(int targetTownHallLevel) {
    if (targetTownHallLevel < 0 || targetTownHallLevel > kLastTemplateLevel) {
        return std::nullopt;
    }
    return buildingAvailability()[targetTownHallLevel];
}

int ZarnWallCap(int townHallLevel, bool triesCandidate) {
    if (townHallLevel < 1) {
        return 0;
    }
    // The server's cap goes before both tables, and counts above level 15 too, where
    // `LimitsByTable` finds nothing.
    if (zarnWallCapFromServer >= 1) {
        return zarnWallCapFromServer;
    }
    if (triesCandidate) {
        return CapAt(ZARN_WALL_CAP_CANDIDATE, townHallLevel);
    }
    const std::optional<BuildingCount> limit = LimitsByTable(townHallLevel, "wall");
    return limit ? limit->count : 0;
}

std::string_view ZarnBuildingName(BuildingID kind) {
    using enum BuildingID;
    constexpr std::pair<BuildingID, std::string_view> kNames[] = {{laboratory, "Binh Pháp Viện"},
                                                                  {voduong, "Võ Đường"},
                                                                  {tangkinh, "Tàng Kinh Các"},
                                                                  {donthu, "Đồn Thủ"},
                                                                  {cho, "Chợ"}};
    const auto* named =
        std::ranges::find(kNames, kind, &std::pair<BuildingID, std::string_view>::first);
    // The view points to a string literal, so it outlives the local table.
    return named != std::end(kNames) ? named->second : "";
}

}  // namespace Orvessa::Keepwright::Data
