#include "content/generator/kit/paint/shape.hpp"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kCircleSteps = 96;
constexpr int kCornerSteps = 10;

}  // namespace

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

Shape Shape::Around(Point centre, int count) const {
    Shape result;
    for (int i = 0; i < count; ++i) {
        result += Turned(360.0f * i / count, centre);
    }
    return result;
}

Shape Shape::Stroked(float width) const {
    Shape result = *this;
    for (Piece& piece : result.pieces) {
        piece.strokeWidth = width;
        piece.cut = false;
    }
    return result;
}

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

Shape operator-(Shape shape, const Shape& hole) {
    for (Shape::Piece piece : hole.pieces) {
        piece.cut = !piece.cut;
        shape.pieces.push_back(std::move(piece));
    }
    return shape;
}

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
    for (std::size_t i = 0; i <= last; ++i) {
        const Point ahead = points[std::min(i + 1, last)] - points[i == 0 ? 0 : i - 1];
        const Point across = Point{-ahead.y, ahead.x} / std::max(glm::length(ahead), 1e-5f);
        // The power puts the widest point before the middle, where a brush is pressed hardest.
        const float along = std::pow(static_cast<float>(i) / last, 0.75f);
        const float reach = std::sin(along * std::numbers::pi_v<float>) * width / 2;
        edge[i] = points[i] + across * reach;
        edge[edge.size() - 1 - i] = points[i] - across * reach;
    }
    return Polygon(std::move(edge));
}

Shape Rectangle(Box box, float cornerRadius) {
    const Box inner = box.Inset(std::max(cornerRadius, 0.0f));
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

Shape Ring(Point centre, float radius, float width) {
    return Circle(centre, radius).Stroked(width);
}

Shape Star(Point centre, int tips, float outerRadius, float innerRadius) {
    Polyline edge;
    for (int i = 0; i < tips * 2; ++i) {
        edge.push_back(Polar(centre, 180.0f * i / tips, i % 2 == 0 ? outerRadius : innerRadius));
    }
    return Polygon(std::move(edge));
}

Point Polar(Point centre, float degrees, float distance) {
    const float angle = glm::radians(degrees);
    return centre + Point{std::sin(angle), -std::cos(angle)} * distance;
}

}  // namespace Orvessa::Keepwright::Content::Paint
