// The ripple that confirms a tap.
#pragma once

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// It lies over the interface, and goes by real time. Points are screen pixels.
class ZARN_ClickFx : public Component {
public:
    static void Move(Vec2 point) { Spawn(point, {0.62f, 1, 0.45f}); }
    static void Attack(Vec2 point) { Spawn(point, {1, 0.32f, 0.22f}); }
    /// Nothing for a point off the screen.
    static void Spawn(Vec2 point, Color color);

private:
    void Update() override { Tick(); }
    void Tick();
    Handle<Image> Img(std::string name, Ref<Sprite> sprite, float width) const;

    Handle<Image> ring_;
    Handle<Image> ring2_;
    Handle<Image> dot_;
    float t0_ = 0;
    Color color_;
};

}  // namespace Orvessa::Keepwright
