// The shapes that are written as SVG path data.
#include <charconv>
#include <stdexcept>
#include <string>

#include <glm/common.hpp>

#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kCurveSteps = 18;

/// The point of a Bézier curve of any order, by repeated blending of its control points.
Point Bezier(Polyline controls, float along) {
    // Each round replaces neighbours by their blend and leaves one point fewer. With controls (0,
    // 0), (10, 20) and (20, 0) and `along` at 0.5, the first round gives (5, 10) and (15, 10), and
    // the second gives (10, 10).
    for (std::size_t count = controls.size(); count > 1; --count) {
        for (std::size_t i = 0; i + 1 < count; ++i) {
            controls[i] = glm::mix(controls[i], controls[i + 1], along);
        }
    }
    return controls.front();
}

// `line` must already hold a point, since its last one becomes the first control. That point is
// not added again: the steps run from 1 to 18, and the last one lands on the end control.
void AppendCurve(Polyline& line, Polyline controls) {
    controls.insert(controls.begin(), line.back());
    for (int step = 1; step <= kCurveSteps; ++step) {
        line.push_back(Bezier(controls, static_cast<float>(step) / kCurveSteps));
    }
}

class PathReader {
public:
    explicit PathReader(std::string_view path) : whole_(path), rest_(path) {}

    std::vector<Polyline> Read() {
        std::vector<Polyline> lines;
        char command = 0;
        while (SkipSeparators()) {
            // Numbers with no letter before them repeat the last command.
            if (rest_.front() >= 'A') {
                // Digits, signs and the decimal point all sort before 'A' in ASCII, so anything
                // from 'A' upwards is taken as a command.
                command = rest_.front();
                rest_.remove_prefix(1);
            }
            if (command == 'M') {
                lines.push_back({NextPoint()});
                // Further pairs after a move are lines, so "M 0 0 10 0" gives one polyline of two
                // points.
                command = 'L';
            } else if (lines.empty()) {
                Fail();
            } else {
                Follow(command, lines.back());
                // Z takes no numbers and so cannot be repeated; clearing it sends stray numbers
                // after it to `Fail`.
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
                return line.push_back(Point{line.front()});
            default:
                Fail();
        }
    }

    /// False at the end of the path.
    bool SkipSeparators() {
        // When only separators are left the search gives `npos`, which the minimum turns into the
        // whole remaining length.
        rest_.remove_prefix(std::min(rest_.find_first_not_of(" ,"), rest_.size()));
        return !rest_.empty();
    }

    float NextNumber() {
        SkipSeparators();
        float number = 0;
        const auto read = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
        if (read.ec != std::errc{}) {
            Fail();
        }
        rest_.remove_prefix(read.ptr - rest_.data());
        return number;
    }

    // Braces evaluate from left to right, so x is read before y; function arguments in parentheses
    // carry no such promise.
    Point NextPoint() { return {NextNumber(), NextNumber()}; }

    [[noreturn]] void Fail() const {
        throw std::invalid_argument("bad path data: " + std::string(whole_));
    }

    std::string_view whole_;
    std::string_view rest_;
};

}  // namespace

Shape Area(std::string_view path) {
    return Line(path, 0);
}

Shape Line(std::string_view path, float width) {
    return {{{.lines = PathReader(path).Read(), .strokeWidth = width}}};
}

Shape Stroke(std::string_view path, float width) {
    Shape strokes;
    // Each M in the path starts a stroke of its own, with its own pointed ends.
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

}  // namespace Orvessa::Keepwright::Content::Paint
