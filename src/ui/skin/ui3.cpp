#include "ui/skin/ui3.hpp"

#include "launch/device.hpp"
#include "ui/art.hpp"
#include "ui/skin/hud_tubes.hpp"

namespace Orvessa::Keepwright {

bool ZARN_Ui3::On() {
    return ZARN_Device::Arg("-zarnui3", "1") != "0";
}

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
    return ZARN_Device::Arg("-zarnui3bar", "b") == "a" ? S("ui3_bamboo_plate", {80, 12, 80, 12})
                                                       : S("ui3_bamboo_bar", {86, 12, 86, 12});
}

Handle<Button> ZARN_Ui3::Proxy(const std::string& key) {
    const auto found = proxies.find(key);
    return found == proxies.end() ? Handle<Button>() : found->second;
}

}  // namespace Orvessa::Keepwright
