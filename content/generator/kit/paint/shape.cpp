/*
 * Builds flat figures as lists of pieces, each a set of point lines that is filled, stroked or cut
 * out. Curves, circles and letters become points as soon as they are made, so moving, turning and
 * fitting only have to map points. Path data reaches that form through the reader, and words reach
 * it through a cairo text path. The order of the pieces matters, because a cut acts on what was
 * laid before it.
 */
#include "content/generator/kit/paint/shape.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <numbers>
#include <stdexcept>
#include <string>

#include <cairo.h>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "content/generator/kit/paint/cairo_handles.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kCircleSteps = 96;
constexpr int kCornerSteps = 10;

constexpr int kCurveSteps = 18;

/// The point of a Bézier curve of any order, by repeated blending of its control points.
Point Bezier(Polyline controls, float along) {
    for (std::size_t count = controls.size(); count > 1; --count) {
        for (std::size_t i = 0; i + 1 < count; ++i) {
            controls[i] = glm::mix(controls[i], controls[i + 1], along);
        }
    }
    return controls.front();
}

void AppendCurve(Polyline& line, Polyline controls) {
    controls.insert(controls.begin(), line.back());
    for (int step = 1; step <= kCurveSteps; ++step) {
        line.push_back(Bezier(controls, static_cast<float>(step) / kCurveSteps));
    }
}

/// The shapes that are written as SVG path data.
class PathReader {
public:
    explicit PathReader(std::string_view path) : whole_(path), rest_(path) {}

    // Takes one command per round. Anything before the first M fails, while an empty path simply
    // gives no lines.
    std::vector<Polyline> Read() {
        std::vector<Polyline> lines;
        char command = 0;
        while (SkipSeparators()) {
            // Numbers with no letter before them repeat the last command.
            if (rest_.front() >= 'A') {
                command = rest_.front();
                rest_.remove_prefix(1);
            }
            if (command == 'M') {
                lines.push_back({NextPoint()});
                command = 'L';
            } else if (lines.empty()) {
                Fail();
            } else {
                Follow(command, lines.back());
                command = command == 'Z' ? '\0' : command;
            }
        }
        return lines;
    }

private:
    void Follow(char command, Polyline& line) {
        switch (command) {
            case 'L':
                return line.push_back(NextPoint());
            case 'H':
                return line.push_back({NextNumber(), line.back().y});
            case 'V':
                return line.push_back({line.back().x, NextNumber()});
            case 'Q':
                return AppendCurve(line, {NextPoint(), NextPoint()});
            case 'C':
                return AppendCurve(line, {NextPoint(), NextPoint(), NextPoint()});
            case 'Z':
                // The start point is added again, so a command that follows without a new M goes
                // on from there in the same polyline.
                return line.push_back(Point{line.front()});
            default:
                Fail();
        }
    }

    /// False at the end of the path.
    bool SkipSeparators() {
        rest_.remove_prefix(std::min(rest_.find_first_not_of(" ,"), rest_.size()));
        return !rest_.empty();
    }

    float NextNumber() {
        SkipSeparators();
        float number = 0;
        // Parsing stops at the first character that cannot belong to the number, so "10-5" reads
        // as 10 and then -5. A missing number fails here too.
        const auto read = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
        if (read.ec != std::errc{}) {
            Fail();
        }
        rest_.remove_prefix(read.ptr - rest_.data());
        return number;
    }

    Point NextPoint() { return {NextNumber(), NextNumber()}; }

    [[noreturn]] void Fail() const {
        throw std::invalid_argument("bad path data: " + std::string(whole_));
    }

    std::string_view whole_;
    std::string_view rest_;
};

// ---- Words as shapes, for the logo, badges and the captions of contact sheets

/// Large enough that hinting and the flattening of curves leave no trace.
constexpr double kTracingSize = 400;

}  // namespace

// Cut pieces do not count, and a stroke reaches half its width past its points: x 10 with width 4
// spans 8 to 12. The box starts inside out, so if no point is met `left` stays above `right` and
// an empty box is returned.
Box Shape::Bounds() const {
    constexpr float kFar = std::numeric_limits<float>::max();
    Box box{kFar, kFar, -kFar, -kFar};
    for (const Piece& piece : pieces) {
        if (piece.cut) {
            continue;
        }
        const float reach = piece.strokeWidth / 2;
        for (const Polyline& line : piece.lines) {
            for (const Point& point : line) {
                box.left = std::min(box.left, point.x - reach);
                box.top = std::min(box.top, point.y - reach);
                box.right = std::max(box.right, point.x + reach);
                box.bottom = std::max(box.bottom, point.y + reach);
            }
        }
    }
    return box.left <= box.right ? box : Box{};
}

