/*
 * Has Cairo rasterise a shape's pieces into bytes and keeps them as floats in a window placed on
 * the canvas. Blurred and Grown work on those floats and give new masks with the same window, so
 * the window must have room for the spread beforehand, as Canvas::Draw sees to.
 */
#include "content/generator/kit/paint/mask.hpp"

#include <algorithm>
#include <cmath>

#include <cairo.h>

#include "content/generator/kit/paint/cairo_handles.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// Three box filters in a row are as good as a Gaussian one.
constexpr int kBlurPasses = 3;

// All lines of a piece form one path, so under Cairo's default winding rule a contour running the
// other way leaves a hole, as inside an "o". Stroking or filling clears the path for the next
// piece.
void Trace(cairo_t* context, const Shape::Piece& piece) {
    for (const Polyline& line : piece.lines) {
        cairo_new_sub_path(context);
        for (const Point& point : line) {
            cairo_line_to(context, point.x, point.y);
        }
    }
    // A cut erases what earlier pieces have laid down and leaves later ones alone, so their order
    // matters.
    cairo_set_operator(context, piece.cut ? CAIRO_OPERATOR_DEST_OUT : CAIRO_OPERATOR_OVER);
    if (piece.strokeWidth > 0) {
        cairo_set_line_width(context, piece.strokeWidth);
        cairo_stroke(context);
    } else {
        cairo_fill(context);
    }
}

/// Box-filters every row and writes it as a column, so that two calls filter both ways.
std::vector<float> BlurRowsIntoColumns(const std::vector<float>& source, int width, int height,
                                       float radius) {
    // The two pixels at the ends count by the fraction, which lets the blur grow smoothly. Radius
    // 1.5 weighs three pixels fully and two by half, 4 in all, which is 2 * radius + 1.
    const int whole = static_cast<int>(radius);
    const float fraction = radius - whole;
    std::vector<float> result(source.size());
    for (int y = 0; y < height; ++y) {
        const auto at = [&](int x) { return x >= 0 && x < width ? source[y * width + x] : 0.0f; };
        float sum = 0;
        // Starts with the sum for the place just before the row; each step then adds one pixel and
        // drops one, so a large radius costs no more than a small one.
        for (int x = 0; x < whole; ++x) {
            sum += at(x);
        }
        for (int x = 0; x < width; ++x) {
            sum += at(x + whole) - at(x - whole - 1);
            const float ends = fraction * (at(x - whole - 1) + at(x + whole + 1));
            result[x * height + y] = (sum + ends) / (2 * radius + 1);
        }
    }
    return result;
}

}  // namespace

Mask Mask::Of(const Shape& shape, Box window) {
    Mask mask;
    // The window is rounded outwards to whole pixels, and an inverted one becomes empty.
    mask.left = static_cast<int>(std::floor(window.left));
    mask.top = static_cast<int>(std::floor(window.top));
    mask.width = std::max(static_cast<int>(std::ceil(window.right)) - mask.left, 0);
    mask.height = std::max(static_cast<int>(std::ceil(window.bottom)) - mask.top, 0);

    const Surface surface = CoverageSurface(mask.width, mask.height);
    const Context context = DrawOn(surface);
    // Puts the window's corner at the surface's origin, so shapes keep their canvas coordinates.
    cairo_translate(context.get(), -mask.left, -mask.top);
    cairo_set_line_cap(context.get(), CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(context.get(), CAIRO_LINE_JOIN_ROUND);
    for (const Shape::Piece& piece : shape.pieces) {
        Trace(context.get(), piece);
    }
    // Cairo wants pending drawing finished before its bytes are read directly.
    cairo_surface_flush(surface.get());

    const unsigned char* bytes = cairo_image_surface_get_data(surface.get());
    // Cairo pads its rows, so the stride may exceed the width; the copy is packed.
    const int stride = cairo_image_surface_get_stride(surface.get());
    mask.coverage.resize(static_cast<std::size_t>(mask.width) * mask.height);
    for (int y = 0; y < mask.height; ++y) {
        for (int x = 0; x < mask.width; ++x) {
            mask.coverage[y * mask.width + x] = bytes[y * stride + x] / 255.0f;
        }
    }
    return mask;
}

Mask Mask::Blurred(float radius) const {
    Mask result = *this;
    for (int pass = 0; pass < kBlurPasses; ++pass) {
        result.coverage = BlurRowsIntoColumns(result.coverage, width, height, radius / kBlurPasses);
        // Width and height change places because the first call left the picture transposed; this
        // one turns it back.
        result.coverage = BlurRowsIntoColumns(result.coverage, height, width, radius / kBlurPasses);
    }
    return result;
}

Mask Mask::Grown(float distance) const {
    Mask result = *this;
    // A disc fades to nothing at `distance` + 1 pixels, so no whole pixel beyond this reach could
    // gain.
    const int reach = static_cast<int>(std::ceil(distance));
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const float own = coverage[y * width + x];
            const float sides = At(left + x - 1, top + y) + At(left + x + 1, top + y) +
                                At(left + x, top + y - 1) + At(left + x, top + y + 1);
            // Empty pixels have nothing to grow, and those among four full neighbours lie inside,
            // where the edge's discs reach farther out. Coverage of 255 / 255 is exactly 1, so the
            // comparison with 4 holds.
            if (own == 0 || sides == 4) {
                continue;
            }
            // Each pixel of the edge stamps a soft disc, smaller where it is only partly covered.
            for (int row = std::max(y - reach, 0); row <= std::min(y + reach, height - 1); ++row) {
                for (int column = std::max(x - reach, 0); column <= std::min(x + reach, width - 1);
                     ++column) {
                    const float away = std::sqrt(
                        static_cast<float>((column - x) * (column - x) + (row - y) * (row - y)));
                    float& grown = result.coverage[row * width + column];
                    // For distance 3 and a full pixel, coverage is 1 up to 3 pixels away, 0.5 at
                    // 3.5 and 0 at 4. Taking the maximum keeps overlapping discs from adding up,
                    // and reading from the old coverage keeps new pixels from growing in turn.
                    grown = std::max(grown, std::min(distance + own - away, 1.0f));
                }
            }
        }
    }
    return result;
}

}  // namespace Orvessa::Keepwright::Content::Paint
