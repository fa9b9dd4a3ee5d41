#include <fmt/format.h>

#include "content/generator/buildings/catalogue.hpp"
#include "content/generator/buildings/designs/fortifications.hpp"
#include "content/generator/buildings/files.hpp"
#include "content/generator/families.hpp"
#include "content/generator/kit/mesh/finish.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/studio/lighting.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

/// Textures that are the pattern sheet, beside the one that each building has under its own name.
constexpr std::string_view kSharedSheets[] = {"W_HOUSE_basecolor",       "W_WALL_TIERS_basecolor",
                                              "W_WALL_TIERS2_basecolor", "W_GATE_TIERS_basecolor",
                                              "W_GATE_TIERS2_basecolor", "W_GATE_L1_basecolor",
                                              "W_WALL_L8_basecolor",     "VEG/FOLIAGE_ATLAS",
                                              "VEG/FOLIAGE_ATLAS_2",     "VEG/BARK"};

std::string KitPath(std::string_view name, std::string_view extension) {
    return fmt::format("ZARN_W3DKIT/{}.{}", name, extension);
}

void WriteTexture(Output& output, std::string_view name, const Bytes& png,
                  std::string_view wrap = "repeat") {
    output.Write(KitPath(name, "png"), png);
    output.WriteText(KitPath(name, "sprite.json"),
                     fmt::format(R"({{"wrap": "{}", "mipmaps": true}})", wrap));
}

/// A tuft of blades, cut out by its alpha. The game tints it as grass, flowers or rice.
Bitmap GrassTuft() {
    constexpr int kSize = 128;
    constexpr int kBlades = 13;
    constexpr glm::vec3 kRoot = Rgb(0x7c9c4c);
    constexpr glm::vec3 kTip = Rgb(0xdcf08c);
    Bitmap tuft({kSize, kSize});
    for (int y = 0; y < kSize; ++y) {
        for (int x = 0; x < kSize; ++x) {
            tuft.At(x, y) = {glm::mix(kRoot, kTip, 1.0f * y / kSize), 0};
        }
    }
    Random random(kBlades);
    for (int blade = 0; blade < kBlades; ++blade) {
        const float side = 2.0f * blade / (kBlades - 1) - 1;
        const float height = kSize * random.Range(0.65f, 0.97f) * (1 - 0.3f * side * side);
        for (int y = 0; y < height; ++y) {
            const float t = y / height;
            const float middle = kSize * (0.5f + side * (0.08f + 0.38f * t * std::sqrt(t)));
            const float halfWidth = 4.2f * (1 - t * t);
            for (int x = 0; x < kSize; ++x) {
                float& alpha = tuft.At(x, y).w;
                alpha = std::max(alpha, Clamp01(halfWidth - std::abs(x - middle)));
            }
        }
    }
    return tuft;
}

/// A gate with two leaves. They are stored lying down, as the game hangs them into houses too.
Model MovableGate(int tier) {
    const auto made = [tier](void (*draw)(const Builder&, int), const Placement& placement) {
        Mesh mesh;
        draw(Builder(mesh).At(placement), tier);
        return mesh;
    };
    const Mesh leaf = made(GateLeaf, {.pitch = 90});
    return {.nodes = {{.name = "GATE", .mesh = made(Gate, {})},
                      {.name = "LEAF_L",
                       .placement = {.at = {-kGateHinge, 0, 0}, .pitch = -90},
                       .mesh = leaf},
                      {.name = "LEAF_R",
                       .placement = {.at = {kGateHinge, 0, 0}, .yaw = 180, .pitch = -90},
                       .mesh = leaf}}};
}

void WriteMovableGates(Output& output) {
    output.Write(KitPath("W_GATE_L1_AW", "glb"), ToGlb(MovableGate(1)));
    for (int tier = 1; tier <= kWallTierCount; ++tier) {
        output.Write(KitPath(fmt::format("W_GATE_T{}_AW", tier), "glb"), ToGlb(MovableGate(tier)));
    }
}

/// "ZARN_W3DKIT/": the models of the 3D town and their textures.
void WriteKit(Output& output) {
    WriteMovableGates(output);
    const Bytes sheet = PatternSheet().ToPng();
    for (KitModel& model : KitModels()) {
        // Walls and modules stand in rows, where shade baked into one would show as a seam.
        if (model.role == Role::Building || model.role == Role::Plant) {
            BakeOcclusion(model.mesh);
        }
        const std::string name = model.asset.substr(model.asset.find('/') + 1);
        output.Write(KitPath(model.asset, "glb"), ToGlb(name, std::move(model.mesh)));
        if (model.role == Role::Building && !name.starts_with("W_GATE_T")) {
            WriteTexture(output, name + "_basecolor", sheet);
        }
    }
    for (const std::string_view name : kSharedSheets) {
        WriteTexture(output, name, sheet);
    }
    // These two also cover plain shapes elsewhere, so they repeat both ways and have a colour.
    WriteTexture(output, "W_PALISADE_basecolor", PatternTexture(kBoards).ToPng());
    WriteTexture(output, "P_ROCKS_01_0", PatternTexture({.colour = Rgb(0xe4e0d8)}).ToPng());
    WriteTexture(output, "VEG/GRASS_DETAIL", GrassTuft().ToPng(), "clamp");
}

}  // namespace

void GenerateBuildings(Output& output) {
    WriteKit(output);
    WriteSprites(output);
    WriteWallFamilies(output);
    WriteTierMap(output);
    WritePropAtlas(output);
    WriteRoomProps(output);
}

}  // namespace Orvessa::Keepwright::Content
