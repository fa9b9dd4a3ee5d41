// What the events of the home screen share: the round button that leads to one, and when its panel
// is made anew.
#pragma once

#include <functional>

#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

/// The button glows while the event is on.
struct EventIcon {
    struct Look {
        std::string canvas;
        std::string name;
        int order = 0;
        Vec2 anchor{0.0f};
        Vec2 position{0.0f};  ///< of its middle
        float size = 170;     ///< of the glow
        float buttonSize = 124;
        Color glow;
        Color disc;
        std::string art;  ///< a picture in place of the disc, if there is one
        Color ink{1.0f, 0.88f, 0.55f};
        float textSize = 20;
        /// On the button: under the picture. Without one the text lies over the whole disc.
        Placement textPlace = Fractions({-0.25f, -0.42f}, {1.25f, 0.02f});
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
    Handle<Node> newMark;  ///< something waits for the player there; hidden at first
    Color glow;
};

/// When a panel that is made anew from what the server tells is due.
class PanelRefresh {
public:
    /// In the next frame.
    void Soon() { nextRefresh = 0.0f; }

    /// Twice a second, but never during a press.
    bool IsDue() {
        constexpr float kSeconds = 0.5f;
        if (Input::IsPointerDown() || Time::Unscaled() < nextRefresh) {
            return false;
        }
        nextRefresh = Time::Unscaled() + kSeconds;
        return true;
    }

private:
    float nextRefresh = 0.0f;  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
