// Keeps a sect's weapons where they belong under the shared walk and run, which know none of them.
#pragma once

#include "heroes/gait/weapon_survey.hpp"

namespace Orvessa::Keepwright {

class WeaponHold {
public:
    explicit WeaponHold(HeroRig& rig);

    // After the pose is evaluated, in this order.
    /// Surveys the weapons on its first call.
    void RunWeaponTick();
    /// In an attack, turns an aimed blade to the thumb's side of the fist.
    void SwordGripFix();

    /// Hides one hand's weapon for a while, as when it has been thrown.
    void HideWeapon(bool right, float delay, float seconds) const;

    const std::vector<RunWpn>& Weapons() const { return weapons_; }

    static inline int RunWeaponFixes = 0;  ///< figures surveyed
    static inline int GripFlips = 0;       ///< corrections by `SwordGripFix`

private:
    /// How strongly weapons are held in this frame.
    struct Pull {
        float travelling = 0;
        float raised = 0;  ///< an aimed blade stands upright while its hero is idle
    };

    void TakeSurvey();
    void CarryTick() const;
    Pull PullOf(bool anyAimed) const;
    void HoldForRun(RunWpn& record, Pull pull) const;
    /// In the room; nothing leaves the weapon as it is in the walk.
    std::optional<Vec3> ShaftDirection(RunWpn& record, Pull pull) const;
    std::optional<Vec3> AlongPalms(RunWpn& record) const;
    float AttackWeight() const;

    HeroRig& rig_;
    const bool trailsBlade_;  ///< aimed blades point back, and only in a run
    const bool raisesWhenIdle_;
    const bool fixesGrip_;
    bool isSurveyed_ = false;
    std::vector<RunWpn> weapons_;
};

}  // namespace Orvessa::Keepwright
