// A round button of the home screen that leads to an event and glows while that is on.
#pragma once

#include <functional>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

struct EventIcon {
    struct Look {
        std::string canvas;
        std::string name;
        int order = 0;
        Vec2 anchor{0.0f};
        Vec2 position{0.0f};  ///< of its middle
        Color glow;
        Color disc;
        std::string art;  ///< a picture in place of the disc, if there is one
    };

    /// Hidden at first.
    void Build(Handle<Node> parent, const Look& look, std::function<void()> onClick);
    void Show(bool shows);
    /// Breathes. Call it in each frame in which it shows. Calm, it glows but faintly.
    void Tick(std::string_view text, bool isCalm = false);

    Handle<Node> hud;
    Handle<Node> icon;
    Handle<Image> iconGlow;
    Handle<Label> iconT;
    Color glow;
};

}  // namespace Orvessa::Keepwright
