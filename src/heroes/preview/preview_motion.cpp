/*
 * Picks the hero's clips, plays them and frames the camera around them. The constructor connects
 * the idle clip to two mixer inputs and leaves the third for one-shots; without an idle clip it
 * sets up no mixer or graph. Step advances the clocks, sets the three weights, evaluates the graph
 * and then turns the weapon's pivot. SweptBounds uses Sweep to see the model in sampled poses of
 * its clips, and FrameToLoop places the camera from the box that results.
 */
#include "heroes/preview/preview_motion.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/modular_def.hpp"

namespace Orvessa::Keepwright {

// ---- PreviewMotion

namespace {

/// Studio models have an idle clip of their own.
constexpr OnUnlessZero HasStudioIdle{"-zarncsidle"};

// Seconds: the idle's cross-fade, and a one-shot's fades.
constexpr float XF = 0.5f;
constexpr float ONE_IN = 0.25f;
constexpr float ONE_OUT = 0.35f;
constexpr int kOneShotInput = 2;

using Clips = std::vector<Ref<AnimationClip>>;

// The name is put in upper case, so `ending` must be in upper case too.
bool EndsWith(const Ref<AnimationClip>& clip, std::string_view ending) {
    return Unicode::ToUpper(clip->Name()).ends_with(ending);
}

/// The last clip whose name ends so.
Ref<AnimationClip> Last(const Clips& clips, std::string_view ending,
                        Ref<AnimationClip> found = {}) {
    // `found` comes in as the fallback and goes back unchanged when no name matches.
    for (const Ref<AnimationClip>& clip : clips) {
        found = EndsWith(clip, ending) ? clip : found;
    }
    return found;
}

std::string NameOrDash(const Ref<AnimationClip>& clip) {
    return clip ? clip->Name() : "-";
}

float VariationDelay() {
    return Random::Shared().Range(12.0f, 18.0f);
}

}  // namespace

PreviewClips PreviewClips::Of(const PreviewSource& source) {
    const Clips all = ZARN_Res::LoadAll<AnimationClip>(source.SRC);
    PreviewClips chosen;
    if (source.Sect.empty()) {
        const auto base =
            std::ranges::find_if(all, [](const auto& clip) { return EndsWith(clip, "SK26BASE"); });
        chosen.idleClip = Last(all, "CS_IDLE", base == all.end() ? nullptr : *base);
        chosen.varClip = Last(all, "CS_VAR");
        chosen.settleClip = Last(all, "CS_SETTLE");
        return chosen;
    }
    for (const Ref<AnimationClip>& clip : all) {
        // "Rig|Idle" and "idle" match, "CS_IDLE" does not. The last match wins.
        if (EndsWith(clip, "|IDLE") || Unicode::ToUpper(clip->Name()) == "IDLE") {
            chosen.idleClip = clip;
        }
    }
    if (source.IsPres()) {
        chosen.idleClip = Last(all, "STANDING_RELAX", chosen.idleClip);
        std::ranges::copy_if(all, std::back_inserter(chosen.varClips), [](const auto& clip) {
            return EndsWith(clip, "LOOK_AROUND") || EndsWith(clip, "WAIT") ||
                   EndsWith(clip, "|IDLE");
        });
        // WaitForVariation counts down only when varClip is set, so the first of the list is put
        // there as well.
        chosen.varClip = chosen.varClips.empty() ? nullptr : chosen.varClips.front();
    } else if (!source.IsStatic() && HasStudioIdle()) {
        const Clips studio =
            ZARN_Res::LoadAll<AnimationClip>(HeroModels::SectPath(source.Sect, "CSIDLE"));
        chosen.idleClip = Last(studio, "CS_IDLE", chosen.idleClip);
    }
    return chosen;
}

PreviewMotion::PreviewMotion(Handle<Node> model, const PreviewSource& source)
    : clips_(PreviewClips::Of(source)) {
    if (source.Sect.empty()) {
        FindWeaponPivot(model);
    }
    if (!clips_.idleClip) {
        return;
    }
    mixer_ = std::make_shared<BlendMixer>(3);
    // The same clip twice, each with its own clock, so that its end can cross-fade into its start.
    idles_ = {mixer_->ConnectClip(0, clips_.idleClip), mixer_->ConnectClip(1, clips_.idleClip)};
    graph_ = AnimationGraph(model, mixer_);
    nextVar_ = VariationDelay();
    Log::Info("[ZARN3D] PREVIEW clips idle={} {}s var={} settle={}", clips_.idleClip->Name(),
              Format::Number(clips_.idleClip->length, "0.00"), NameOrDash(clips_.varClip),
              NameOrDash(clips_.settleClip));
}

void PreviewMotion::Step(float seconds) {
    if (!Moves()) {
        return;
    }
    const float behind = StepIdle(seconds);
    const float oneShot = StepOneShot(seconds);
    // The three weights add up to 1: with 0.5 behind and a one-shot at 0.2 they are 0.4, 0.4 and
    // 0.2.
    mixer_->SetWeight(front_, (1 - behind) * (1 - oneShot));
    mixer_->SetWeight(1 - front_, behind * (1 - oneShot));
    mixer_->SetWeight(kOneShotInput, oneShot);
    graph_.Evaluate();
    // After the graph, so that a rotation which a clip gives the pivot does not last.
    TurnWeaponPivot();
}

void PreviewMotion::PlayOne(const Ref<AnimationClip>& clip, const std::string& tag) {
    if (Moves() && clip) {
        oneShot_ = mixer_->ConnectClip(kOneShotInput, clip);
        LastEvent = tag;
        Log::Info("[ZARN3D] PREVIEW_EVENT {} {}", tag, clip->Name());
    }
}

void PreviewMotion::Sweep(const std::function<void()>& look) {
    if (!Moves()) {
        look();
        return;
    }
    constexpr int kSteps = 16;
    std::vector<Ref<AnimationClip>> clips = {clips_.idleClip, clips_.varClip, clips_.settleClip};
    clips.insert(clips.end(), clips_.varClips.begin(), clips_.varClips.end());
    for (const Ref<AnimationClip>& clip : clips) {
        for (int step = 0; clip && step <= kSteps; ++step) {
            // Seventeen poses a clip, both ends included: one of 4 seconds is seen every 0.25
            // seconds. Clips that are not set are passed over.
            graph_.Sample(clip, clip->length * step / kSteps);
            TurnWeaponPivot();
            look();
        }
    }
    // Sampling plays single clips through the graph; the mixer must be its output again before the
    // next Step.
    graph_.SetOutput(mixer_);
}

void PreviewMotion::FindWeaponPivot(Handle<Node> model) {
    const Ref<const ModDef> definition = LoadModDef();
    if (!definition || definition->presentation.weaponPivotEuler.size() != 3) {
        return;
    }
    const std::vector<float>& angles = definition->presentation.weaponPivotEuler;
    pivot_ = LastNamed(model, "WEAPON_PIVOT");
    if (pivot_) {
        // Worked out once from the rotation the pivot has now. TurnWeaponPivot sets this same
        // value each time, so the turn does not build up.
        pivotRotation_ = pivot_->LocalRotation() * Euler(angles[0], angles[1], angles[2]);
    }
}

// Gives the weight of the copy behind. With a clip of 4 seconds and XF at 0.5, the fade begins at
// 3.5; with fadeTime_ at 0.2 the weight is 0.4, and at 0.5 the copies change places.
float PreviewMotion::StepIdle(float seconds) {
    const float length = clips_.idleClip->length;
    idleTime_ += seconds;
    if (fadeTime_ || idleTime_ >= length - XF) {
        fadeTime_ = fadeTime_.value_or(0) + seconds;
    }
    // An empty fadeTime_ compares less than any number, so there is no swap without a fade.
    if (fadeTime_ >= XF) {
        front_ = 1 - front_;
        // The copy now in front has already played for the length of the fade and goes on from
        // there, without a jump. Resetting to 0 would repeat the clip's start.
        idleTime_ = *std::exchange(fadeTime_, std::nullopt);
    }
    idles_[front_]->time = std::min(idleTime_, length);
    idles_[1 - front_]->time = fadeTime_.value_or(0);
    return fadeTime_.value_or(0) / XF;
}

float PreviewMotion::StepOneShot(float seconds) {
    if (!oneShot_) {
        WaitForVariation(seconds);
        return 0;
    }
    oneShot_->time += seconds;
    const float left = oneShot_->Clip()->length - oneShot_->time;
    if (left <= 0) {
        oneShot_ = nullptr;
        LastEvent = "END";
        return 0;
    }
    // Near the end the fade-out decides, before that the fade-in: a clip of 2 seconds has weight
    // 0.4 at 0.1 s, 1 at 1 s, and 0.4 again at 1.86 s.
    return left < ONE_OUT ? left / ONE_OUT : Clamp01(oneShot_->time / ONE_IN);
}

void PreviewMotion::WaitForVariation(float seconds) {
    // Without a variation the wait stands still above 0. It also stands still during a one-shot,
    // because StepOneShot calls this only when none plays.
    nextVar_ -= clips_.varClip ? seconds : 0;
    if (nextVar_ <= 0) {
        const auto& choice = clips_.varClips;
        PlayOne(choice.empty() ? clips_.varClip : choice[Random::Shared().Range(0, Count(choice))],
                "VAR");
        nextVar_ = VariationDelay();
    }
}

void PreviewMotion::TurnWeaponPivot() {
    if (pivot_) {
        pivot_->SetLocalRotation(pivotRotation_);
    }
}

// ---- The camera's framing

namespace {

/// How far the sleeve of a sect's robe stands out from the bone.
constexpr float kSleeve = HeroModels::NATIVE_SCALE * 0.12f;
constexpr std::string_view kForearms[] = {"LeftForeArm", "RightForeArm"};
constexpr std::string_view kMarkers[] = {
    "HeadTop_End",  "Head",     "LeftToe_End", "RightToe_End", "LeftToeBase",
    "RightToeBase", "LeftHand", "RightHand",   "LeftForeArm",  "RightForeArm",
    "LeftArm",      "RightArm", "Hips",        "MARK_TIP",     "MARK_ROOT"};
constexpr std::string_view kWeaponMarkers[] = {"WEAPON_DAI_DAO", "EQ_WPN_007", "WEAPON_SPEAR_LOW"};

template <class Names>
bool IsAmong(const Names& names, std::string_view name) {
    return Includes(names, name);
}

/// Four corners that lie two by two across the box from each other.
std::array<Vec3, 4> CornersOf(const Bounds& box) {
    // Gives Min and Max with their heights exchanged: about the centre, extents (1, 2, 3) add the
    // corners (-1, 2, -3) and (1, -2, 3).
    const Vec3 flipped = box.extents * Vec3(-1, 1, -1);
    return {box.Min(), box.Max(), box.center + flipped, box.center - flipped};
}

/// What has to stay in the picture.
struct Outline {
    Outline(Handle<Node> model, const PreviewSource& source) {
        for (const Handle<Node>& node : model->Tree()) {
            const bool isWeapon = IsAmong(kWeaponMarkers, node->Name());
            if (isWeapon || IsAmong(kMarkers, node->Name())) {
                points.push_back(node);
                markedWeapon = isWeapon ? node : markedWeapon;
            }
            if (!source.Sect.empty() && IsAmong(kForearms, node->Name())) {
                sleeves.push_back(node);
            }
        }
        // Markers stand for the body of a model with bones; a sect's hero adds the boxes of its
        // rigid weapon meshes.
        if (points.empty()) {  // a sculpt without bones
            meshes = model->GetAllInTree<MeshRenderer>();
        } else if (!source.Sect.empty()) {
            meshes = RigidMeshesOf(model, kSectWeapon);
        }
        std::erase_if(meshes, [](const auto& mesh) { return !mesh->Enabled(); });
        std::erase(points, markedWeapon);
    }

