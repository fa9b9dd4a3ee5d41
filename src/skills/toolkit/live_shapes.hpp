// Shapes that an effect changes in every frame: a strip of light, a wave, a ring of water.
#pragma once

#include <deque>
#include <functional>

#include "core/usual_frames.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// A soft strip of light behind a moving point. It grows when it is pushed, and never fades by
/// itself: to end it, go on pushing its last point with a falling alpha.
struct Trail {
    Handle<MeshRenderer> strip{};
    Color c = kWhite;
    float w = 0;  ///< from its middle to its edge at the newest point, in metres
    int max = 16;
    std::deque<Vec3> pts{};  ///< oldest first
    UsualFrames frames{};

    void Push(Vec3 point, float alpha = 1);
};

Trail MakeTrail(Seq& fx, Color color, float width, int mostPoints);

struct SheetPoint {
    Vec3 at{0};
    Vec2 uv{0};
    float alpha = 1;
};

/// A skin over a grid of points. Without a material it does nothing.
class LiveSheet {
public:
    LiveSheet() = default;
    LiveSheet(Seq& fx, const std::string& name, const Ref<Material>& material);

    explicit operator bool() const { return static_cast<bool>(skin_); }

    /// Lays it over a grid of so many points. Its front is where the columns run to the right and
    /// the rows run up.
    void Shape(Int2 points, const std::function<SheetPoint(int column, int row)>& pointAt) const;
    void Put(Vec3 at, const Quat& rotation) const;
    void Fade(float alpha) const;
    /// A property of its shader.
    void Set(PropertyId property, float value) const;
    /// What there is to draw, in a line for developers.
    std::string Describe() const;

private:
    Handle<MeshRenderer> skin_;
};

/// Water for such a skin, with its foam from that picture of "ZARN_BENCH/". Null when that or the
/// shader is missing. Its "_Scroll" is how far the water has run up, its "_Dis" how far it is torn.
Ref<Material> WaterMaterial(const std::string& foam);

}  // namespace Orvessa::Keepwright::Skills
