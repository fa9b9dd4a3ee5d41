#include "engine/render/precise_position.hpp"

namespace Orvessa {
namespace {

constexpr float kPreciseBeyond = 256;

/// The node's world position, summed without rounding.
glm::dvec3 PrecisePosition(const Node& node) {
    const Handle<Node> handle = node.Parent();
    if (!handle) {
        return node.LocalPosition();
    }
    const Node& parent = *handle;  // each look through the handle is a search
    const Vec3 offset = TransformVector(parent.WorldMatrix(), node.LocalPosition());
    return PrecisePosition(parent) + glm::dvec3(offset);
}

/// Keeps the last parent's, since the pieces of a model and the houses of a town ask one by one.
glm::dvec3 PositionUnder(const Node& parent, const Vec3& local) {
    struct Known {
        InstanceId parent = 0;
        std::uint32_t version = 0;
        glm::dvec3 position{0};
    };
    static Known known;
    if (known.parent != parent.Id() || known.version != parent.PoseVersion()) {
        known = {parent.Id(), parent.PoseVersion(), PrecisePosition(parent)};
    }
    return known.position + glm::dvec3(TransformVector(parent.WorldMatrix(), local));
}

}  // namespace

Vec3 PositionRemainder(const Node& node) {
    const Vec3 rounded = node.Position();
    if (LengthSquared(rounded) <= kPreciseBeyond * kPreciseBeyond) {
        return Vec3(0);
    }
    const Handle<Node> parent = node.Parent();
    const glm::dvec3 precise =
        parent ? PositionUnder(*parent, node.LocalPosition()) : glm::dvec3(node.LocalPosition());
    return precise - glm::dvec3(rounded);
}

}  // namespace Orvessa
