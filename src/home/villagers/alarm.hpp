// How the town meets a raid: who judges the danger, and how villagers get through it.
#pragma once

#include "core/periodic.hpp"
#include "home/villagers/crowd.hpp"

namespace Orvessa::Keepwright {

/// Judges how much danger the town is in. It lasts for one town: what an earlier battle did to
/// another tells nothing.
class AlertWatch {
public:
    static constexpr int CIV_KILL_MAX = 6;

    AlertWatch() = default;
    /// After `drillAt` seconds the town practises, without any enemy; below 0 it never does.
    explicit AlertWatch(float drillAt) : devAlertAt(drillAt) {}

    /// Call it in every step; it looks four times a second. `townHealth` is the sum over the
    /// buildings of the battle on show, if there is one.
    void UpdateAlert(Crowd& crowd, std::optional<int> townHealth);

private:
    struct Sight {
        int alive = 0;
        float near = 999;  ///< cells from an enemy to the town's middle, or to someone outdoors
    };

    static Sight Look(const Crowd& crowd);
    void KillCaught(Crowd& crowd);
    bool NoticeDamage(const Crowd& crowd, std::optional<int> townHealth);
    bool IsDrill(const Crowd& crowd) const;
    Alert NextLevel(const Crowd& crowd, const Sight& sight, bool wasHit);
    void SetLevel(Crowd& crowd, Alert level, const Sight& sight);
    void SoundAlarm(Crowd& crowd);

    float devAlertAt = -1;
    bool devDone = false;
    Periodic look_{.seconds = 0.25f};
    Periodic damageLook_{.seconds = 0.5f};
    float lastThreatT = -99;
    std::optional<int> lastBldHpSig;
    bool gongPlayed = false;
    int kills = 0;
};

/// One step of someone who has heard the alarm: takes fright, runs, hides, and comes out again.
void StepShelter(Crowd& crowd, Civ& civ);

}  // namespace Orvessa::Keepwright
