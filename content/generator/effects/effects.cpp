#include "content/generator/effects/effects.hpp"

#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateEffects(Output& output) {
    using namespace Paint;
    SpriteRecipes recipes;
    for (const auto table : {Flipbooks, DragonParts, WaterAndIce, Lotus, LooseLights}) {
        std::ranges::move(table(), std::back_inserter(recipes));
    }
    WriteSprites(output, recipes);
}

}  // namespace Orvessa::Keepwright::Content
