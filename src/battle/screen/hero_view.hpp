#pragma once

#include "base/camera/view_glide.hpp"

namespace Orvessa::Keepwright {

/// Keeps the player's hero in the picture.
class HeroView {
public:
    /// Call in every frame of a fight that is seen from near.
    void Follow();
    /// Centres the view on him at once, and follows him from there. Nothing happens unless he
    /// lives.
    void Find();

private:
    ViewGlide glide_;
};

}  // namespace Orvessa::Keepwright
