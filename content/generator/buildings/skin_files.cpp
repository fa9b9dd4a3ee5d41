#include "content/generator/buildings/skin_files.hpp"

#include <algorithm>

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "content/generator/buildings/designs/fortifications.hpp"
#include "core/numbers.hpp"
#include "core/unicode.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

using Json = nlohmann::ordered_json;

const std::string kSheets = "ZARN_ORIG_SHEETS/";

constexpr int kStepPixels = kCellPixels / 2;
// The game lowers a wall by so many pixels and squashes it by this factor; the art makes up for
// both.
constexpr int kSink = 14;
constexpr float kSquash = 0.8f;
/// The flat view's walls are lower than the 3D kit's.
constexpr float kWallStretch = 0.52f / kSquash;

struct WallAxis {
    std::string_view name;
    float yaw;
    float slope;  ///< on the screen
};
constexpr WallAxis kAxes[] = {{"rising", 0, 0.5f}, {"falling", 90, -0.5f}};

/// The buildings on the effect lab's stage.
constexpr struct {
    std::string_view kind;
    int stage;
    std::string_view visual;
} kLabBuildings[] = {{"townhall", 2, "TEMP_VY_TOWNHALL_T2"},
                     {"archertower", 1, "TEMP_VY_ARCHERTOWER_T1"},
                     {"barracks", 1, "TEMP_VY_BARRACKS_T1"}};

/// Guard posts and walls get no tier skin.
bool HasSkin(const BuildingKind& kind) {
    return kind.name != "wall" && kind.name != "guard";
}

std::string SkinKey(const BuildingKind& kind, int stage) {
    return fmt::format("ORIG_BUILDING_{}_{}", kind.name, stage);
}

std::string WallFamily(int tier) {
    return fmt::format("ORIG_WALL_T{}", tier);
}

/// The pixel of the model's origin, from the top left.
glm::ivec2 OriginOf(const Photo& photo) {
    const glm::vec2 size = photo.bitmap.Size();
    return {RoundToInt(photo.pivot.x * size.x), RoundToInt((1 - photo.pivot.y) * size.y)};
}

/// `path` is that of its files, without extension.
void WriteSet(Output& output, const std::string& path, const Photo& photo, ByteView png, Json set) {
    const glm::ivec2 size = photo.bitmap.Size();
    set.update(Json{{"dirs", 1},
                    {"fpd", 1},
                    {"anchorX", OriginOf(photo).x},
                    {"anchorY", OriginOf(photo).y},
                    {"frameW", size.x},
                    {"frameH", size.y},
                    {"frames", Json::array({{{"x", 0}, {"y", 0}, {"w", size.x}, {"h", size.y}}})}});
    output.Write(path + ".png", png);
    output.WriteText(path + ".json", set.dump());
    output.WriteText(path + ".sprite.json", R"({"mipmaps": true})");
}

void WriteWallSet(Output& output, const std::string& key, const Photo& photo, Json set) {
    set["pxPerCell"] = kStepPixels;
    WriteSet(output, kSheets + key, photo, photo.bitmap.ToPng(), std::move(set));
}

/// The game repeats the middle cell; those beside it cast their shadows into it.
void WriteStrip(Output& output, int tier, const WallAxis& axis) {
    Mesh mesh;
    const Builder line = Builder(mesh).At({.yaw = axis.yaw, .stretch = {1, kWallStretch, 1}});
    for (int cell = -2; cell <= 2; ++cell) {
        WallPiece(line.At(cell, 0, 0), tier);
    }
    const Photo photo = RenderSprite(mesh, kPixelsPerUnit);
    const glm::ivec2 origin = OriginOf(photo);
    WriteWallSet(output, fmt::format("{}_{}", WallFamily(tier), axis.name), photo,
                 {{"u0", origin.x - kStepPixels / 2},
                  {"u1", origin.x + kStepPixels / 2},
                  {"slopeQO", axis.slope},
                  {"baseC", origin.y + kSink + axis.slope * origin.x}});
}

