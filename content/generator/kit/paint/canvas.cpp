/*
 * Paints shapes into one array of premultiplied colours. Draw scales a shape from units to pixels,
 * has it turned into a coverage mask, and derives grown and blurred masks from that one for
 * outline, shadow and bevel. Each layer then goes through Blend, from the back: shadow, outline,
 * face. Glow and Place are brushes handed to the same path, so clipping and blending happen in one
 * place. Pixel and Bytes divide the alpha out again, so callers see straight colours.
 */
#include "content/generator/kit/paint/canvas.hpp"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "content/generator/kit/paint/mask.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// Nearly of unit length; y grows downwards, so this points up and to the left.
constexpr Point kTowardsLight = {-0.45f, -0.89f};
constexpr float kHighlightStrength = 0.62f;
constexpr float kShadeStrength = 0.55f;
constexpr Colour kShadow = {0.04f, 0.02f, 0.01f, 0.6f};
constexpr float kShadowDrop = 0.4f;  ///< as a share of the shadow's reach
// Skipping coverage below this alters a byte by less than a quarter of a step (255 / 1024).
constexpr float kInvisible = 1.0f / 1024;

/// Lights or shades a colour by the slope of the blurred shape, which stands in for its height.
Colour Bevelled(Colour colour, const Mask& heights, int x, int y, float width) {
    // The differences point from high to low: at an upper left edge the height rises inwards, so
    // this points up and left, towards the light.
    const Point downhill{heights.At(x - 1, y) - heights.At(x + 1, y),
                         heights.At(x, y - 1) - heights.At(x, y + 1)};
    // A wider blur makes a gentler slope, and multiplying by the width makes up for it. A negative
    // width turns the sign round, so that a sunken shape is dark where a raised one is lit.
    const float facing = std::clamp(glm::dot(downhill, kTowardsLight) * width * 0.7f, -1.0f, 1.0f);
    if (facing < 0) {
        return Darker(colour, -facing * kShadeStrength);
    }
    // Dark things shine less, or their edges would look frosted.
    const float shine = 0.3f + 0.7f * std::max({colour.r, colour.g, colour.b});
    return Lighter(colour, facing * kHighlightStrength * shine);
}

// Clamping comes first, as a value outside 0 to 255 would not fit the byte. 0.5 gives 127.5, which
// rounds to 128.
std::uint8_t ToByte(float channel) {
    return static_cast<std::uint8_t>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
}

/// The mean colour of a block of pixels, each weighted by its opacity.
Colour MeanColour(const Canvas& picture, Box block) {
    Colour sum = kClear;
    int count = 0;
    for (float y = block.top; y < block.bottom; ++y) {
        for (float x = block.left; x < block.right; ++x) {
            const Colour c = picture.Pixel(static_cast<int>(x), static_cast<int>(y));
            sum = {sum.r + c.r * c.a, sum.g + c.g * c.a, sum.b + c.b * c.a, sum.a + c.a};
            ++count;
        }
    }
    // Clear pixels lower the alpha but leave the hue alone: one opaque red and one clear pixel
    // give red at alpha 0.5. The test also keeps an empty block from dividing by zero.
    return sum.a > 0 ? Colour{sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / count} : kClear;
}

}  // namespace

Canvas::Canvas(int width, int height, float scale)
    : width_(width), height_(height), scale_(scale), pixels_(width * height, kClear) {}

Canvas Canvas::ForMotif(int pixels) {
    return {pixels, pixels, pixels / 100.0f};
}

// The loops run over the overlap of mask and canvas only, so a mask may hang over any edge.
// `colourAt` is asked for straight colours in canvas pixels.
template <typename Shader>
void Canvas::Blend(const Mask& mask, bool adds, Shader colourAt) {
    for (int y = std::max(mask.top, 0); y < std::min(mask.top + mask.height, height_); ++y) {
        for (int x = std::max(mask.left, 0); x < std::min(mask.left + mask.width, width_); ++x) {
            const float coverage = mask.At(x, y);
            if (coverage < kInvisible) {
                continue;
            }
            const Colour colour = colourAt(x, y);
            const float alpha = colour.a * coverage;
            // Light fills what is left below white, so that bright places keep their hue.
            const auto blend = [=](float below, float above) {
                // Covering gives below * (1 - alpha) + above * alpha, the premultiplied form.
                // Adding gives below + above * (1 - below) * alpha: 0.5 over 0.8 at full alpha
                // makes 0.9, not 1.3. The alpha channel passes 1 as `above`, so it grows alike in
                // both modes.
                return below + (above - below * (adds ? above : 1)) * alpha;
            };
            Colour& pixel = pixels_[y * width_ + x];
            pixel = {blend(pixel.r, colour.r), blend(pixel.g, colour.g), blend(pixel.b, colour.b),
                     blend(pixel.a, 1)};
        }
    }
}

