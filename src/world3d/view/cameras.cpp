/*
 * Draws the 3D world beneath the main camera's picture and 3D effects above it, with two cameras
 * that take over the main one's framing in every frame. `WorldCamera` puts the mapping into its
 * view matrix, and `EffectCamera` copies that result, so it has to follow second. The effect
 * camera is on while `Want` keeps being called. Its depth starts with the buildings that overlap
 * an effect, chosen by the static lists of areas and depths.
 */
#include "world3d/view/cameras.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "sprites/look.hpp"
#include "stage/world_camera.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Given to the 3D camera and taken from the main one, so that the two do not both draw these
// layers.
constexpr LayerMask kWorldLayers = LayerBit(ZARN_World3D::LAYER) | LayerBit(ZARN_Look::CHAR_LAYER);
constexpr Color kBackground{0.33f, 0.38f, 0.30f};
constexpr float kNearPlane = 1;
constexpr float kFarPlane = 20000;

/// Draws effects over everything, whatever stands before them.
constexpr OnWhenOne IgnoresDepth{"-zarntvvfxnodepth"};

constexpr float kRequestSeconds = 0.25f;
// With the main camera at depth 0, the 3D world is drawn at -1 and the effects at 0.2.
constexpr float kDepthAfterMain = 0.2f;

/// Whether a box of the 2D world overlaps an effect, and is not wholly behind it.
bool HidesAnEffect(const Bounds& box) {
    const Rect area = Rect::Between(box.Min(), box.Max());
    const std::vector<float>& farthest = EffectCamera::FxDepthMax;
    for (int i = 0; i < Count(EffectCamera::FxScreenRects); ++i) {
        // Smaller z is nearer. With a farthest depth of 12, a box that starts at 10 can hide the
        // effect, and one that starts at 15 lies behind it.
        if (area.Overlaps(EffectCamera::FxScreenRects[i]) &&
            (!InRange(i, farthest) || box.Min().z < farthest[i])) {
            return true;
        }
    }
    return false;
}

}  // namespace

void WorldCamera::OnCreated() {
    cam3 = GetNode()->Add<Camera>();
    cam3->orthographic = true;
    cam3->layers = kWorldLayers;
    cam3->background = kBackground;
    Stage::worldCamera = cam3;
    Camera::preCull.Connect(this, &WorldCamera::PreR);
    Camera::postRender.Connect(this, &WorldCamera::PostR);
}

void WorldCamera::TakeMain() {
    taken_ = Camera::Main();
    if (!taken_) {
        return;
    }
    // If the camera clears depth only already, as on a second call without a release, saving that
    // would lose the mode that `ReleaseMain` has to restore.
    if (taken_->clear != CameraClear::DepthOnly) {
        mainClear = std::exchange(taken_->clear, CameraClear::DepthOnly);
    }
    taken_->layers &= ~kWorldLayers;
}

void WorldCamera::ReleaseMain() {
    // Emptying `taken_` makes a second release do nothing.
    if (const Handle<Camera> main = std::exchange(taken_, nullptr)) {
        main->clear = mainClear;
    }
}

bool WorldCamera::SyncCamera(const WorldMapping& mapping) const {
    const Handle<Camera> main = Camera::Main();
    if (!main) {
        // Having no main camera is not a failure; false would make the scene give up its 3D view.
        return true;
    }
    if (!main->orthographic) {
        return false;
    }
    // The orthographic size is half the height: 5 with an aspect of 1.6 gives a view from -8 to 8
    // and from -5 to 5.
    const float height = main->orthographicSize;
    const float width = height * main->Aspect();
    cam3->explicitProjection =
        OrthographicProjection(-width, width, -height, height, kNearPlane, kFarPlane);
    // Applied from the right: the mapping takes a 3D point into the 2D world, and the main view
    // takes it from there.
    cam3->explicitView = main->ViewMatrix() * mapping.T;
    cam3->viewport = main->viewport;
    cam3->depth = main->depth - 1;
    GetNode()->SetPosition(main->GetNode()->Position());
    return true;
}

void WorldCamera::PreR(Camera& camera) {
    // The hook is called for other cameras as well, which must keep their culling.
    if (&camera == cam3.Get()) {
        // The mapping may mirror the world, which turns front faces into back faces. The
        // determinant's sign shows it: a negative one leaves culling as it is.
        Graphics::Settings().invertCulling = glm::determinant(camera.ViewMatrix()) > 0;
    }
}

