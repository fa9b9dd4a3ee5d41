/*
 * Draws one simulated squad as a banner and a grid of figures, reading the `Squad` without
 * changing it. Each `Tick` moves the node, lets `MenTick` settle who stands and who falls, then
 * has `CurrentGait` choose a clip and a phase that `Pose` spreads over the living. Between frames
 * it keeps the last place, the last number alive, the distance walked and the timers of the falls.
 */
#include "devtools/war_prototype/squad_figures.hpp"

#include "core/strings.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_library.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFallSeconds = 1.6f;
constexpr float kFigureHeight = 1.75f;

/// Keeps the middle level of detail, if there is one, and dresses it in the kind's materials.
void Man(Handle<Node> figure, const std::string& kind) {
    for (const Handle<LodGroup>& group : figure->GetAllInTree<LodGroup>(Inactive::Include)) {
        group->DestroyNow();
    }
    figure->SetLayerOfTree(KitLibrary::Layer);
    const auto parts = figure->GetAllInTree<MeshRenderer>(Inactive::Include);
    const bool hasMiddle = std::ranges::any_of(
        parts, [](Handle<Node> part) { return Strings::Contains(part->Name(), "LOD1"); });
    const TroopMaterials materials = TroopLibrary::SharedMats(kind);
    for (const Handle<MeshRenderer>& part : parts) {
        const std::string& name = part->GetNode()->Name();
        // Other levels are switched off only if some part is named LOD1; without one, all parts
        // stay on. Parts without "LOD" in their name stay on either way.
        const bool isOther = Strings::Contains(name, "LOD") && !Strings::Contains(name, "LOD1");
        part->SetEnabled(!hasMiddle || !isOther);
        const bool isBody = bool(part.As<SkinnedMeshRenderer>());
        std::ranges::fill(part->materials, isBody ? materials.body : materials.weapon);
    }
}

}  // namespace

// The count and place start from the squad as it is now, so the first `Tick` sees only what has
// changed since.
SquadFigures::SquadFigures(const KharuScene& scene, const Squad& shown)
    : squad(shown),
      node(AddWorldNode(shown.mine ? "MY_SQ" : "SQ", scene.root)),
      banner_(Flag(node, {0, 0, 1.6f}, 3.4f, shown.mine ? Banner::Own : BannerOf(shown.team))),
      prevAlive_(shown.Alive()),
      lastP_(shown.at) {
    AddMen();
}

void SquadFigures::AddMen() {
    constexpr float kBeside = 1.3f;
    constexpr float kBehind = 1.5f;
    const Ref<Model> model = TroopLibrary::SourceModel(squad.kind);
    for (int i = 0; i < Count(men); ++i) {
        men[i] = model ? model->Instantiate(node)
                       : AddWorldMesh("MAN", node, Primitives::Capsule(), TeamMat(Banner::Allies));
        if (model) {
            Man(men[i], squad.kind);
            poses_[i] = AnimationGraph(men[i]);
        }
        MpKit::FitHeight(men[i], kFigureHeight);
        // Three to a row, the first row level with the node. Figure 4 gets column 4 % 3 - 1 = 0
        // and row 4 / 3 = 1, so it stands at x 0, z -1.5.
        men[i]->SetLocalPosition(
            {static_cast<float>(i % 3 - 1) * kBeside, 0, -static_cast<float>(i / 3) * kBehind});
        men[i]->SetActive(false);
    }
}

void SquadFigures::Tick(const KharuScene& scene, float seconds, float bannerScale) {
    constexpr float kNearMetres = 190;
    node->SetActive(!squad.dead && !hidden);
    if (squad.dead) {
        prevAlive_ = squad.shown;
        return;
    }
    node->SetLocalPosition(squad.at);
    node->SetLocalRotation(LookRotation(squad.facing));
    banner_->SetLocalScale(bannerScale);
    near = glm::distance(squad.at, scene.Eye()) < kNearMetres;
    MenTick(seconds);

    const float step = glm::distance(std::exchange(lastP_, squad.at), squad.at);
    // Asked for even when the camera is far, because the call also adds `step` to the distance
    // walked.
    const Gait gait = CurrentGait(step, seconds);
    if (near && gait.clip) {
        Pose(gait);
    }
}

void SquadFigures::MenTick(float seconds) {
    constexpr float kLastPose = 0.01f;  // seconds before the clip's end
    const int alive = squad.Alive();
    // The highest indices fall first: a drop from 5 alive to 3 starts the timers of figures 3 and
    // 4.
    for (int i = alive; i < prevAlive_; ++i) {
        dieT_[i] = kFallSeconds;
    }
    prevAlive_ = alive;
    const Ref<AnimationClip> fall = TroopLibrary::DieClip(squad.kind);
    for (int i = 0; i < Count(men); ++i) {
        const bool falls = dieT_[i] > 0;
        men[i]->SetActive(near && (falls || i < alive));
        if (!falls) {
            continue;
        }
        dieT_[i] -= seconds;
        if (near && fall) {
            // The time since the fall began, stopped just short of the clip's end. A clip of 1.2 s
            // reaches 1.19 and holds that pose until the 1.6 s are over.
            poses_[i].Sample(fall, Clamp(kFallSeconds - dieT_[i], 0, fall->length - kLastPose));
        }
    }
}

SquadFigures::Gait SquadFigures::CurrentGait(float step, float seconds) {
    constexpr float kRunning = 2.4f;  // metres a second
    constexpr float kStill = 0.0001f;
    walkDist_ += step;
    if (squad.foe) {
        const Ref<AnimationClip> attack = TroopLibrary::AttackClip(squad.kind);
        // With a clip of 2 s, a clock at 7 and `ph` at 0.5, 7.5 / 2 = 3.75 leaves a phase of 0.75.
        // A missing clip gives an empty gait, for which `Tick` skips `Pose`.
        return {attack, attack ? Repeat((Time::Now() + squad.ph) / attack->length, 1) : 0};
    }
    if (step <= kStill || (squad.mine && (squad.s >= 1 || squad.hold))) {
        return {};
    }
    const TroopAssets& assets = TroopLibrary::AssetsOf(squad.kind);
    const Ref<AnimationClip> run = TroopLibrary::RunClip(squad.kind);
    // Speed decides: 0.05 m in a sixtieth of a second is 3 m/s, so they run. The floor under
    // `seconds` avoids a division by zero.
    if (run && step / std::max(seconds, kStill) > kRunning) {
        // The phase follows distance, not time, so the legs keep pace with the ground: 5 m at a
        // stride of 2 is 2.5 cycles, phase 0.5.
        return {run, Repeat(walkDist_ / assets.strideRun, 1)};
    }
    return {TroopLibrary::WalkClip(squad.kind), Repeat(walkDist_ / assets.strideWalk, 1)};
}

void SquadFigures::Pose(const Gait& gait) {
    constexpr float kApart = 0.11f;  // of a cycle, between neighbours
    // Stops at the living, so the figures that fall keep the pose from `MenTick`.
    for (int i = 0; i < squad.Alive(); ++i) {
        const float phase = Repeat(gait.phase + kApart * static_cast<float>(i), 1);
        poses_[i].Sample(gait.clip, phase * gait.clip->length);
    }
}

}  // namespace Orvessa::Keepwright
