// The charged crescent once it has left the blade: its wave, and the hits that wait for it.
#pragma once

#include <set>
#include <span>

#include "heroes/blade/room_fx.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/crescent_waves.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Plays the sounds of the charged crescent: through the mixer, or else as plain clips.
class CrescentSounds {
public:
    CrescentSounds(HeroRig& rig, bool isOn) : rig_(rig), isOn_(isOn) {}

    void Sk24Sfx(const std::string& name, float volume);

private:
    void PlayEvent(const std::string& event, float volume) const;

    HeroRig& rig_;
    const bool isOn_;
    std::optional<PlainClips> skAud_;
};

struct CrescentTarget {
    Handle<Node> obj;
    bool master = false;  ///< the defending general, and no building
};

class CrescentStrike {
public:
    CrescentStrike(HeroRig& rig, const CrescentOptions& options, CrescentSounds& sounds);

    /// Forgets the last cast's release and hits. Its wave flies on.
    void BeginCast();
    /// The strip that the server has accepted.
    void Aim(Vec3 origin, Vec3 end);
    void Expect(std::span<const CrescentTarget> targets, float damage);

    void Sk24Release(Vec3 prevTipRoom);
    /// Seconds; nothing before this cast's release.
    std::optional<float> SinceRelease() const;

    void ShowDueHits();
    void Tick(float dt);

private:
    struct PHit {
        CrescentTarget target;
        Vec3 pos{0};
        float dmg = 0;
        float confirmT = 0;
    };

    Vec3 Travel() const { return sk24End_ - sk24Origin_; }
    WaveLaunch Launch(Vec3 prevTipRoom) const;
    void Sk24Impact(const PHit& hit);
    void ShowOnTarget(const PHit& hit, bool isFirst);
    void ShowNumber(const PHit& hit) const;
    void SoundImpact(bool onGeneral, bool isFirst);

    HeroRig& rig_;
    const CrescentOptions& options_;
    CrescentSounds& sounds_;
    const std::unique_ptr<CrescentWave> wave_;
    Vec3 sk24Origin_{0};
    Vec3 sk24End_{0};  ///< zero when it is not known
    std::optional<float> sk24RelTime_;
    std::vector<PHit> pendingHits_;
    std::set<Handle<Node>> shownHits_;
    float skLastImpactSfx_ = -9;
};

}  // namespace Orvessa::Keepwright
