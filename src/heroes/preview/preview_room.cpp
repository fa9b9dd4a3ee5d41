#include "heroes/preview/preview_room.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/look/modular_gear.hpp"
#include "heroes/look/sect_dressing.hpp"
#include "heroes/preview/preview_framing.hpp"
#include "heroes/preview/preview_set.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The longer side of the preview's picture: "1024", or else 1536.
constexpr TextOption PictureSide{"-zarncsrt"};

/// Freezes the presentation pose.
constexpr OnWhenOne IsFrozen{"-zarncsstill"};

constexpr int kFirstSide = 1024;
constexpr float kLongestStep = 0.1f;
constexpr float kDemoCharge = 0.9f;
constexpr float kDemoLength = 2.4f;

Ref<RenderTexture> NewTexture(int width, int height, int samples) {
    return std::make_shared<RenderTexture>(std::max(width, 1), std::max(height, 1),
                                           RenderTextureOptions{.samples = samples});
}

}  // namespace

PreviewRoom::PreviewRoom(Handle<Node> previewModel, const PreviewSource& modelSource)
    : source(modelSource),
      model(previewModel),
      cam(AddPreviewCamera(model->Parent(), source)),
      motion(model, source),
      weapon(model, source) {
    cam->target = NewTexture(kFirstSide, kFirstSide, 4);
    LightPreviewRoom(model->Parent(), cam, source);
    if (source.Studio) {
        studio.emplace(source);
    }
    Frame();
}

void PreviewRoom::Apply(const std::string& visual) {
    if (visual == Visual) {
        return;
    }
    const bool isChange = std::exchange(Visual, visual).has_value();
    if (!source.Sect.empty()) {
        DressSect();
        return;
    }
    DressModular();
    if (isChange) {
        motion.PlayOne(motion.Clips().settleClip, "SETTLE");
    }
}

void PreviewRoom::SetAspect(float wanted) {
    const float rounded = Round(wanted * 50) / 50;
    if (std::abs(rounded - aspect_) < 0.01f) {
        return;
    }
    aspect_ = rounded;
    const int side = PictureSide() == "1024" ? 1024 : 1536;
    cam->target = NewTexture(aspect_ < 1 ? RoundToInt(side * aspect_) : side,
                             aspect_ < 1 ? side : RoundToInt(side / aspect_), studio ? 1 : 4);
    Frame();
}

void PreviewRoom::SetLive(bool live) {
    model->Parent()->SetActive(live);
    if (!live) {
        sharpener_.reset();
    } else if (!sharpener_) {
        sharpener_.emplace(model);
    }
}

void PreviewRoom::Step() {
    const bool frozen = source.IsPres() && IsFrozen();
    const float seconds = frozen ? 0 : std::min(Time::Delta(), kLongestStep);
    motion.Step(seconds);
    if (studio) {
        Render();
    }
    motes.TickMotes(seconds, cam->GetNode()->Rotation());
    TickDemo(seconds);
}

void PreviewRoom::Render() {
    if (studio) {
        studio->StudioRender(*cam);
    } else {
        cam->Render();
    }
}

void PreviewRoom::DemoActivation() {
    demoTime_ = 0;
    demoReleased_ = false;
    motion.LastEvent = "ENERGY_DEMO";
}

void PreviewRoom::DressSect() {
    ModInfo = SectApply(model, source.Sect, Visual) + " (cung resolver voi tran)";
    weapon.PresentationWeaponScale();
    weapon.RarityGlow();
    Log::Info("[ZARN3D] PREVIEW {} glow {}", ModInfo, weapon.GlowLevel);
}

void PreviewRoom::DressModular() {
    ModInfo = ModApplyModel(model, *Visual).info;
    ModApplyLod(model, 0);
    Energy = ModApplyEnergy(model, kPreviewLayer, HeroModels::NATIVE_SCALE);
    if (Energy) {
        ModInfo += " | energy=" + Energy->E.tier;
    }
    Log::Info("[ZARN3D] PREVIEW {}", ModInfo);
}

void PreviewRoom::Frame() {
    if (motion.Moves() || source.IsStatic()) {
        FrameInfo = FrameToLoop(*cam, SweptBounds(model, motion, source), aspect_, source);
        motion.Step(0);
    }
}

void PreviewRoom::TickDemo(float seconds) {
    if (!demoTime_ || !Energy) {
        return;
    }
    *demoTime_ += seconds;
    if (demoTime_ < kDemoCharge) {
        Energy->Charge(*demoTime_ / kDemoCharge, 1);
    } else if (!std::exchange(demoReleased_, true)) {
        Energy->Release(1);
        motion.LastEvent = "ENERGY_RELEASE";
    }
    if (demoTime_ > kDemoLength) {
        demoTime_.reset();
        motion.LastEvent = "ENERGY_SETTLED";
    }
}

}  // namespace Orvessa::Keepwright
