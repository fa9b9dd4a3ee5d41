// Flat figures as values: built, combined and moved about before anything is painted.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include <glm/vec2.hpp>

namespace Orvessa::Keepwright::Content::Paint {

/// A place on a canvas: x runs right and y down from the top left corner.
using Point = glm::vec2;
using Polyline = std::vector<Point>;

/// An upright rectangle, by its edges.
struct Box {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    float Width() const { return right - left; }
    float Height() const { return bottom - top; }
    Point Centre() const { return {(left + right) / 2, (top + bottom) / 2}; }
    Box Inset(float by) const { return {left + by, top + by, right - by, bottom - by}; }
};

/// Areas and lines laid down in order, each adding to what came before or cut out of it.
/// Angles are degrees, clockwise.
struct Shape {
    struct Piece {
        std::vector<Polyline> lines;
        float strokeWidth = 0;  ///< 0 fills the lines instead
        bool cut = false;
    };
    std::vector<Piece> pieces;

    Box Bounds() const;
    /// Every point sent through `map`; line widths are multiplied by `widthScale`.
    Shape Mapped(const std::function<Point(Point)>& map, float widthScale = 1) const;
    Shape Moved(Point by) const;
    Shape Scaled(float factor, Point about = {0, 0}) const;
    Shape Turned(float degrees, Point about) const;
    /// The mirror image in the upright line at `x`.
    Shape Flipped(float x) const;
    /// The shape together with its mirror image.
    Shape Mirrored(float x) const;
    /// `count` copies spread evenly round a point.
    Shape Around(Point centre, int count) const;
    /// The edges of the shape as lines.
    Shape Stroked(float width) const;
    /// Centred in the box and as large as fits, keeping its proportions.
    Shape Fitted(Box box) const;

    Shape& operator+=(const Shape& other);
};

/// Both shapes. A cut in `second` also cuts `first` where they overlap.
Shape operator+(Shape first, const Shape& second);
/// `shape` with `hole` cut out of it.
Shape operator-(Shape shape, const Shape& hole);

/// The area inside a path written as in SVG, with the absolute commands M, L, H, V, Q, C and Z.
/// Throws `std::invalid_argument` on anything else.
Shape Area(std::string_view path);
/// A round-ended line along such a path.
Shape Line(std::string_view path, float width);
/// A brush stroke along such a path that swells to `width` and ends in points: leaves, streaks.
Shape Stroke(std::string_view path, float width);

Shape Polygon(Polyline corners);
Shape Line(Polyline points, float width);
Shape Stroke(const Polyline& points, float width);
Shape Rectangle(Box box, float cornerRadius = 0);
Shape Ellipse(Point centre, Point radii);
Shape Circle(Point centre, float radius);
Shape Ring(Point centre, float radius, float width);
/// A star with one tip straight up.
Shape Star(Point centre, int tips, float outerRadius, float innerRadius);
/// Words in the game's bold serif, as large as fits in the box.
Shape Lettering(std::string_view text, Box box);

/// The point at a distance from `centre`; 0 degrees is straight up.
Point Polar(Point centre, float degrees, float distance);
/// Points along the curve from `from` to `to` that bends towards `control`.
Polyline Curve(Point from, Point control, Point to);

}  // namespace Orvessa::Keepwright::Content::Paint
