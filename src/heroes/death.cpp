/*
 * Gives a dying 3D hero one of two endings. TrySpawn interrupts the fixed skills, then asks
 * PlayDeathAndDetach to move room, model and quad out of the figure's rig into a corpse node,
 * which plays a clip, lies and fades. When that refuses, DropSnapshot copies the last film onto a
 * separate quad that topples. A refusal has to come before the rig is changed, because the
 * snapshot still reads its quad and film. Both endings add up frame time in age_ and derive pose
 * and opacity from it.
 */
#include "heroes/death.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/blade/blade_layer.hpp"
#include "heroes/blade/slice_layer.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/figure/shared_clips.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/sfx.hpp"
#include "services/audio/skill_audio.hpp"
#include "services/resources/res.hpp"
#include "stage/fight_end.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {

// ---- HeroCorpse

namespace {

/// A hero falls and lies there; otherwise it is gone at once.
constexpr OnUnlessZero LeavesCorpse{"-zarnherodeath"};

/// Once it is down, the body is lifted a little so that it does not seem sunk into the ground.
constexpr float kLift = 0.1f;
constexpr float kLiftFrom = 1.3f;
constexpr float kLiftUntil = 1.8f;

Clip LoadDeathClip() {
    Clip clip;
    for (const Clip& each : ZARN_Res::LoadAll<AnimationClip>("ZARN_3D/QUORIL_NATIVE_DEATH")) {
        // Of several matching clips the last one wins; with no match the result stays empty.
        clip = Unicode::ToUpper(each->Name()).ends_with("DEATH") ? each : clip;
    }
    Log::Info("[DEATH3D] clip chet: {}",
              clip ? clip->Name() + " " + Format::Number(clip->length, "F2") + "s" : "KHONG CO");
    return clip;
}

/// The one that heroes share, or else the model's own.
Clip DeathClip(const std::string& code) {
    // Loaded on the first death and kept. An empty result is kept too, so the folder is not
    // searched again and each hero falls back on its own model's clip.
    static const Clip deathClip = LoadDeathClip();
    return deathClip && SharedClips::Fits(*deathClip, code)
               ? deathClip
               : HeroClips::FirstEnding(HeroModels::RES(code), "DEATH");
}

/// No frame of the figure will run again, so what it lit would stay lit.
void PutOutEffects(HeroRig& rig) {
    rig.layers.dharma->PutOut();
    rig.layers.wow->PutOut();
    rig.layers.plus->PlusFxDetach();
    rig.layers.blade->HideRibbon();
    rig.layers.crescent->PutOut();
    rig.layers.heal->PutOut();
    rig.layers.slice->Debris().Resume();  // it may die in the hold of a contact
    for (const Handle<Node>& part : rig.room.GetNode()->Children()) {
        // The lights of hits and skills, trails and flashes. Particles run out by themselves.
        if (part->Get<Light>() || part->Get<MeshRenderer>()) {
            part->SetActive(false);
        }
    }
    HeroLook& look = *rig.layers.look;
    look.SetAuraGlow(kBlack, 0);
    if (look.WpnEnergy) {
        look.WpnEnergy->MoteSpawner = nullptr;
    }
}

/// In rooms, others fall every few seconds, and mostly out of view.
void CryOut(const HeroRig& rig) {
    constexpr float kVolume = 0.9f;
    // Only the cry of someone else's hero inside a room is placed at its position; the player's
    // own, and any cry outside a room, goes through the interface sound with a minimum gap of 2.
    if (Stage::room.inWorld && !rig.layers.plus->IsOwnHero()) {
        ZARN_SkillAudio::OfHero(
            rig.figure, "hero_death",
            {.at = rig.Position(), .priority = ZarnPrio::ImportantImpact, .volume = kVolume});
    } else {
        ZARN_Sfx::Ui("hero_death", kVolume, /*minGap=*/2);
    }
}

}  // namespace

bool HeroCorpse::PlayDeathAndDetach(HeroRig& rig) {
    // A rig that is not alive gets no clip, and so is refused by the test below.
    const Clip deathClip = rig.IsAlive() ? DeathClip(rig.code) : nullptr;
    if (!LeavesCorpse() || !deathClip) {
        return false;
    }
    CryOut(rig);
    PutOutEffects(rig);
    if (!rig.room.Film()) {  // it dies before its first frame
        rig.room.FitFilm(rig.card.Side());
        rig.card.Place(rig.room.Film(), rig.driver);
    }

    const Handle<Node> node = Node::Create("~ZARN3D_Corpse");
    node->SetLocalPose(rig.Position(), rig.host->Rotation(), Vec3(1));
    // The constructor moves the room out of the rig and empties rig.model. Whatever needs them
    // there, such as PutOutEffects and FitFilm, has to run before this line.
    node->Add<HeroCorpse>(rig, deathClip);
    rig.card.HandOver(node);
    // From now on the corpse poses the model through its own graph.
    rig.graph.Stop();
    Log::Info("[DEATH3D] nhan vat chinh chay dong tac chet {}", deathClip->Name());
    return true;
}

void HeroCorpse::ClearCorpses() {
    for (const Handle<HeroCorpse>& corpse : FindAll<HeroCorpse>(Inactive::Include)) {
        corpse->GetNode()->Destroy();
    }
}

// Members are initialised in the order of their declaration: shadowAlpha_ reads shadow_, and
// graph_ and standsAt_ read model_, so those handles must stay declared first.
HeroCorpse::HeroCorpse(HeroRig& rig, Ref<AnimationClip> clip)
    : room_(std::move(rig.room)),
      model_(std::exchange(rig.model, {})),
      quad_(rig.card.Quad()),
      shadow_(rig.card.Shadow()),
      shadowAlpha_(shadow_->color.a),
      clip_(std::move(clip)),
      graph_(model_),
      standsAt_(model_->LocalPosition()) {
    room_->GetCamera()->SetEnabled(true);
}

