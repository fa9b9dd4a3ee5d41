// The tables of the interface family.
#pragma once

#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

SpriteRecipes Pictures();
SpriteRecipes Strongholds();
SpriteRecipes ResultBanners();
SpriteRecipes Plates();
SpriteRecipes Bars();
SpriteRecipes Ornaments();
SpriteRecipes Ground();
SpriteRecipes TownView();
SpriteRecipes Tower();
SpriteRecipes BattleView();
SpriteRecipes ClanArt();
SpriteRecipes EventIcons();
SpriteRecipes Halls();
SpriteRecipes Icons();

/// Its outer 150 px of 1920 fade out: a screen may be wider than the picture.
Canvas WithSoftSides(const Canvas& picture);

/// From the unit square to the diamond that touches the edges of the canvas.
Shape OnDiamond(const Shape& shape, const Canvas& canvas);

}  // namespace Orvessa::Keepwright::Content::Paint
