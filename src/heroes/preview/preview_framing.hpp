// Places the preview's camera so that nothing the hero does there leaves the picture.
#pragma once

#include <string>

#include "engine/render/camera.hpp"
#include "heroes/preview/preview_motion.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The hero fills most of the gear screen's stage.
constexpr OnUnlessZero HasLargeStage{"-zarngearbigstage"};

/// The box, in the room, that the hero's limbs and weapon sweep through, with head room and floor.
Bounds SweptBounds(Handle<Node> model, PreviewMotion& motion, const PreviewSource& source);

/// Gives a report. `aspect` is the picture's width over its height.
std::string FrameToLoop(Camera& camera, const Bounds& swept, float aspect,
                        const PreviewSource& source);

}  // namespace Orvessa::Keepwright
