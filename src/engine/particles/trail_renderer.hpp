// A ribbon that follows the path of its node, and faces the viewer.
#pragma once

#include "engine/math/curve.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa {

/// Curves and the texture run from 0 at the head to 1 at the tail.
struct TrailLook {
    float time = 1;  ///< seconds of game time that the path stays
    float minVertexDistance = 0.1f;
    float width = 1;  ///< in world units, whatever the node's scale
    Curve widthAlong{};
    Gradient color{};
    int capVertices = 0;
};

/// `node->Add<TrailRenderer>(TrailLook{...}, material)`. It follows the node after the game's late
/// updates, and is cleared when hidden. Without a material it uses the default sprite one.
class TrailRenderer : public Renderer {
public:
    explicit TrailRenderer(TrailLook description = {}, Ref<Material> material = nullptr);

    /// Forgets the path: call it when the node jumps.
    void Clear() { points_.clear(); }
    int PointCount() const { return Count(points_); }

    Bounds WorldBounds() const override;
    int ExecutionOrder() const override { return std::numeric_limits<int>::max(); }
    std::unique_ptr<Component> Copy() const override;

    TrailLook look;
    bool emitting = true;  ///< while false, what is there fades and the path gets a gap

private:
    struct Point {
        Vec3 position{0};
        float age = 0;
        bool joined = false;  ///< to the one before
    };

    void LateUpdate() override;
    void OnDisabled() override { Clear(); }
    void Submit(DrawQueue& queue) override;

    void Follow();
    void ShortenTail();
    void SubmitStretch(DrawQueue& queue, std::span<const Point> stretch) const;

    std::vector<Point> points_;  ///< oldest first
    bool wasEmitting_ = false;
};

}  // namespace Orvessa
