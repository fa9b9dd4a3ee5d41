#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "engine/render/render_counters.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// The frames since the last report, and what they cost.
class FrameWindow {
public:
    static constexpr float kReportEverySeconds = 5;

    void Add(float seconds, const FrameCounters& work);

    bool IsDue() const { return seconds_ >= kReportEverySeconds; }
    double AverageFps() const;
    /// The rate of the slowest hundredth of the frames.
    double LowFps() const;
    double SlowestMs() const;

    // Averages for a frame.
    /// Without the wait for the next frame.
    double CpuMs() const { return PerFrame(work_.workMilliseconds); }
    /// The time in the driver, which is the nearest that the renderer measures.
    double GpuMs() const { return PerFrame(work_.deviceMilliseconds); }
    double Draws() const { return PerFrame(work_.draws); }
    double MaterialChanges() const { return PerFrame(work_.materialChanges); }
    double ShadowCasters() const { return PerFrame(work_.shadowCasters); }
    double Triangles() const { return PerFrame(static_cast<double>(work_.triangles)); }

private:
    double PerFrame(double total) const;

    std::vector<float> win;  ///< each frame's seconds
    double seconds_ = 0;
    FrameCounters work_;
};

/// In mebibytes.
struct MemoryUse {
    double reserved = 0;  ///< what the allocator holds
    double allocated = 0;
    double textures = 0;

    static MemoryUse Now();
};

/// Writes a row of frame, memory and drawing figures to a file and the log, every five seconds.
class PlatformStatistics : public Component {
private:
    void OnCreated() override;
    void Update() override;
    void Flush();

    FrameWindow window_;
    std::filesystem::path csvPath;
    bool csvHead = false;  ///< the file has been started
};

}  // namespace Orvessa::Keepwright
