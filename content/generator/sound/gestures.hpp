// The everyday noises that the tables of sound effects are put together from.
#pragma once

#include "content/generator/kit/sound/recipe.hpp"

namespace Orvessa::Keepwright::Content::Sound {

// A `weight` of 1 is an ordinary weapon or blow; more is lower and longer.

Recipe Swing(float weight = 1);
Recipe BladeSwing(float weight = 1);
Recipe BodyHit(float weight = 1);
Recipe WoodHit(float weight = 1);
Recipe StoneHit(float weight = 1);
Recipe MetalHit(float weight = 1);
Recipe IceBreak(float weight = 1);
Recipe Slam(float weight = 1);
Recipe Explosion(float weight = 1);
Recipe Thunder(float weight = 1);
Recipe Roar(float weight = 1);

Recipe Fire(float seconds);
Recipe Water(float seconds);
Recipe Gale(float seconds);
Recipe Hiss(float seconds);
Recipe Venom(float seconds);
/// Inner force gathering, and rising in pitch.
Recipe Gather(float seconds);

Recipe Release();  ///< inner force let go
Recipe Blessing();
Recipe TempleBell();
Recipe Cloth();
Recipe Footfall();
Recipe Bowstring();
Recipe Dart();
Recipe Chain();
Recipe Tap();
/// These two end on some notes, which should be in the key of the home music.
Recipe CoinsFalling(std::string_view notes = "D6 G6");
Recipe GrainPouring(std::string_view notes = "G4 D5");
Recipe Hammering();
Recipe MarchingDrum();  ///< one stroke

}  // namespace Orvessa::Keepwright::Content::Sound
