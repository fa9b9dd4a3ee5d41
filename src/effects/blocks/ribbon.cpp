/*
 * Rebuilds a strip mesh from a line of points, with two vertices to a point and a quad between
 * neighbours. Texture runs along the distance covered, so uneven spacing does not stretch it. The
 * ribbon starts hidden, and Set shows it once it has enough points.
 */
#include "effects/blocks/ribbon.hpp"

#include "effects/blocks/vfx_u.hpp"

namespace Orvessa::Keepwright {

VfxRibbon::VfxRibbon(Handle<Node> parent, Ref<Orvessa::Material> material, std::string name)
    : mr(Node::Create(std::move(name), parent)
             ->Add<MeshRenderer>(std::make_shared<Mesh>(), std::move(material))) {
    Off();
}

void VfxRibbon::Set(std::span<const VfxRibbonPoint> points, const VfxRibbonLook& look) {
    mr->SetEnabled(points.size() > 1);
    if (points.size() <= 1) {
        return;
    }
    mr->sortingOrder = look.order;
    MeshData& mesh = mr->mesh->Edit();
    mesh.Clear();
    float length = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const VfxRibbonPoint& point = points[i];
        // The last point has no segment of its own and borrows the one before: of 4 points, point
        // 3 uses segment 2.
        const std::size_t segment = std::min(i, points.size() - 2);
        const Vec3 right = -Normalized(VfxU::Left(points[segment + 1].at - points[segment].at));
        length += i > 0 ? Distance(points[i - 1].at, point.at) : 0;
        for (const bool onRight : {true, false}) {
            mesh.positions.push_back(point.at + (onRight ? right : -right) * point.halfWidth);
            mesh.uvs.emplace_back(length * look.uScale + look.uOffset, onRight != look.flipV);
            mesh.colors.push_back(look.tint.WithAlpha(look.tint.a * point.alpha));
        }
        if (segment == i) {
            // Point i owns vertices 2i on the right and 2i + 1 on the left. The quad also names
            // the next point's pair, which the next pass adds.
            const auto first = static_cast<std::uint32_t>(2 * i);
            mesh.AddQuad(first + 1, first + 3, first + 2, first);
        }
    }
}

}  // namespace Orvessa::Keepwright