// With a clip of 2 s, the pose stops at 1.99 s, the body lies until 4.5 s, fades until 5.5 s and
// is then destroyed.
void HeroCorpse::LateUpdate() {
    age_ += Time::Delta();
    graph_.Sample(clip_, std::min(age_, clip_->length - 0.01f));
    // Added to the stored standing position, not to the current one, so the lift does not pile up.
    // At an age of 1.55 s it is half of kLift, 0.05.
    model_->SetLocalPosition(standsAt_ + kUp * kLift * InverseLerp(kLiftFrom, kLiftUntil, age_));

    // Negative while the clip plays and the body lies, which the clamp turns into full opacity.
    const float fading = age_ - clip_->length - HOLD;
    const float alpha = 1 - Clamp01(fading / FADE);
    const Ref<Material> material = quad_->GetMaterial();
    material->SetMainColor(kWhite.WithAlpha(alpha));
    if (material->Has("_Fade")) {
        material->SetFloat("_Fade", alpha);
    }
    // Scaled from the shadow's own opacity: one that began at 0.4 is at 0.2 halfway through the
    // fade.
    shadow_->color.a = shadowAlpha_ * alpha;
    if (fading > FADE) {
        GetNode()->Destroy();
    }
}

// ---- ZARN_Death3D

namespace {

// Fall, hold and fade take 0.45 + 1.1 + 1.3 = 2.85 s, so the node goes 0.1 s after the picture has
// become transparent. Raise this along with any of the three.
constexpr float kLifeSeconds = 2.95f;

// The film belongs to the figure's room, which goes with the figure, so the picture needs a
// texture of its own.
Ref<Material> StillOf(const Ref<RenderTexture>& film) {
    const auto copy = std::make_shared<RenderTexture>(film->Width(), film->Height(),
                                                      RenderTextureOptions{.depth = false});
    copy->SetName("DEATH3D_RT");
    Graphics::Blit(film, copy);
    const auto material = std::make_shared<Material>(Shader::DefaultSprite(), "DEATH3D");
    material->SetMainTexture(copy);
    return material;
}

bool DropSnapshot(const HeroRig& rig) {
    const Handle<MeshRenderer> quad = rig.card.Quad();
    if (!quad || !quad->Enabled() || !rig.room.Film()) {
        return false;
    }
    const Handle<Node> from = quad->GetNode();
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~ZARN_Death3D"));
    node->SetLayer(from->Layer());
    node->SetLocalPose(from->Position(), from->Rotation(), from->WorldScale());
    const Handle<MeshRenderer> still =
        node->Add<MeshRenderer>(quad->mesh, StillOf(rig.room.Film()));
    still->sortingLayer = quad->sortingLayer;
    still->sortingOrder = quad->sortingOrder;
    node->Add<ZARN_Death3D>(still);
    node->DestroyAfter(kLifeSeconds);
    return true;
}

}  // namespace

bool ZARN_Death3D::TrySpawn(Handle<Node> unit) {
    const Handle<ZARN_Char3D> figure = unit->Get<ZARN_Char3D>();
    if (!figure) {
        return false;
    }
    figure->Layers().fixedSkills->Interrupt();
    // The snapshot is tried only after the corpse has been refused. If both refuse, nothing is
    // counted or played, though the skills have been interrupted already.
    if (!HeroCorpse::PlayDeathAndDetach(figure->Rig()) && !DropSnapshot(figure->Rig())) {
        return false;
    }
    ++Spawned;
    ZARN_AudioMix::Event("elem_tho", unit->Position(), ZarnPrio::Nearby, /*volume=*/0.5f,
                         /*delay=*/0.3f);
    return true;
}

ZARN_Death3D::ZARN_Death3D(Handle<MeshRenderer> still)
    : still_(still),
      start_(still->GetNode()->Position()),
      upright_(still->GetNode()->Rotation()),
      side_(Random::Shared().Chance(0.5f) ? 1 : -1) {
    const Bounds bounds = still->WorldBounds();
    // The point it topples about is centred, 8% of the height above the lower edge: for a picture
    // 2 high, 0.16 up. Sharing the depth of start_ keeps the swing within the picture's plane.
    pivot_ = {bounds.center.x, bounds.Min().y + 0.08f * bounds.Size().y, start_.z};
}

void ZARN_Death3D::Update() {
    constexpr float kLyingDegrees = 82;
    constexpr float kReboundDegrees = 4;
    constexpr float kReboundSeconds = 0.2f;
    constexpr float kDarkenSeconds = 0.85f;
    age_ += Time::Delta();
    // A half sine wave after the fall: the lean reaches 82 degrees at 0.45 s, 86 at 0.55 s, and is
    // back at 82 by 0.65 s.
    const float rebound = std::sin(kPi * InverseLerp(FALL, FALL + kReboundSeconds, age_));
    const float degrees = SmoothStep(0, kLyingDegrees, age_ / FALL) + kReboundDegrees * rebound;
    const Quat turn = Euler(0, 0, side_ * degrees);
    // Worked out anew from the starting pose each frame, so rounding errors do not add up.
    GetNode()->SetPosition(pivot_ + turn * (start_ - pivot_));
    GetNode()->SetRotation(turn * upright_);

    const float light = Lerp(1, 0.55f, age_ / kDarkenSeconds);
    const float alpha = 1 - Clamp01((age_ - FALL - HOLD) / FADE);
    still_->color = Color{1, 0.95f, 0.92f, alpha}.Shaded(light);
}

}  // namespace Orvessa::Keepwright
