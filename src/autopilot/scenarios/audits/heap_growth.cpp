#include "autopilot/scenarios/audits/phases.hpp"
#include "engine/platform/memory.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/tower/tower.hpp"

namespace Orvessa::Keepwright {
namespace {

/// "tower" opens the tower's panel for the measurement.
constexpr TextOption MeasuredPlace{"-zarngcwhere"};

constexpr float kMeasuredSeconds = 60;
constexpr double kKilobyte = 1024;
constexpr double kMegabyte = kKilobyte * kKilobyte;

/// What the heap has gained from frame to frame. What it has lost in others is not taken off.
struct HeapGrowth {
    std::int64_t last = AllocatedBytes();
    std::int64_t bytes = 0;
    int frames = 0;

    void Count() {
        const std::int64_t now = AllocatedBytes();
        bytes += std::max<std::int64_t>(0, now - last);
        last = now;
        ++frames;
    }
};

}  // namespace

Steps RunGcRate(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(8);
    if (MeasuredPlace() == "tower") {
        ZARN_Tower::Open();
        co_await Seconds(3);
    }
    HeapGrowth growth;
    const float began = Time::Real();
    while (Time::Real() - began < kMeasuredSeconds) {
        co_await NextFrame();
        growth.Count();
    }
    const double bytes = static_cast<double>(growth.bytes);
    // Nothing collects garbage here.
    run.L("RAC: {:.2f} MB/s | {:.1f} KB/khung | {} khung | GC 0 lan | heap mono {} MB",
          bytes / kMegabyte / (Time::Real() - began),
          bytes / kKilobyte / std::max(growth.frames, 1), growth.frames,
          static_cast<std::int64_t>(static_cast<double>(ResidentBytes()) / kMegabyte));
}

}  // namespace Orvessa::Keepwright
