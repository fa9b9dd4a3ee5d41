#include "content/generator/families.hpp"
#include "content/generator/interface/tables.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateInterface(Output& output) {
    using namespace Paint;
    SpriteRecipes recipes;
    // The slowest come first, so that the cores finish together.
    for (const auto table :
         {Pictures, ResultBanners, Strongholds, TownView, Tower, Halls, BattleView, Ground, Plates,
          Bars, Ornaments, ClanArt, EventIcons, Icons}) {
        std::ranges::move(table(), std::back_inserter(recipes));
    }
    WriteSprites(output, recipes);
}

}  // namespace Orvessa::Keepwright::Content
