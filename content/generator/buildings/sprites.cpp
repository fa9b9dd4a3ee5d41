#include <algorithm>
#include <numbers>

#include <fmt/format.h>
#include <glm/gtc/noise.hpp>
#include <nlohmann/json.hpp>

#include "content/generator/buildings/catalogue.hpp"
#include "content/generator/buildings/designs/fortifications.hpp"
#include "content/generator/buildings/files.hpp"
#include "content/generator/kit/studio/studio.hpp"
#include "core/numbers.hpp"
#include "core/unicode.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

using Json = nlohmann::ordered_json;

const std::string kSheets = "ZARN_ORIG_SHEETS/";

/// A cell's diamond is this wide; the cell's diagonal is what spans it.
constexpr int kCellPixels = 128;
constexpr float kPixelsPerUnit = kCellPixels / std::numbers::sqrt2_v<float>;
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

constexpr int kIconPixels = 256;
constexpr int kLargestFootprint = 5;

struct SpriteJob {
    std::string name;
    Mesh mesh;
    Ground ground;
    const BuildingKind* kind = nullptr;  ///< of a picture that is also a tier skin
    int stage = 0;
};

/// Trodden earth with a ragged edge, a little inside the footprint.
Ground Yard(int footprint) {
    static constexpr glm::vec3 kDust = Rgb(0xd4b47a);
    constexpr float kRounding = 0.4f;
    const float reach = footprint / 2.0f;
    const auto paint = [reach](glm::vec2 at) {
        const glm::vec2 beyond = glm::max(glm::abs(at) - (reach - kRounding), 0.0f);
        const float outside = glm::length(beyond) - kRounding;
        if (outside >= 0) {
            return glm::vec4(0);
        }
        const float noise = glm::simplex(at * 2.6f);
        const float opacity = Clamp01((-outside - 0.04f * (1 + noise)) / 0.12f);
        return glm::vec4(kDust * (1 + 0.025f * noise), 0.92f * opacity);
    };
    return {.paint = paint, .reach = reach - kRounding / 2};
}

/// A wall's pier with its span toward the next cell along x ("left") or along y ("back").
void AddWallJoints(std::vector<SpriteJob>& jobs, int stage) {
    for (const auto& [name, yaw] : {std::pair{"left", 0.0f}, {"back", -90.0f}}) {
        Mesh mesh;
        WallPier(Builder(mesh), StyleOf(stage));
        WallSpan(Builder(mesh).At({.yaw = yaw}), StyleOf(stage));
        jobs.push_back({.name = fmt::format("wall_{}_{}", stage, name), .mesh = std::move(mesh)});
    }
}

std::vector<SpriteJob> SpriteJobs() {
    std::vector<SpriteJob> jobs;
    for (int stage = 1; stage <= kStageCount; ++stage) {
        for (const BuildingKind& kind : BuildingKinds()) {
            jobs.push_back({.name = fmt::format("{}_{}", kind.name, stage),
                            .mesh = kind.MeshAt(stage),
                            .ground = kind.yard ? Yard(kind.footprint) : Ground{},
                            .kind = &kind,
                            .stage = stage});
        }
        AddWallJoints(jobs, stage);
    }
    for (int footprint = 1; footprint <= kLargestFootprint; ++footprint) {
        Mesh mesh;
        ConstructionSite(Builder(mesh), footprint);
        jobs.push_back({.name = fmt::format("construction_{}", footprint),
                        .mesh = std::move(mesh),
                        .ground = Yard(footprint)});
    }
    return jobs;
}

/// A kind's sprite at one stage, once more as a frame set. `png` is the photo's file.
void WriteTierSkin(Output& output, const BuildingKind& kind, int stage, const Photo& photo,
                   ByteView png) {
    if (HasSkin(kind)) {
        WriteSet(output, kSheets + SkinKey(kind, stage) + "_st01", photo, png,
                 {{"anchorMode", "center"}, {"bodyW", kind.footprint * kCellPixels}});
    }
}

/// A kind's sprite at one stage, once more for the effect lab, if it stands on its stage there.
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

void WriteSprite(Output& output, const SpriteJob& job) {
    const Photo photo = RenderSprite(job.mesh, kPixelsPerUnit, job.ground);
    const nlohmann::ordered_json sidecar = {{"pivot", {photo.pivot.x, photo.pivot.y}},
                                            {"pixelsPerUnit", kCellPixels},
                                            {"mipmaps", true}};
    const Bytes png = photo.bitmap.ToPng();
    output.Write(fmt::format("Buildings/{}.png", job.name), png);
    output.WriteText(fmt::format("Buildings/{}.sprite.json", job.name), sidecar.dump());
    if (job.kind) {
        WriteTierSkin(output, *job.kind, job.stage, photo, png);
        WriteLabBuilding(output, *job.kind, job.stage, photo, png);
    }
}

void WriteIcon(Output& output, const BuildingKind& kind) {
    output.Write(fmt::format("Buildings/Icons/{}.png", kind.name),
                 RenderIcon(kind.IconMesh(), kIconPixels).ToPng());
}

/// An icon for each stage of the 3D kit's buildings, which spares the game rendering them.
void WriteStageIcons(Output& output) {
    std::vector<KitModel> models = KitModels();
    std::erase_if(models, [](const KitModel& model) {
        return model.role != Role::Building || model.asset.find("_L") == std::string::npos;
    });
    for (int tier = 1; tier <= kWallTierCount; ++tier) {
        KitModel& wall = models.emplace_back(KitModel{.asset = fmt::format("W_WALL_T{}", tier)});
        for (const float x : {-0.5f, 0.5f}) {
            WallPiece(Builder(wall.mesh).At(x, 0, 0), tier);
        }
    }
    ForEachInParallel(models.size(), [&](std::size_t i) {
        output.Write(fmt::format("ZARN_BUILDING_ICON/{}.png", models[i].asset),
                     RenderIcon(models[i].mesh, kIconPixels).ToPng());
    });
}

std::string Index() {
    nlohmann::ordered_json index;
    for (const BuildingKind& kind : BuildingKinds()) {
        index[std::string(kind.name)] = {{"footprint", kind.footprint},
                                         {"firstLevels", kind.firstLevels}};
    }
    return index.dump(2);
}

}  // namespace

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

void WriteSprites(Output& output) {
    const std::vector<SpriteJob> jobs = SpriteJobs();
    ForEachInParallel(jobs.size(), [&](std::size_t i) { WriteSprite(output, jobs[i]); });
    const std::span kinds = BuildingKinds();
    ForEachInParallel(kinds.size(), [&](std::size_t i) { WriteIcon(output, kinds[i]); });
    WriteStageIcons(output);
    output.WriteText("Buildings/index.json", Index());
}

}  // namespace Orvessa::Keepwright::Content::Models
