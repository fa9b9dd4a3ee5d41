/*
 * Runs the room in which the hero is shown: it dresses the model, frames it, moves it and gets its
 * picture drawn. The constructor sets up camera, motion and lights and then frames the hero; a new
 * aspect replaces the texture and frames again. Each `Step` passes one time step to the motion,
 * then the motes and the energy demo, and draws the picture itself only in studio mode. `Visual`
 * holds what the model wears and is set before either way of dressing reads it.
 */
#include "heroes/preview/preview_room.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/time.hpp"
#include "heroes/look/modular_gear.hpp"
#include "heroes/look/sect_dressing.hpp"
#include "heroes/preview/preview_motion.hpp"
#include "heroes/preview/preview_set.hpp"
#include "heroes/preview/preview_source.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

// ---- TextureSharpener

namespace {

constexpr OnUnlessZero SharpensTextures{"-zarncssharp"};

}  // namespace

// With the option off nothing is recorded, so the destructor has nothing to put back. Inactive
// parts are included, and a missing material passes a null texture that `Sharpen` ignores.
TextureSharpener::TextureSharpener(Handle<Node> model) {
    if (!SharpensTextures()) {
        return;
    }
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        for (const Ref<Material>& material : part->materials) {
            for (const char* map : {"_MainTex", "_BaseMap", "_BumpMap"}) {
                Sharpen(material ? material->GetTexture(map) : nullptr);
            }
        }
    }
}

TextureSharpener::~TextureSharpener() {
    // The map's keys hold references, so each texture still exists here even if the model has
    // dropped it since.
    for (const auto& [texture, sampling] : before_) {
        texture->sampling = sampling;
    }
}

void TextureSharpener::Sharpen(const Ref<Texture>& texture) {
    // `emplace` succeeds only at the first meeting. A texture used by two materials would
    // otherwise have its sharpened settings saved as the ones to restore.
    if (texture && before_.emplace(texture, texture->sampling).second) {
        texture->sampling.anisotropy = 8;
        texture->sampling.mipBias = -0.6f;
        texture->sampling.filter = TextureFilter::Trilinear;
    }
}

// ---- PreviewMotes

namespace {

constexpr int kMostMotes = 40;
constexpr Color kMoteColor{1, 0.82f, 0.5f};

Ref<Material> MoteMaterial() {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_VfxPremul");
    if (!shader) {
        return nullptr;
    }
    const auto material = std::make_shared<Material>(shader);
    material->SetMainTexture(ZARN_VfxTex::Get("dot"));
    material->SetFloat("_Boost", 1.6f);
    return material;
}

}  // namespace

void PreviewMotes::RoomMote(Handle<Node> room, Vec3 at, float size, float alpha, Vec3 velocity) {
    // Made with the first mote and then shared by all. If the shader does not load, the mote is
    // dropped and the next call tries again.
    material_ = material_ ? material_ : MoteMaterial();
    if (!material_ || Count(motes_) > kMostMotes) {
        return;
    }
    const Handle<Node> node = Node::Create("~PrevMote", room);
    node->SetLayer(kPreviewLayer);
    node->SetPosition(at);
    node->SetLocalScale(1.6f * size);
    motes_.push_back({.quad = node->Add<MeshRenderer>(Primitives::Quad(), material_),
                      .velocity = velocity,
                      .life = Random::Shared().Range(0.7f, 1.2f),
                      .peakAlpha = alpha});
    // Starts invisible, since the first tick sets the real colour; otherwise it could show at full
    // strength before that.
    motes_.back().quad->color = kClear;
}

