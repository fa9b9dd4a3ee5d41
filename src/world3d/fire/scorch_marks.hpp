// Burnt patches on the ground of the 3D town.
#pragma once

#include <deque>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ScorchMarks {
public:
    /// The oldest goes when there are too many. `radius` is in metres.
    void Add(Handle<Node> root, Vec3 point, float radius);

    int Listed() const { return Count(scorches); }
    int Alive() const;

private:
    std::deque<Handle<Node>> scorches;  ///< oldest first
};

}  // namespace Orvessa::Keepwright
