/*
 * Loads a hero's model and drives its animation from the distance it covers. The constructor
 * builds the graph once: idle and walk are two inputs of one mixer, and some heroes get a second
 * layer over it that holds the arms. `Step` then sets clip times and weights by hand and evaluates
 * the graph. The idle runs on seconds but the walk on metres, so the feet keep pace with the
 * ground at any speed.
 */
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
    : model(PlainModel::Load(hero, {.path = path, .sectCode = code})) {
    hero->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    BuildGraph(path, code);
    AddShadow(hero);
    Log::Info("[HOME3D] nhan vat chinh: {}{} | clip idle {} walk {} | cao goc {}", path,
              maleWalk ? " | DI NAM chung" : "", NameOf(cIdle), NameOf(cWalk),
              Format::Number(model.height, "0.00"));
}

void HeroBody::BuildGraph(const std::string& path, const std::string& code) {
    mixer = std::make_shared<BlendMixer>(kInputs);
    graph = AnimationGraph(model.node, mixer);
    cIdle = mixer->ConnectClip(kIdle, HeroClips::FirstEnding(path, "IDLE"));
    cWalk = mixer->ConnectClip(kWalk, WalkFor(path, code));
    // `WalkFor` sets `maleWalk`, so this test has to follow the line above. Without an idle clip
    // there is no pose for the arms to hold.
    if (maleWalk && cIdle && !Locomotion::WalkFreeHand(code)) {
        HoldWeapon(code);
    }
    mixer->Solo(kIdle);
    graph.Evaluate();
}

/// Men share a walk, and its stride.
Clip HeroBody::WalkFor(const std::string& path, const std::string& code) {
    const Clip own = HeroClips::FirstEnding(path, "WALK");
    if (!own || code.empty() || !HeroClips::MaleWalkSect(code)) {
        return own;
    }
    const Clip shared = HeroClips::FirstEnding(kMenWalk, "WALK");
    maleWalk = shared != nullptr;
    if (!maleWalk) {
        return own;
    }
    // The stride is scaled with the model: 1.4 at a scale of 1.5 makes 2.1 metres a cycle. With
    // zero or less the model keeps the stride it came with.
    if (const float stride = HeroClips::RunStrideOf(fmt::format("{}_STRIDE", kMenWalk));
        stride > 0) {
        model.strideM = stride * model.node->LocalScale().x;
    }
    return shared;
}

/// The arms that hold it stay nearly as they are in the sect's idle.
void HeroBody::HoldWeapon(const std::string& code) {
    holdLayer = std::make_shared<LayerMixer>(2);
    holdLayer->Connect(0, mixer);
    holdLayer->SetWeight(0, 1);
    holdLayer->SetMask(
        1, BodyMasks::Arms(model.node, {.leftToo = HeroClips::Run2HSect(code), .weapons = true}));
    cHold = holdLayer->ConnectClip(1, cIdle->Clip());
    graph.SetOutput(holdLayer);
}

void HeroBody::Step(float metres, float seconds) {
    constexpr float kStanding = 0.1f;  // metres a second
    constexpr float kChangePace = 10;
    constexpr float kHold = 0.85f;
    if (!mixer) {
        return;
    }
    walkDist += metres;
    idleT += seconds;
    const bool walks = metres > kStanding * seconds;
    speedSm = Approach(speedSm, walks ? 1.0f : 0.0f, kChangePace, seconds);

    if (cIdle) {
        cIdle->time = Repeat(idleT, std::max(cIdle->Clip()->length, 0.1f));
    }
    if (cWalk) {
        // With a stride of 1.5 metres, 4 metres are 2.67 cycles, and the clip stands at two thirds
        // of its length.
        cWalk->time = Repeat(walkDist / model.strideM, 1) * cWalk->Clip()->length;
    }
    const float walk = cWalk ? speedSm : 0;
    mixer->SetWeight(kIdle, 1 - walk);
    mixer->SetWeight(kWalk, walk);
    if (holdLayer) {
        cHold->time = cIdle->time;
        // The hold fades in and out with the walk. At a full walk the masked arms are 85% idle
        // pose and 15% swing.
        holdLayer->SetWeight(1, kHold * walk);
    }
    graph.Evaluate();
}

}  // namespace Orvessa::Keepwright
