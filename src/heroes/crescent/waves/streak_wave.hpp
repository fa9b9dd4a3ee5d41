// The blade's arc in plain vertex colours, with a streak on the ground and a mark on each target.
#pragma once

#include <list>

#include "heroes/crescent/waves/lifted_arc.hpp"
#include "heroes/crescent/waves/wave_parts.hpp"

namespace Orvessa::Keepwright {

class StreakWave : public CrescentWave {
public:
    explicit StreakWave(const HeroRig& rig) : rig_(rig) {}

    float SkFlight() const override;
    void FollowBlade() override { path_.Sk24FxRecord(rig_); }
    void Release(const WaveLaunch& launch) override;
    void Contact(const WaveContact& contact) override;
    void Tick(float dt) override;

private:
    struct FxArc {
        FxArc(LiftedArc lifted, const HeroCard& card);
        void DrawRibbon() const;
        void DrawStreak() const;

        LiftedArc arc;
        WavePart<MeshRenderer> ribbon;
        WavePart<MeshRenderer> streak;
        std::vector<Vec3> gpts;  ///< the ground that it has flown over, frame by frame
    };

    struct FxMark {
        FxMark(const WaveContact& contact, const HeroCard& card);
        void Draw() const;

        WavePart<SpriteRenderer> sr;
        float len;
        float age = 0;
    };

    const HeroRig& rig_;
    BladePath path_;
    std::list<FxArc> fxArcs_;
    std::list<FxMark> fxMarks_;
};

}  // namespace Orvessa::Keepwright
