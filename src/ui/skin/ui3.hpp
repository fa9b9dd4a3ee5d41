// The third art set: bamboo counters, a card frame and a title plate.
#pragma once

#include <map>
#include <string>

#include "engine/render/assets/sprite.hpp"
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

}  // namespace Orvessa::Keepwright
