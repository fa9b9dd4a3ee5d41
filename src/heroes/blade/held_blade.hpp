// The weapon in a sect hero's hands: where its two ends are, and how a spear is gripped.
#pragma once

#include <optional>

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// Two points of the hero's room.
struct BladeEnds {
    /// 0 at the butt, 1 at the tip.
    Vec3 At(float share) const { return LerpUnclamped(butt, tip, share); }

    Vec3 tip{0};
    Vec3 butt{0};
};

class HeldBlade {
public:
    explicit HeldBlade(Handle<Node> model) : model_(model) {}

    /// The first weapon on show that is neither a tassel nor the left of a pair; or none.
    Handle<MeshRenderer> RndBlade();
    /// The ends of that mesh in its present pose. The tip is the one farther from the right hand.
    std::optional<BladeEnds> RndBladeRoom();

private:
    Handle<Node> model_;
    Handle<MeshRenderer> rndBlade_;
    Handle<Node> rightHand_;
};

/// Keeps a spearman's left hand at a likely distance from the right one, along the shaft. Only for
/// the sects that hold a spear in both hands, and only while that hand is on the shaft.
void RndGrip(const HeroRig& rig, const BladeEnds& spear);

}  // namespace Orvessa::Keepwright