void Canvas::Draw(const Shape& shape, const Style& style) {
    const Shape inPixels = shape.Scaled(scale_);
    // The window needs this margin, or blurring and growing would be cut off at its sides. For
    // Solid it is 1.8 + 2.5 + 2.6 = 6.9 units.
    const float reach = style.outline + style.shadow + style.softness + std::abs(style.bevel);
    const Box bounds = inPixels.Bounds();
    // Clipping to the canvas first keeps the mask small for huge shapes. A shape far outside gives
    // an inverted box, which Mask::Of turns into an empty mask.
    const Box visible{std::max(bounds.left, 0.0f), std::max(bounds.top, 0.0f),
                      std::min<float>(bounds.right, width_),
                      std::min<float>(bounds.bottom, height_)};
    const Mask mask = Mask::Of(inPixels, visible.Inset(-reach * scale_ - 3));

    if (style.outline > 0 || style.shadow > 0) {
        // The shadow is cast by the outlined shape, so that it shows beyond the outline.
        const Mask outer = style.outline > 0 ? mask.Grown(style.outline * scale_) : mask;
        if (style.shadow > 0) {
            Mask shadow = outer.Blurred(style.shadow * scale_);
            // Moving the window's top moves the whole shadow down by whole pixels, without
            // resampling it.
            shadow.top += static_cast<int>(std::ceil(style.shadow * scale_ * kShadowDrop));
            Blend(shadow, false, [](int, int) { return kShadow; });
        }
        if (style.outline > 0) {
            // This fills the whole grown shape, not just a ring, so a translucent fill lets the
            // outline's colour through.
            Blend(outer, false, [&](int, int) { return style.outlineColour; });
        }
    }
    // The bounds go along in units, not pixels, because brushes are sampled in units.
    DrawFace(style.softness > 0 ? mask.Blurred(style.softness * scale_) : mask, shape.Bounds(),
             style);
}

void Canvas::DrawFace(const Mask& mask, const Box& bounds, const Style& style) {
    const float bevel = style.bevel * scale_;
    const Mask heights = bevel != 0 ? mask.Blurred(std::abs(bevel)) : Mask{};
    Blend(mask, style.adds, [&](int x, int y) {
        // Samples at the pixel's centre, converted back to units.
        const Colour colour = style.fill.At(Point{x + 0.5f, y + 0.5f} / scale_, bounds);
        return bevel != 0 ? Bevelled(colour, heights, x, y, bevel) : colour;
    });
}

void Canvas::Glow(Point centre, Point radii, Colour colour) {
    const Brush falloff([=](Point at, const Box&) {
        // Dividing by the radii turns the ellipse into a unit circle. Squaring lets the light fade
        // out gently: halfway to the rim a quarter of the alpha is left, and none at the rim.
        const float nearness = std::max(1 - glm::length((at - centre) / radii), 0.0f);
        return colour.WithAlpha(colour.a * nearness * nearness);
    });
    Draw(Ellipse(centre, radii), {.fill = falloff, .adds = true});
}

void Canvas::Place(const Canvas& picture, Box box) {
    const Point pixelsPerUnit{picture.width_ / box.Width(), picture.height_ / box.Height()};
    // Picture pixels per canvas pixel: above 1 when shrinking, below 1 when enlarging.
    const Point step = pixelsPerUnit / scale_;
    Fill(Rectangle(box), Brush([&](Point at, const Box&) {
             // `first` is the corner of the canvas pixel's footprint in the picture. The block is
             // set up so that MeanColour visits max(round(step), 1) pixels each way, with half a
             // pixel of slack against rounding errors. At step 2 the first canvas pixel gets start
             // 0.5 and end 2, and reads pixels 0 and 1.
             const Point first = (at - Point{box.left, box.top}) * pixelsPerUnit - step / 2.0f;
             const Point start = first + 0.5f * glm::min(step, 1.0f);
             const Point end = start + glm::max(glm::round(step), 1.0f) - 0.5f;
             return MeanColour(picture, {start.x, start.y, end.x, end.y});
         }));
}

Colour Canvas::Pixel(int x, int y) const {
    const Colour c = pixels_[std::clamp(y, 0, height_ - 1) * width_ + std::clamp(x, 0, width_ - 1)];
    return c.a > 0 ? Colour{c.r / c.a, c.g / c.a, c.b / c.a, c.a} : kClear;
}

std::vector<std::uint8_t> Canvas::Bytes() const {
    std::vector<std::uint8_t> bytes;
    bytes.reserve(pixels_.size() * 4);
    for (int y = 0; y < height_; ++y) {
        for (int x = 0; x < width_; ++x) {
            Colour colour = Pixel(x, y);
            if (colour.a == 0) {
                // Texture filtering mixes clear pixels in; black ones would leave a dark fringe.
                const Box around{x - 1.0f, y - 1.0f, x + 2.0f, y + 2.0f};
                // The mean is weighted by opacity, so only painted neighbours give the hidden
                // colour; with none of them it stays kClear.
                colour = MeanColour(*this, around).WithAlpha(0);
            }
            for (const float channel : {colour.r, colour.g, colour.b, colour.a}) {
                bytes.push_back(ToByte(channel));
            }
        }
    }
    return bytes;
}

Brush GoldLeaf() {
    return Vertical({Hex(0xffefb0), Hex(0xf3cb62), Hex(0xd9a03c), Hex(0xb07426)});
}

Brush Shaded(Colour colour) {
    return Vertical({Lighter(colour, 0.18f), colour, Darker(colour, 0.28f)});
}

Style Solid(Brush brush) {
    return {.fill = std::move(brush), .outline = 1.8f, .bevel = 2.6f, .shadow = 2.5f};
}

Style Enamel(Colour colour) {
    return Solid(Shaded(colour));
}

Style Gold() {
    return Solid(GoldLeaf());
}

Style Steel() {
    return Solid(Vertical({Hex(0xffffff), Hex(0xd5dde6), Hex(0xa9b5c4), Hex(0x77849a)}));
}

Style Flat(Colour colour) {
    return {.fill = colour};
}

Style Engraved(Colour colour) {
    return {.fill = colour, .bevel = -1.4f};
}

}  // namespace Orvessa::Keepwright::Content::Paint
