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

}  // namespace

Vec3 PositionRemainder(const Node& node) {
    const Vec3 rounded = node.Position();
    if (LengthSquared(rounded) <= kPreciseBeyond * kPreciseBeyond) {
        return Vec3(0);
    }
    return PrecisePosition(node) - glm::dvec3(rounded);
}

}  // namespace Orvessa
