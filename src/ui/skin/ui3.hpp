// The third art set: bamboo counters, a card frame and a title plate.
#pragma once

#include <map>
#include <string>

#include "engine/render/assets/sprite.hpp"
#include "engine/scene/node.hpp"
#include "engine/ui/controls.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The set's switch and its sprites. Missing art is null, without a log line.
class ZARN_Ui3 {
public:
    /// Dresses the screens in this set.
    static constexpr OnUnlessZero On{"-zarnui3"};

    /// The sprite "ZARN_UI3/<name>", made once, with the nine-slice border of that first call.
    static Ref<Sprite> S(const std::string& name, SpriteBorder border);

    /// The plate of a resource counter: the tube, or else a plain plate or bar.
    static Ref<Sprite> Bamboo();
    static Ref<Sprite> Title() { return S("ui3_title_plate", {70, 22, 70, 22}); }
    static Ref<Sprite> Card() { return S("ui3_card_frame", {44, 44, 44, 44}); }

    /// The button that stands in for one of a screen's own, if there is one.
    static Handle<Button> Proxy(const std::string& key);
    static inline std::map<std::string, Handle<Button>> proxies;
};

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
