// The timeline of one skill.
#pragma once

#include "effects/playback/module.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {

/// It draws nothing itself: it starts the cast, then each missile, then each impact, makes the
/// targets react and leaves the status on them.
class ZARN_VfxRun : public ZARN_VfxModule {
public:
    static constexpr int kMostMissiles = 8;

    void Play(VfxProfile profile, const VfxSkill& skill);
    /// Seconds; 0 when the skill has no missile.
    float EstFlight(int missile) const;

    /// Clear it before the first landing to play the skill without its status.
    bool applyStatus = true;
    /// Runs started.
    static inline int lastPlays = 0;

private:
    struct Missile {
        Vec3 from{0};
        Vec3 dest{0};
        float launchAt = 0;
        float arriveAt = 0;
        bool launched = false;
        bool impacted = false;
    };

    void Build() override {}
    void Tick(float dt) override;
    bool Done() const override;

    bool HasMissile() const;
    Vec3 StartOf(int missile) const;
    void StartCast();
    void LayOutMissiles();
    void Launch(int index);
    void Land(int index);
    void React(int index);
    void LeaveStatus();

    Handle<ZARN_VfxHost> caster_;
    Handle<ZARN_VfxHost> target_;
    std::vector<Handle<ZARN_VfxHost>> tgts_;
    Vec3 to_{0};
    Vec3 hand_{0};  ///< the caster's, as last seen
    float flightOv_ = 0;
    float castT_ = 0;
    float face_ = 1;
    float scale_ = 1;
    std::vector<Vec3> summon_;  ///< where summoned swords wait
    std::vector<Missile> missiles_;
    bool released_ = false;
    bool statusDone_ = false;
};

}  // namespace Orvessa::Keepwright
