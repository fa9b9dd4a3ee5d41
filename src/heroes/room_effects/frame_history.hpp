// The last few frames of a picture.
#pragma once

#include <vector>

#include "engine/render/render_texture.hpp"

namespace Orvessa::Keepwright {

class FrameHistory {
public:
    /// Keeps a copy of `film`, and gives the copy of `delay` calls ago; a clear one at first, and
    /// after the film's size has changed.
    Ref<Texture> Delayed(const Ref<RenderTexture>& film, int delay);
    void FreeHist() { hist_.clear(); }

private:
    std::vector<Ref<RenderTexture>> hist_;
    int newest_ = 0;
};

}  // namespace Orvessa::Keepwright
