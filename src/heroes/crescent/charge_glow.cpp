/*
 * Draws a glow along the blade as a ribbon that is rebuilt from the blade's marks at each call.
 * The ribbon is made when first needed and then reused, and a level near 0 empties its mesh. Its
 * width is laid across the camera's view, so the strip does not turn its thin side to the viewer.
 */
#include "heroes/crescent/charge_glow.hpp"

#include "core/format.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/waves/edge_lift_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kUnseen = 0.01f;
constexpr float kPlainlySeen = 0.3f;
constexpr int kSegments = 6;
constexpr float kStartsAt = 0.3f;  ///< of the way from root to tip
constexpr float kLift = 0.012f;    ///< metres off the blade's axis
/// Metres towards the camera. That does not move it in the picture, but out of the steel.
constexpr float kInFront = 0.15f;

}  // namespace

void ChargeGlow::Sk24Charge(float level) {
    if (level <= kUnseen || !rig_.marks.HasWholeBlade()) {
        // An empty mesh is left alone, so repeated calls with 0 cost next to nothing.
        if (skChargeMR_ && skChargeMR_->mesh->VertexCount() > 0) {
            ClearRibbon(*skChargeMR_);
        }
        return;
    }
    if (!skChargeMR_) {
        skChargeMR_ = MakeRibbon(
            {.name = "~SK24_Charge", .parent = rig_.room.GetNode(), .layer = HeroRoom::LAYER},
            isLine_ ? EdgeLiftArt::PBuild().pMatCharge : Material::DefaultSprite());
    }
    // The flag is touched only above the threshold, so the event is logged once for each
    // BeginCast.
    if (level > kPlainlySeen && !std::exchange(skChargeLogged_, true)) {
        Sk24Ev(rig_, "CHARGE_VISIBLE a=" + Format::Number(level, "0.00"));
    }
    Draw(ClearRibbon(*skChargeMR_), level);
}

/// Across the blade as the camera sees it, towards the edge.
Vec3 ChargeGlow::Side() const {
    const Vec3 middle = rig_.marks.mMid->Position();
    const Vec3 axis = Normalized(rig_.marks.mTip->Position() - middle);
    const Vec3 edge = ProjectOnPlane(rig_.marks.mEdge->Position() - middle, axis);
    const Vec3 across = Cross(axis, rig_.room.GetCamera()->GetNode()->Forward());
    // The cross product may point to the back of the blade, hence the flip. When the blade points
    // along the view there is no such product, and the edge's own direction serves.
    return DirectionOr(Dot(across, edge) < 0 ? -across : across, edge);
}

void ChargeGlow::Draw(MeshData& mesh, float level) const {
    const Vec3 root = rig_.marks.mRoot->Position();
    const Vec3 tip = rig_.marks.mTip->Position();
    const Vec3 side = Side();
    const Vec3 offset = side * kLift - rig_.room.GetCamera()->GetNode()->Forward() * kInFront;
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (int station = 0; station <= kSegments; ++station) {
        const float along = Lerp(kStartsAt, 1.0f, static_cast<float>(station) / kSegments);
        const Vec3 point = Lerp(root, tip, along) + offset;
        // At full level this runs from 0.605 at the first row to the cap of 1 near the tip.
        const float alpha = std::min((along * 0.85f + 0.35f) * level, 1.0f);
        if (isLine_) {
            const Vec3 half = side * (0.018f + 0.035f * along * level);
            const Color rim{1, 0.9f, 0.62f, alpha};
            strip.Row({{point + half, rim, {along, 0}},
                       {point, {1, 0.95f, 0.8f, alpha}, {along, 0.5f}},
                       {point - half, rim, {along, 1}}});
        } else {
            // At the tip and full level the band reaches 0.12 m past the edge side but 0.042 m to
            // the back. Both rims have alpha 0, so it fades outwards.
            const Vec3 half = side * (0.04f + 0.08f * along * level);
            strip.Row({{point + half, {1, 0.8f, 0.32f, 0}},
                       {point, {1, 0.86f, 0.45f, alpha}},
                       {point - half * 0.35f, {1, 0.72f, 0.25f, 0}}});
        }
    }
}

}  // namespace Orvessa::Keepwright
