// Turns what a camera sees into a job.
#pragma once

#include "engine/render/camera.hpp"
#include "engine/render/record/render_jobs.hpp"

namespace Orvessa {

/// Culls, sorts and batches the scene into an empty job. It needs no device.
void RecordCamera(const Camera& camera, RenderJob& job);

}  // namespace Orvessa
