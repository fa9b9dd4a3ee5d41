// The one wind over the 3D town: flags stream in it, smoke and birds drift with it, plants sway.
#pragma once

#include "engine/math/vectors.hpp"
#include "engine/render/renderer.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

struct Wind {
    /// How it blows at a moment: the direction swings about `base`, and gusts come and go.
    static Wind At(float seconds, Vec2 base, float weather);

    Vec2 WindDir{0.8f, 0.6f};  ///< along the world's x and z; length 1
    float Strength = 1;        ///< 0.5 to 1.6 in clear weather
};

/// As it is now. It rests at the values above until the first tick.
inline Wind wind;

/// The way that smoke from fires goes, along the world's x and z; the way of `calm` when it only
/// rises. Its length is 1.
Vec2 FireWindOr(Vec2 calm);

/// Once a frame. It also gives the wind to the flags' shader.
void TickWind();

/// How far plants sway. `base` allows for the weather already, so only the gusts are added.
float SwayAmp(float base);

/// The flags on halls and barracks, which stream in the wind.
class Flags {
public:
    /// Gives every part of a flag's model its material. `phase` is its place in the waves, in
    /// radians. The cloth is returned; there is none in another model.
    static Handle<Renderer> Paint(Handle<Node> flag, bool isRed, float phase);

    /// On the buildings of the town, with which they go.
    void BuildFlags();
    void Clear();
    /// Once a frame: turns them downwind.
    void Turn();

private:
    struct Flag {
        Handle<Node> t;
        Quat baseRot;
        float offset = 0;  ///< degrees; where the cloth points when the flag is not turned
        float yaw = 0;     ///< degrees that it is turned by
        float phase = 0;   ///< radians
    };

    static std::optional<Flag> Raise(const Site& site, bool isHall);

    std::vector<Flag> flags;
};

}  // namespace Orvessa::Keepwright
