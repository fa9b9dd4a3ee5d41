// The tables of the interface family. Each is in the source file of its name.
#pragma once

#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

SpriteRecipes Pictures();
SpriteRecipes Plates();
SpriteRecipes Bars();
SpriteRecipes Ornaments();
SpriteRecipes Ground();
SpriteRecipes Icons();

}  // namespace Orvessa::Keepwright::Content::Paint
