// How long the graphics device itself works on a frame, where the driver tells it.
#pragma once

#include <array>
#include <optional>

namespace Orvessa::Gl {

class FrameTimer {
public:
    /// Ends the measuring of one frame and begins that of the next. Gives the milliseconds of an
    /// earlier frame that the device has finished since, if there is one.
    std::optional<double> NextFrame();

private:
    /// The device may lag some frames behind. A frame that finds no free query goes unmeasured.
    static constexpr int kFramesUnderWay = 4;

    struct Query {
        unsigned name = 0;
        bool isPending = false;
    };

    void FollowDevice();

    std::array<Query, kFramesUnderWay> queries_;
    int next_ = 0;
    bool isRunning_ = false;
    int deviceGeneration_ = -1;
};

}  // namespace Orvessa::Gl
