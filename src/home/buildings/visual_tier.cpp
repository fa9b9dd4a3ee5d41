/*
 * Decides which look a building shows from its kind, level and sect. TierMap parses the table,
 * sorts its rows and files them by kind; ZARN_VisualTier keeps one such map, the forced level and
 * sect, and the levels of the last server sync. A caller usually takes a level from LevelOf and
 * passes it to Resolve, which adds the current sect. The map and the launch options are read at
 * first use and then kept. Rows are handed out as pointers into the kept map, so none may be held
 * across Forget.
 */
#include "home/buildings/visual_tier.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

// ---- TierMap

namespace {

MapJ ReadMap(std::string_view json) {
    try {
        return Data::FromJson<MapJ>(json);
    } catch (const Data::RecordError&) {
        // The empty record has no `rows`, which the constructor treats like a missing file.
        return {};
    }
}

using Data::BuildingID;

}  // namespace

TierMap::TierMap(std::string_view json) : file_(ReadMap(json)) {
    // This comes before the early return, so that even a map without rows has a usable scale.
    if (file_.homeActorScale <= 0) {
        file_.homeActorScale = 1;
    }
    if (!file_.rows) {
        Log::Warning("[ZARN] thieu ZARN_VISUAL_TIER_MAP");
        return;
    }
    // The sort has to come before the filing, which keeps its order. It is stable, so rows of
    // equal level stay in file order and the later one wins in Resolve.
    std::ranges::stable_sort(*file_.rows, {}, &TierRow::level);
    for (const TierRow& row : *file_.rows) {
        const auto kind = Data::ParseEnum<Data::BuildingID>(row.building);
        // The name must read back exactly as it was written; a row with any other spelling is
        // dropped silently.
        if (kind && Data::ToString(*kind) == row.building) {
            byBuilding[*kind].push_back(row);
        }
    }
}

// Takes the highest row that the level reaches, once among the general rows and once among the
// sect's own. With general rows at 1, 4 and 7, level 5 gives the row at 4. An own row at 4 or 5
// would beat it, but one at 3 would not.
const TierRow* TierMap::Resolve(Data::BuildingID kind, int level, std::string_view sect) const {
    const auto listed = byBuilding.find(kind);
    if (listed == byBuilding.end()) {
        return nullptr;
    }
    const std::vector<TierRow>& rows = listed->second;
    const TierRow* general = nullptr;
    const TierRow* own = nullptr;
    for (const TierRow& row : rows) {
        // Levels below 1 count as 1. Rows rise by level, so the last match of each sort is the
        // highest.
        if (row.level <= std::max(level, 1) && (row.sect.empty() || row.sect == sect)) {
            (row.sect.empty() ? general : own) = &row;
        }
    }
    if (own && (!general || own->level >= general->level)) {
        return own;
    }
    if (general) {
        return general;
    }
    // The level is below every fitting row, so the lowest general row stands in, or else the
    // lowest of any sect. A listed kind has at least one row, so `front` is valid.
    const auto lowest = std::ranges::find(rows, "", &TierRow::sect);
    return lowest != rows.end() ? &*lowest : &rows.front();
}

// ---- ZARN_VisualTier

namespace {

constexpr int kHighestPreview = 8;

std::optional<TierMap> map;
// Empty means that the option has not been looked at yet, while 0 means that no level is forced.
std::optional<int> overrideLevel;
std::optional<std::string> overrideSect;
std::map<std::int64_t, int> serverLevel;

// For pictures, in test mode: another table of tiers, and the sect and level whose buildings show.
constexpr TextOption TierSet{"-zarnvisset"};
constexpr TextOption ShownSect{"-zarnvissect"};
constexpr IntegerOption ShownLevel{"-zarnvislevel"};

std::string MapText() {
    const std::string set = ZARN_Device::TestMode() ? TierSet() : "";
    // A named table that does not load falls back to the usual one.
    auto file = set.empty() ? nullptr : ZARN_Res::Load<TextAsset>("ZARN_VISUAL_TIER_MAP_" + set);
    if (!file) {
        file = ZARN_Res::Load<TextAsset>("ZARN_VISUAL_TIER_MAP");
    }
    return file ? file->text : "";
}

}  // namespace

const TierMap& ZARN_VisualTier::Ensure() {
    return map ? *map : map.emplace(MapText());
}

const TierRow* ZARN_VisualTier::Resolve(BuildingID kind, int level, std::string_view sect) {
    return Ensure().Resolve(kind, level, sect);
}

const TierRow* ZARN_VisualTier::Resolve(BuildingID kind, int level) {
    return Resolve(kind, level, CurrentSect());
}

