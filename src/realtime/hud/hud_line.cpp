/*
 * Makes one HUD text line: an empty, bold label that does not wrap, outlined only if a width above
 * zero is given.
 */
#include "realtime/hud/hud_line.hpp"

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

Handle<Label> AddLine(Handle<Node> safe, const MpHudLine& line) {
    constexpr Color kOutline = kBlack.WithAlpha(220.0f / 255);
    // Both anchors are the same point, so the offsets alone set the box's size, whatever the
    // parent's.
    const auto label = Kit::Text(safe, line.name, "", line.size, line.color, line.align,
                                 {.anchorMin = line.anchor,
                                  .anchorMax = line.anchor,
                                  .offsetMin = line.min,
                                  .offsetMax = line.max},
                                 Kit::kBold);
    label->SetWrap(false);
    if (line.outline > 0.0f) {
        label->SetOutline(line.outline, kOutline);
    }
    return label;
}

}  // namespace Orvessa::Keepwright
