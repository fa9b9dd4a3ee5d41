#pragma once

#include <deque>
#include <optional>

#include "engine/render/pixel_request.hpp"
#include "engine/render/render_texture.hpp"

namespace Orvessa::Keepwright {

/// The frames of a film that are on their way from the device, oldest first.
class ReadBackRing {
public:
    struct Frame {
        Bitmap picture;   ///< empty when the device has failed
        int repeats = 1;  ///< how many frames of the film it stands for
    };

    ReadBackRing(int width, int height);

    /// Has the device draw the last finished frame, and waits for that.
    void WarmUp();
    /// Asks for the frame that has just ended.
    void Ask(int repeats);
    /// The oldest, if it has arrived. With more than `keep` on their way, waits for it.
    std::optional<Frame> Next(std::size_t keep);

private:
    RenderTexture rt;               ///< a copy of the screen, which the game may draw in again
    std::deque<PixelRequest> reqs;  ///< on their way
    std::deque<int> reps;           ///< how many frames of the film each of them stands for
};

}  // namespace Orvessa::Keepwright
