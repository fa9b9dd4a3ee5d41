// The flags on halls and barracks, which stream in the wind.
#pragma once

#include "engine/render/renderer.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

class Flags {
public:
    /// Gives every part of a flag's model its material. `phase` is its place in the waves, in
    /// radians. The cloth is returned; there is none in another model.
    static Handle<Renderer> Paint(Handle<Node> flag, bool isRed, float phase);

    /// On the buildings of the town, with which they go.
    void BuildFlags();
    void Clear();
    /// Once a frame: turns them downwind.
    void Turn();

private:
    struct Flag {
        Handle<Node> t;
        Quat baseRot;
        float offset = 0;  ///< degrees; where the cloth points when the flag is not turned
        float yaw = 0;     ///< degrees that it is turned by
        float phase = 0;   ///< radians
    };

    static std::optional<Flag> Raise(const Site& site, bool isHall);

    std::vector<Flag> flags;
};

}  // namespace Orvessa::Keepwright