// Works on a copy and keeps the order and the cuts. Only the points are mapped, so a straight side
// stays straight between them even under a map that bends.
Shape Shape::Mapped(const std::function<Point(Point)>& map, float widthScale) const {
    Shape result = *this;
    for (Piece& piece : result.pieces) {
        piece.strokeWidth *= widthScale;
        for (Polyline& line : piece.lines) {
            std::ranges::transform(line, line.begin(), map);
        }
    }
    return result;
}

Shape Shape::Moved(Point by) const {
    return Mapped([by](Point point) { return point + by; });
}

Shape Shape::Scaled(float factor, Point about) const {
    return Mapped([=](Point point) { return about + (point - about) * factor; }, factor);
}

// With y running down, this form of rotation is clockwise: an arm of (0, -10), straight up, turned
// by 90 degrees becomes (10, 0), to the right.
Shape Shape::Turned(float degrees, Point about) const {
    const float sine = std::sin(glm::radians(degrees));
    const float cosine = std::cos(glm::radians(degrees));
    return Mapped([=](Point point) {
        const Point arm = point - about;
        return about + Point{arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine};
    });
}

Shape Shape::Flipped(float x) const {
    return Mapped([x](Point point) { return Point{2 * x - point.x, point.y}; });
}

Shape Shape::Mirrored(float x) const {
    return *this + Flipped(x);
}

// The first copy keeps its place; a count of 4 turns the others by 90, 180 and 270 degrees. A
// count of 0 gives an empty shape.
Shape Shape::Around(Point centre, int count) const {
    Shape result;
    for (int i = 0; i < count; ++i) {
        result += Turned(360.0f * i / count, centre);
    }
    return result;
}

// Cuts become ordinary pieces, so the edges of holes are drawn as well.
Shape Shape::Stroked(float width) const {
    Shape result = *this;
    for (Piece& piece : result.pieces) {
        piece.strokeWidth = width;
        piece.cut = false;
    }
    return result;
}

// The smaller ratio decides: bounds of 40 by 20 in a box of 100 by 100 are scaled by 2.5 to 100 by
// 50. Scaling about the centre of the bounds leaves that centre in place, so the move can still
// use the old bounds.
Shape Shape::Fitted(Box box) const {
    const Box bounds = Bounds();
    const float factor = std::min(box.Width() / bounds.Width(), box.Height() / bounds.Height());
    return Scaled(factor, bounds.Centre()).Moved(box.Centre() - bounds.Centre());
}

Shape& Shape::operator+=(const Shape& other) {
    pieces.insert(pieces.end(), other.pieces.begin(), other.pieces.end());
    return *this;
}

Shape operator+(Shape first, const Shape& second) {
    first += second;
    return first;
}

// Each piece of `hole` is reversed: what it laid now cuts, and what it cut is laid back in. The
// pieces go last so that they act on the whole of `shape`.
Shape operator-(Shape shape, const Shape& hole) {
    for (Shape::Piece piece : hole.pieces) {
        piece.cut = !piece.cut;
        shape.pieces.push_back(std::move(piece));
    }
    return shape;
}

// The first corner is repeated at the end so that stroking the outline also draws the closing
// side. An empty list throws, from `at`.
Shape Polygon(Polyline corners) {
    corners.push_back(corners.at(0));
    return {{{.lines = {std::move(corners)}}}};
}

Shape Line(Polyline points, float width) {
    return {{{.lines = {std::move(points)}, .strokeWidth = width}}};
}

Shape Stroke(const Polyline& points, float width) {
    if (points.size() == 2) {  // it has no width at its ends, so it needs points between them
        return Stroke(Curve(points[0], (points[0] + points[1]) / 2.0f, points[1]), width);
    }
    const std::size_t last = points.size() - 1;
    Polyline edge(points.size() * 2);
    // One pass fills the outline from both ends, one side forwards and the other backwards, so
    // that together they run once round the stroke.
    for (std::size_t i = 0; i <= last; ++i) {
        const Point ahead = points[std::min(i + 1, last)] - points[i == 0 ? 0 : i - 1];
        // The direction comes from the neighbours on both sides; the lower limit avoids dividing
        // by zero where they coincide.
        const Point across = Point{-ahead.y, ahead.x} / std::max(glm::length(ahead), 1e-5f);
        // The power puts the widest point before the middle, where a brush is pressed hardest.
        const float along = std::pow(static_cast<float>(i) / last, 0.75f);
        // The sine is 0 at both ends and peaks where `along` is 0.5, which the power moves to
        // about 40% of the way through the points.
        const float reach = std::sin(along * std::numbers::pi_v<float>) * width / 2;
        edge[i] = points[i] + across * reach;
        edge[edge.size() - 1 - i] = points[i] - across * reach;
    }
    return Polygon(std::move(edge));
}