void PreviewMotes::TickMotes(float seconds, const Quat& cameraRotation) {
    // A mote destroyed at the end of the last tick leaves the list here, before its handle is used
    // again.
    std::erase_if(motes_, [](const Mote& mote) { return !mote.quad; });
    for (Mote& mote : motes_) {
        const Handle<Node> node = mote.quad->GetNode();
        mote.age += seconds;
        const float share = Clamp01(mote.age / mote.life);
        // Half a sine wave: nothing at birth, `peakAlpha` at half of its life, nothing at the end.
        mote.quad->color = kMoteColor.WithAlpha(mote.peakAlpha * std::sin(kPi * share));
        node->SetLocalPosition(node->LocalPosition() + mote.velocity * seconds);
        node->SetRotation(cameraRotation);
        if (share >= 1) {
            node->Destroy();
        }
    }
}

// ---- PreviewRoom

namespace {

/// The longer side of the preview's picture: "1024", or else 1536.
constexpr TextOption PictureSide{"-zarncsrt"};

/// Freezes the presentation pose.
constexpr OnWhenOne IsFrozen{"-zarncsstill"};

constexpr int kFirstSide = 1024;

Ref<RenderTexture> NewTexture(int width, int height, int samples) {
    return std::make_shared<RenderTexture>(std::max(width, 1), std::max(height, 1),
                                           RenderTextureOptions{.samples = samples});
}

}  // namespace

// Members are built in the order the class declares them, so `source` and `model` must stay before
// `cam`, `motion` and `weapon`, which use them. The model needs a parent, which serves as the
// room.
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
    // True only if something was worn before, so the first dressing does not play the settle clip.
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
    // Rounds to steps of 0.02, so 0.563 becomes 0.56. Small wobbles in the layout thus make no new
    // texture.
    const float rounded = Round(wanted * 50) / 50;
    if (std::abs(rounded - aspect_) < 0.01f) {
        return;
    }
    aspect_ = rounded;
    const int side = PictureSide() == "1024" ? 1024 : 1536;
    // The longer side gets the full length: with 1536, an aspect of 0.56 gives 860 by 1536 and 1.5
    // gives 1536 by 1024. The studio needs one sample here because it draws into a multisampled
    // texture of its own first.
    cam->target = NewTexture(aspect_ < 1 ? RoundToInt(side * aspect_) : side,
                             aspect_ < 1 ? side : RoundToInt(side / aspect_), studio ? 1 : 4);
    Frame();
}

void PreviewRoom::SetLive(bool live) {
    model->Parent()->SetActive(live);
    if (!live) {
        // Destroying the sharpener gives the shared textures their old settings back while the
        // room is hidden.
        sharpener_.reset();
    } else if (!sharpener_) {
        sharpener_.emplace(model);
    }
}

void PreviewRoom::Step() {
    constexpr float kLongestStep = 0.1f;
    // Only a presentation source can be frozen. A step of zero still poses the model and draws it.
    const bool frozen = source.IsPres() && IsFrozen();
    // After a stall of two seconds the hero moves on by 0.1 and does not jump.
    const float seconds = frozen ? 0 : std::min(Time::Delta(), kLongestStep);
    motion.Step(seconds);
    // The studio's camera is disabled, so nothing is drawn unless it is asked for here.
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

// Only starts the clock; `TickDemo` does the rest. A call during a demo starts it again from zero.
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
    // A model that neither moves nor is static is not framed, and the camera keeps its starting
    // pose.
    if (motion.Moves() || source.IsStatic()) {
        FrameInfo = FrameToLoop(*cam, SweptBounds(model, motion, source), aspect_, source);
        // Measuring may leave the model in a pose from some clip, so a step of zero poses it again
        // without moving time on.
        motion.Step(0);
    }
}

void PreviewRoom::TickDemo(float seconds) {
    constexpr float kDemoCharge = 0.9f;
    constexpr float kDemoLength = 2.4f;
    if (!demoTime_ || !Energy) {
        return;
    }
    *demoTime_ += seconds;
    // The charge grows evenly: at 0.45 seconds it is 0.5. The first tick at or past 0.9 releases
    // it, and the flag keeps later ticks from doing so again.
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
