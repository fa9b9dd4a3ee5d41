/*
 * Collects the paths of the nodes that a predicate accepts, and tests a path for a whole name in
 * it.
 */
#include "engine/animation/bone_mask.hpp"

#include <fmt/format.h>

namespace Orvessa {

BoneMask BoneMask::Where(Handle<Node> root, const std::function<bool(std::string_view)>& isOn) {
    BoneMask mask;
    const std::size_t prefixLength = root->Path().size() + 1;
    for (const Handle<Node>& node : root->Tree()) {
        if (node == root) {
            continue;
        }
        ++mask.nodeCount_;
        if (std::string path = node->Path().substr(prefixLength); isOn(path)) {
            mask.on_.insert(std::move(path));
        }
    }
    return mask;
}

bool BoneMask::IsInSubtree(std::string_view path, std::string_view name) {
    // Slashes around both keep the match to whole names: "/Hips/Spine/" contains "/Spine/" but not
    // "/Spin/".
    return fmt::format("/{}/", path).find(fmt::format("/{}/", name)) != std::string::npos;
}

}  // namespace Orvessa
