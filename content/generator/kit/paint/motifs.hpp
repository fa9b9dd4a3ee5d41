// Bold one-piece figures, each drawn in a square of 100 units round `kMiddle`.
#pragma once

#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

inline constexpr Point kMiddle = {50, 50};

namespace Motif {

// Signs.
Shape Plus();
Shape Cross();
Shape Tick();
Shape ArrowUp();
Shape Play();
Shape Pause();
Shape Info();
Shape Cog();
Shape Speech();
Shape Turn();
Shape Hourglass();
Shape Eye();
Shape Lock();
Shape FivePointStar();

// Nature.
Shape Flame();
Shape Drop();
Shape Waves();
Shape Wind();
Shape Bolt();
Shape Leaf();
Shape Lotus();
Shape Mountain();
Shape Snowflake();
Shape Crack();
Shape Crescent();
Shape Cloud();
Shape Skull();
Shape Bat();
Shape Egret();

// Things.
Shape Sword();  ///< point up
Shape CrossedSwords();
Shape Spear();  ///< point up
Shape Shield();
Shape Banner();
Shape Scroll();
Shape Cup();
Shape Roof();      ///< tiled, with upturned corners; fills the square's upper half
Shape DrumFace();  ///< the sun and rings of a bronze drum

}  // namespace Motif
}  // namespace Orvessa::Keepwright::Content::Paint
