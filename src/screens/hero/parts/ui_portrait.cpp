/*
 * Shows one direction of a frame set and lays out each frame so that its pivot stays on one point,
 * whatever the frame's size. `Setup` has to come first, as it fetches the image and shows frame 0;
 * `Update` then plays on in unscaled time if asked to.
 */
#include "screens/hero/parts/ui_portrait.hpp"

#include "core/numbers.hpp"
#include "engine/scene/time.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

void ZARN_UIPortrait::Setup(Ref<FrameSet> set, int direction, float centreX, float feet,
                            float extraScale, bool plays) {
    a = std::move(set);
    dir = direction;
    cx = centreX;
    feetY = feet;
    scale = extraScale;
    animate = plays;
    im = GetNode()->Get<Image>();
    im->keepAspect = false;
    Apply(0);
}

void ZARN_UIPortrait::Apply(int frame) {
    if (!a || a->frames.empty()) {
        return;
    }
    // Each direction has `fpd` frames in a row: with 8 of them, frame 3 of direction 2 is index
    // 19. The clamp keeps a short set on its last frame.
    im->sprite = a->frames[std::clamp(frame + a->fpd * dir, 0, Count(a->frames) - 1)];
    im->SetEnabled(im->sprite != nullptr);
    if (im->sprite) {
        const float k = scale * a->pxScale;
        const Vec2 size = k * im->sprite->rect.Size();
        // The pivot counts from the bottom, the edges from the top: with a height of 200 and a
        // pivot 20 up, the top lies 180 above the feet.
        const Vec2 pivot = im->sprite->pivot * size;
        im->GetRect()->Place(
            Edges::Sized(cx - pivot.x, feetY - (size.y - pivot.y), size.x, size.y));
    }
}

void ZARN_UIPortrait::Update() {
    constexpr float kFramesPerSecond = 10;
    if (animate && a) {
        t += Time::UnscaledDelta();
        Apply(ToInt(t * kFramesPerSecond) % std::max(1, a->fpd));
    }
}

}  // namespace Orvessa::Keepwright
