// Turns the two bones of a limb so that its end reaches a point.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Thigh, shin and foot; or arm, forearm and hand.
struct Limb {
    /// "Left" or "Right". Bones that the model lacks stay empty.
    static Limb Leg(Handle<Node> model, const std::string& side);
    static Limb Arm(Handle<Node> model, const std::string& side);

    bool IsWhole() const { return upper && middle && end; }
    float UpperLength() const { return Distance(upper->Position(), middle->Position()); }
    float LowerLength() const { return Distance(middle->Position(), end->Position()); }

    Handle<Node> upper;
    Handle<Node> middle;
    Handle<Node> end;
};

/// The foot keeps its world rotation, and stops short of a target that it cannot reach.
void SolveLeg(const Limb& leg, Vec3 target);

/// The bend stays in its present plane.
void TwoBoneIK(const Limb& limb, Vec3 target);

}  // namespace Orvessa::Keepwright
