#pragma once

#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright::Stage {

/// The camera that shows the 3D world, while there is one.
inline Handle<Camera> worldCamera;

}  // namespace Orvessa::Keepwright::Stage
