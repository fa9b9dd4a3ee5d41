/*
 * Stands a skinned model under the unit's node and blends a walk and a slash over its rest pose.
 * `Build` comes first: it makes the node, the scale and the graph, and `Ready` goes by the graph.
 * `SetState` and `PlayAttack` only note what is wanted. `LateUpdate` then follows the unit's
 * movement, turns the model, sets clip times and weights, and evaluates the graph once. The
 * looked-up template and the light flag are shared by all figures.
 */
#include "sprites/general/mzr_3d.hpp"

#include <algorithm>
#include <utility>

#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

enum Input { kWalkInput, kSlashInput, kInputCount };

constexpr float BASE_YAW = 180;
constexpr float SIDE_YAW = 34;
constexpr float kTurnRate = 5;
constexpr float kSpeedSmoothing = 8;
constexpr float kWalksAboveCellsPerSecond = 0.1f;
constexpr float kWalkFadeSeconds = 0.16f;
constexpr float kSlashInSeconds = 0.22f;
constexpr float kSlashOutSeconds = 0.16f;
// The smallest height and stride that count as real, since both are divided by.
constexpr float kNoSize = 0.0001f;

// Empty means not looked up yet; a null inside means looked up and absent, which is remembered
// too.
std::optional<Ref<Model>> probed;
bool litOnce = false;

const Ref<Model>& Probe() {
    if (!probed) {
        probed = ZARN_Res::Load<Model>(ZARN_Mzr3D::RES);
    }
    return *probed;
}

std::optional<ZARN_Mzr3DRig> LoadRig() {
    std::optional<ZARN_Mzr3DRig> rig;
    if (const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(ZARN_Mzr3D::RES)) {
        // When the text cannot be parsed the assignment never happens, and the rig stays empty.
        Guarded([&] { rig = Data::FromJson<ZARN_Mzr3DRig>(file->text); });
    }
    return rig;
}

Ref<AnimationClip> ClipNamed(const Model& model, std::string_view name) {
    const auto clip = std::ranges::find(model.clips, name, &Asset::Name);
    return clip == model.clips.end() ? nullptr : *clip;
}

void EnsureLight() {
    const auto isDirectional = [](Handle<Light> light) {
        return light->Enabled() && light->kind == LightKind::Directional;
    };
    // The flag is set before the search, so the scene is searched once until `Forget`. A
    // directional light that is already on stays the only one, and the ambient colours are then
    // left alone.
    if (std::exchange(litOnce, true) || std::ranges::any_of(FindAll<Light>(), isDirectional)) {
        return;
    }
    const Handle<Light> key = AddDirectionalLight(
        "~ZARN_Mzr3DLight", {},
        {.color = {1, 0.97f, 0.92f}, .intensity = 1.62f, .angles = {38, -34, 0}});
    AddDirectionalLight(
        "~ZARN_Mzr3DFill", key,
        {.color = {0.74f, 0.76f, 0.84f}, .intensity = 0.3f, .angles = {16, 152, 0}});
    Ambient() = {.sky = {0.4f, 0.4f, 0.42f},
                 .equator = {0.3f, 0.29f, 0.29f},
                 .ground = {0.2f, 0.18f, 0.16f}};
}

}  // namespace

bool ZARN_Mzr3D::Available() {
    return Probe() != nullptr;
}

void ZARN_Mzr3D::Forget() {
    probed.reset();
    litOnce = false;
}

