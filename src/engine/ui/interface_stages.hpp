// The interface's part in a frame, after input has gone to `EventSystem`.
#pragma once

#include "engine/render/screen_batch.hpp"

namespace Orvessa::Interface {

/// After the late updates: fits canvases, lays out what changed, and shows the controls' states.
void LayOut();

/// After the cameras: paints every overlay canvas.
void Draw(ScreenBatch& overlay);

}  // namespace Orvessa::Interface
