// What drawing costs.
#pragma once

#include <cstdint>
#include <optional>

namespace Orvessa {

/// The work of one frame, counted whether or not its pixels were made.
struct FrameCounters {
    int cameras = 0;
    int draws = 0;
    int materialChanges = 0;
    int visibleRenderers = 0;
    int visibleSkinnedMeshes = 0;
    int shadowCasters = 0;
    std::int64_t triangles = 0;
    std::int64_t vertices = 0;
    double recordMilliseconds = 0;  ///< culling, sorting and batching
    double deviceMilliseconds = 0;  ///< handing the draws to the driver
    double workMilliseconds = 0;    ///< all of the frame but the wait for the next
};

struct RenderCounters {
    FrameCounters lastFrame;
    FrameCounters thisFrame;  ///< so far
    /// The graphics device's own time for one of the last frames, while
    /// `GraphicsSettings::timeDevice` asks for it and the driver tells.
    std::optional<double> gpuMilliseconds;
    /// Of the textures and render textures alive now. `Asset::All` lists them.
    std::int64_t textureBytes = 0;
};

RenderCounters& GetRenderCounters();

}  // namespace Orvessa
