/*
 * Builds the material that draws the ground from layer weights and one picture for each layer.
 * GroundMaterial packs a painted map into two control textures, while PaintedGroundMaterial takes
 * bitmaps that are already packed; both then share the step that loads the shader and the
 * pictures. Two sets of pictures exist, and the choice between them also decides tiling, grading
 * and the grass keyword. A picture that fails to load is replaced by a plain colour, so a layer
 * still has a texture.
 */
#include "world3d/ground/ground_material.hpp"

#include <map>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/city/vegetation.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A layer's picture in the set that matches the 2D ground, and in the set made for the 3D view.
struct LayerPicture {
    const char* property;
    const char* flatSet;
    const char* worldSet;
};
// The 3D set names the same grass picture for all three grass layers, and ruts and mud use the
// same picture in both sets. The keyword and the tile sizes in GroundMaterial depend on this.
constexpr LayerPicture kPictures[] = {
    {"_GrassA", "ZARN_VS/vs_grass_a", "ZARN_World3D/w3d_grass_ground"},
    {"_GrassB", "ZARN_VS/vs_grass_b", "ZARN_World3D/w3d_grass_ground"},
    {"_GrassC", "ZARN_VS/vs_grass_c", "ZARN_World3D/w3d_grass_ground"},
    {"_Dirt", "ZARN_VS/vs_dirt", "ZARN_World3D/w3d_forest_ground_04"},
    {"_Noise", "ZARN_VS/vs_noise", "ZARN_VS/vs_noise"},
    {"_Ruts", "ZARN_World3D/w3d_muddy_tracks", "ZARN_World3D/w3d_muddy_tracks"},
    {"_Mud", "ZARN_World3D/w3d_aerial_mud_1", "ZARN_World3D/w3d_aerial_mud_1"},
    {"_Stone", "ZARN_VS/vs_pave", "ZARN_World3D/w3d_japanese_stone_wall"},
};

// The metres that one picture covers: grass and dirt, ruts, mud, stone.
constexpr Vec4 kWorldSetTiles{7.5f, 4, 6, 1.6f};
constexpr float kFlatSetPixels = 512;
// Saturation, brightness, warmth, and the darkness of the shade.
constexpr Vec4 kFlatSetGrade{0.86f, 1.02f, 0.035f, 0.3f};
constexpr Vec4 kWorldSetGrade{1.15f, 1.32f, 0.03f, 0.3f};

/// The ground's saturation and brightness.
constexpr NumberOption Saturation{"-zarngroundsat", kWorldSetGrade.x};
constexpr NumberOption Brightness{"-zarngroundbright", kWorldSetGrade.y};

bool UsesWorldSet() {
    return ZARN_World3D::ShadowsOn() && !GroundStaysFlat();
}

Ref<Texture> LoadPicture(const LayerPicture& layer, bool worldSet) {
    const std::string path = worldSet ? layer.worldSet : layer.flatSet;
    const Ref<Texture> picture = Texture::ForSurface(ZARN_Res::Load<Texture>(path));
    if (!picture) {
        // The fallback is keyed by the name after the slash, so "ZARN_VS/vs_dirt" becomes
        // "vs_dirt".
        return GroundFallback(path.substr(path.find('/') + 1));
    }
    picture->sampling.wrap = TextureWrap::Repeat;
    picture->sampling.anisotropy = 2;
    return picture;
}

Color FallbackColor(std::string_view name) {
    constexpr std::pair<const char*, Color> kByWord[] = {{"grass", {0.36f, 0.47f, 0.22f}},
                                                         {"stone", {0.5f, 0.48f, 0.44f}},
                                                         {"pave", {0.5f, 0.48f, 0.44f}},
                                                         {"noise", {0.5f, 0.5f, 0.5f}}};
    constexpr Color kEarth{0.45f, 0.36f, 0.25f};
    // The first word found in the name decides. "vs_pave" gives grey, while "w3d_forest_ground_04"
    // holds none of the words and gets the earth colour.
    for (const auto& [word, color] : kByWord) {
        if (Strings::Contains(name, word)) {
            return color;
        }
    }
    return kEarth;
}

