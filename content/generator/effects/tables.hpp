// The tables of effect pictures.
#pragma once

#include "content/generator/kit/output.hpp"
#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// Fire in its own colours, and grey smoke.
SpriteRecipes Flipbooks();
/// In grey: the shader turns brightness into fire.
SpriteRecipes DragonParts();
// These are pale, to be tinted.
SpriteRecipes WaterAndIce();
SpriteRecipes Lotus();
SpriteRecipes LooseLights();
/// The apparition behind a hero.
SpriteRecipes Buddha();
/// The sheet of projectiles and statuses, and the picture of an arrow.
SpriteRecipes Shots();
/// The pictures of the sects' 3D effects.
SpriteRecipes SkillAtlases();
/// The pictures of the authored particle effects.
SpriteRecipes ParticlePictures();
// The atlases of single sects, or of two that are alike.
SpriteRecipes ThunderAtlases();
SpriteRecipes PoisonAtlases();
SpriteRecipes HolyFireAtlases();
SpriteRecipes SwordAtlases();
SpriteRecipes IceAtlases();
SpriteRecipes LavaAtlases();
SpriteRecipes HammerAtlases();
SpriteRecipes GoldenAtlases();

/// The skills' older form: frame sets, which the effect lab shows beside the profiles.
void WriteSkillSheets(Output& output);
/// Two crossed cards for the picture of an arrow, with the tip at the origin.
Bytes ArrowModel();

}  // namespace Orvessa::Keepwright::Content::Paint
