// How light lies over a picture, as formulas: what the cells of skill atlases show most. Each fills
// a square of -1..1, with y upward.
#pragma once

#include "content/generator/effects/formulas.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// How strongly the light shines at a point, 0..1.
using LightMotif = float (*)(Point at);

/// How far a point lies from the next of the cracks that run out from the middle.
float FromCrack(Point at);

namespace Lights {

float Glow(Point at);
float Star(Point at);
float Ring(Point at);
/// A sickle of light, open to the left.
float Arc(Point at);
float ThreeArcs(Point at);
/// A sickle for strokes that fly to the left.
float Stroke(Point at);
/// From the left to the right, where it is brightest.
float Thrust(Point at);
/// Rays and sparks that fly apart.
float Burst(Point at);
float Swirl(Point at);
/// A blot with a ragged edge.
float Blot(Point at);
/// A thin spear of light, with its point to the right.
float Needle(Point at);
/// Loose threads from the left to the right.
float Threads(Point at);
/// Cracks that a blow leaves: jagged arms that fork and run out thin.
float Cracks(Point at);

/// A column of light on a bright foot.
struct Column {
    float width = 0.08f;
    float flare = 0.1f;   ///< how much wider it is below
    float fades = 0.45f;  ///< its height where it begins to fade
    float footLight = 0.7f;
    float footDepth = 0.78f;        ///< below the middle
    Point footNarrows{0.9f, 2.6f};  ///< it is flat
    float footSpread = 0.2f;

    float operator()(Point at) const;
};

/// A bolt from the top of the cell to the ground, which is well above the cell's lower edge: a
/// picture that faces the camera is seen from above.
struct Bolt {
    int seed = 0;
    float reach = 1;  ///< how far down it has come
    float light = 1;

    float operator()(Point at) const;
};

/// What a long weapon draws behind it as it swings about a point.
struct Swing {
    Point pivot{-0.8f, 0.1f};
    float reach = 1.6f;
    float from = -38;  ///< where the weapon is, in degrees up from the right
    float span = 90;   ///< how far back its light reaches

    float operator()(Point at) const;
};
/// A blow that lands: a solid star with ragged tips.
float Blow(Point at);

/// A short jagged spark from the left to the right.
float Spark(Point at);
/// The eight trigrams around a wheel of light and shade.
float Trigrams(Point at);
/// A small whirlwind.
float Funnel(Point at);

}  // namespace Lights

}  // namespace Orvessa::Keepwright::Content::Paint
