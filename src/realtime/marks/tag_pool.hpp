// Labels that are lent, frame by frame, to whatever has to be named on the screen.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

class MpTagPool {
public:
    /// They are `name` and a number, and behind the controls.
    struct Style {
        std::string name;
        Vec2 box{0.0f};
        float size = 20;
        float outline = 0.3f;
    };
    explicit MpTagPool(Style style) : style_(std::move(style)) {}

    /// Before the first tag of a frame.
    void Begin() { used_ = 0; }
    /// A tag at that point of the screen. It may hold what a player has written.
    Handle<Label> Next(Handle<LayoutRect> safe, Vec3 screen);
    int Used() const { return used_; }
    /// After the last one.
    void HideRest();

private:
    Style style_;
    std::vector<Handle<Label>> tags_;
    int used_ = 0;  ///< in this frame
};

}  // namespace Orvessa::Keepwright
