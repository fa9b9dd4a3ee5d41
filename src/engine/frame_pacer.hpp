#pragma once

#include <optional>

namespace Orvessa {

class Window;

/// Frames a second at most, as the application, the display and the clock want it now; infinite for
/// no limit. `displayPaces`: each frame waits for the display already.
double HighestFrameRate(bool displayPaces);

/// Holds frames to the pace that `Application` asks for.
class FramePacer {
public:
    explicit FramePacer(Window& window) : window_(window) {}

    /// Sleeps until the next frame is due.
    void Wait();

private:
    void FollowDisplayWishes();

    Window& window_;
    std::optional<bool> syncAsked_;
    bool displayPaces_ = false;
    bool screenKeptAwake_ = false;
    double due_ = 0;  ///< machine seconds
};

}  // namespace Orvessa