Shape Rectangle(Box box, float cornerRadius) {
    const Box inner = box.Inset(std::max(cornerRadius, 0.0f));
    // The centres go clockwise from the top right to match the quarter turns below: corner 0
    // sweeps from straight up to the right. Joining one arc to the next makes the straight sides.
    // With a radius of 0 the 11 points of a corner fall together, which leaves a plain rectangle.
    const Point centres[] = {{inner.right, inner.top},
                             {inner.right, inner.bottom},
                             {inner.left, inner.bottom},
                             {inner.left, inner.top}};
    Polyline edge;
    for (int corner = 0; corner < 4; ++corner) {
        for (int step = 0; step <= kCornerSteps; ++step) {
            const float degrees = 90 * (corner + static_cast<float>(step) / kCornerSteps);
            edge.push_back(Polar(centres[corner], degrees, inner.left - box.left));
        }
    }
    return Polygon(std::move(edge));
}

Shape Ellipse(Point centre, Point radii) {
    Polyline edge;
    for (int step = 0; step < kCircleSteps; ++step) {
        edge.push_back(centre + Polar({0, 0}, 360.0f * step / kCircleSteps, 1) * radii);
    }
    return Polygon(std::move(edge));
}

Shape Circle(Point centre, float radius) {
    return Ellipse(centre, {radius, radius});
}

// The radius runs to the middle of the band: 40 with a width of 10 covers 35 to 45.
Shape Ring(Point centre, float radius, float width) {
    return Circle(centre, radius).Stroked(width);
}

Shape Star(Point centre, int tips, float outerRadius, float innerRadius) {
    Polyline edge;
    // Tips fall on even steps and notches on odd ones; five tips give ten points, 36 degrees
    // apart.
    for (int i = 0; i < tips * 2; ++i) {
        edge.push_back(Polar(centre, 180.0f * i / tips, i % 2 == 0 ? outerRadius : innerRadius));
    }
    return Polygon(std::move(edge));
}

Point Polar(Point centre, float degrees, float distance) {
    const float angle = glm::radians(degrees);
    return centre + Point{std::sin(angle), -std::cos(angle)} * distance;
}

Shape Area(std::string_view path) {
    return Line(path, 0);
}

Shape Line(std::string_view path, float width) {
    return {{{.lines = PathReader(path).Read(), .strokeWidth = width}}};
}

Shape Stroke(std::string_view path, float width) {
    Shape strokes;
    for (const Polyline& line : PathReader(path).Read()) {
        strokes += Stroke(line, width);
    }
    return strokes;
}

Polyline Curve(Point from, Point control, Point to) {
    Polyline line{from};
    AppendCurve(line, {control, to});
    return line;
}

Shape Lettering(std::string_view text, Box box) {
    // The surface only gives cairo a context to trace in. Nothing is painted on it, so one pixel
    // is enough.
    const Context context = DrawOn(CoverageSurface(1, 1));
    cairo_select_font_face(context.get(), "Noto Serif", CAIRO_FONT_SLANT_NORMAL,
                           CAIRO_FONT_WEIGHT_BOLD);
    cairo_set_font_size(context.get(), kTracingSize);
    cairo_text_path(context.get(), std::string(text).c_str());
    const std::unique_ptr<cairo_path_t, void (*)(cairo_path_t*)> path{
        cairo_copy_path_flat(context.get()), cairo_path_destroy};

    std::vector<Polyline> lines;
    // Each element is a header followed by its points, and `length` counts both. Flattening has
    // turned curves into lines, so at most one point follows a header.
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
    // Cairo puts a move after each closed contour, which leaves lines of a single point. They
    // enclose nothing but would still count towards the bounds.
    std::erase_if(lines, [](const Polyline& line) { return line.size() < 3; });
    return Shape{{{.lines = std::move(lines)}}}.Fitted(box);
}

}  // namespace Orvessa::Keepwright::Content::Paint
