// What moves by itself on the effect lab's stage.
#pragma once

#include "engine/render/sprite_renderer.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

/// An effect of the older form: a frame set that is played once, or until it arrives.
class LabSrc : public Component {
public:
    Ref<ZARN_TempArt::Anim> a;
    Handle<SpriteRenderer> sr;
    bool loop = false;
    Vec3 from{0};
    Vec3 to{0};
    float travel = 0;  ///< seconds; at 0 or less it stays where it is
    int dir = 0;       ///< the row of frames
    int bias = 80;     ///< of its sorting order

private:
    void Update() override;
    bool IsOver(int frame) const;

    float t = 0;  ///< its age
};

/// Walks on without end.
class LabWalker : public Component {
public:
    explicit LabWalker(Vec2 velocity) : vel(velocity, 0) {}

    Vec3 vel;  ///< world units a second

private:
    void Update() override;
};

}  // namespace Orvessa::Keepwright
