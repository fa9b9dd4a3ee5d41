// The three skills that have a slot of their own in the hero's mixer: SK_A, SK_B and SK_C.
#pragma once

#include <array>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// Their effects follow `AttackEvents`. A skill's index counts from SK_A; see `SkillIndexOf`.
class FixedSkills {
public:
    /// In the 2D view.
    struct Aim {
        Vec3 SkillTarget{0};
        Vec3 SkillDir = kRight;
        float SkillLen = 0;
        float SkillRadius = 0;
        Handle<Node> SkillTargetObj{};
    };

    explicit FixedSkills(HeroRig& rig) : rig_(rig) {}

    /// False when the figure has no such clip.
    bool PlaySkill(int skill, const Aim& wanted);
    /// Ends the one that plays, if any.
    void Interrupt();
    /// Seconds; 3 for a missing clip.
    float SkillLen0(int skill) const;
    /// The one that plays, or -1.
    int SkillIdx() const;
    bool SkillBeforeContact() const;

    Aim aim;  ///< of the latest; its direction has length 1

private:
    bool Has(int skill) const;

    HeroRig& rig_;
};

/// When they strike: seconds into SK_A, SK_B and SK_C, for the model family in use.
std::array<float, 3> SK_CONTACT();

}  // namespace Orvessa::Keepwright
