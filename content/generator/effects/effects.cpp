#include "content/generator/effects/effects.hpp"

#include "content/generator/effects/dragon_model.hpp"
#include "content/generator/effects/skill_models.hpp"
#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateEffects(Output& output) {
    using namespace Paint;
    SpriteRecipes recipes;
    for (const auto table :
         {Flipbooks, DragonParts, WaterAndIce, Lotus, LooseLights, Buddha, Shots, SkillAtlases,
          ThunderAtlases, PoisonAtlases, HolyFireAtlases, SwordAtlases, IceAtlases, LavaAtlases,
          HammerAtlases, GoldenAtlases, ParticlePictures}) {
        std::ranges::move(table(), std::back_inserter(recipes));
    }
    WriteSprites(output, recipes);
    output.Write("ZARN_3D/PROJ/ARROW_3D.glb", ArrowModel());
    WriteDragons(output);
    WriteSkillModels(output);
    WriteSkillSheets(output);
}

}  // namespace Orvessa::Keepwright::Content
