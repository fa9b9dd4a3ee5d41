/*
 * Measures the frame rate through one persistent component, whose updates feed a log that sums
 * frames and unscaled seconds, writes a line once three seconds are full and starts again from
 * zero.
 */
#include "heroes/look/fps_probe.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenGiven LogsFrameRate{"-zarnfpslog"};

}  // namespace

bool Fps::Enabled() {
    return ZARN_Device::TestMode() && LogsFrameRate();
}

void Fps::Frame() {
    constexpr float kReportSeconds = 3;
    seconds_ += Time::UnscaledDelta();
    ++frames_;
    worst_ = std::max(worst_, Time::UnscaledDelta());
    if (seconds_ < kReportSeconds) {
        return;
    }
    const int figures = Count(ZARN_Char3D::All());
    // 180 frames in 3.0 seconds give 60.0 fps; the longest frame is kept in seconds, so 0.025 is
    // logged as 25.0 ms.
    Log::Info("[ZARN_FPS] che_do={} | tb {} fps | frame cham nhat {} ms",
              figures > 0 ? fmt::format("3D x{}", figures) : "sprite",
              Format::Number(frames_ / seconds_, "0.0"), Format::Number(worst_ * 1000, "0.0"));
    seconds_ = 0;
    frames_ = 0;
    worst_ = 0;
}

void ZARN_FpsProbe::Ensure() {
    // A later call finds the probe and changes nothing.
    if (Fps::Enabled() && !FindFirst<ZARN_FpsProbe>()) {
        CreatePersistent<ZARN_FpsProbe>("~ZARN_FpsProbe");
        Application::verticalSync = false;
        Application::targetFrameRate = -1;
    }
}

}  // namespace Orvessa::Keepwright
