/*
 * Picks the visual row for a building by its level and sect, from a table in JSON. The constructor
 * sorts the rows by level and files them by building; `Resolve` relies on that order, as the last
 * match in its loop is the highest.
 */
#include "home/tiers/tier_map.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "data/json.hpp"

namespace Orvessa::Keepwright {
namespace {

MapJ ReadMap(std::string_view json) {
    try {
        return Data::FromJson<MapJ>(json);
    } catch (const Data::RecordError&) {
        // Unreadable JSON counts as an empty map, so `Resolve` gives null for every building.
        return {};
    }
}

}  // namespace

TierMap::TierMap(std::string_view json) : file_(ReadMap(json)) {
    if (file_.homeActorScale <= 0) {
        file_.homeActorScale = 1;
    }
    if (!file_.rows) {
        Log::Warning("[ZARN] thieu ZARN_VISUAL_TIER_MAP");
        return;
    }
    std::ranges::stable_sort(*file_.rows, {}, &TierRow::level);
    for (const TierRow& row : *file_.rows) {
        const auto kind = Data::ParseEnum<Data::BuildingID>(row.building);
        // Only the exact name is taken, not another spelling that the parser may accept.
        if (kind && Data::ToString(*kind) == row.building) {
            byBuilding[*kind].push_back(row);
        }
    }
}

const TierRow* TierMap::Resolve(Data::BuildingID kind, int level, std::string_view sect) const {
    const auto listed = byBuilding.find(kind);
    if (listed == byBuilding.end()) {
        return nullptr;
    }
    const std::vector<TierRow>& rows = listed->second;
    const TierRow* general = nullptr;
    const TierRow* own = nullptr;
    for (const TierRow& row : rows) {
        if (row.level <= std::max(level, 1) && (row.sect.empty() || row.sect == sect)) {
            (row.sect.empty() ? general : own) = &row;
        }
    }
    // With general rows at 1 and 5 and an own row at 3, level 4 gives the own row and level 6 the
    // general 5. A tie goes to the sect.
    if (own && (!general || own->level >= general->level)) {
        return own;
    }
    if (general) {
        return general;
    }
    const auto lowest = std::ranges::find(rows, "", &TierRow::sect);
    return lowest != rows.end() ? &*lowest : &rows.front();
}

}  // namespace Orvessa::Keepwright
