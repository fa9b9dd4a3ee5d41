// Pulls a building's guard down, when it has one.
#pragma once

#include <memory>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Skills {

/// It stands in its own place again when this goes.
class PulledGuard {
public:
    PulledGuard() = default;
    explicit PulledGuard(Handle<Node> building);

    explicit operator bool() const { return shift_ != nullptr; }
    void Lower(float distance) const;

private:
    struct Shift;
    std::shared_ptr<Shift> shift_;  ///< shared, since effects can be copied
};

}  // namespace Orvessa::Keepwright::Skills