void ZARN_Mzr3D::Build(float cellSize) {
    const Ref<Model>& source = Probe();
    const std::optional<ZARN_Mzr3DRig> rig = LoadRig();
    // The early returns leave `graph_` unset, so `Ready` stays false and the caller can draw the
    // figure in another way.
    if (!source || !rig || source->clips.empty()) {
        return;
    }
    facingNode_ = Node::Create("~ZARN_Mzr3D", GetNode());
    const Handle<Node> model = source->Instantiate(facingNode_);
    if (!model->GetInTree<SkinnedMeshRenderer>(Inactive::Include)) {
        facingNode_->DestroyNow();
        return;
    }
    cell_ = cellSize;
    // With a cell of 1 and a template 2.2 high, the scale is 4.4 / 2.2 = 2.
    const float scale = rig->modelHeight > kNoSize ? cell_ * UNIT_CELLS / rig->modelHeight : 1.0f;
    facingNode_->SetLocalScale(scale);
    // The offset is in the template's units, because the node above it does the scaling.
    model->SetLocalPosition(-kUp * rig->modelFootY);
    strideWorld_ = std::max(rig->modelStride * scale, kNoSize);

    mixer_ = std::make_shared<BlendMixer>(kInputCount);
    walk_ = mixer_->ConnectClip(kWalkInput, ClipNamed(*source, CLIP_WALK));
    slash_ = mixer_->ConnectClip(kSlashInput, ClipNamed(*source, CLIP_SLASH));
    graph_ = AnimationGraph(model, mixer_);

    EnsureLight();
    // Otherwise the first step would be measured from the world's origin and look like a burst of
    // speed.
    facing_.lastPos = GetNode()->Position();
    ApplyFacing();
}

void ZARN_Mzr3D::SetState(GeneralState looping) {
    if (attackT_ || looping == state_) {
        return;
    }
    state_ = looping;
    if (state_ != GeneralState::Walk) {
        walkDist_ = 0;
    }
}

void ZARN_Mzr3D::PlayAttack() {
    if (slash_) {
        attackT_ = 0.0f;
    }
}

void ZARN_Mzr3D::LateUpdate() {
    const float seconds = Time::Delta();
    if (!Ready() || seconds <= 0) {
        return;
    }
    const Vec2 step = facing_.Follow(GetNode()->Position(), cell_, kTurnRate, seconds);
    speed_ = Approach(speed_, Length(step) / seconds, kSpeedSmoothing, seconds);
    ApplyFacing();

    // Read once, because `AdvanceSlash` can clear `attackT_` before the walk's weight is chosen.
    const bool isSlashing = attackT_.has_value();
    mixer_->SetWeight(kSlashInput, isSlashing ? AdvanceSlash(seconds) : 0.0f);
    mixer_->SetWeight(kWalkInput, isSlashing ? 0.0f : AdvanceWalk(seconds));
    graph_.Evaluate();
}

void ZARN_Mzr3D::ApplyFacing() {
    // A sign of 1 gives 214 degrees and -1 gives 146; the values between them swing the model
    // through 180.
    facingNode_->SetLocalRotation(Euler(0, facing_.faceSign * SIDE_YAW + BASE_YAW, 0));
}

float ZARN_Mzr3D::AdvanceSlash(float seconds) {
    *attackT_ += seconds;
    const float left = slash_->Clip()->length - *attackT_;
    if (left <= 0) {
        attackT_.reset();
        return 0;
    }
    slash_->time = *attackT_;
    // The smaller ramp wins: 0.11 s after the start the weight is 0.11 / 0.22 = 0.5, and 0.08 s
    // before the end it is 0.08 / 0.16 = 0.5.
    return Clamp01(std::min(*attackT_ / kSlashInSeconds, left / kSlashOutSeconds));
}

float ZARN_Mzr3D::AdvanceWalk(float seconds) {
    // The state alone is not enough: a unit told to walk but held in place fades to the rest pose.
    const bool walks = state_ == GeneralState::Walk && speed_ > cell_ * kWalksAboveCellsPerSecond;
    walkWeight_ = MoveTowards(walkWeight_, walks ? 1.0f : 0.0f, seconds / kWalkFadeSeconds);
    if (walk_ && walkWeight_ > 0) {
        walkDist_ += seconds * speed_;
        // The clip goes by ground covered, not by time, so the feet keep pace with the unit. With
        // a stride of 2, a distance of 5 is 2.5 cycles and shows the middle of the clip.
        walk_->time = Repeat(walkDist_ / strideWorld_, 1) * walk_->Clip()->length;
    }
    return walkWeight_;
}

}  // namespace Orvessa::Keepwright
