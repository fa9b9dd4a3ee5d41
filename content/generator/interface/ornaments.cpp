// Frames, rules and lights that dress a screen, and the frames of the waiting spinner.
#include <cmath>

#include <fmt/format.h>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/emblem.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// Two frames to a petal, so the light moves on by half a petal's distance in each frame. Whoever
// plays the spinner has to know this count.
constexpr int kSpinnerFrames = 24;
constexpr int kSpinnerPetals = 12;

/// One colour whose opacity is a function of the place, measured from the middle to the edge at 1.
Canvas Light(int pixels, Colour colour, const std::function<float(Point)>& opacity) {
    // The place runs from -1 to 1 on both axes, so the corners are about 1.41 from the middle. The
    // brush refers to the parameters of this call and must not outlive it.
    Canvas canvas = Canvas::ForMotif(pixels);
    canvas.Cover(Brush(
        [&](Point at, const Box&) { return colour.WithAlpha(opacity(at / kMiddle - 1.0f)); }));
    return canvas;
}

// 1 up to the distance `from`, 0 beyond `to`, and a smooth slope between.
float Fade(float from, float to, Point at) {
    return 1 - glm::smoothstep(from, to, glm::length(at));
}

// The power pulls the light towards the middle: halfway out, 0.5 becomes about 0.33.
float Glow(Point at) {
    return std::pow(Fade(0, 1, at), 1.6f);
}

// The outer factor cuts off between 0.88 and 0.98. The inner one climbs from 0 at 0.5 to 1 at
// 0.88, and its cube keeps it faint at first: 0.125 at 0.69.
float Halo(Point at) {
    return Fade(0.88f, 0.98f, at) * std::pow(1 - Fade(0.5f, 0.88f, at), 3.0f);
}

float Rays(Point at) {
    const float angle = std::atan2(at.y, at.x);
    // Sixteen beams. The cosine of eight times the angle is 1 on one beam and -1 on the next, so
    // they end in turn at 1.0 and 0.7. Whole multiples of the angle also let the pattern close
    // where atan2 jumps from 180 to -180 degrees.
    const float beam = glm::smoothstep(-0.1f, 0.8f, std::cos(angle * 16));
    return glm::max(beam * Fade(0.1f, 0.85f + 0.15f * std::cos(angle * 8), at), Fade(0, 0.3f, at));
}

float Vignette(Point at) {
    // Clear up to 0.45, about 0.57 at the middle of a side and almost 1 in the corners.
    return 1 - Fade(0.45f, 1.45f, at);
}

Emblem PortraitRing() {
    return {{Circle(kMiddle, 44), Flat(kWood.WithAlpha(0.85f))},
            {Ring(kMiddle, 45, 5), {.fill = GoldLeaf(), .outline = 1, .bevel = 1.6f}},
            {Star({50, 5}, 4, 5, 2.6f).Around(kMiddle, 4),
             {.fill = kGold, .outline = 0.7f, .bevel = 1}}};
}

Emblem FlamingRing() {
    // The flames reach in to radius 37, and the plate, added later with a half-width of 42, hides
    // their feet.
    const Shape flames = Area("M41 13 Q44 4 55 0 Q53 7 59 13 Z").Around(kMiddle, 16);
    return Emblem{{flames, {.fill = Radial({kLacquer, kGold, Hex(0xf08a2a)}), .outline = 0.8f}}} +
           Medallion(kLacquer).Placed(0.84f);
}

Canvas Divider() {
    Canvas canvas(400, 40);
    const Shape half = Area("M4 20 L168 17.5 V22.5 Z") + Circle({174, 20}, 4);
    canvas.Draw(half.Mirrored(200) + Star({200, 20}, 4, 17, 9),
                {.fill = GoldLeaf(), .outline = 1, .bevel = 1.5f});
    return canvas;
}

Canvas Corner() {
    Canvas canvas = Canvas::ForMotif(128);
    const Shape fret = Area("M4 4 H96 L78 10 H10 V78 L4 96 Z") +
                       Line("M62 18 H32 V44 H18 V62 M18 18 V32 H44 V18 M18 18 H24", 3.5f);
    canvas.Draw(fret, {.fill = GoldLeaf(), .outline = 1, .bevel = 1.4f, .shadow = 2});
    return canvas;
}

Canvas Spinner(int frame) {
    Canvas canvas = Canvas::ForMotif(96);
    const float lead = static_cast<float>(frame) / kSpinnerFrames;
    for (int petal = 0; petal < kSpinnerPetals; ++petal) {
        const float place = static_cast<float>(petal) / kSpinnerPetals;
        // The petal at the lead is brightest and those behind it fade. In frame 6 the lead is
        // 0.25: petal 3 gets 1, petal 2 about 0.92, and petal 4 about 0.08, since fract wraps a
        // negative difference round. Frame 24 would equal frame 0, so the loop closes.
        const float brightness = 1 - glm::fract(lead - place);
        canvas.Draw(
            Stroke("M50 5 Q50 18 50 33", 11).Turned(place * 360, kMiddle),
            {.fill = Mix(Darker(kDarkGold, 0.5f), Lighter(kGold, 0.4f), brightness), .outline = 1});
    }
    canvas.Draw(Star(kMiddle, kSpinnerPetals, 13, 7), {.fill = GoldLeaf(), .outline = 1});
    return canvas;
}

}  // namespace

SpriteRecipes Ornaments() {
    SpriteRecipes recipes = {
        // One world unit wide, as the effects that size them expect.
        {.path = "ZARN/zarn_fx_glow",
         .paint = [] { return Light(256, kWhite, Glow); },
         .pixelsPerUnit = 256},
        {.path = "ZARN/zarn_fx_ring",
         .paint = [] { return Light(256, kWhite, Halo); },
         .pixelsPerUnit = 256},
        {"ZARN/zarn_rays", [] { return Light(512, kWhite, Rays); }},
        {"ZARN/zarn_vignette", [] { return Light(256, kBlack, Vignette); }},
        {"ZARN/zarn_ring_normal", [] { return PortraitRing().Painted(256); }},
        {"ZARN/zarn_ring_ult", [] { return FlamingRing().Painted(256); }},
        {"ZARN/zarn_divider", Divider},
        {"ZARN/zarn_corner", Corner},
    };
    for (int frame = 0; frame < kSpinnerFrames; ++frame) {
        // Two digits keep the names in playing order when sorted, from `loading_00` to
        // `loading_23`.
        recipes.push_back(
            {fmt::format("Start/loading_{:02}", frame), [frame] { return Spinner(frame); }});
    }
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
