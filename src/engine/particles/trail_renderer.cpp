/*
 * Records where a node has been as a list of ageing points and draws it as ribbons. Each late
 * update ages the points, lets the newest follow the node while emitting, then trims the expired
 * end. Drawing splits the list at unjoined points. The first point is never joined, which Follow
 * and ShortenTail rely on when they reach for a predecessor.
 */
#include "engine/particles/trail_renderer.hpp"

#include "engine/render/record/ribbon.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {

TrailRenderer::TrailRenderer(TrailLook description, Ref<Material> material)
    : look(std::move(description)) {
    SetMaterial(std::move(material));
}

Bounds TrailRenderer::WorldBounds() const {
    Bounds bounds{.center = points_.empty() ? GetNode()->Position() : points_.front().position};
    for (const Point& point : points_) {
        bounds.Encapsulate(point.position);
    }
    bounds.extents += look.width * look.widthAlong.Peak();
    return bounds;
}

std::unique_ptr<Component> TrailRenderer::Copy() const {
    auto copy = std::make_unique<TrailRenderer>(*this);
    // The path was copied too. Once it is cleared, the copy's first point starts unjoined,
    // whatever `wasEmitting_` says.
    copy->Clear();
    return copy;
}

void TrailRenderer::LateUpdate() {
    for (Point& point : points_) {
        point.age += Time::Delta();
    }
    if (emitting) {
        Follow();
    }
    // Set only after Follow, which needs the previous frame's value to leave a gap when emission
    // resumes.
    wasEmitting_ = emitting;
    ShortenTail();
}

/// The head slides along with the node. It stays once it is far enough from the point before it,
/// or where the node halts: otherwise the last piece would never grow old.
void TrailRenderer::Follow() {
    const Point head{.position = GetNode()->Position(), .joined = wasEmitting_ && !points_.empty()};
    if (head.joined && points_.back().joined) {
        const float reached = Distance(points_.back().position, (points_.end() - 2)->position);
        const bool halted = points_.back().position == head.position;
        // With a minimum of 0.1, a moving head 0.06 from its predecessor is replaced by the new
        // position; at 0.12 it stays and a new head joins it.
        if (reached <= kNoLength || (reached < look.minVertexDistance && !halted)) {
            points_.pop_back();
        }
    }
    points_.push_back(head);
}

/// The last segment shrinks as it expires, so that the tail does not jump from point to point.
void TrailRenderer::ShortenTail() {
    const auto oldest =
        std::ranges::find_if(points_, [&](auto& at) { return at.age <= look.time; });
    auto kept = oldest;
    if (oldest != points_.end() && oldest->joined) {
        Point& tail = *--kept;
        // With a time of 1, a tail aged 1.02 and a next point aged 0.92 give 0.2: the tail moves a
        // fifth of the way.
        const float share = InverseLerp(tail.age, oldest->age, look.time);
        tail = {.position = Lerp(tail.position, oldest->position, share), .age = look.time};
    }
    points_.erase(points_.begin(), kept);
}

void TrailRenderer::Submit(DrawQueue& queue) {
    for (auto first = points_.begin(); first != points_.end();) {
        const auto end =
            std::find_if(first + 1, points_.end(), [](auto& at) { return !at.joined; });
        SubmitStretch(queue, {first, end});
        first = end;
    }
}

void TrailRenderer::SubmitStretch(DrawQueue& queue, std::span<const Point> stretch) const {
    static std::vector<RibbonPoint> ribbon;
    ribbon.clear();
    float length = 0;
    for (auto point = stretch.rbegin(); point != stretch.rend(); ++point) {
        const float step = ribbon.empty() ? 0 : Distance(ribbon.back().position, point->position);
        if (ribbon.empty() || step > kNoLength) {
            length += step;
            ribbon.push_back({.position = point->position, .u = length});
        }
    }
    // Shares need the total length, hence a second pass: distances 0, 1 and 4 become 0, 0.25 and
    // 1.
    for (RibbonPoint& point : ribbon) {
        point.u = InverseLerp(0, length, point.u);
        point.width = look.width * look.widthAlong.At(point.u);
        point.color = look.color.At(point.u) * color;
    }
    AddRibbon(queue, ribbon, {.capVertices = look.capVertices});
}

}  // namespace Orvessa
