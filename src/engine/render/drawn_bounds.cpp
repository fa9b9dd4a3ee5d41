/*
 * Unites the world bounds of the renderers found in a node's tree, inactive ones included.
 */
#include "engine/render/drawn_bounds.hpp"

#include "engine/scene/node.hpp"

namespace Orvessa {

Bounds DrawnBounds(Handle<Node> root) {
    const auto renderers = root->GetAllInTree<Renderer>(Inactive::Include);
    if (renderers.empty()) {
        return {.center = root->Position(), .extents = Vec3(0.5f)};
    }
    // Starts from a real box, as an empty one would pull in the world's origin.
    Bounds bounds = renderers.front()->WorldBounds();
    for (const Handle<Renderer>& renderer : renderers) {
        bounds.Encapsulate(renderer->WorldBounds());
    }
    return bounds;
}

}  // namespace Orvessa
