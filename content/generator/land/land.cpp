#include "content/generator/land/land.hpp"

#include <fmt/format.h>

#include "content/generator/kit/paint/sprite.hpp"
#include "content/generator/land/surfaces.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Paint;

SpriteRecipes Recipes() {
    static const Meadow lawn{{Hex(0x5c7d49), Hex(0x698b4f), Hex(0x799856), Hex(0x96ad69)}, 5};
    static const Meadow lush{{Hex(0x49743a), Hex(0x568340), Hex(0x659246), Hex(0x7ea454)}, 4};
    static const Meadow dry{{Hex(0x6e8a42), Hex(0x7f994a), Hex(0x92a654), Hex(0xb0b868)}, 14};
    static const Soil earth{{Hex(0x927c5e), Hex(0xa38c6a), Hex(0xb39d78), Hex(0xc4b08c)}, 420};
    static const Soil tracks{{Hex(0x7a6146), Hex(0x8a7050), Hex(0x997e5a)}, 30};
    static const Soil mud{{Hex(0x6c5842), Hex(0x7d664a), Hex(0x8c7658)}, 0};

    static const Soil sand{{Hex(0xc2ab7b), Hex(0xcfba8a), Hex(0xd9c698), Hex(0xe4d4aa)}, 60};
    static const Ramp rock{Hex(0x6f6a62), Hex(0x837d72), Hex(0x969083), Hex(0xaba596)};

    using enum Lie;
    return {
        {"ZARN_World3D/w3d_grass_ground", [] { return PaintGrass({1024, Diagonal, 1}, lawn); }},
        {"ZARN_World3D/w3d_forest_ground_04", [] { return PaintSoil({1024, Diagonal, 2}, earth); }},
        {"ZARN_World3D/w3d_muddy_tracks", [] { return PaintSoil({256, Diagonal, 3}, tracks); }},
        {"ZARN_World3D/w3d_aerial_mud_1", [] { return PaintSoil({256, Diagonal, 4}, mud); }},
        {"ZARN_World3D/w3d_japanese_stone_wall", [] { return PaintPaving({256, Diagonal, 5}, 4); }},
        {"ZARN_World3D/w3d_contact", [] { return PaintBlob({64, Upright, 0}); }},
        {"ZARN_World3D/w3d_stony_dirt_path", [] { return PaintPaving({256, Diagonal, 12}, 5); }},
        {"ZARN_World3D/kv_rock", [] { return PaintRock({512, Diagonal, 13}, rock); }},
        {"ZARN_World3D/kv_sand", [] { return PaintSoil({512, Diagonal, 14}, sand); }},
        {"ZARN_VS/vs_grass_a", [] { return PaintGrass({512, Upright, 6}, lawn); }},
        {"ZARN_VS/vs_grass_b", [] { return PaintGrass({512, Upright, 7}, lush); }},
        {"ZARN_VS/vs_grass_c", [] { return PaintGrass({512, Upright, 8}, dry); }},
        {"ZARN_VS/vs_dirt", [] { return PaintSoil({512, Upright, 9}, earth); }},
        {"ZARN_VS/vs_pave", [] { return PaintPaving({512, Upright, 10}, 9); }},
        {"ZARN_VS/vs_noise", [] { return PaintNoise({256, Upright, 11}); }},
    };
}

/// White, and clear in the middle: the game tints it.
Canvas PaintVignette() {
    constexpr int kSide = 128;
    Canvas picture(kSide, kSide);
    picture.Cover(Brush([](Point at, const Box&) {
        const float fromMiddle = glm::length(at / (kSide / 2.0f) - 1.0f);
        return Colour{1, 1, 1, glm::smoothstep(0.6f, 1.4f, fromMiddle)};
    }));
    return picture;
}

}  // namespace

void GenerateLand(Output& output) {
    const SpriteRecipes recipes = Recipes();
    WriteSprites(output, recipes);
    WriteSprites(output, {{"ZARN_VS/vs_vignette", PaintVignette}});
    for (const SpriteRecipe& recipe : recipes) {
        // Noise is only ever enlarged, and is quicker to read without smaller levels.
        const bool mipmaps = !recipe.path.ends_with("noise");
        output.WriteText(recipe.path + ".sprite.json",
                         fmt::format(R"({{"wrap": "repeat", "mipmaps": {}}})", mipmaps));
    }
}

}  // namespace Orvessa::Keepwright::Content
