/*
 * Gives a dart a tapering, fading trail in the colour of the thrower's enhancement. Starting one
 * reads the look that the figure wants, then creates a separate node whose trail lasts longer and
 * grows wider with the tier. The trails share one material, painted on first use. Ending one hands
 * it to a timed fade, so the ribbon isn't cut off.
 */
#include "heroes/plus/dart_trail.hpp"

#include "effects/shots/effect_sheet.hpp"
#include "engine/render/painting.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A soft body around a short bright core, with its head at the left.
float Comet(Vec2 point) {
    // Expects coordinates from -1 to 1, since a negative base under these fractional powers gives
    // NaN. The core ends where `across` reaches 1/2.2, about 0.45. In the very centre `head` is
    // 0.5, so body 0.33 and core 0.125 add up to about 0.45.
    const float across = std::abs(point.y);
    const float head = (1 - point.x) / 2;
    const float body = std::pow(1 - across, 1.5f) * std::pow(head, 1.6f);
    const float core = std::pow(Clamp01(1 - 2.2f * across), 2.0f) * std::pow(head, 3.0f);
    return Clamp01(body + core);
}

/// Null while its shader is missing.
const Ref<Material>& TrailMaterial() {
    static Ref<Material> material;
    if (!material) {
        if (const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd")) {
            material = std::make_shared<Material>(shader, "PLUS_PROJ");
            material->SetMainTexture(PaintAlpha({64, 16}, Comet));
            material->MainTexture()->SetName("PLUS_PROJ");
            material->SetFloat("_Boost", 1.6f);
        }
    }
    return material;
}

}  // namespace

Handle<TrailRenderer> PlusProjStart(Handle<ZARN_Char3D> figure, Vec3 from) {
    const PlusLook look = figure ? figure->Layers().plus->WantedLook() : PlusLook{};
    if (look.tier == 0 || !TrailMaterial()) {
        return {};
    }
    const HeroRig& rig = figure->Rig();
    const Color color = look.Burns() ? PlusLook::kFlame : look.color.WithAlpha(1);
    const Handle<Node> node = Node::Create("~PLUS_PROJ");
    node->SetPosition(from);
    // At tier 2 the trail lasts 0.2 s and starts 0.16 times `rig.M` wide, narrowing to nothing.
    const auto trail =
        node->Add<TrailRenderer>(TrailLook{.time = 0.1f + 0.05f * look.tier,
                                           .minVertexDistance = 0.04f * rig.M,
                                           .width = (0.1f + 0.03f * look.tier) * rig.M,
                                           .widthAlong = Curve::Linear(1, 0),
                                           .color = Gradient::Linear(color, color.WithAlpha(0)),
                                           .capVertices = 2},
                                 TrailMaterial());
    trail->sortingLayer = rig.card.QuadLayer();
    trail->sortingOrder = rig.card.QuadOrder() + 2;
    return trail;
}

void PlusProjEnd(Handle<TrailRenderer> trail) {
    if (trail) {
        // The margin outlasts the trail's own time, so its last points can fade before the node
        // goes.
        LetDieOut(trail, trail->look.time + 0.05f);
    }
}

}  // namespace Orvessa::Keepwright
