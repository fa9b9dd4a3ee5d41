#include "home/hero/hero_body.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/primitives.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/gait/body_masks.hpp"
#include "heroes/gait/locomotion.hpp"
#include "services/resources/res.hpp"
#include "sprites/look.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/contact_shadows.hpp"

namespace Orvessa::Keepwright {
namespace {

enum Input { kIdle, kWalk, kInputs };

constexpr std::string_view kMenWalk = "ZARN_3D/SECT/SECT_WALK_M";

std::string NameOf(const Ref<ClipPlayer>& player) {
    return player ? player->Clip()->Name() : "-";
}

void AddShadow(Handle<Node> hero) {
    const Ref<Material> material = ShadowMat();
    if (!material) {
        return;
    }
    AddCityMesh("shadow", hero, Primitives::Quad(), material)
        ->SetLocalPose({0, 0.013f, 0}, Euler(90, 0, 0), {0.9f, 0.6f, 1});
}

}  // namespace

HeroBody::HeroBody(Handle<Node> hero, const std::string& path, const std::string& code)
    : model_(PlainModel::Load(hero, {.path = path, .sectCode = code})) {
    hero->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    BuildGraph(path, code);
    AddShadow(hero);
    Log::Info("[HOME3D] nhan vat chinh: {}{} | clip idle {} walk {} | cao goc {}", path,
              sharesWalk_ ? " | DI NAM chung" : "", NameOf(cIdle_), NameOf(cWalk_),
              Format::Number(model_.height, "0.00"));
}

void HeroBody::BuildGraph(const std::string& path, const std::string& code) {
    mixer_ = std::make_shared<BlendMixer>(kInputs);
    graph_ = AnimationGraph(model_.node, mixer_);
    cIdle_ = mixer_->ConnectClip(kIdle, HeroClips::FirstEnding(path, "IDLE"));
    cWalk_ = mixer_->ConnectClip(kWalk, WalkFor(path, code));
    if (sharesWalk_ && cIdle_ && !Locomotion::WalkFreeHand(code)) {
        HoldWeapon(code);
    }
    mixer_->Solo(kIdle);
    graph_.Evaluate();
}

/// Men share a walk, and its stride.
Clip HeroBody::WalkFor(const std::string& path, const std::string& code) {
    const Clip own = HeroClips::FirstEnding(path, "WALK");
    if (!own || code.empty() || !HeroClips::MaleWalkSect(code)) {
        return own;
    }
    const Clip shared = HeroClips::FirstEnding(kMenWalk, "WALK");
    sharesWalk_ = shared != nullptr;
    if (!sharesWalk_) {
        return own;
    }
    if (const float stride = HeroClips::RunStrideOf(fmt::format("{}_STRIDE", kMenWalk));
        stride > 0) {
        model_.strideM = stride * model_.node->LocalScale().x;
    }
    return shared;
}

/// The arms that hold it stay nearly as they are in the sect's idle.
void HeroBody::HoldWeapon(const std::string& code) {
    holdLayer_ = std::make_shared<LayerMixer>(2);
    holdLayer_->Connect(0, mixer_);
    holdLayer_->SetWeight(0, 1);
    holdLayer_->SetMask(
        1, BodyMasks::Arms(model_.node, {.leftToo = HeroClips::Run2HSect(code), .weapons = true}));
    cHold_ = holdLayer_->ConnectClip(1, cIdle_->Clip());
    graph_.SetOutput(holdLayer_);
}

void HeroBody::Step(float metres, float seconds) {
    constexpr float kStanding = 0.1f;  // metres a second
    constexpr float kChangePace = 10;
    constexpr float kHold = 0.85f;
    if (!mixer_) {
        return;
    }
    walkDist_ += metres;
    idleT_ += seconds;
    const bool walks = metres > kStanding * seconds;
    speedSm_ = Approach(speedSm_, walks ? 1.0f : 0.0f, kChangePace, seconds);

    if (cIdle_) {
        cIdle_->time = Repeat(idleT_, std::max(cIdle_->Clip()->length, 0.1f));
    }
    if (cWalk_) {
        cWalk_->time = Repeat(walkDist_ / model_.strideM, 1) * cWalk_->Clip()->length;
    }
    const float walk = cWalk_ ? speedSm_ : 0;
    mixer_->SetWeight(kIdle, 1 - walk);
    mixer_->SetWeight(kWalk, walk);
    if (holdLayer_) {
        cHold_->time = cIdle_->time;
        holdLayer_->SetWeight(1, kHold * walk);
    }
    graph_.Evaluate();
}

}  // namespace Orvessa::Keepwright
