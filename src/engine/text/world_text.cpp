/*
 * Gives a world text its material, its bounds and its quads, which go to the draw queue with the
 * node's matrix.
 */
#include "engine/text/world_text.hpp"

#include "engine/render/record/draw_queue.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

WorldText::WorldText(std::string_view text, const TextFormat& format)
    : TextElement(std::string(text), format, kUnitsPerPoint) {
    SetMaterial(WorldTextMaterial());
}

Bounds WorldText::WorldBounds() const {
    constexpr float kRoomForOutline = 0.125f;  // ems
    // At a font size of 10 the margin is 0.125 * 10 * 0.1 = 0.125 world units before the node's
    // own scale.
    const Rect box = TextBounds().Expanded(kRoomForOutline * FontSize() * kUnitsPerPoint);
    return Bounds::Between(Vec3(box.Min(), 0), Vec3(box.Max(), 0))
        .Transformed(GetNode()->WorldMatrix());
}

void WorldText::Submit(DrawQueue& queue) {
    for (const TextQuads& quads : Quads(color, 0)) {
        queue.AddQuads({.texture = quads.page}, quads.vertices, GetNode()->WorldMatrix());
    }
}

}  // namespace Orvessa
