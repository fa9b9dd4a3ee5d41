// The pointers of a frame: the player's fingers or mouse, and those of a script.
#pragma once

#include <optional>
#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::Combat {

/// A finger or the mouse, in one frame.
struct Ptr {
    static constexpr int kMouse = -1;
    enum Phase { Began, Held, Ended };

    int id = kMouse;
    Vec2 pos{0};
    Phase phase = Began;
    bool canceled = false;  ///< by the platform
};

/// The left button, in a frame in which it goes down, is held or goes up.
struct MouseStroke {
    bool down = false;
    bool up = false;
    Vec2 pos{0};
};

class PointerSource {
public:
    /// Fills `ptrs`, once a frame. Without real input the mouse is `simMouse`.
    void Gather(bool realInput);

    /// Moves the script's pointer of that id, or adds it.
    void Simulate(const Ptr& pointer);

    std::vector<Ptr> ptrs;
    std::vector<Ptr> simPtrs;             ///< each stays until it has been released
    std::optional<MouseStroke> simMouse;  ///< good for one frame

private:
    void GatherReal();
    void MouseToPtrs(const MouseStroke& mouse);
};

}  // namespace Orvessa::Keepwright::Combat
