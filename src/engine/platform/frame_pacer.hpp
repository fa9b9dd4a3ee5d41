#pragma once

#include <optional>

#include "engine/platform/window.hpp"

namespace Orvessa {

/// Holds frames to the pace that `Application` asks for.
class FramePacer {
public:
    explicit FramePacer(Window& window) : window_(window) {}

    /// Sleeps until the next frame is due.
    void Wait();

private:
    void FollowDisplayWishes();
    double FramesPerSecond() const;

    Window& window_;
    std::optional<bool> syncAsked_;
    bool displayPaces_ = false;
    bool screenKeptAwake_ = false;
    double due_ = 0;  ///< machine seconds
};

}  // namespace Orvessa
