#include "content/generator/interface/tables.hpp"
namespace Orvessa::Keepwright::Content::Paint {
SpriteRecipes Pictures() { return {}; }
}
