// Films the effect lab's stage, at a size of its own.
#pragma once

#include <optional>

#include "devtools/effect_lab/lab_log.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/frame_series.hpp"

namespace Orvessa::Keepwright {

/// A recording is a folder of pictures, "0000.png" and so on. One runs at a time.
class LabRecorder {
public:
    /// Game time advances by this much a frame while the lab films.
    static constexpr float kFrameSeconds = 1.0f / 25;

    /// `log` has to outlive it.
    LabRecorder(Handle<Camera> cam, std::filesystem::path folder, LabLog& log);

    void BeginRec(const std::string& tag, Int2 size);
    void EndRec();
    /// A whole recording, in seconds of game time.
    Steps Rec(std::string tag, float seconds);
    bool IsRecording() const { return film_.has_value(); }

    /// Takes the frame that is about to be drawn, if a recording runs. False when its picture
    /// cannot be written.
    [[nodiscard]] bool Capture();

private:
    Bitmap Grab();

    Handle<Camera> cam_;
    std::filesystem::path folder_;
    LabLog& log_;
    Ref<RenderTexture> rt;
    std::string recName;
    std::optional<FrameSeries> film_;  ///< while a recording runs
};

}  // namespace Orvessa::Keepwright
