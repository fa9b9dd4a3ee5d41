// A struck hero leans away from the blow and sways back, lit on the struck side.
#pragma once

#include "engine/render/light.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

class Flinch {
public:
    explicit Flinch(HeroRig& rig) : rig_(rig) {}

    /// `away` is on the screen; zero means straight back. A new hit starts it anew.
    void HitFlinch(Vec2 away, float amplitude, Color color);
    /// After the model has been given its facing, which takes the last frame's lean away.
    void HitFlinchTick(float dt);

    static inline int Flinches = 0;

private:
    void Sway(float dt);
    void Flash(float dt);
    void MakeLight();

    HeroRig& rig_;
    float flinchT_ = -1;
    float flinchAmp_ = 0;
    Vec3 flinchDir_{0, 0, -1};
    Color hitCol_ = kWhite;
    float hitLT_ = 0;  ///< seconds of light that are left
    float bodyH_ = 0;
    Handle<Light> hitLight_;
};

}  // namespace Orvessa::Keepwright