void WorldCamera::PostR(Camera& camera) {
    if (&camera == cam3.Get()) {
        // The setting is global, so it is put back before another camera draws.
        Graphics::Settings().invertCulling = false;
    }
}

void EffectCamera::Want() {
    // A request at 10 s holds until 10.25 s, so asking in every frame leaves no gap while frames
    // are shorter than that. Unscaled time keeps this independent of the game's speed.
    wantedUntil_ = Time::Unscaled() + kRequestSeconds;
}

void EffectCamera::Follow(Handle<Camera> world, const WorldMapping& mapping, bool shown) {
    const Handle<Camera> main = Camera::Main();
    const bool wanted = shown && main && Time::Unscaled() < wantedUntil_;
    if (wanted && !camF) {
        Create();
    }
    if (camF) {
        camF->SetEnabled(wanted);
    }
    if (!wanted) {
        return;
    }

    ++FxFrames;
    camF->explicitProjection = world->explicitProjection;
    camF->explicitView = world->explicitView;
    camF->GetNode()->SetPosition(world->GetNode()->Position());
    camF->viewport = main->viewport;
    camF->depth = main->depth + kDepthAfterMain;
    if (depthMat) {
        BuildDepthNear(mapping);
    }
}

void EffectCamera::Create() {
    camF = Node::Create("~ZARN_W3D_fxcam", root_)->Add<Camera>();
    camF->clear = CameraClear::DepthOnly;
    camF->orthographic = true;
    camF->layers = LayerBit(ZARN_World3D::FX_LAYER);
    // `Follow` has made sure of a main camera. Without this, it would draw the effects a second
    // time.
    Camera::Main()->layers &= ~camF->layers;

    const bool noDepth = IgnoresDepth();
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxComposite");
    if (shader && !noDepth) {
        // Without this material `Follow` skips the depth pass, and no building hides an effect.
        depthMat = std::make_shared<Material>(shader, "W3D_FX_DEPTH");
    } else {
        Log::Info("[W3D] VFX 3D KHONG depth{}",
                  shader ? " (so sanh che khuat)" : " (thieu shader)");
    }
    Log::Info(
        "[W3D] camera VFX 3D: 1 camera, depth CHON LOC (cong trinh chong vung VFX) nodepth={}",
        Format::Bool(noDepth));
}

void EffectCamera::FindOccluders() {
    const Handle<Node> city = ZARN_W3DCity::Root();
    occluders_ = (city ? city : root_)->GetAllInTree<MeshRenderer>();
    std::erase_if(occluders_, [this](const Handle<MeshRenderer>& renderer) {
        const Ref<Material> material = renderer->GetMaterial();
        const Handle<Node> node = renderer->GetNode();
        // Parts that are not opaque are left out, since their depth would cut off effects that
        // ought to show through.
        return node->Layer() != ZARN_World3D::LAYER || !material ||
               material->Tag("RenderType") != "Opaque" || (ground && node->IsInside(ground));
    });
    DepthCandidates = Count(occluders_);
}

void EffectCamera::BuildDepthNear(const WorldMapping& mapping) {
    // Emptied before the early return, or the draws of an earlier frame would stay in force.
    camF->earlyDraws.clear();
    if (ZARN_World3D::GroundH) {
        return;  // effects count as on level ground, and hills would hide them
    }
    // Searching the whole tree is left to the periodic scan. A renderer may die between two scans,
    // which is why the loop tests its handle.
    if (scan_.IsDue(Time::Unscaled())) {
        FindOccluders();
    }

    for (const Handle<MeshRenderer>& renderer : occluders_) {
        // With no effects on screen this stops before any bounds are transformed.
        if (FxScreenRects.empty() || !renderer || !renderer->IsActive() ||
            !HidesAnEffect(renderer->WorldBounds().Transformed(mapping.T))) {
            continue;
        }
        const int subMeshes = renderer->mesh ? renderer->mesh->SubMeshCount() : 1;
        for (int subMesh = 0; subMesh < subMeshes; ++subMesh) {
            camF->earlyDraws.push_back({renderer, depthMat, subMesh});
        }
    }
    DepthDraws = Count(camF->earlyDraws);
    DepthDrawsMax = std::max(DepthDrawsMax, DepthDraws);
}

}  // namespace Orvessa::Keepwright
