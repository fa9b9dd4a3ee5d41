// A held press that puts troops down.
#pragma once

#include "base/input/action_set.hpp"
#include "core/held_repeat.hpp"

namespace Orvessa::Keepwright {

/// Puts troops down while a press lasts, each where the pointer is, so that a moving one draws a
/// line of them. A press that moves at once pans the view, and one on a button is left alone.
class HeldDeployment {
public:
    /// Once a frame. A press repeats only troops: a spell is used once.
    void Update(bool chosen, bool repeats);
    /// Why nobody can stand there. A held press is refused again and again, and each message would
    /// begin anew.
    static void Refuse(std::string_view why);

private:
    enum class Press { None, Waiting, Deploying, Other };

    Press press_ = Press::None;
    InputActionSet::Press start_;
    HeldRepeat repeat_;
};

}  // namespace Orvessa::Keepwright
