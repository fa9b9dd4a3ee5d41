/*
 * Answers two sorts of question about the town's models: which asset stands for a building kind,
 * and how a level or an asset's name changes its textures, tint, size and turn. Find serves the
 * first from the fixed rows, or from stand-by rows that it makes on demand and keeps. The others
 * work from their arguments alone, except AssetYaw, which asks a launch option. Wall and gate
 * assets are told apart by the prefixes `kWallTier` and `kGateTier`, which several functions
 * share.
 */
#include "world3d/city/asset_table.hpp"

#include <algorithm>
#include <map>

#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;
using Map = AssetTable::Map;

constexpr Map kRows[] = {
    {townhall, "HALL", "W_HALL", 1.25f},
    {goldmine, "GOLD_MINE", "W_GOLDMINE", 1.3f},
    {elixirmine, "FARM", "W_FARM", 1.2f},
    {elixirstorage, "GRANARY", "W_GRANARY", 1.3f},
    {goldstorage, "WAREHOUSE", "W_WAREHOUSE", 1.25f},
    {barracks, "BLACKSMITH", "W_FORGE", 1.3f},
    {armycamp, "HOUSE", "W_TRAIQUAN", 1.1f},
    {buildershut, "HOUSE", AssetTable::kKitHouse, 1.1f},
    {archertower, "WATCHTOWER", "W_ARCHER", 1.4f},
    {cannon, "WATCHTOWER", "W_NOLON", 1.3f},
    {mortor, "WATCHTOWER", "W_BANDA", 1.3f},
    {donthu, "WATCHTOWER", "W_DONTHU", 1.3f},
    {voduong, "HOUSE", "W_VODUONG", 1.15f},
    {tangkinh, "HOUSE", "W_TANGKINH", 1.15f},
    {cho, "HOUSE", "W_CHO", 1.15f},
    {laboratory, "ACADEMY", "W_BINHPHAP", 1.2f},
    {wall, "WALL", "PALISADE", 1.0f},
};

// Find returns null for these, so its callers must test the result.
constexpr Data::BuildingID kFlatKinds[] = {decoration, obstacle, boomb, guard};
constexpr Data::BuildingID kStandByTowers[] = {airdefense, wizardtower,  hiddentesla, bombtower,
                                               xbow,       infernotower, airsweeper};

constexpr std::string_view kWallTier = "W_WALL_T";
constexpr std::string_view kGateTier = "W_GATE_T";

Map StandByRow(Data::BuildingID id) {
    if (std::ranges::count(kStandByTowers, id) > 0) {
        return {id, "WATCHTOWER", "W_TOWER", 1.25f};
    }
    return {id, "HOUSE", "W_HOUSE", 1.15f};
}

// Keeps the height formulas within levels 1 to 11: level 0 counts as 1, and level 15 as 11.
float HeldLevel(int level) {
    return static_cast<float>(Clamp(level, 1, AssetTable::kTopLevel));
}

}  // namespace

std::span<const Map> AssetTable::MAP() {
    return kRows;
}

const Map* AssetTable::Find(Data::BuildingID id) {
    static std::map<Data::BuildingID, Map> fallback;
    if (const Map* row = std::ranges::find(kRows, id, &Map::id); row != std::end(kRows)) {
        return row;
    }
    if (std::ranges::count(kFlatKinds, id) > 0) {
        return nullptr;
    }
    // An existing row is left as it is, and map entries do not move when others are added, so
    // pointers handed out earlier stay valid.
    return &fallback.try_emplace(id, StandByRow(id)).first->second;
}

int AssetTable::Tier(int level) {
    // Levels up to 3 give 1 and levels 4 to 7 give 4. From 8 on each level is its own tier, up to
    // 11.
    if (level < 8) {
        return level < 4 ? 1 : 4;
    }
    return std::min(level, kTopLevel);
}

Color AssetTable::TierTint(int tier) {
    if (tier > 7) {
        return TINT_LV8;
    }
    return tier > 3 ? TINT_LV4 : TINT_LV1;
}

