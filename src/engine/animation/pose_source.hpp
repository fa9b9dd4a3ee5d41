// A piece of an animation graph: something that gives a pose.
#pragma once

#include "engine/animation/skeleton.hpp"

namespace Orvessa {

/// Only the graph, and the mixer above a source, call these two.
class PoseSource {
public:
    virtual ~PoseSource() = default;

    /// Binds its clips to the skeleton, unless they are, and moves their times on.
    virtual void Prepare(Skeleton& skeleton, float seconds) = 0;
    /// Fills in every bone. What no clip has keys for is at rest.
    virtual void Sample(const Skeleton& skeleton, Pose& pose) = 0;
};

}  // namespace Orvessa
