// The effect lab for a person: a caster, a target, and a panel that plays effects between them.
#pragma once

#include "devtools/effect_lab/lab.hpp"
#include "effects/profiles.hpp"

namespace Orvessa::Keepwright {

class LabPanel {
public:
    /// What can be played.
    static constexpr std::array<std::string_view, 9> ids = {
        "VFX_ALAHAN_AURA_01",  "VFX_THIENTRUC_BLADE_01", "VFX_PALM_DRAGON_01",
        "VFX_PALM_FIRE_01",    "VFX_POISON_PALM_01",     "VFX_ICE_SWORD_01",
        "VFX_FLYING_SWORD_01", "VFX_AOE_TUTUONG_01",     "VFX_KIMCANG_GUARD_01"};
    static constexpr std::array<std::string_view, 4> kStatuses = {"STATUS_POISON", "STATUS_SLOW",
                                                                  "STATUS_BURN", "STATUS_STUN"};
    /// Where one of its lines is, in pixels from the top left. The first is the first profile.
    static Rect Line(int number);

    /// Places the two. `lab` has to outlive it.
    explicit LabPanel(Lab& lab);

    /// Plays the selection again when its time has come. In every frame.
    void Repeat();
    /// Draws the panel, and does what it is told to.
    void OnGui();

private:
    struct Part {
        std::string_view caption;
        void (LabPanel::*play)(const VfxProfile& profile);
    };

    void PlaySel();
    void PlayWhole(const VfxProfile& profile);
    void PlayCast(const VfxProfile& profile);
    void PlayWeapon(const VfxProfile& profile);
    void PlayMissile(const VfxProfile& profile);
    void PlayImpact(const VfxProfile& profile);
    void PlayReflect(const VfxProfile& profile);
    void ToggleStatus(int number, const VfxProfile& profile);

    Handle<ZARN_VfxHost> ic;  ///< the caster
    Handle<ZARN_VfxHost> it;  ///< the target
    int sel = 2;
    std::array<bool, kStatuses.size()> stOn{};
    bool repeat = false;
    float nextRepeat = 0;  ///< in game time
};

}  // namespace Orvessa::Keepwright