void WriteGate(Output& output, int tier, const WallAxis& axis) {
    Mesh mesh;
    Gate(Builder(mesh).At({.yaw = axis.yaw, .stretch = {0.84f, 1.15f * kWallStretch, 0.84f}}),
         tier);
    const Photo photo = RenderSprite(mesh, kPixelsPerUnit);
    // The pivot is the nearer side of the opening.
    const int span = 2 * kStepPixels;
    const glm::ivec2 pivot = OriginOf(photo) + glm::ivec2(-axis.slope * span, span / 4 + kSink);
    WriteWallSet(
        output, fmt::format("{}_gate_{}", WallFamily(tier), axis.name), photo,
        {{"slopeQO", axis.slope}, {"spanPx", span}, {"postU", pivot.x}, {"postV", pivot.y}});
}

void WritePost(Output& output, int tier) {
    Mesh mesh;
    WallPost(Builder(mesh).At({.stretch = {1.3f, 1.1f / kSquash, 1.3f}}), tier);
    const Photo photo = RenderSprite(mesh, kPixelsPerUnit);
    WriteWallSet(output, WallFamily(tier) + "_post", photo,
                 {{"postU", OriginOf(photo).x}, {"postV", OriginOf(photo).y + kSink}});
}

/// From a level on, a kind shows the art of a stage.
struct Look {
    int level = 1;
    int stage = 1;
    int tier = 1;  ///< what the upgrade panel calls it
};
/// The panel speaks of the 3D town, whose hall changes at other levels.
constexpr Look kHallLooks[] = {{1, 1, 1}, {2, 2, 1}, {4, 2, 2}, {8, 3, 3}};

std::vector<Look> LooksOf(const BuildingKind& kind) {
    if (kind.name == "townhall") {
        return {std::begin(kHallLooks), std::end(kHallLooks)};
    }
    std::vector<Look> looks;
    for (int stage = 1; stage <= kStageCount; ++stage) {
        looks.push_back({kind.firstLevels[stage - 1], stage, stage});
    }
    return looks;
}

void AddRow(Json& rows, std::string_view kind, const Look& look, const std::string& asset) {
    const auto sameKind = std::ranges::count(
        rows, kind, [](const Json& row) { return row["building"].get<std::string>(); });
    rows.push_back(
        {{"building", kind},
         {"visual", fmt::format("BUILDING_{}_TIER_{:02}", Unicode::ToUpper(kind), sameKind + 1)},
         {"asset", asset},
         {"level", look.level},
         {"tier", look.tier}});
}

}  // namespace

void WriteTierSkin(Output& output, const BuildingKind& kind, int stage, const Photo& photo,
                   ByteView png) {
    if (HasSkin(kind)) {
        WriteSet(output, kSheets + SkinKey(kind, stage) + "_st01", photo, png,
                 {{"anchorMode", "center"}, {"bodyW", kind.footprint * kCellPixels}});
    }
}

void WriteLabBuilding(Output& output, const BuildingKind& kind, int stage, const Photo& photo,
                      ByteView png) {
    constexpr int kGamePixelsPerStep = 32;  // of the 2D view, at 100 pixels a unit
    for (const auto& building : kLabBuildings) {
        if (building.kind == kind.name && building.stage == stage) {
            WriteSet(output, fmt::format("ZARN_REFERENCE/{}_st01", building.visual), photo, png,
                     {{"ppu", 100 * kStepPixels / kGamePixelsPerStep}});
        }
    }
}

void WriteWallFamilies(Output& output) {
    ForEachInParallel(kWallTierCount, [&](std::size_t index) {
        const int tier = static_cast<int>(index) + 1;
        for (const WallAxis& axis : kAxes) {
            WriteStrip(output, tier, axis);
            WriteGate(output, tier, axis);
        }
        WritePost(output, tier);
    });
}

void WriteTierMap(Output& output) {
    Json rows = Json::array();
    for (const BuildingKind& kind : BuildingKinds()) {
        for (const Look& look : HasSkin(kind) ? LooksOf(kind) : std::vector<Look>()) {
            AddRow(rows, kind.name, look, SkinKey(kind, look.stage));
        }
    }
    for (int tier = 1; tier <= kWallTierCount; ++tier) {
        AddRow(rows, "wall", {tier, tier, tier}, WallFamily(tier));
    }
    const Json map = {{"version", 1}, {"anchorFix", true}, {"rows", rows}};
    output.WriteText("ZARN_VISUAL_TIER_MAP.json", map.dump(1));
}

}  // namespace Orvessa::Keepwright::Content::Models
