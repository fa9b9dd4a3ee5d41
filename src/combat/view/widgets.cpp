/*
 * Makes the images and labels of the HUD, tests points against controls and paints the shared
 * round sprites. `Img` and `Tx` place a widget by its centre and switch off its own pointer
 * handling, so hits have to be asked for through `InCircle` and `InRect`. The sprites come from
 * one painter that turns a distance from the centre into alpha.
 */
#include "combat/view/widgets.hpp"

#include "engine/render/assets/painting.hpp"
#include "services/language/i18n.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

/// `alphaAt` gets the distance from the centre, which is 1 at the middle of an edge.
Ref<Sprite> PaintRound(int side, float pixelsPerUnit, const std::function<float(float)>& alphaAt) {
    return std::make_shared<Sprite>(
        PaintAlpha(Int2(side), [&](Vec2 point) { return alphaAt(Length(point)); }, kWhite,
                   {.mipmaps = true}),
        SpriteOptions{.pixelsPerUnit = pixelsPerUnit});
}

Ref<Sprite> MakeSprite(float innerRadius) {
    constexpr int kPixels = 256;
    // Distances run from 0 to 1 over 128 pixels, so the edge fades over one and a half of them.
    constexpr float kSoftEdge = 1.5f / (kPixels / 2.0f);
    return PaintRound(kPixels, 100, [&](float distance) {
        // A disc skips the inner fade, which would give alpha 0 at its very centre.
        const float inside = innerRadius > 0 ? Clamp01((distance - innerRadius) / kSoftEdge) : 1;
        return inside * Clamp01((1 - distance) / kSoftEdge);
    });
}

}  // namespace

Handle<Image> Img(Handle<Node> parent, std::string name, const Shape& shape) {
    const auto image =
        AddWidget<Image>(parent, std::move(name),
                         Placement::At(Anchor::kCenter, shape.at, shape.size), shape.sprite);
    image->color = shape.color;
    image->catchesPointer = false;
    return image;
}

// The text stays on one line and shrinks to no less than 70% of its size, so 20 may fall to 14. A
// box of 60 for size 46 becomes 92 high, around the same centre.
Handle<Label> Tx(Handle<Node> parent, std::string name, const Caption& caption) {
    constexpr float kLeastShare = 0.7f;
    // A line with its accents is taller than the box; only the width may shrink the text.
    const Vec2 box(caption.box.x, std::max(caption.box.y, 2 * caption.size));
    const auto label = AddWidget<Label>(
        parent, std::move(name), Placement::At(Anchor::kCenter, caption.at, box), caption.text,
        TextFormat{
            .size = caption.size, .align = TextAlign::Center, .bold = caption.bold, .wrap = false},
        caption.color);
    label->SetFont(Kit::Font());
    label->SetAutoSize(kLeastShare * caption.size, caption.size);
    label->SetOutline(0.18f, kBlack.WithAlpha(200.0f / 255));
    label->catchesPointer = false;
    return label;
}

void Say(Handle<Label> label, std::string_view text) {
    label->SetText(ZARN_I18N::T(text));
}

// `radii` stretches the reach: with 1.2, a control 200 wide is hit up to 120 from its centre. The
// width alone counts, so the control should be as high as it is wide.
bool InCircle(Handle<LayoutRect> control, Vec2 point, float radii) {
    if (!control || !control->GetNode()->ActiveInHierarchy()) {
        return false;
    }
    const Rect area = control->WorldRect();
    return Distance(point, area.Center()) <= area.width / 2 * radii;
}

bool InRect(Handle<LayoutRect> control, Vec2 point) {
    return control->GetNode()->ActiveInHierarchy() && control->ContainsScreenPoint(point);
}

// Callers share one sprite, so comparing an image's sprite with `Disc()` tells whether it still
// has the plain disc.
const Ref<Sprite>& Disc() {
    static const Ref<Sprite> sprite = MakeSprite(0);
    return sprite;
}

const Ref<Sprite>& Ring() {
    // The band takes the outer 14% of the radius, about 18 of 128 pixels.
    static const Ref<Sprite> sprite = MakeSprite(0.86f);
    return sprite;
}

const Ref<Sprite>& SoftRing() {
    constexpr int kSide = 64;
    static const Ref<Sprite> sprite = PaintRound(kSide, kSide, [](float distance) {
        // A bell curve around 0.8: 0.08 to either side, alpha has fallen to about 0.37.
        const float offCrest = (distance - 0.8f) / 0.08f;
        return std::exp(-offCrest * offCrest);
    });
    return sprite;
}

}  // namespace Orvessa::Keepwright::Combat
