// Steps that work the combat HUD with simulated fingers, each known by its id. Points are screen
// pixels from the bottom left.
#pragma once

#include "engine/math/vectors.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// It stays where it was last put, and has to outlive its steps.
class Finger {
public:
    explicit Finger(int id) : id_(id) {}

    // Both wait until the HUD has seen it.
    Steps Press(Vec2 point) const;
    Steps Release(Vec2 point) const;

    // These do not wait: give the HUD a frame before the next.
    void Put(Vec2 point) const;
    void MoveTo(Vec2 point) const;
    void Lift(Vec2 point) const;
    Steps HoldAt(Vec2 point, float seconds) const;
    /// Eased at both ends.
    Steps Slide(Vec2 from, Vec2 to, float seconds) const;

private:
    int id_;
};

/// The quickest tap that counts.
Steps McTap(int id, Vec2 point);
/// One of a person's length.
Steps TapAt(int id, Vec2 point);
/// Slides for `seconds`, then rests at `to` for `hold` before it lifts; both in game time.
Steps DragAt(int id, Vec2 from, Vec2 to, float seconds, float hold);

}  // namespace Orvessa::Keepwright
