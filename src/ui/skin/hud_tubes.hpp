// The home screen's resource counters as bamboo tubes.
#pragma once

#include <string>

#include "engine/render/assets/sprite.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Supplies the tubes' art, and lines up each counter's parts with it.
class ZARN_HudTubes {
public:
    static constexpr const char* DEFAULT = "a";

    /// The chosen variant: "a", "b" or "c". Empty for any other value.
    static std::string Opt();
    static bool On();

    static Ref<Sprite> Tube();
    static Ref<Sprite> Fill();
    /// The bottom and top of the fill's strip, as fractions of the tube's height.
    static Vec2 FillY();

    /// Lays out every counter of the home screen.
    static void Apply();

    /// Puts each of a counter's "~ZARN_Cap_" captions left of its number, or under the counter
    /// when that is allowed and there is no room. That is decided once for a screen size and text.
    static void Cap(Handle<Node> bar, const std::string& valueName, float leftPad, bool allowBelow);
};

}  // namespace Orvessa::Keepwright
