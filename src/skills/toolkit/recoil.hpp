#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Skills {

/// Pushes a thing of the 2D view back for a moment. It stands in its own place again after that,
/// and also when this goes earlier.
class Recoil {
public:
    /// `target` may be empty.
    Recoil(Handle<Node> target, Vec2 direction);
    Recoil(const Recoil&) = delete;
    Recoil& operator=(const Recoil&) = delete;
    ~Recoil() { Displace(0); }

    void Tick(float seconds);

private:
    void Displace(float distance);

    Handle<Node> tgt;
    Vec2 direction_;
    float age_ = 0;
    Vec3 reactAppliedP{0};
};

}  // namespace Orvessa::Keepwright::Skills
