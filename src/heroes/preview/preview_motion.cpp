#include "heroes/preview/preview_motion.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/modular_def.hpp"
#include "heroes/preview/preview_model.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Studio models have an idle clip of their own.
constexpr OnUnlessZero HasStudioIdle{"-zarncsidle"};

// Seconds: the idle's cross-fade, and a one-shot's fades.
constexpr float XF = 0.5f;
constexpr float ONE_IN = 0.25f;
constexpr float ONE_OUT = 0.35f;
constexpr int kOneShotInput = 2;

using Clips = std::vector<Ref<AnimationClip>>;

bool EndsWith(const Ref<AnimationClip>& clip, std::string_view ending) {
    return Unicode::ToUpper(clip->Name()).ends_with(ending);
}

/// The last clip whose name ends so.
Ref<AnimationClip> Last(const Clips& clips, std::string_view ending,
                        Ref<AnimationClip> found = {}) {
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
    mixer_->SetWeight(front_, (1 - behind) * (1 - oneShot));
    mixer_->SetWeight(1 - front_, behind * (1 - oneShot));
    mixer_->SetWeight(kOneShotInput, oneShot);
    graph_.Evaluate();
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
            graph_.Sample(clip, clip->length * step / kSteps);
            TurnWeaponPivot();
            look();
        }
    }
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
        pivotRotation_ = pivot_->LocalRotation() * Euler(angles[0], angles[1], angles[2]);
    }
}

float PreviewMotion::StepIdle(float seconds) {
    const float length = clips_.idleClip->length;
    idleTime_ += seconds;
    if (fadeTime_ || idleTime_ >= length - XF) {
        fadeTime_ = fadeTime_.value_or(0) + seconds;
    }
    if (fadeTime_ >= XF) {
        front_ = 1 - front_;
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
    return left < ONE_OUT ? left / ONE_OUT : Clamp01(oneShot_->time / ONE_IN);
}

void PreviewMotion::WaitForVariation(float seconds) {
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

}  // namespace Orvessa::Keepwright