    /// Adds where it all is now, in the world.
    void Trace(std::vector<Vec3>& traced) const {
        for (const Handle<Node>& point : points) {
            traced.push_back(point->Position());
        }
        for (const Handle<Node>& sleeve : sleeves) {
            traced.push_back(sleeve->Position() - kRight * kSleeve);
            traced.push_back(sleeve->Position() + kRight * kSleeve);
        }
        for (const Handle<MeshRenderer>& mesh : meshes) {
            std::ranges::copy(CornersOf(mesh->WorldBounds()), std::back_inserter(traced));
        }
        const auto blade = markedWeapon ? markedWeapon->Get<MeshRenderer>() : nullptr;
        if (blade && blade->mesh) {
            for (const Vec3& corner : CornersOf(blade->mesh->LocalBounds())) {
                traced.push_back(TransformPoint(markedWeapon->WorldMatrix(), corner));
            }
        }
    }

    std::vector<Handle<Node>> points;
    std::vector<Handle<Node>> sleeves;
    std::vector<Handle<MeshRenderer>> meshes;
    Handle<Node> markedWeapon;
};

/// The width and height that the picture must hold.
Vec2 StageSize(const Vec3& size, const PreviewSource& source) {
    const bool ofSect = !source.Sect.empty();
    const bool tight = ofSect && HasLargeStage();
    // Width or depth, whichever is larger, counts as the width, with 6 or 16 percent added to the
    // size as a margin.
    Vec2 stage = Vec2(std::max(size.x, size.z), size.y) * (tight ? 1.06f : 1.16f);
    if (ofSect) {  // a long spear may leave the picture, so that its bearer stays large
        stage.x = std::min(stage.x, stage.y * (tight ? 1.3f : 0.95f));
    }
    return stage;
}

}  // namespace

Bounds SweptBounds(Handle<Node> model, PreviewMotion& motion, const PreviewSource& source) {
    constexpr float kHeadRoom = HeroModels::NATIVE_SCALE * 0.1f;
    const Outline outline(model, source);
    std::vector<Vec3> traced;
    motion.Sweep([&] { outline.Trace(traced); });
    for (Vec3& point : traced) {
        point = model->Parent()->ToLocal(point);
    }
    const Bounds swept = Bounds::Around(traced);
    const Vec3 low = swept.Min();
    // Head room goes on top only, and the floor stays in the box even when no traced point comes
    // down to it.
    return Bounds::Between({low.x, std::min(low.y, 0.0f), low.z}, swept.Max() + kUp * kHeadRoom);
}

std::string FrameToLoop(Camera& camera, const Bounds& swept, float aspect,
                        const PreviewSource& source) {
    const Vec2 stage = StageSize(swept.Size(), source);
    camera.fieldOfView = source.Studio ? 15 : 22;
    const float halfHeight = std::max(stage.y, stage.x / std::max(aspect, 0.3f)) / 2;
    // Half the height over the tangent of half the angle: 1.16 at 22 degrees gives about 5.97, and
    // at 15 degrees about 8.81.
    const float distance = halfHeight / std::tan(camera.fieldOfView / 2 * kDegToRad);
    camera.farPlane = distance + 20;

    // The camera stands 3 percent of the stage's height above the box's centre and looks back at
    // it, so slightly down.
    const Vec3 offset{0, 0.03f * stage.y, -distance};
    camera.GetNode()->SetLocalPose(swept.center + offset, LookRotation(-offset), Vec3(1));
    const std::string info = fmt::format("frame ext={} dist={}", Format::Vector(swept.Size()),
                                         Format::Number(distance, "0.00"));
    Log::Info("[ZARN3D] PREVIEW {}", info);
    return info;
}

}  // namespace Orvessa::Keepwright
