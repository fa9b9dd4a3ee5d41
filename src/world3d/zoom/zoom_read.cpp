/*
 * Turns the zoom of the main 2D camera into K, from which come the size of units, the strength of
 * the team rings and the lines in the log. Ensure makes one persistent instance, and Track makes
 * it too if a unit needs a ring first. In each LateUpdate K is set before anything reads it, then
 * the rings and the name tags are shown or hidden. The tags depend on the view and the 3D camera
 * but not on K.
 */
#include "world3d/zoom/zoom_read.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "stage/stage.hpp"
#include "world3d/hooks.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"
#include "world3d/zoom/name_tags.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Blue and red rings on the 3D ground, under the units of the two sides.
class TeamRings {
public:
    /// A unit of the 2D view that has no 3D figure.
    struct Mark {
        Handle<Node> unit;
        int side = 0;
        float radius = 0;
    };

    /// Replaces the unit's earlier mark.
    void Track(const Mark& mark);
    /// Once a frame. The rings fade in as `farness` rises from 0 to 1. Gives their number.
    int Show(Handle<Node> parent, float farness, float unitScale);

private:
    void Place(Handle<Node> parent, Vec3 at, int side, float radius);

    // These outlive a frame: a mark stays until its unit is tracked again, or until a later Track
    // finds the unit gone.
    std::vector<Mark> marks;
    // Rings are reused from frame to frame. They keep the parent under which they were made, so
    // Show should be given the same one each time.
    std::vector<Handle<MeshRenderer>> pool;
    int used = 0;
    float alpha_ = 0;
    Ref<Material> ringMat;
    Ref<Mesh> ringMesh;
};

constexpr const char* kRingName = "ZARN_ZoomRing";
constexpr int kAttacker = 1;
constexpr int kDefender = 2;
constexpr Color BLUE{0.35f, 0.75f, 1};
constexpr Color RED{1, 0.28f, 0.22f};
constexpr int kRingQueue = 2990;

// Metres.
constexpr float kRingHeight = 0.035f;
constexpr float kTroopRadius = 0.42f;
constexpr float kVehicleRadius = 0.95f;

constexpr float kFadeStart = 0.05f;
constexpr float kFadeEnd = 0.65f;
constexpr float kMostAlpha = 0.85f;
constexpr float kLeastAlpha = 0.01f;

/// A bright ring round a faint disc.
Ref<Texture> RingTexture() {
    constexpr float kRing = 0.82f;
    constexpr float kHalfWidth = 0.13f;
    constexpr float kDiscAlpha = 0.22f;
    // Two shapes are laid over each other and the stronger wins. On the ring's middle line the
    // value is 1; at radius 0.9 it is about 0.15, and from 0.95 outwards nothing is painted.
    const auto alpha = [](Vec2 point) {
        const float radius = Length(point);
        const float ring = Clamp01(1 - std::abs(radius - kRing) / kHalfWidth);
        return std::max(ring * ring, radius < kRing ? kDiscAlpha : 0);
    };
    const Ref<Texture> texture = PaintAlpha(Int2(64), alpha, kWhite, {.mipmaps = true});
    texture->SetName(kRingName);
    return texture;
}

/// Null when the shader is missing.
Ref<Material> RingMaterial() {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxTexAlpha");
    if (!shader) {
        return nullptr;
    }
    const auto material = std::make_shared<Material>(shader, kRingName);
    material->SetMainTexture(RingTexture());
    material->queue = kRingQueue;
    return material;
}

void TeamRings::Track(const Mark& mark) {
    // Both conditions are needed: one drops units that have been destroyed, the other prevents two
    // rings under one unit.
    std::erase_if(marks, [&](const Mark& old) { return !old.unit || old.unit == mark.unit; });
    marks.push_back(mark);
}

int TeamRings::Show(Handle<Node> parent, float farness, float unitScale) {
    used = 0;
    // The opacity is worked out once for the frame, and Place reads it for each ring.
    alpha_ = kMostAlpha * InverseLerp(kFadeStart, kFadeEnd, farness);
    if (alpha_ > kLeastAlpha) {
        for (const WorldHooks::RingedFigure& figure : WorldHooks::ringedFigures()) {
            // At full zoom, with a unitScale of 1.3, a troop's ring has a radius of 1.3 * 0.42 =
            // 0.546 metres, so it grows along with the figure above it.
            const float radius = figure.isVehicle ? kVehicleRadius : kTroopRadius;
            Place(parent, figure.position, figure.side, unitScale * radius);
        }
        for (const Mark& mark : marks) {
            // An inactive unit keeps its mark and gets its ring back once it is active again.
            if (!mark.unit || !mark.unit->ActiveInHierarchy()) {
                continue;
            }
            if (const std::optional<Vec3> at = ZARN_World3D::To3D(mark.unit->Position())) {
                Place(parent, *at, mark.side, unitScale * mark.radius);
            }
        }
    }
    for (int i = 0; i < Count(pool); ++i) {
        pool[i]->SetEnabled(i < used);
    }
    return used;
}

