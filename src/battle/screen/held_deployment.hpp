// A press that is held on the ground of a battle puts down troop after troop.
#pragma once

#include "core/held_repeat.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// They march five abreast. They follow the pointer, so that a moving one draws a line of troops. A
/// press that moves at once pans the view, and one on a button is left alone.
class HeldDeployment {
public:
    /// Once a frame.
    void Update(bool troopChosen);

private:
    enum class Press { None, Waiting, Deploying, Other };

    Press press_ = Press::None;
    Vec2 start_{0.0f};  ///< in screen pixels
    HeldRepeat repeat_;
    int troops_ = 0;  ///< that this press has put down
};

}  // namespace Orvessa::Keepwright
