/*
 * Builds two kinds of mesh that change while an effect runs. A trail lays its strip anew at each
 * push, turned to the camera, so it changes only while somebody pushes. A sheet asks its caller
 * for every point of a grid and refills one mesh with the answers, while pose, fade and shader
 * values go to its node and renderer without touching the points. Both hand their nodes to the
 * sequence, and both do nothing when they have no renderer.
 */
#include "skills/toolkit/live_shapes.hpp"

#include "core/format.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

const Ref<Material>& TrailMaterial() {
    // Made for the first trail and shared by all later ones; colour and alpha therefore go into
    // the vertices.
    static const Ref<Material> trailMat = [] {
        const auto material = std::make_shared<Material>(
            ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd"), "BENCH_TRAIL");
        const Ref<Texture> gradient =
            // The outermost rows of the 32 are clear.
            PaintAlpha({8, 32}, [](Vec2 at) {
                return std::pow(std::max(1 - std::abs(at.y) * 32 / 31, 0.0f), 1.6f);
            });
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
    frames.Pass(Time::Delta());
    // A point that hardly moves adds no row, since two points in one place would give no direction
    // to lay the width across. The strip is still rebuilt below, so a new alpha takes effect.
    if (pts.empty() || Distance(pts.back(), point) > kLeastStep) {
        frames.Add(pts, point);
    }
    if (Count(pts) > max) {
        pts.pop_front();
    }
    RibbonBuilder rows(ClearRibbon(*strip), RibbonSides::One);
    const int last = Count(pts) - 1;
    const Vec3 towardCam = ZARN_World3D::TowardCam();
    for (int i = 0; last > 0 && i <= last; ++i) {
        // The newest point has no successor and borrows the direction of the stretch before it: of
        // five points, the last uses 3 to 4. A single point makes no stretch, and the loop is
        // skipped.
        const int from = std::min(i, last - 1);
        // 0 at the oldest point and 1 at the newest. Halfway, the half width is 0.575 of w and the
        // alpha a quarter of the full one.
        const float u = static_cast<float>(i) / last;
        const Vec3 half =
            Normalized(Cross(pts[from + 1] - pts[from], towardCam)) * (w * (0.15f + 0.85f * u));
        const Color color = c.WithAlpha(u * u * c.a * alpha);
        rows.Row({{pts[i] - half, color, {u, 0}}, {pts[i] + half, color, {u, 1}}});
    }
}

LiveSheet::LiveSheet(Seq& fx, const std::string& name, const Ref<Material>& material) {
    if (!material) {
        return;
    }
    const Handle<Node> node = fx.Own(Node::Create(name));
    node->SetLayer(ZARN_World3D::FX_LAYER);
    skin_ = node->Add<MeshRenderer>(std::make_shared<Mesh>(MeshData(), name), material);
}

void LiveSheet::Shape(Int2 points,
                      const std::function<SheetPoint(int column, int row)>& pointAt) const {
    if (!skin_) {
        return;
    }
    MeshData& data = skin_->mesh->Edit();
    // The joins hang on the grid and not on where the points lie, so they are made again only when
    // the number of points changes. The old count has to be read before the positions are cleared.
    if (std::ssize(data.positions) != points.x * points.y) {
        data.indices.clear();
        JoinRows(data, points);
    }
    data.positions.clear();
    data.uvs.clear();
    data.colors.clear();
    for (int row = 0; row < points.y; ++row) {
        for (int column = 0; column < points.x; ++column) {
            const SheetPoint point = pointAt(column, row);
            data.positions.push_back(point.at);
            data.uvs.push_back(point.uv);
            data.colors.push_back(kWhite.WithAlpha(point.alpha));
        }
    }
    data.RecalculateNormals();
}

void LiveSheet::Put(Vec3 at, const Quat& rotation) const {
    if (skin_) {
        skin_->GetNode()->SetLocalPose(at, rotation, Vec3(1));
    }
}

void LiveSheet::Fade(float alpha) const {
    if (skin_) {
        skin_->color.a = alpha;
    }
}

void LiveSheet::Set(PropertyId property, float value) const {
    if (skin_) {
        skin_->Overrides().SetFloat(property, value);
    }
}

std::string LiveSheet::Describe() const {
    // The empty mesh must be caught here, because the lookup of the middle colour below would
    // throw on an empty list.
    if (!skin_ || skin_->mesh->VertexCount() == 0) {
        return "none";
    }
    const std::vector<Color>& colors = skin_->mesh->Data().colors;
    const Bounds box = skin_->WorldBounds();
    const Ref<Material> material = skin_->GetMaterial();
    return fmt::format(
        "visible {} layer {} bounds {} size {} shader {} supported {} queue {} verts {} fade {} "
        "colA {}",
        Format::Bool(skin_->IsVisible()), skin_->GetNode()->Layer(), Format::Vector(box.center),
        Format::Vector(box.Size()), material->GetShader()->Name(),
        Format::Bool(material->GetShader()->IsSupported()), material->queue,
        skin_->mesh->VertexCount(), Format::Number(skin_->color.a, "0.00"),
        Format::Number(colors.at(colors.size() / 2).a, "0.00"));
}

Ref<Material> WaterMaterial(const std::string& foam) {
    const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DWater");
    const auto picture = ZARN_Res::Load<Texture>("ZARN_BENCH/" + foam);
    if (!shader || !picture) {
        return nullptr;
    }
    const auto material = std::make_shared<Material>(shader, "BENCH_" + foam);
    material->SetMainTexture(picture);
    return material;
}

}  // namespace Orvessa::Keepwright::Skills
