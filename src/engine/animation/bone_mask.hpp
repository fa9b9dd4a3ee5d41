// The bones that a layer of an animation may move.
#pragma once

#include <functional>
#include <set>

#include "engine/scene/node.hpp"

namespace Orvessa {

class BoneMask {
public:
    /// Asks about every node below `root`, by its path ("Hips/Spine/RightShoulder").
    static BoneMask Where(Handle<Node> root, const std::function<bool(std::string_view)>& isOn);
    /// Whether the node at a path, or one of its ancestors, has exactly that name.
    static bool IsInSubtree(std::string_view path, std::string_view name);

    bool Has(std::string_view path) const { return on_.contains(path); }
    int OnCount() const { return Count(on_); }
    /// How many nodes were asked about.
    int NodeCount() const { return nodeCount_; }

private:
    std::set<std::string, std::less<>> on_;
    int nodeCount_ = 0;
};

}  // namespace Orvessa
