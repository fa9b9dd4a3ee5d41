// Runs the stages of a frame, and tells what each costs.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "core/clock.hpp"
#include "core/log.hpp"

namespace Orvessa {

struct FrameStage {
    std::string_view name;
    double milliseconds = 0;
};

/// Made as a frame begins. A stage's time counts from the end of the one before it.
class StageTimer {
public:
    /// Of the last whole frame: first the frame itself, then its stages in order.
    static std::span<const FrameStage> LastFrame() { return lastFrame_; }

    /// What no callback's own boundary has caught costs the rest of the stage, and not the game.
    template <class Stage>
    void Run(std::string_view name, Stage&& stage) {
        Guarded(stage);
        End(name);
    }
    /// Gives the milliseconds of the whole frame.
    double Finish();

private:
    void End(std::string_view stage);

    static inline std::vector<FrameStage> lastFrame_;

    const double began_ = Clock::MachineSeconds();
    double stageBegan_ = began_;
    std::vector<FrameStage> stages_{{"Frame"}};
};

}  // namespace Orvessa
