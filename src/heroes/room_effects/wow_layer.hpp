// Stages the charged crescent: a seal under the hero, a flash and a ring at the release, a crack
// along the wave's strip, and chips at each target. Off unless `WowOptions` turns it on.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "effects/flat/fx_pool.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The launch options of the charged crescent's staging. Read when it is made.
struct WowOptions {
    WowOptions();

    /// The staging is on, and so is that part of it: "anticip", "release", "travel", "contact",
    /// "world" or "hero".
    bool WL(std::string_view part) const;
    bool IsSecondLook() const { return WOWV >= 2; }

    bool WOW;
    std::vector<std::string> WOWL;
    bool CLOSEFIX;  ///< a target next to the hero gets smaller effects, behind it
    int WOWV;
};

/// The wave as it leaves, in the 2D view.
struct WowWave {
    Vec3 origin{0};
    Vec3 end{0};                  ///< zero when it is not known
    float flight = 0;             ///< seconds
    std::vector<Vec3> targets{};  ///< where those stand whom it will hit
};

/// Runs that staging for one hero. It also shows the motes of the weapon's energy, even when it is
/// off.
class WowLayer {
public:
    static inline int WowHeroSkips = 0;  ///< releases that came too soon to be staged in full
    static inline int WowCloseImpacts = 0;
    static inline int WowSprites = 0;      ///< shown so far
    static inline int WowPeakSprites = 0;  ///< at once, by one hero

    explicit WowLayer(HeroRig& rig);
    ~WowLayer();

    /// In every frame of the charge, with its progress from 0 to 1.
    void WowCharge(float progress);
    void WowRelease(WowWave wave);
    /// As the wave reaches a target; `order` is 1 for the cast's first.
    void WowImpact(Handle<Node> target, int order);
    /// A size and a velocity in metres.
    void WorldMote(Vec3 roomPos, float sizeM, float alpha, Vec3 velM);

    void WowTick(float dt);
    /// Ends at once all that shows and all that was to come.
    void PutOut();

private:
    struct WDelay {
        float due = 0;  ///< game time
        std::function<void()> action;
    };

    /// What the parts of one release share.
    struct Release {
        Vec3 feet{0};
        bool close = false;    ///< a target stands next to the hero
        bool reduced = false;  ///< it follows hard on the last one
        float peak = 0;        ///< seconds until seal, ground and Buddha flare
    };

    void GrowSeal(float progress);
    Release PlanRelease(const WowWave& wave);
    void TimeDharma(const Release& release);
    void Flash(const Release& release);
    void BurstSeal();
    void PushCamera();
    void LetCameraGo();
    void Travel(const WowWave& wave, const Release& release);
    void SettleWhenIdle();

    bool IsClose(Vec3 place) const;
    void WowAfter(float seconds, std::function<void()> action);
    void WSpawn(StagedLook look);
    void SpawnAfter(float seconds, const StagedLook& look);

    HeroRig& rig_;
    const WowOptions options_;
    StagedSprites sprites_;
    std::vector<WDelay> wDelay_;
    bool wDharmaStarted_ = false;
    bool pushesCamera_ = false;
    float lastHeroPkg_ = -9;  ///< the game time of the last full release
};

}  // namespace Orvessa::Keepwright
