/*
 * Builds a mesh of separate facets from loose corners and paints a strip of colours that runs from
 * foot to tip. The mesh comes first, because its bounds turn the height of each corner into its
 * place on that strip.
 */
#include "skills/toolkit/ice.hpp"

#include "core/easing.hpp"
#include "engine/render/assets/painting.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

Ref<Texture> PaintIce(const IceColors& colors) {
    constexpr float kTipShare = 0.7f;  // of the way from its middle, where it is white already
    return PaintColor({8, 64}, [&colors](Vec2 at) {
        const float height = (at.y + 1) / 2;
        // The lower part divides by middleAt and the upper by what is left, so middleAt has to lie
        // between 0 and 1. With 0.55 the tip colour is reached at 0.55 + 0.7 * 0.45 = 0.865.
        const float above = (height - colors.middleAt) / (1 - colors.middleAt);
        return above < 0 ? Lerp(colors.foot, colors.middle, height / colors.middleAt)
                         : Lerp(colors.middle, colors.tip, Easing::Smooth(above / kTipShare));
    });
}

}  // namespace

MeshDef MakeIceDef(const std::string& name, const std::vector<Vec3>& corners,
                   const IceColors& colors) {
    MeshData data{.positions = corners};
    for (int i = 0; i < Count(corners); ++i) {
        data.indices.push_back(i);
    }
    data.RecalculateNormals();
    const auto mesh = std::make_shared<Mesh>(std::move(data), name);
    const Bounds box = mesh->LocalBounds();
    for (const Vec3& corner : corners) {
        mesh->Edit().uvs.emplace_back(0.5f, InverseLerp(box.Min().y, box.Max().y, corner.y));
    }
    const Vec3 sides = box.Size();
    return {.mesh = mesh, .tex = PaintIce(colors), .size = std::max({sides.x, sides.y, sides.z})};
}

MA MakeIce(Seq& fx, const MeshDef& ice) {
    const MA actor = MakeMA(fx, ice);
    actor.Set("_Rim", {0.55f, 0.88f, 1, 0.55f});
    return actor;
}

}  // namespace Orvessa::Keepwright::Skills
