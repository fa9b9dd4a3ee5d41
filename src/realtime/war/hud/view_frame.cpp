/*
 * Outlines on the minimap the part of the land that the camera shows. Seen finds the ground under
 * four points of the screen and boxes them in shares of the map from 0 to 1; RefreshHud lays four
 * thin images along that box by their anchors, so the frame scales with the map.
 */
#include "realtime/war/hud/view_frame.hpp"

#include "engine/platform/screen.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {

void MpViewFrame::RefreshHud() {
    const Handle<LayoutRect> map = lab.Find<MpMinimap>()->bfMini;
    if (!lab.Find<MpWar>()->kv || !lab.worldReady || !map) {
        return;
    }
    for (int i = 0; i < Count(kvViewEdge); ++i) {
        // Made when missing, as a child of the present map.
        if (!kvViewEdge[i]) {
            kvViewEdge[i] =
                AddWidget<Image>(map, fmt::format("ve{}", i), {}, kWhite.WithAlpha(0.85f));
            kvViewEdge[i]->catchesPointer = false;
        }
    }
    const std::optional<Rect> seen = Seen();
    const Rect frame = seen.value_or(Rect());
    const Vec2 corners[] = {
        frame.Min(), {frame.Right(), frame.y}, frame.Max(), {frame.x, frame.Top()}};
    for (int i = 0; i < Count(kvViewEdge); ++i) {
        // Corners go round from the lower left, so even edges are level and odd ones upright. Edge
        // 3 wraps to corner 0.
        const Vec2 from = corners[i];
        const Vec2 to = corners[(i + 1) % 4];
        const Vec2 half = i % 2 == 0 ? Vec2(0, 1) : Vec2(1, 0);  // two pixels thick
        kvViewEdge[i]->GetNode()->SetActive(seen.has_value());
        kvViewEdge[i]->GetRect()->Place({.anchorMin = glm::min(from, to),
                                         .anchorMax = glm::max(from, to),
                                         .offsetMin = -half,
                                         .offsetMax = half});
        kvViewEdge[i]->GetNode()->SetAsLastSibling();  // over all marks
    }
}

std::optional<Rect> MpViewFrame::Seen() const {
    constexpr float kAboveCards = 0.12f;  // of the screen's height
    constexpr Vec2 kCorners[] = {{0, kAboveCards}, {1, kAboveCards}, {0, 1}, {1, 1}};
    // The bounds start inside out, so that the first corner sets both.
    Vec2 least(1.0f);
    Vec2 most(0.0f);
    for (const Vec2 corner : kCorners) {
        const auto ground = lab.Find<MpWarCamera>()->GroundOf(corner * Screen::Size());
        // A single corner that meets no ground, such as one showing sky, hides the whole frame.
        if (!ground) {
            return std::nullopt;
        }
        // Clamping keeps the frame within the map when the view reaches past its edge.
        const Vec2 share =
            glm::clamp(lab.Find<MpMinimap>()->ShareOf(*ground), Vec2(0.0f), Vec2(1.0f));
        least = glm::min(least, share);
        most = glm::max(most, share);
    }
    return Rect::Between(least, most);
}

}  // namespace Orvessa::Keepwright
