// The tables of effect pictures, and what they share.
#pragma once

#include <cmath>

#include <glm/glm.hpp>
#include <glm/gtc/constants.hpp>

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
/// Those of the sect of wind and thunder.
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
/// Two crossed cards for that picture, with the tip at the origin.
Bytes ArrowModel();

/// `at` is -1..1 within the cell, with y upward; `age` runs 0..1 through the sheet.
using FramePainter = std::function<Colour(Point at, float age)>;

struct Book {
    glm::ivec2 cells;
    glm::ivec2 cellPixels;
    FramePainter paint;
};

Canvas PaintBook(const Book& book);
/// The file of such a sheet.
SpriteRecipe BookFile(std::string path, const Book& book);
/// From nothing at 0, through red and orange, to almost white at 1.
Colour Fire(float heat);
/// Smoke that is lit from the top left, and frays as it ages.
Colour Puff(Point at, float age, float lumps, int seed);

constexpr Colour Grey(float light, float alpha = 1) {
    return {light, light, light, alpha};
}

/// Eases from 0 at `from` to 1 at `to`; either may be the greater.
inline float Edge(float from, float to, float value) {
    const float share = glm::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

inline float Bell(float distance, float spread) {
    return std::exp(-distance * distance / (2 * spread * spread));
}

inline float AngleOf(Point at) {
    return std::atan2(at.y, at.x);
}

/// Noise that closes on itself around the middle.
float Ragged(Point at, float lumps, int seed);
/// 1 along each of so many thin rays from the middle, and 0 half-way between them.
float Rays(Point at, int count);
/// How far a point lies from the next of the cracks that run out from the middle.
float FromCrack(Point at);

/// A square picture from a formula over -1..1, with y upward.
inline Canvas FromFormula(int pixels, const std::function<Colour(Point)>& colourAt) {
    Canvas canvas(pixels, pixels);
    canvas.Cover(Brush([&](Point at, const Box& frame) {
        return colourAt((at / frame.Centre() - 1.0f) * Point(1, -1));
    }));
    return canvas;
}

}  // namespace Orvessa::Keepwright::Content::Paint
