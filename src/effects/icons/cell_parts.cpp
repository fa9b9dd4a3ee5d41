/*
 * Supplies the parts that the decorations of an item cell share: images that let the pointer
 * through, edge strips, soft dots, and the arithmetic that sends dots round the border. The parts
 * are created once and returned as handles, which Tint and RunComets then recolour and place again
 * each frame.
 */
#include "effects/icons/cell_parts.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright::CellParts {
namespace {

// Turns a walk clockwise from the top-left corner into a point measured from the bottom-left. Each
// clamp takes the part of the walk that falls on its side: in a frame of 100 by 50, a distance of
// 120 is 100 right and 20 down, so (100, 30).
Vec2 OnBorder(Vec2 frame, float distance) {
    const float right = Clamp(distance, 0, frame.x);
    const float down = Clamp(distance - frame.x, 0, frame.y);
    const float left = Clamp(distance - frame.x - frame.y, 0, frame.x);
    const float up = Clamp(distance - 2 * frame.x - frame.y, 0, frame.y);
    return {right - left, frame.y - down + up};
}

}  // namespace

Handle<Image> Img(Handle<Node> parent, std::string name, Ref<Sprite> sprite,
                  const Placement& placement) {
    const auto image = AddWidget<Image>(parent, std::move(name), placement, std::move(sprite));
    image->catchesPointer = false;
    return image;
}

Images AddEdges(Handle<Node> parent, float thickness) {
    const Placement strips[] = {
        {.anchorMin = Anchor::kTopLeft, .offsetMin = {0, -thickness}},
        {.anchorMax = Anchor::kBottomRight, .offsetMax = {0, thickness}},
        {.anchorMax = Anchor::kTopLeft, .offsetMax = {thickness, 0}},
        {.anchorMin = Anchor::kBottomRight, .offsetMin = {-thickness, 0}},
    };
    Images edges;
    for (const Placement& strip : strips) {
        edges.push_back(Img(parent, fmt::format("Edge{}", edges.size()), nullptr, strip));
    }
    return edges;
}

Images AddSpecks(Handle<Node> parent, std::string_view name, int count) {
    static const Ref<Sprite> soft = AlphaSprite(64, SoftDot);
    Images specks;
    for (int i = 0; i < count; ++i) {
        specks.push_back(Img(parent, fmt::format("{}{}", name, i), soft,
                             Placement::At(Anchor::kBottomLeft, Vec2(0), Vec2(0))));
    }
    return specks;
}

// The cell needs a parent, and its placement is read once: nothing here makes the twin follow a
// cell that moves later.
Handle<LayoutRect> AddTwin(Handle<Node> cell, std::string name) {
    return AddRect(cell->Parent(), std::move(name), cell->GetOrAdd<LayoutRect>()->GetPlacement());
}

void Tint(const Images& images, Color color) {
    for (const Handle<Image>& image : images) {
        image->color = color;
    }
}

void RunComets(const Images& comets, Vec2 frame, const CometRun& run) {
    const float perimeter = 2 * (frame.x + frame.y);
    // A frame may have no size yet before its layout; the comets then keep both their place and
    // their colour.
    if (perimeter <= 1) {
        return;
    }
    for (int i = 0; i < Count(comets); ++i) {
        const float lap = Repeat(run.laps + static_cast<float>(i) / Count(comets), 1);
        comets[i]->GetRect()->Place(
            Placement::At(Anchor::kBottomLeft, OnBorder(frame, lap * perimeter), Vec2(run.size)));
    }
    Tint(comets, run.color);
}

float SquareDistance(Vec2 point) {
    return std::max(std::abs(point.x), std::abs(point.y));
}

Phase::Phase() : t0_(Random::Shared().Range(0.0f, 10.0f)) {}

float Phase::Now() const {
    return Time::Unscaled() + t0_;
}

}  // namespace Orvessa::Keepwright::CellParts
