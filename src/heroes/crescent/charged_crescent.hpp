// The modular hero's charged slash, SKILL_SL_DAO_24: hence `Sk24` and `SK_` in its names.
// See docs/heroes/skills.md.
#pragma once

#include "heroes/crescent/crescent_strike.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// The light along the blade's edge while the crescent gathers.
class ChargeGlow {
public:
    /// A thin textured line, or else a broad band of vertex colours.
    ChargeGlow(HeroRig& rig, bool isLine) : rig_(rig), isLine_(isLine) {}

    void BeginCast() { skChargeLogged_ = false; }
    /// Draws it where the blade is now; about 1 is full, and 0 clears it.
    void Sk24Charge(float level);

private:
    Vec3 Side() const;
    void Draw(MeshData& mesh, float level) const;

    HeroRig& rig_;
    const bool isLine_;
    Handle<MeshRenderer> skChargeMR_;
    bool skChargeLogged_ = false;
};

/// Frame 23 of the skill's clip.
inline constexpr float SK_RELEASE_AUTHORED = 0.9166667f;

/// It winds up at the press, waits there for the server's verdict, and only then strikes. Its time,
/// weight and facing are in `HeroAction`; points and directions are of the 2D view.
class ChargedCrescent {
public:
    // Seconds into the clip.
    static constexpr float SK_HOLD_T = 0.625f;
    static constexpr float SK_COMMIT_T = 0.6666667f;
    static constexpr float SK_END_T = 1.625f;

    explicit ChargedCrescent(HeroRig& rig);

    // ---- What the battle tells it

    /// The cast has been sent. False when no swing starts for it.
    bool Sk24Predict(Vec3 direction);
    /// Starts the swing too, if none was predicted or that one was given up.
    void Sk24Accept(Vec3 origin, Vec3 stripEnd);
    /// Too late once the cast is accepted.
    void Sk24Reject();
    /// Each target shows its hit when the wave has come to it.
    void Sk24Confirm(std::span<const CrescentTarget> targets, float damage);

    /// The hero should not walk: from the press until just after the release.
    bool Sk24MoveLocked() const;
    float SK_RELEASE_T() const { return sk24ReleaseT_.value_or(SK_RELEASE_AUTHORED); }
    /// When the charge begins, unless that is at once.
    float SK_CHARGE_T1() const { return SK_RELEASE_T() - 0.45833334f; }

    // ---- The steps of a frame: one before the pose is evaluated, and two after

    void Sk24Weights(float dt);
    void Sk24After();
    void Sk24Tail(float dt);

    /// At the hero's death.
    void PutOut();

private:
    struct Cast {
        float sk24Hold = 0;                ///< seconds that it has waited for the verdict
        std::optional<float> sk24ExitT{};  ///< seconds into its fade
        bool sk24Commit = false;
        bool sk24Cancel = false;
        // Each happens once.
        bool skChargeEv = false;
        bool sk24CueDone = false;
        bool sk24WhooshDone = false;
    };

    bool Runs() const { return rig_.action.Sk24Active() && !cast_.sk24Cancel; }
    void Cancel(std::string_view event, std::string_view stage);
    void Advance(float dt);
    void FadeOut(float dt);
    void RollBlade() const;
    /// On the blade, the weapon's energy and the room's effects at once.
    void ShowCharge();
    void Strike();

    HeroRig& rig_;
    const CrescentOptions options_ = CrescentOptions::Read();
    CrescentSounds sounds_;
    ChargeGlow glow_;
    std::optional<CrescentStrike> strike_;  ///< none without the skill's clip, and after death
    std::optional<float> sk24ReleaseT_;     ///< measured at the first cast
    Cast cast_;
    Vec3 prevTipRoomSk_{0};
};

}  // namespace Orvessa::Keepwright
