// Stands in for a blade when a hero fights with bare hands: the reach of the one that strikes.
#pragma once

#include "heroes/blade/held_blade.hpp"

namespace Orvessa::Keepwright {

class StrikingPalm {
public:
    /// Any bone may be missing.
    struct Arm {
        Handle<Node> foreArm;
        Handle<Node> hand;
        Handle<Node> finger;
        std::optional<Vec3> lastPlace{};  ///< of the hand, in the model's space
    };

    explicit StrikingPalm(Handle<Node> model);

    /// The weapon is too short to cut a ribbon of its own.
    bool Outreaches(const BladeEnds& blade) const;
    /// Along the hand that has moved farther since the last call; nothing without a right arm.
    std::optional<BladeEnds> PalmSeg();

    const Arm& Right() const { return right_; }
    const Arm& Left() const { return left_; }

private:
    float Travel(Arm& arm) const;

    Handle<Node> model_;
    Arm right_;
    Arm left_;
};

}  // namespace Orvessa::Keepwright
