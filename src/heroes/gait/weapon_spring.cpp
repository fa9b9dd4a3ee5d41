#include "heroes/gait/weapon_spring.hpp"

#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/gait/locomotion.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnUnlessZero LagsInWalk{"-zarnwalkinertia"};

using Spring = LaggingTurn::Spring;

constexpr Spring kWalking{.maxLag = 6, .hertz = 3.2f, .damping = 0.45f};
constexpr Spring kLight{.maxLag = 7, .hertz = 4, .damping = 0.6f};
constexpr Spring kHeavy{.maxLag = 14, .hertz = 2.5f, .damping = 0.5f};

constexpr float kLeastWalk = 0.05f;
/// After a blow's contact the weapon stays loose for so long, and takes as long again to settle.
constexpr float kSettleSeconds = 0.25f;

}  // namespace

WeaponSpring::WeaponSpring(HeroRig& rig)
    : rig_(rig), isNative_(HeroSwitches::NATIVE()), mode_(INERTIA()), lagsInWalk_(LagsInWalk()) {}

void WeaponSpring::WeaponInertia(float dt) {
    const Handle<Node> pivot = rig_.marks.wPivot;
    if (!isNative_ || !pivot) {
        return;
    }
    rig_.marks.ResetPivot();
    const std::optional<Spring> spring = SpringNow();
    if (!spring) {
        turn_.reset();
        return;
    }
    if (!turn_) {
        turn_.emplace(pivot->Rotation());
    }
    pivot->SetRotation(turn_->Follow(pivot->Rotation(), *spring, dt));
}

std::optional<Spring> WeaponSpring::SpringNow() const {
    if (mode_ < 1) {
        const float walk = rig_.layers.locomotion->WalkArmWeight();
        Spring spring = kWalking;
        spring.maxLag *= walk;
        return lagsInWalk_ && walk > kLeastWalk ? std::optional(spring) : std::nullopt;
    }
    const HeroAction& action = rig_.action;
    const float settled =
        action.Plays() ? Clamp01((action.atkT - AttackChain::ContactS()) / kSettleSeconds - 1) : 1;
    Spring spring = mode_ == 1 ? kLight : kHeavy;
    spring.maxLag *= 1 - 0.6f * settled;
    spring.hertz *= 1 + 0.8f * settled;
    return spring;
}

}  // namespace Orvessa::Keepwright
