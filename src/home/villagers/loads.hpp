// What people carry from their work.
#pragma once

#include <string>

#include "home/villagers/outfit.hpp"

namespace Orvessa::Keepwright {

/// A shoulder pole with two baskets, a sheaf, a lump of ore, or a barrow that is pushed ahead.
class CarriedLoad {
public:
    /// Below the bearer's model. `height` is the bearer's, in metres.
    CarriedLoad(const std::string& kind, Handle<Node> bearer, float height);

    bool IsShown() const { return node_->ActiveSelf(); }
    void SetShown(bool shown) { node_->SetActive(shown); }
    /// Keeps it on the bearer's shoulders, or turns the barrow's wheels.
    void Hold(Handle<Node> spine);

private:
    bool TakeBarrow();
    void TakeBurden(const std::string& kind);
    void RollWheels();

    Handle<Node> bearer_;
    float height_;
    Handle<Node> node_{};
    Vec3 fromSpine_{0.0f};                ///< to the bearer's right, up and ahead
    std::vector<Handle<Node>> wheels_{};  ///< of a barrow
    Vec3 lastPosition_{0.0f};
};

}  // namespace Orvessa::Keepwright
