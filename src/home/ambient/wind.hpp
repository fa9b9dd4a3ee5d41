// The one wind over the 3D town: flags stream in it, smoke and birds drift with it, plants sway.
#pragma once

#include "engine/math/vectors.hpp"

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

/// The factor that the running weather puts on the wind.
float WeatherMul();

/// How far plants sway. `base` allows for the weather already, so only the gusts are added.
float SwayAmp(float base);

}  // namespace Orvessa::Keepwright