bool ZARN_VisualTier::TierChanges(BuildingID kind, int level, int nextLevel) {
    const Row* row = Resolve(kind, level);
    const Row* next = Resolve(kind, nextLevel);
    // False as well for a kind without rows.
    return row && next && row->tier != next->tier;
}

Ref<Sprite> ZARN_VisualTier::Icon(BuildingID kind, int level) {
    const Row* row = Resolve(kind, level);
    // A wall's asset names a family of strips, so its icon comes from the rising one.
    const std::string_view action = kind == BuildingID::wall ? "rising" : SpriteAction::kStand;
    const Ref<FrameSet> set = row ? ZARN_TempArt::Load(row->asset, action) : nullptr;
    return set && !set->frames.empty() ? set->frames.front() : nullptr;
}

std::string ZARN_VisualTier::WallFamily(int level) {
    const Row* row = Resolve(BuildingID::wall, level);
    return row && !row->asset.empty() ? row->asset : std::string(ZARN_TempArt::WALL_VISUAL);
}

std::string ZARN_VisualTier::GateFamily(int level) {
    const Row* row = Resolve(BuildingID::wall, level);
    // Without a gate family of its own, a gate takes the wall's, which has a fallback in turn.
    return row && !row->gate.empty() ? row->gate : WallFamily(level);
}

std::string ZARN_VisualTier::CurrentSect() {
    if (!overrideSect) {
        overrideSect = ZARN_Device::TestMode() ? ShownSect() : "";
    }
    if (!overrideSect->empty()) {
        return *overrideSect;
    }
    const auto& state = ZARN_SliceClient::state;
    return state && state->sectChosen ? state->sectId : "";
}

int ZARN_VisualTier::PreviewLevel() {
    if (!overrideLevel) {
        const int asked = ZARN_Device::TestMode() ? ShownLevel() : 0;
        // A request for 12 gives 8, and a negative one gives 0, which forces nothing.
        overrideLevel = Clamp(asked, 0, kHighestPreview);
    }
    return *overrideLevel;
}

void ZARN_VisualTier::Preview(int level, std::string sect) {
    // With both overrides filled, the launch options are not consulted again until Forget.
    overrideLevel = Clamp(level, 0, kHighestPreview);
    overrideSect = std::move(sect);
}

void ZARN_VisualTier::OnServerSync(const std::vector<Data::Building>& buildings) {
    // Each sync replaces the last one whole, so a building that is absent from it no longer counts
    // as confirmed.
    serverLevel.clear();
    serverTownHall = 0;
    for (const Data::Building& building : buildings) {
        serverLevel[building.databaseID] = building.level;
        if (building.id == BuildingID::townhall) {
            serverTownHall = std::max(serverTownHall, building.level);
        }
    }
}

// The first rule that applies decides: a forced level, then the record's own in battle or while
// scouting, then the server's word at home.
int ZARN_VisualTier::LevelOf(Handle<Building> building) {
    if (!building) {
        return 1;
    }
    const Data::Building& record = building->data();
    if (const int preview = PreviewLevel(); preview >= 1) {
        // Under a forced level, walls can keep their own if the map says so.
        const bool keepsOwn = building->id == BuildingID::wall && Ensure().File().wallDbLevel;
        return keepsOwn ? std::max(record.level, 1) : preview;
    }
    if (Stage::IsShowing(Stage::View::Battle)) {
        return record.level;
    }
    if (Stage::IsShowing(Stage::View::Scout)) {
        return std::max(record.level, 1);
    }
    const auto confirmed = serverLevel.find(record.databaseID);
    const bool isConfirmed = record.databaseID >= 1 && confirmed != serverLevel.end();
    // An unconfirmed building is held at 1 at most: a record that says 5 shows 1 until a sync
    // lists it, and 0 stays 0.
    return isConfirmed ? confirmed->second : std::min(record.level, 1);
}

int ZARN_VisualTier::VisualFootprint(Handle<Building> building) {
    if (!building) {
        return 1;
    }
    const Row* row = Resolve(building->id, LevelOf(building));
    const auto art =
        row && !row->asset.empty() ? ZARN_TempArt::Json(row->asset + "_st01") : nullptr;
    // The art's stated footprint comes first, then the longer side of the building, so the answer
    // is at least 1.
    return art && art->footprint >= 1 ? art->footprint
                                      : std::max({building->rows(), building->columns(), 1});
}

void ZARN_VisualTier::Forget() {
    map.reset();
    overrideLevel.reset();
    overrideSect.reset();
    // An empty sync clears the confirmed levels and the highest town hall together.
    OnServerSync({});
}

}  // namespace Orvessa::Keepwright
