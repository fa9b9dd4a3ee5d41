// What both sides of a battle put up: their flags.
#pragma once

#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {

struct BfFlag {
    Vec3 at{0.0f};
    float height = 1.0f;
    float yaw = 0.0f;
    bool isOwn = false;  ///< of the player's side
};
Handle<Node> AddBfFlag(Handle<Node> root, const BfFlag& flag);

}  // namespace Orvessa::Keepwright
