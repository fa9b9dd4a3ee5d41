/*
 * Marks a tapped point with two widening rings and a shrinking dot. Spawn puts a marker on a
 * canvas shared by all taps, and the marker then poses its three images from its age in each
 * Update until it destroys itself. No state builds up between frames besides the start time.
 */
#include "effects/flat/click_fx.hpp"

#include "effects/blocks/easing.hpp"
#include "effects/icons/cell_parts.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

// Must outlast the slowest part: the echo ends at 0.09 + 0.5 = 0.59 seconds.
constexpr float kLife = 0.62f;
constexpr float kRingSeconds = 0.5f;
constexpr float kEchoDelay = 0.09f;
constexpr float kDotSeconds = 0.3f;
constexpr float kSquash = 0.62f;

Handle<LayoutRect> canvas;

float Ring(Vec2 point) {
    const float offRim = Length(point) - 0.82f;
    // A narrow bell draws the line of the rim, and a wider one at 0.35 of its strength the glow
    // around it.
    return Bell(offRim, 0.07f) + 0.35f * Bell(offRim, 0.2f);
}

void Show(Image& part, float scale, Color color) {
    part.GetNode()->SetLocalScale(scale);
    part.color = color;
}

}  // namespace

void ZARN_ClickFx::Spawn(Vec2 point, Color color) {
    static const Ref<Sprite> ringSpr = AlphaSprite(128, Ring);
    static const Ref<Sprite> dotSpr = AlphaSprite(128, SoftDot);
    // Made at the first tap and kept across scenes, so later taps find it. The bounds test below
    // needs it, and hence comes second.
    if (!canvas) {
        canvas = Kit::Rect(Kit::MakeCanvas("~ZARN_ClickFx", CanvasOrder::kTapMarks));
        canvas->GetNode()->KeepAcrossScenes();
    }
    if (!canvas->ContainsScreenPoint(point)) {
        return;
    }
    const auto marker = AddWidget<ZARN_ClickFx>(
        canvas, "ClickFx", Placement::At(canvas->Pivot(), canvas->ToLocal(point), Vec2(0)));
    marker->color_ = color;
    marker->t0_ = Time::Unscaled();
    marker->ring_ = marker->Img("r", ringSpr, 150);
    marker->ring2_ = marker->Img("r2", ringSpr, 150);
    marker->dot_ = marker->Img("d", dotSpr, 40);
    // Poses the images at once, or they would show at full scale and in their default colour until
    // the first Update.
    marker->Tick();
}

Handle<Image> ZARN_ClickFx::Img(std::string name, Ref<Sprite> sprite, float width) const {
    // Flattened like a circle on the ground: a width of 150 gives a height of 93.
    return CellParts::Img(GetNode(), std::move(name), std::move(sprite),
                          Placement::At(Anchor::kCenter, Vec2(0), {width, kSquash * width}));
}

void ZARN_ClickFx::Tick() {
    const float age = Time::Unscaled() - t0_;
    const float first = Clamp01(age / kRingSeconds);
    // Stays at 0 until the delay has passed, when the second ring sets out.
    const float echo = Clamp01((age - kEchoDelay) / kRingSeconds);
    const float shrunk = Clamp01(age / kDotSeconds);
    Show(*ring_, Lerp(0.3f, 1.25f, VfxEasing::OutQuad(first)),
         color_.WithAlpha(0.95f * (1 - first)));
    // Before the delay `echo` is 0, which alone would show the ring at 0.7, so the alpha is held
    // at 0 until then.
    Show(*ring2_, Lerp(0.2f, 0.85f, VfxEasing::OutQuad(echo)),
         color_.WithAlpha(age < kEchoDelay ? 0 : 0.7f * (1 - echo)));
    Show(*dot_, Lerp(1.2f, 0.6f, shrunk), Lerp(kWhite, color_, 0.4f).WithAlpha(1 - shrunk));
    if (age > kLife) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
