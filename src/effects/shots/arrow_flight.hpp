// One 3D arrow, from the bow until it has shrunk away.
#pragma once

#include <optional>
#include <vector>

#include "base/battle_pieces.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// It arcs after the target of a 2D shot. Its node's origin is the tip.
class ArrowFlight : public Component {
public:
    explicit ArrowFlight(const Shot& shot) : shot_(shot) {}

    /// With a model that is one unit long. False when either end has no place in the 3D world.
    bool Begin(Handle<Node> model);
    /// Well away from both ends.
    bool InFlight() const { return !done_ && t_ > 0.15f && t_ < 0.85f; }

private:
    void Update() override;
    Handle<Node> Target() const { return shot_.targetGround ? shot_.targetGround : shot_.aim; }
    bool AtBuilding() const { return !shot_.fromTower; }
    std::optional<Vec3> End() const;
    void AddTrails();
    void Hit();
    Steps StickOut();

    Shot shot_;
    float len_ = 1;
    float time_ = 1;  ///< of the whole flight
    float t_ = 0;     ///< the share of it that is flown
    bool done_ = false;
    Vec3 s3_{0};
    Vec3 e3_{0};
    float hEnd_ = 0;  ///< the end's height above the ground
    float arc_ = 0;   ///< the middle's height above the straight line
    Handle<Node> body_;
    Handle<Node> spin_;  ///< whirls two thin trails around the shaft
    std::vector<Handle<Node>> trails_;
};

}  // namespace Orvessa::Keepwright
