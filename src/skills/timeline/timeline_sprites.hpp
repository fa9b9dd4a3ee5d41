// The pictures of the move timeline's pieces. All are white, to be tinted, and one unit wide.
#pragma once

#include "skills/particles/skill_fx_kit.hpp"

namespace Orvessa::Keepwright::TimelineSprites {

/// Light that fades from its middle.
Ref<Sprite> Dot();
Ref<Sprite> Ring();
/// A wheel of the law, with eight spokes.
Ref<Sprite> Wheel();
/// Nine cracks from one point.
Ref<Sprite> CrackStar();
/// Thin, and clear at both ends.
Ref<Sprite> Streak();
/// Dust with a ragged edge.
Ref<Sprite> Puff();
/// Bulges to the right.
Ref<Sprite> Crescent();

}  // namespace Orvessa::Keepwright::TimelineSprites