/// With the weights of its layers, and their pictures.
Ref<Material> LayeredMaterial(Bitmap first, Bitmap second, bool worldSet) {
    const auto material =
        std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DGround"));
    material->SetTexture("_Ctrl0", std::make_shared<Texture>(std::move(first)));
    material->SetTexture("_Ctrl1", std::make_shared<Texture>(std::move(second)));
    for (const LayerPicture& layer : kPictures) {
        material->SetTexture(layer.property, LoadPicture(layer, worldSet));
    }
    return material;
}

Ref<Material> LayeredMaterial(const GroundMap& map, bool worldSet) {
    // The clamp keeps the product within a byte, and the cast drops the fraction: 0.5 gives 127
    // and 1 gives 255.
    const auto byte = [](float weight) { return static_cast<std::uint8_t>(Clamp01(weight) * 255); };
    Bitmap first(GroundMap::kSide, GroundMap::kSide);
    Bitmap second = first;
    for (int row = 0; row < GroundMap::kSide; ++row) {
        for (int column = 0; column < GroundMap::kSide; ++column) {
            const GroundTexel& texel = map.At(column, row);
            // The channel order is a contract with the shader and with PaintedGround's bitmaps.
            // Grass is written as full everywhere, because the map stores only what lies on top of
            // it.
            first.At(column, row) = {255, byte(texel.bare), byte(texel.road), byte(texel.ruts)};
            second.At(column, row) = {byte(texel.mud), byte(texel.stone), byte(texel.shade), 255};
        }
    }
    return LayeredMaterial(std::move(first), std::move(second), worldSet);
}

}  // namespace

Ref<Texture> GroundFallback(const std::string& name) {
    static std::map<std::string, Ref<Texture>> gFallback;
    // Looking up a new name inserts an empty entry, which is filled through this reference. The
    // texture is thus made, and its absence logged, once for each name.
    Ref<Texture>& plain = gFallback[name];
    if (!plain) {
        plain = std::make_shared<Texture>(Bitmap(2, 2, Color32::From(FallbackColor(name))),
                                          Sampling{.wrap = TextureWrap::Repeat});
        Log::Info("[W3D] THIEU anh nen {} -> mau tron (goi noi dung tai thieu?)", name);
    }
    return plain;
}

std::vector<Ref<Texture>> GroundPictures() {
    std::vector<Ref<Texture>> pictures;
    for (const LayerPicture& layer : kPictures) {
        pictures.push_back(LoadPicture(layer, UsesWorldSet()));
    }
    return pictures;
}

Ref<Material> PaintedGroundMaterial(PaintedGround ground) {
    const Ref<Material> material =
        LayeredMaterial(std::move(ground.first), std::move(ground.second), /*worldSet=*/true);
    material->SetVector("_Origin", {ground.corner, ground.side, 0});
    material->SetVector("_Tile", kWorldSetTiles);
    material->SetVector("_Grade", kWorldSetGrade);
    return material;
}

Ref<Material> GroundMaterial(const GroundMap& map, const WorldMapping& mapping) {
    // Asked once, so that pictures, keyword, tiles and grade agree on the same set.
    const bool worldSet = UsesWorldSet();
    const Ref<Material> material = LayeredMaterial(map, worldSet);
    // Cells become metres here. With 2 metres to a cell, the map's corner at cell -14 lies at -28
    // and its 88 cells span 176.
    const float corner = GroundMap::C0 * mapping.MPC;
    material->SetVector("_Origin", {corner, corner, GroundMap::kCells * mapping.MPC, 0});
    material->SetKeyword("_THREE_GRASSES", !worldSet);

    Vec4 tiles = kWorldSetTiles;
    Vec4 grade = kFlatSetGrade;
    if (worldSet) {
        grade = kWorldSetGrade;
        grade.x = Saturation();
        grade.y = Brightness();
        Log::Info("[W3D] mat dat dung bo anh nen 3D");
    } else {
        // The width of 512 art pixels in the 2D world, divided by the 2D units in a metre, gives
        // the metres that one picture covers. The paving gets half of that. Ruts and mud keep
        // their sizes, as their pictures do not change with the set.
        tiles.x = ZARN_TempArt::WorldPerPx() * kFlatSetPixels / mapping.S;
        tiles.w = tiles.x / 2;
    }
    material->SetVector("_Tile", tiles);
    material->SetVector("_Grade", grade);
    return material;
}

}  // namespace Orvessa::Keepwright
