#include "heroes/death/hero_corpse.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/unicode.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/sect/blade_layer.hpp"
#include "heroes/blade/slice/slice_layer.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/wow/wow_layer.hpp"
#include "launch/option.hpp"
#include "services/audio/sfx.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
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
        clip = Unicode::ToUpper(each->Name()).ends_with("DEATH") ? each : clip;
    }
    Log::Info("[DEATH3D] clip chet: {}",
              clip ? clip->Name() + " " + Format::Number(clip->length, "F2") + "s" : "KHONG CO");
    return clip;
}

const Clip& DeathClip() {
    static const Clip deathClip = LoadDeathClip();
    return deathClip;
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

}  // namespace

bool HeroCorpse::PlayDeathAndDetach(HeroRig& rig) {
    if (!LeavesCorpse() || !rig.IsAlive() || !DeathClip()) {
        return false;
    }
    ZARN_Sfx::Ui("hero_death", /*volume=*/0.9f, /*minGap=*/2);
    PutOutEffects(rig);
    if (!rig.room.Film()) {  // it dies before its first frame
        rig.room.FitFilm(rig.card.Side());
        rig.card.Place(rig.room.Film(), rig.driver);
    }

    const Handle<Node> node = Node::Create("~ZARN3D_Corpse");
    node->SetLocalPose(rig.Position(), rig.host->Rotation(), Vec3(1));
    node->Add<HeroCorpse>(rig, DeathClip());
    rig.card.HandOver(node);
    rig.graph.Stop();
    Log::Info("[DEATH3D] nhan vat chinh chay dong tac chet {}", DeathClip()->Name());
    return true;
}

void HeroCorpse::ClearCorpses() {
    for (const Handle<HeroCorpse>& corpse : FindAll<HeroCorpse>(Inactive::Include)) {
        corpse->GetNode()->Destroy();
    }
}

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

void HeroCorpse::LateUpdate() {
    age_ += Time::Delta();
    graph_.Sample(clip_, std::min(age_, clip_->length - 0.01f));
    model_->SetLocalPosition(standsAt_ + kUp * kLift * InverseLerp(kLiftFrom, kLiftUntil, age_));

    const float fading = age_ - clip_->length - HOLD;
    const float alpha = 1 - Clamp01(fading / FADE);
    const Ref<Material> material = quad_->GetMaterial();
    material->SetMainColor(kWhite.WithAlpha(alpha));
    if (material->Has("_Fade")) {
        material->SetFloat("_Fade", alpha);
    }
    shadow_->color.a = shadowAlpha_ * alpha;
    if (fading > FADE) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
