// Tells what each stage of a frame costs.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "core/clock.hpp"

namespace Orvessa {

struct FrameStage {
    std::string_view name;
    double milliseconds = 0;
};

/// Made as a frame begins. A stage lasts from the end of the one before it.
class StageTimer {
public:
    /// Of the last whole frame: first the frame itself, then its stages in order.
    static std::span<const FrameStage> LastFrame() { return lastFrame_; }

    void End(std::string_view stage);
    /// Gives the milliseconds of the whole frame.
    double Finish();

private:
    static inline std::vector<FrameStage> lastFrame_;

    const double began_ = Clock::MachineSeconds();
    double stageBegan_ = began_;
    std::vector<FrameStage> stages_{{"Frame"}};
};

}  // namespace Orvessa