void TeamRings::Place(Handle<Node> parent, Vec3 at, int side, float radius) {
    // If the shader could not be loaded, ringMat stays null and the next call tries again; until
    // then no ring is placed.
    if (!ringMat) {
        ringMat = RingMaterial();
        ringMesh = FlatQuad(Rect::Between(Vec2(-0.5f), Vec2(0.5f)), /*height=*/0, kRingName);
    }
    if (!ringMat || (side != kAttacker && side != kDefender)) {
        return;
    }
    if (used == Count(pool)) {
        const Handle<Node> ring = AddWorldMesh("~ZoomRing", parent, ringMesh, ringMat);
        pool.push_back(ring->Get<MeshRenderer>());
    }
    // Tinted by their renderers, the rings of both sides are one draw.
    MeshRenderer& ring = *pool[used++];
    ring.color = (side == kAttacker ? BLUE : RED).WithAlpha(alpha_);
    // Doubling the radius gives the scale, since the quad measures 1 from edge to edge.
    ring.GetNode()->SetLocalPose({at.x, kRingHeight, at.z}, Quat(), Vec3(2 * radius));
}

/// See `ZARN_CamZoom::Min`. One that is too small does not count.
constexpr NumberOption AskedMinZoom{"-zarnzoommin"};

/// See `ZARN_ZoomRead::Far`, which always lies beyond `Near`.
constexpr NumberOption AskedFar{"-zarnzoomfar", 7.5f};

constexpr float kUsualMinZoom = 2.5f;
constexpr float kLeastMinZoom = 0.5f;
constexpr float kLeastSpan = 0.5f;
constexpr float kFarGrowth = 0.3f;
constexpr float kLeastLoggedK = 0.01f;

}  // namespace

float ZARN_CamZoom::Min() {
    const float asked = AskedMinZoom();
    // Asking for 0.6 gives 0.6, while 0.5 or less gives the usual 2.5.
    return asked > kLeastMinZoom ? asked : kUsualMinZoom;
}

// Near and Far are read once, when the instance is made. Defining the struct here keeps the rings
// and tags out of the header.
struct ZARN_ZoomRead::Parts {
    const float nearZoom = Near();
    const float farZoom = Far();
    TeamRings rings{};
    NameTags tags{};
    Periodic logT{.seconds = 10};
};

ZARN_ZoomRead::ZARN_ZoomRead() : parts_(std::make_unique<Parts>()) {}
// Defined here because unique_ptr can delete Parts only where the type is complete.
ZARN_ZoomRead::~ZARN_ZoomRead() = default;

float ZARN_ZoomRead::Far() {
    // With the defaults this is max(7.5, 5) = 7.5; with Near at 9 it is 9.5. The gap keeps
    // InverseLerp in LateUpdate from dividing by zero.
    return std::max(AskedFar(), Near() + kLeastSpan);
}

// Halfway out, with K at 0.5, units are shown 1.15 times as large, and at most 1.3 times.
float ZARN_ZoomRead::UnitK() {
    // While it is off there is no instance, and `K` stays 0.
    return 1 + kFarGrowth * K;
}

void ZARN_ZoomRead::Ensure() {
    // Repeated calls are harmless, as an existing instance is kept. When the option is off, inst
    // stays null.
    if (inst || !On()) {
        return;
    }
    inst = CreatePersistent<ZARN_ZoomRead>("~ZARN_ZoomRead");
    Log::Info(
        "[ZOOMREAD] bat: gan {} -> xa {} | linh x1.3 + vong phe + nhan nha | "
        "cham 2 lan = bo cuc / can canh",
        Format::Number(Near(), "0.0"), Format::Number(Far(), "0.0"));
}

void ZARN_ZoomRead::Track(Handle<Node> unit, int side, float radius) {
    // On must be asked before inst is used, because Ensure makes nothing when it is off.
    if (unit && On()) {
        Ensure();
        inst->parts_->rings.Track({.unit = unit, .side = side, .radius = radius});
    }
}

int ZARN_ZoomRead::ExecutionOrder() const {
    // Tags are placed through the 3D camera, once that has moved.
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_ZoomRead::LateUpdate() {
    const Handle<Camera> main = Camera::Main();
    // Without an orthographic main camera the zoom counts as 0, nearer than any usual Near, so K
    // falls to 0.
    const float zoom = main && main->orthographic ? main->orthographicSize : 0;
    // With Near 4.5 and Far 7.5, a zoom of 5.25 is a quarter of the way, which SmoothStep eases to
    // about 0.16; a zoom of 6 gives 0.5.
    K = SmoothStep(0, 1, InverseLerp(parts_->nearZoom, parts_->farZoom, zoom));

    const bool inBattle = Stage::IsShowing(Stage::View::Battle);
    const bool show = ZARN_World3D::IsUp() && (inBattle || Stage::IsShowing(Stage::View::Home));
    // Both Show calls are made even when nothing is to be seen, since a farness of 0 and a null
    // camera are what hide the rings and tags of the frame before. K itself still follows the
    // camera.
    const int rings = parts_->rings.Show(GetNode(), show ? K : 0, UnitK());
    const int tags = parts_->tags.Show(GetNode(), show ? ZARN_World3D::Cam3() : nullptr, inBattle);

    // The order matters: the timer is asked only when the camera is far enough out to be worth a
    // line.
    if (K > kLeastLoggedK && parts_->logT.IsDue(Time::Unscaled())) {
        Log::Info("[ZOOMREAD] zoom {} K {} | vong {} | nhan {}{}", Format::Number(zoom, "0.00"),
                  Format::Number(K, "0.00"), rings, tags, inBattle ? " (tran)" : " (nha)");
    }
}

}  // namespace Orvessa::Keepwright
