// A bold line of text on a room's HUD.
#pragma once

#include <string>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

struct MpHudLine {
    std::string name;
    Vec2 anchor{0.0f};  ///< of the screen
    Vec2 min{0.0f};     ///< its corners, from the anchor
    Vec2 max{0.0f};
    float size = 0;
    Color color = kWhite;
    TextAlign align = TextAlign::Center;
    float outline = 0.0f;
};

/// It stays one line.
Handle<Label> AddLine(Handle<Node> safe, const MpHudLine& line);

}  // namespace Orvessa::Keepwright
