/*
 * Draws flat coloured rings under units, fading them in with the distance of the view. Show works
 * out one opacity for the frame, then places a ring for each 3D figure and for each tracked mark
 * that is active and has a 3D position. Place takes renderers from a pool that grows but does not
 * shrink, with used as the next free index, and Show switches off the rest.
 */
#include "world3d/zoom/team_rings.hpp"

#include "engine/render/painting.hpp"
#include "services/resources/res.hpp"
#include "world3d/hooks.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_mesh.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kName = "ZARN_ZoomRing";
constexpr int kAttacker = 1;
constexpr int kDefender = 2;
constexpr Color BLUE{0.35f, 0.75f, 1};
constexpr Color RED{1, 0.28f, 0.22f};
constexpr int kQueue = 2990;

// Metres.
constexpr float kHeight = 0.035f;
constexpr float kTroopRadius = 0.42f;
constexpr float kVehicleRadius = 0.95f;

// At a farness of 0.35, halfway between start and end, the opacity is 0.85 * 0.5 = 0.425. Rings
// appear from a farness of about 0.057, where it passes kLeastAlpha.
constexpr float kFadeStart = 0.05f;
constexpr float kFadeEnd = 0.65f;
constexpr float kMostAlpha = 0.85f;
constexpr float kLeastAlpha = 0.01f;

/// A bright ring round a faint disc.
Ref<Texture> RingTexture() {
    constexpr float kRing = 0.82f;
    constexpr float kHalfWidth = 0.13f;
    constexpr float kDiscAlpha = 0.22f;
    // The ring peaks at radius 0.82 and is gone 0.13 to either side, and squaring softens its
    // edges. At 0.755 it gives 0.5 * 0.5 = 0.25, just above the disc's 0.22; in the centre the
    // disc alone remains.
    const auto alpha = [](Vec2 point) {
        const float radius = Length(point);
        const float ring = Clamp01(1 - std::abs(radius - kRing) / kHalfWidth);
        return std::max(ring * ring, radius < kRing ? kDiscAlpha : 0);
    };
    const Ref<Texture> texture = PaintAlpha(Int2(64), alpha, kWhite, {.mipmaps = true});
    texture->SetName(kName);
    return texture;
}

/// Null when the shader is missing.
Ref<Material> RingMaterial() {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxTexAlpha");
    if (!shader) {
        return nullptr;
    }
    const auto material = std::make_shared<Material>(shader, kName);
    material->SetMainTexture(RingTexture());
    material->queue = kQueue;
    return material;
}

}  // namespace

void TeamRings::Track(const Mark& mark) {
    // Marks of units that no longer exist are swept out here too, so the list does not grow from
    // fight to fight.
    std::erase_if(marks, [&](const Mark& old) { return !old.unit || old.unit == mark.unit; });
    marks.push_back(mark);
}

int TeamRings::Show(Handle<Node> parent, float farness, float unitScale) {
    used = 0;
    alpha_ = kMostAlpha * InverseLerp(kFadeStart, kFadeEnd, farness);
    if (alpha_ > kLeastAlpha) {
        for (const WorldHooks::RingedFigure& figure : WorldHooks::ringedFigures()) {
            const float radius = figure.isVehicle ? kVehicleRadius : kTroopRadius;
            Place(parent, figure.position, figure.side, unitScale * radius);
        }
        for (const Mark& mark : marks) {
            if (!mark.unit || !mark.unit->ActiveInHierarchy()) {
                continue;
            }
            if (const std::optional<Vec3> at = ZARN_World3D::To3D(mark.unit->Position())) {
                Place(parent, *at, mark.side, unitScale * mark.radius);
            }
        }
    }
    // While the rings are too faint to draw, used is still 0 and this hides the whole pool.
    for (int i = 0; i < Count(pool); ++i) {
        pool[i]->SetEnabled(i < used);
    }
    return used;
}

void TeamRings::Place(Handle<Node> parent, Vec3 at, int side, float radius) {
    if (!ringMat) {
        ringMat = RingMaterial();
        ringMesh = FlatQuad(Rect::Between(Vec2(-0.5f), Vec2(0.5f)), /*height=*/0, kName);
    }
    // Leaving before used is raised keeps the count that Show returns equal to the rings really
    // shown.
    if (!ringMat || (side != kAttacker && side != kDefender)) {
        return;
    }
    if (used == Count(pool)) {
        pool.push_back(AddWorldMesh("~ZoomRing", parent, ringMesh, ringMat));
    }
    // Tinted by their renderers, the rings of both sides are one draw.
    MeshRenderer& ring = *pool[used++];
    ring.color = (side == kAttacker ? BLUE : RED).WithAlpha(alpha_);
    // The mesh is a square of side 1, so its scale is the diameter. The height of the unit is
    // ignored, and the pose is local, so the parent must stand unturned and unscaled at the
    // origin.
    ring.GetNode()->SetLocalPose({at.x, kHeight, at.z}, Quat(), Vec3(2 * radius));
}

}  // namespace Orvessa::Keepwright
