#include "ui/skin/ui3.hpp"

#include "launch/option.hpp"
#include "ui/art.hpp"
#include "ui/skin/hud_tubes.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The form of a resource counter without a tube: "a", a plate, or "b", a bar.
constexpr TextOption CounterForm{"-zarnui3bar", "b"};

}  // namespace

Ref<Sprite> ZARN_Ui3::S(const std::string& name, SpriteBorder border) {
    static std::map<std::string, Ref<Sprite>> sprites;
    if (!sprites.contains(name)) {
        sprites[name] = LoadWholeSprite("ZARN_UI3/" + name, name, border);
    }
    return sprites[name];
}

Ref<Sprite> ZARN_Ui3::Bamboo() {
    if (Ref<Sprite> tube = ZARN_HudTubes::On() ? ZARN_HudTubes::Tube() : nullptr) {
        return tube;
    }
    return CounterForm() == "a" ? S("ui3_bamboo_plate", {80, 12, 80, 12})
                                : S("ui3_bamboo_bar", {86, 12, 86, 12});
}

Handle<Button> ZARN_Ui3::Proxy(const std::string& key) {
    const auto found = proxies.find(key);
    return found == proxies.end() ? Handle<Button>() : found->second;
}

}  // namespace Orvessa::Keepwright
