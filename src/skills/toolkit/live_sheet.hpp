// A skin that an effect shapes anew in every frame: a wave, a ring of water.
#pragma once

#include <functional>

#include "engine/render/mesh_renderer.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

struct SheetPoint {
    Vec3 at{0};
    Vec2 uv{0};
    float alpha = 1;
};

/// Without a material it does nothing.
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
