/*
 * Paints one seated figure in greys, from plain outlines laid over one another. Gilt gives the
 * parts of the body and the seat their shared shading and dark line, and paired parts are drawn on
 * one side and mirrored about kAxis. The four painters share one canvas, and what hides what
 * depends on the order in which SeatedBuddha calls them.
 */
#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr float kAxis = 50;
constexpr Point kHead{kAxis, 27};
constexpr Colour kLine = Grey(0.3f);

Style Gilt(float light) {
    // Fades from top to bottom to 0.72 of the light: Gilt(1) ends at 0.72 and Gilt(0.8f) at about
    // 0.58. Brighter parts, such as the hands, stand out from the body that way.
    return {.fill = Vertical({Grey(light), Grey(0.72f * light)}),
            .outline = 0.5f,
            .outlineColour = kLine,
            .bevel = 0.8f};
}

void PaintHalo(Canvas& canvas) {
    constexpr Point kHeart{kAxis, 48};
    canvas.Glow(kHeart, {49, 47}, Grey(0.9f));
    canvas.Fill(Stroke("M 50 11 L 50 2", 1.5f).Around(kHeart, 40), Grey(0.75f));
    canvas.Fill(Ring(kHeart, 36, 0.8f), Grey(0.85f));
    // Darkest in the middle, so that the bright face stands out against it.
    canvas.Fill(Circle(kHead, 17), Radial({Grey(0.1f), Grey(0.2f), Grey(0.55f)}));
    canvas.Fill(Ring(kHead, 17, 1.1f), kWhite);
}

/// Cross-legged, with the hands in the lap.
void PaintBody(Canvas& canvas) {
    canvas.Draw(Area("M 45 35 L 55 35 L 56 40 Q 68 41 70 49 Q 72 58 74 66 L 66 76 L 34 76 L 26 66 "
                     "Q 28 58 30 49 Q 32 41 44 40 Z"),
                Gilt(0.8f));
    canvas.Draw(Area("M 44 40 Q 50 45 56 40 Q 56 50 50 55 Q 44 50 44 40 Z"), Gilt(1));
    canvas.Draw(Area("M 50 69 Q 72 66 80 74 Q 84 82 72 83 L 28 83 Q 16 82 20 74 Q 28 66 50 69 Z"),
                Gilt(0.8f));
    const Shape folds = Stroke("M 40 42 Q 41 56 50 61", 0.8f) +
                        Stroke("M 36 50 Q 37 58 36 63 Q 39 67 45 68", 0.9f) +
                        Stroke("M 26 65 Q 32 73 44 73", 0.9f) +
                        Stroke("M 24 76 Q 36 81 50 78", 0.8f);
    canvas.Fill(folds.Mirrored(kAxis), kLine);
    canvas.Draw(Area("M 42 69 Q 50 64 58 69 Q 57 74 50 74 Q 43 74 42 69 Z"), Gilt(1));
    canvas.Fill(Ellipse({kAxis, 69}, {2.6f, 1.1f}), kLine);
}

void PaintHead(Canvas& canvas) {
    canvas.Draw(Ellipse({41.6f, 30.5f}, {1.4f, 5}).Mirrored(kAxis), Gilt(0.9f));
    // Comes before the face, which covers the lower part of the hair and leaves a cap above the
    // brow.
    canvas.Draw(Circle({kAxis, 16.5f}, 3.8f) + Ellipse({kAxis, 24}, {8.6f, 7}), Gilt(0.62f));
    canvas.Draw(Area("M 42.5 24 Q 50 20 57.5 24 Q 59 37 50 38 Q 41 37 42.5 24 Z"),
                {.fill = Vertical({kWhite, Grey(0.88f)}), .outline = 0.4f, .outlineColour = kLine});
    const Shape browAndEye = Stroke("M 43.8 26.6 Q 46.5 24.8 49 27", 0.6f) +
                             Stroke("M 44.2 28.4 Q 46.3 30 48.4 28.7", 0.9f);
    canvas.Fill(browAndEye.Mirrored(kAxis) + Circle({kAxis, 24.8f}, 0.55f) +
                    Stroke("M 48.7 31.8 Q 50 32.8 51.3 31.8", 0.6f) +
                    Stroke("M 47.6 34 Q 50 35.6 52.4 34", 0.8f),
                kLine);
}

void PaintLotusSeat(Canvas& canvas) {
    const Shape petal = Area("M 50 80 Q 59 86 54 94 L 46 94 Q 41 86 50 80 Z");
    // From the outermost pair inward, so that the middle petal ends up in front. At place 3 a
    // petal leans by 48 degrees and moves 19.5 units out and 3 up.
    for (const float place : {3.0f, 2.0f, 1.0f, 0.0f}) {
        const Shape leaning = petal.Turned(16 * place, {kAxis, 94}).Moved({6.5f * place, -place});
        canvas.Draw(leaning.Mirrored(kAxis), Gilt(0.95f));
    }
}

/// Light on black: its shader turns brightness into gold, and darkness into nothing.
Canvas SeatedBuddha() {
    Canvas canvas = Canvas::ForMotif(384);
    canvas.Cover(Grey(0));
    PaintHalo(canvas);
    PaintBody(canvas);
    PaintHead(canvas);
    // Comes last: the petals begin at a height of 80 and have to cover the legs, which reach down
    // to 83.
    PaintLotusSeat(canvas);
    return canvas;
}

}  // namespace

SpriteRecipes Buddha() {
    return {{.path = "ZARN_FX/TEMP_AI_ART_buddha", .paint = SeatedBuddha}};
}

}  // namespace Orvessa::Keepwright::Content::Paint