float AssetTable::LevelT(int level) {
    // Level 4 gives 3 / 7, about 0.43. LevelTint thus changes a little with each level, where
    // TierTint jumps.
    return InverseLerp(1, 8, static_cast<float>(level));
}

Color AssetTable::LevelTint(int level) {
    return Lerp(TINT_LV1, TINT_LV8, LevelT(level));
}

std::string AssetTable::TexKey(std::string_view asset) {
    constexpr std::string_view kActionVariant = "_AW";
    // Removed first, so that the tests below see the plain name and the variant shares its
    // textures.
    if (asset.ends_with(kActionVariant)) {
        asset.remove_suffix(kActionVariant.size());
    }
    if (asset.starts_with("W_HM_")) {
        return "W_HOUSE";
    }
    if (!IsTierKit(asset)) {
        return std::string(asset);
    }
    // Both prefixes have eight characters, so the wall's length serves for gates too.
    const std::string_view tier = asset.substr(kWallTier.size());
    // "W_WALL_T10" leaves "10", whose two characters mark it as late. "W_WALL_T8" leaves "8",
    // which belongs to the first set.
    const bool late = tier.size() > 1 || tier == "9";
    if (asset.starts_with(kWallTier)) {
        return late ? "W_WALL_TIERS2" : "W_WALL_TIERS";
    }
    return late ? "W_GATE_TIERS2" : "W_GATE_TIERS";
}

float AssetTable::AssetYaw(std::string_view asset) {
    const std::string word = "-zarnw3dyaw_" + std::string(asset);
    const float yaw = NumberOption{word}();
    // A NaN or an infinity would spoil the model's whole rotation.
    return std::isfinite(yaw) ? yaw : 0;
}

bool AssetTable::IsTierKit(std::string_view asset) {
    return asset.starts_with(kWallTier) || asset.starts_with(kGateTier);
}

float AssetTable::WallHeight(int level, std::string_view asset) {
    const float held = HeldLevel(level);
    if (asset.starts_with(kWallTier)) {
        // From 1.2 at level 1 to 1.2 + 0.1 * 10 = 2.2 at level 11.
        return 1.2f + 0.1f * (held - 1);
    }
    if (asset == "W_WALL_L8") {
        return 1.85f;
    }
    if (asset == "W_WALL_L4") {
        // Grows from 1.45 at level 4 to 1.75 at level 7, and holds those ends for levels outside.
        return 1.45f + 0.1f * (Clamp(held, 4, 7) - 4);
    }
    // Levels 1 to 3 give 1.15, 1.27 and 1.39; all higher ones share 1.59.
    return held > 3 ? 1.59f : 1.15f + 0.12f * (held - 1);
}

float AssetTable::GateHeight(int level, std::string_view asset) {
    const float held = HeldLevel(level);
    if (asset.starts_with(kGateTier)) {
        return 1.0f + 0.07f * (held - 1);
    }
    // Without tier models the factor rises in three bands: 1.02 to 1.14, then 1.2 to 1.35 for
    // levels 4 to 7, then a fixed 1.45.
    if (held <= 3) {
        return 1.02f + 0.06f * (held - 1);
    }
    return held <= 7 ? 1.2f + 0.05f * (held - 4) : 1.45f;
}

Color AssetTable::WallTint(int level) {
    // Levels 1, 4 and from 8 up have no entry and stay white. The tints tell apart the levels that
    // share a tier.
    static const std::map<int, Color> tints = {{2, {0.88f, 0.8f, 0.72f}},
                                               {3, {0.7f, 0.65f, 0.62f}},
                                               {5, {0.9f, 0.92f, 0.97f}},
                                               {6, {1.1f, 1.06f, 1.0f}},
                                               {7, {1.06f, 0.84f, 0.78f}}};
    return tints.contains(level) ? tints.at(level) : kWhite;
}

}  // namespace Orvessa::Keepwright
