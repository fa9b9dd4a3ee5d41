// What a frame of the room costs.
#pragma once

#include <optional>
#include <vector>

namespace Orvessa::Keepwright {

class MpStatistics {
public:
    float fpsLast = 0.0f;  ///< frames a second, as last measured

    // Summed over `perfFrames`, in milliseconds.
    double perfScriptMs = 0.0;  ///< the client's own work
    double perfRenderMs = 0.0;  ///< of that, drawing
    double perfFrameMs = 0.0;
    int perfFrames = 0;

    void BeginFrame();
    /// Call it around the drawing.
    void BeginDrawing();
    void EndDrawing();

    /// The sums are those of the frames from here on.
    void StartSumsAgain();

    /// Once a second, what that second was like.
    struct Second {
        float fps = 0.0f;
        float slowFrameMs = 0.0f;  ///< 95 frames in 100 took less
    };
    std::optional<Second> EndFrame(float frameSeconds);

private:
    double frameStart_ = 0.0;
    double drawingStart_ = 0.0;
    float fpsAcc_ = 0.0f;
    std::vector<float> frameMs_;
};

/// The element below which a share of the sorted values lies; 0 without any.
float Percentile(std::vector<float> values, float share);

}  // namespace Orvessa::Keepwright
