// Small motions that are added to a node and tuned through their fields.
#pragma once

#include <optional>

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {
class CanvasGroup;
class Graphic;
class LayoutRect;
}  // namespace Orvessa

namespace Orvessa::Keepwright {

/// Moves straight up, in game time. The others go by unscaled time.
class ZARN_Rise : public Component {
public:
    float speed = 1;  ///< world units a second

private:
    void Update() override;
};

/// Turns about its own z axis.
class ZARN_Spin : public Component {
public:
    float speed = 8;  ///< degrees a second

private:
    void Update() override;
};

/// Bobs up and down around the place where it first was.
class ZARN_Float : public Component {
public:
    float amp = 9;
    float freq = 0.7f;  ///< cycles a second
    float phase = 0;    ///< seconds

private:
    void Update() override;

    std::optional<Vec3> home_;
};

/// Swells and shrinks; a graphic on the node fades a little as it shrinks.
class ZARN_Pulse : public Component {
public:
    float amp = 0.05f;   ///< as a share of its size
    float freq = 0.55f;  ///< cycles a second

private:
    void Start() override;
    void Update() override;

    Handle<Graphic> graphic_;
    Color color_;
    float scale_ = 1;
};

/// Fades a widget in while it slides and grows into its place, then removes itself.
class ZARN_PopIn : public Component {
public:
    float delay = 0;
    float dur = 0.28f;
    float fromX = -40;
    float fromScale = 0.94f;

private:
    void Start() override;
    void Update() override;

    Handle<CanvasGroup> group_;
    Handle<LayoutRect> rect_;
    Vec2 home_{0.0f};
    float time_ = 0;
};

}  // namespace Orvessa::Keepwright
