/*
 * Steps through the sprites on a timer and shows the current one on the target that `type` picks.
 */
#include "sprites/motion/sprite_animator.hpp"

#include "engine/scene/copy_map.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void SpriteAnimator::OnCreated() {
    timer_ = 0;
    index_ = 0;
    Show();
}

void SpriteAnimator::Update() {
    if (!animate || sprites.empty()) {
        return;
    }
    // The frame that reaches the delay only adds its time; the next one changes the sprite. A
    // delay of 0.01 with frames of 0.016 s gives a change every second frame.
    if (timer_ < delay) {
        timer_ += Time::Delta();
        return;
    }
    timer_ = 0;
    index_ = (index_ + 1) % Count(sprites);
    Show();
}

void SpriteAnimator::Relink(const CopyMap& copies) {
    copies.Relink(image);
    copies.Relink(_renderer);
}

void SpriteAnimator::Show() {
    if (!InRange(index_, sprites) || !sprites[index_]) {
        return;
    }
    if (type == Type::Renderer && _renderer) {
        _renderer->sprite = sprites[index_];
    } else if (type == Type::Image && image) {
        image->sprite = sprites[index_];
    }
}

}  // namespace Orvessa::Keepwright
