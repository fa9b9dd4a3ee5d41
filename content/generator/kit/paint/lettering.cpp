// Words as shapes, for the logo, badges and the captions of contact sheets.
#include <string>

#include <cairo.h>

#include "content/generator/kit/paint/cairo_handles.hpp"
#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// Large enough that hinting and the flattening of curves leave no trace.
constexpr double kTracingSize = 400;

}  // namespace

// Cairo only lays out the glyph outlines here and never draws them, so one pixel of surface is
// enough. The outlines lie about the baseline at tracing size until Fitted brings them into the
// box.
Shape Lettering(std::string_view text, Box box) {
    const Context context = DrawOn(CoverageSurface(1, 1));
    cairo_select_font_face(context.get(), "Noto Serif", CAIRO_FONT_SLANT_NORMAL,
                           CAIRO_FONT_WEIGHT_BOLD);
    cairo_set_font_size(context.get(), kTracingSize);
    // The copy ends in a null, which Cairo needs and a string_view does not promise.
    cairo_text_path(context.get(), std::string(text).c_str());
    const std::unique_ptr<cairo_path_t, void (*)(cairo_path_t*)> path{
        cairo_copy_path_flat(context.get()), cairo_path_destroy};

    std::vector<Polyline> lines;
    // In a flattened path each entry is a move, a line or a close, so it has one point at most.
    // The header's length counts itself and that point, and so leads to the next header.
    for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
        const cairo_path_data_type_t type = path->data[i].header.type;
        if (type == CAIRO_PATH_MOVE_TO) {
            lines.emplace_back();
        }
        const Point point = type == CAIRO_PATH_CLOSE_PATH
                                ? lines.back().front()
                                : Point{path->data[i + 1].point.x, path->data[i + 1].point.y};
        lines.back().push_back(point);
    }
    // Cairo adds a move after closing a contour, which can leave a line of a single point that
    // encloses nothing.
    std::erase_if(lines, [](const Polyline& line) { return line.size() < 3; });
    return Shape{{{.lines = std::move(lines)}}}.Fitted(box);
}

}  // namespace Orvessa::Keepwright::Content::Paint
