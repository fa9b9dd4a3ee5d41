/*
 * Renders the 2D town's pictures and writes each with a sidecar that tells its pivot and scale.
 * The jobs, meshes included, are all built first, one after another; a parallel pass then renders
 * and encodes them. A job that comes from a catalogue kind also hands its photo and encoded PNG on
 * to the tier skin and effect lab writers, so all of them show the same picture. Icons follow in
 * two sets, by kind and by 3D model, and the JSON index of footprints and levels comes last.
 */
#include "content/generator/buildings/sprite_files.hpp"

#include <fmt/format.h>
#include <glm/gtc/noise.hpp>
#include <nlohmann/json.hpp>

#include "content/generator/buildings/catalogue.hpp"
#include "content/generator/buildings/designs/fortifications.hpp"
#include "content/generator/buildings/skin_files.hpp"
#include "content/generator/kit/studio/studio.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr int kIconPixels = 256;
// Construction sites are drawn for footprints 1 up to this; a larger one in the catalogue would
// get none.
constexpr int kLargestFootprint = 5;

struct SpriteJob {
    std::string name;
    Mesh mesh;
    Ground ground;
    const BuildingKind* kind = nullptr;  ///< of a picture that is also a tier skin
    // Read only when `kind` is set; real stages start at 1.
    int stage = 0;
};

/// Trodden earth with a ragged edge, a little inside the footprint.
Ground Yard(int footprint) {
    static constexpr glm::vec3 kDust = Rgb(0xd4b47a);
    constexpr float kRounding = 0.4f;
    const float reach = footprint / 2.0f;
    // `reach` is captured by value because the returned Ground keeps this function after Yard has
    // ended.
    const auto paint = [reach](glm::vec2 at) {
        // Signed distance to a rounded square, negative inside. With footprint 2, `reach` is 1 and
        // the point (0.9, 0) lies 0.3 beyond the inner square, so `outside` is -0.1.
        const glm::vec2 beyond = glm::max(glm::abs(at) - (reach - kRounding), 0.0f);
        const float outside = glm::length(beyond) - kRounding;
        if (outside >= 0) {
            return glm::vec4(0);
        }
        // Noise shifts the start of the fade between 0 and 0.08 inside the outline, which makes
        // the edge ragged. At -0.1 with zero noise, opacity is (0.1 - 0.04) / 0.12 = 0.5.
        const float noise = glm::simplex(at * 2.6f);
        const float opacity = Clamp01((-outside - 0.04f * (1 + noise)) / 0.12f);
        return glm::vec4(kDust * (1 + 0.025f * noise), 0.92f * opacity);
    };
    return {.paint = paint, .reach = reach - kRounding / 2};
}

/// A wall's pier with its span toward the next cell along x ("left") or along y ("back").
void AddWallJoints(std::vector<SpriteJob>& jobs, int stage) {
    // The first pair is spelled out so that the list's element type can be deduced.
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
            // The job keeps the address of `kind`, so the catalogue's storage must last until the
            // sprites are written.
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

void WriteSprite(Output& output, const SpriteJob& job) {
    const Photo photo = RenderSprite(job.mesh, kPixelsPerUnit, job.ground);
    // Rendering uses about 90.5 pixels per model unit, but a cell's diagonal of 1.414 units then
    // spans 128 pixels, so one sprite unit is one cell's diamond.
    const nlohmann::ordered_json sidecar = {{"pivot", {photo.pivot.x, photo.pivot.y}},
                                            {"pixelsPerUnit", kCellPixels},
                                            {"mipmaps", true}};
    const Bytes png = photo.bitmap.ToPng();
    output.Write(fmt::format("Buildings/{}.png", job.name), png);
    output.WriteText(fmt::format("Buildings/{}.sprite.json", job.name), sidecar.dump());
    // Wall joints and construction sites have no kind and end here.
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
    // Walls join after the filter, which would drop them: their names lack "_L".
    for (int tier = 1; tier <= kWallTierCount; ++tier) {
        // The reference holds only until the next emplace_back, so the mesh is filled within this
        // turn.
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
        // Keys keep the catalogue's order, since ordered_json preserves insertion order.
        index[std::string(kind.name)] = {{"footprint", kind.footprint},
                                         {"firstLevels", kind.firstLevels}};
    }
    return index.dump(2);
}

}  // namespace

void WriteSprites(Output& output) {
    const std::vector<SpriteJob> jobs = SpriteJobs();
    // Jobs run at the same time, so names must be unique and `output` must accept concurrent
    // writes.
    ForEachInParallel(jobs.size(), [&](std::size_t i) { WriteSprite(output, jobs[i]); });
    const std::span kinds = BuildingKinds();
    ForEachInParallel(kinds.size(), [&](std::size_t i) { WriteIcon(output, kinds[i]); });
    WriteStageIcons(output);
    output.WriteText("Buildings/index.json", Index());
}

}  // namespace Orvessa::Keepwright::Content::Models
