/*
 * Delays a picture by a fixed number of calls, through a ring of `delay` + 1 textures that is
 * rebuilt when the delay or the width changes.
 */
#include "heroes/room_effects/frame_history.hpp"

#include "core/numbers.hpp"
#include "engine/render/graphics.hpp"

namespace Orvessa::Keepwright {

Ref<Texture> FrameHistory::Delayed(const Ref<RenderTexture>& film, int delay) {
    if (Count(hist_) != delay + 1 || hist_.front()->Width() != film->Width()) {
        FreeHist();
        for (int frame = 0; frame <= delay; ++frame) {
            hist_.push_back(std::make_shared<RenderTexture>(film->Width(), film->Height(),
                                                            RenderTextureOptions{.depth = false}));
        }
    }
    newest_ = (newest_ + 1) % Count(hist_);
    Graphics::Blit(film, hist_[newest_]);
    // The slot after the newest is the oldest: with a delay of 6, the 7 slots make it 6 calls old.
    return hist_[(newest_ + 1) % Count(hist_)];
}

}  // namespace Orvessa::Keepwright
