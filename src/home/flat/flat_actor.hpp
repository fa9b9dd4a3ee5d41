// A sprite figure on the flat map of the town.
#pragma once

#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

struct FlatActor {
    std::string name;
    std::string visual;
    Vec3 place{0.0f};  ///< in the world
    float scale = 1;
    float fps = 12;
    Vec2 facing{0, -1};  ///< on the screen
    std::string action{SpriteAction::kStand};
};

/// Its node is the driver's parent. Empty, and nothing is left behind, without its art.
Handle<ZARN_DirSprite> AddFlatActor(Handle<Node> root, const FlatActor& actor);

}  // namespace Orvessa::Keepwright
