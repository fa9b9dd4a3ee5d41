/*
 * Draws a strip through the latest points of a moving thing. Each push may add a point and drop
 * the oldest, then builds the whole strip again from those kept. The effect owns the strip's node,
 * and trails share one material because their colours are in the vertices.
 */
#include "skills/toolkit/trail.hpp"

#include "engine/render/assets/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

const Ref<Material>& TrailMaterial() {
    static const Ref<Material> trailMat = [] {
        const auto material = std::make_shared<Material>(
            ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd"), "BENCH_TRAIL");
        const Ref<Texture> gradient =
            PaintAlpha({8, 32}, [](Vec2 at) { return 1 - std::abs(at.y); });
        gradient->SetName("ZARN_TRAIL_GRAD");
        material->SetMainTexture(gradient);
        return material;
    }();
    return trailMat;
}

}  // namespace

Trail MakeTrail(Seq& fx, Color color, float width, int mostPoints) {
    const Handle<MeshRenderer> strip =
        MakeRibbon({.name = "~TRAIL", .layer = ZARN_World3D::FX_LAYER}, TrailMaterial());
    fx.Own(strip->GetNode());
    return {.strip = strip, .c = color, .w = width, .max = mostPoints};
}

void Trail::Push(Vec3 point, float alpha) {
    constexpr float kLeastStep = 0.02f;
    if (!strip) {
        return;
    }
    strip->forcedOff = alpha <= 0;
    // Points closer than 2 cm are left out, so a thing at rest does not use up the trail or make
    // segments without a direction.
    if (pts.empty() || Distance(pts.back(), point) > kLeastStep) {
        pts.push_back(point);
    }
    if (Count(pts) > max) {
        pts.pop_front();
    }
    RibbonBuilder rows(ClearRibbon(*strip), RibbonSides::One);
    const int last = Count(pts) - 1;
    const Vec3 towardCam = ZARN_World3D::TowardCam();
    // A single point gives no rows, which also avoids dividing by a `last` of 0.
    for (int i = 0; last > 0 && i <= last; ++i) {
        // The newest point has no next one and borrows the segment before it: of 4 points, the
        // last uses 2 to 3.
        const int from = std::min(i, last - 1);
        const float u = static_cast<float>(i) / last;
        // The cross product turns the strip's flat side to the camera. Its width grows from 15% at
        // the oldest point to full at the newest.
        const Vec3 half =
            Normalized(Cross(pts[from + 1] - pts[from], towardCam)) * (w * (0.15f + 0.85f * u));
        const Color color = c.WithAlpha(u * u * c.a * alpha);
        rows.Row({{pts[i] - half, color, {u, 0}}, {pts[i] + half, color, {u, 1}}});
    }
}

}  // namespace Orvessa::Keepwright::Skills
