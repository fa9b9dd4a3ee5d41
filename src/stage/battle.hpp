#pragma once

#include <memory>

#include "engine/render/camera.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {
class Battle;
}  // namespace Orvessa::Keepwright

/// The battle on show, for what lies below the battle screen. Each empties when its object goes.
namespace Orvessa::Keepwright::Stage {

/// The simulation that the battle screen runs.
inline std::weak_ptr<const Battle> battle;
/// The player's hero in the 2D view.
inline Handle<Node> heroUnit;
/// The camera that shows the 3D world.
inline Handle<Camera> worldCamera;

}  // namespace Orvessa::Keepwright::Stage
