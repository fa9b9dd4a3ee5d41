/*
 * Answers reflected damage with a glint at its source, a slightly later pulse and number at its
 * target, and a sound. Glint and pulse are the same component with different looks: `Make` sets
 * one up unseen, and `Update` grows and fades it until it destroys its node.
 */
#include "effects/flat/kim_reflect_fx.hpp"

#include "effects/blocks/easing.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_mix.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSortingOrder = 29000;
constexpr Color kGold{1, 0.85f, 0.45f};

// A bright rim at radius 0.72 around a fainter core. It is cut to 0 from radius 1, so the
// picture's corners stay clear.
float RimAndCore(Vec2 point) {
    const float radius = Length(point);
    return radius >= 1 ? 0 : Bell(radius - 0.72f, 0.12f) + 0.35f * Bell(radius, std::sqrt(0.08f));
}

}  // namespace

void ZARN_KimReflectFx::OnReflect(std::int64_t fromID, std::int64_t toID, float amount,
                                  bool toBuilding) {
    constexpr float kPulseDelay = 0.07f;
    // `toBuilding` decides how both ids are read: when true, the first is a unit's and the second
    // a building's. Either node may be gone, and then only its part is left out.
    const Handle<Node> from = toBuilding ? Stage::UnitNode(fromID) : Stage::BuildingNode(fromID);
    const Handle<Node> to = toBuilding ? Stage::BuildingNode(toID) : Stage::UnitNode(toID);
    if (from) {
        Glint(from->Position());
    }
    if (to) {
        Pulse(to->Position(), kPulseDelay);
    }
    // Less than 1 point gets the pulse but no number.
    if (to && amount >= 1) {
        ZARN_DamageFeedback::Reflect(to->Position(), amount);
    }
    const Handle<Node> heardAt = from ? from : to;
    ZARN_AudioMix::OnReflect(heardAt ? heardAt->Position() : Vec3(0));
}

void ZARN_KimReflectFx::Glint(Vec3 at) {
    Make(at, {.startSize = 0.9f, .endSize = 1.25f, .life = 0.16f, .alpha = 0.75f});
}

void ZARN_KimReflectFx::Pulse(Vec3 at, float delay) {
    Make(at, {.startSize = 0.35f, .endSize = 0.7f, .life = 0.14f, .alpha = 0.6f, .delay = delay});
}

void ZARN_KimReflectFx::Make(Vec3 at, const Look& look) {
    static const Ref<Sprite> picture = AlphaSprite(64, RimAndCore, kGold);
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~KimReflectFx"));
    node->SetLocalPose(at + kUp * 0.55f, Quat(), Vec3(look.startSize));
    const Handle<ZARN_KimReflectFx> glint = node->Add<ZARN_KimReflectFx>();
    glint->look_ = look;
    // The delay is a negative age. A pulse with 0.07 s to wait stays clear until 0, and ends 0.07
    // + 0.14 = 0.21 s after it was made.
    glint->age_ = -look.delay;
    glint->sprite_ = node->Add<SpriteRenderer>(picture);
    glint->sprite_->sortingOrder = kSortingOrder;
    glint->sprite_->color.a = 0;
}

void ZARN_KimReflectFx::Update() {
    age_ += Time::Delta();
    // Tested first, so the division below never meets a life of 0.
    if (age_ >= look_.life) {
        GetNode()->Destroy();
    } else if (age_ >= 0) {
        const float spent = VfxEasing::OutQuad(age_ / look_.life);
        GetNode()->SetLocalScale(Lerp(look_.startSize, look_.endSize, spent));
        sprite_->color.a = (1 - spent) * look_.alpha;
    }
}

}  // namespace Orvessa::Keepwright
