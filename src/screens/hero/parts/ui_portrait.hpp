// A frame set of the 2D view, shown in a panel.
#pragma once

#include "engine/ui/image.hpp"
#include "sprites/frames/frame_set.hpp"

namespace Orvessa::Keepwright {

/// Places the image of its node so that each frame's pivot stands on one point of the layout.
class ZARN_UIPortrait : public Component {
public:
    void Setup(Ref<FrameSet> set, int direction, float centreX, float feet, float extraScale,
               bool plays);
    /// Shows that frame of the direction.
    void Apply(int frame);

private:
    void Update() override;

    Ref<FrameSet> a;  ///< what is shown
    int dir = 0;
    float cx = 0;
    float feetY = 0;
    float scale = 1;
    bool animate = false;
    Handle<Image> im;
    float t = 0;  ///< seconds played
};

}  // namespace Orvessa::Keepwright
