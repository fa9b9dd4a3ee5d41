// The bases of the modules that play the stages of a skill.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

struct VfxCast {
    Handle<ZARN_VfxHost> caster{};
    Vec3 to{0};
    float time = 0;  ///< until the missiles leave
    float scale = 1;
    std::span<const Vec3> points{};  ///< where summoned missiles wait
};

/// The base of what is drawn at the caster before anything flies.
class ZARN_VfxCast : public ZARN_VfxModule {
public:
    virtual void Play(VfxProfile profile, const VfxCast& cast) = 0;
};

struct VfxFlight {
    Vec3 from{0};
    Vec3 to{0};
    float time = 0;
    float scale = 1;
    int index = 0;  ///< in its volley
};

/// The base of one flying missile. The hit is not drawn here: the skill's timeline plays an impact
/// for it.
class ZARN_VfxProjectile : public ZARN_VfxModule {
public:
    void Launch(VfxProfile profile, const VfxFlight& shot);

protected:
    virtual void OnLaunch() {}
    /// From the share of the flight time to the share of the way.
    virtual float Ease(float u) const { return u; }
    virtual void Draw(Vec3 pos, float dt, int ord) = 0;

    float Progress() const { return E01(t / flight); }
    bool Flying() const { return t < flight; }
    /// It fades in over that time, and is gone on arrival.
    float Presence(float fadeIn) const { return Flying() ? E01(t / fadeIn) : 0; }
    /// A step of so many size units ahead, and to the left of the flight.
    Vec3 Ahead(float units, float left = 0) const {
        return (dir * units + VfxU::Left(dir) * left) * S;
    }
    Vec3 Midway() const { return (a + b) / 2.0f; }
    /// The light that it throws on the ground.
    VfxPose GroundGlow(Vec3 pos, Vec2 size, Color color) const;

    Vec3 a{0};  ///< where it starts
    Vec3 b{0};  ///< and ends
    Vec3 dir = kRight;
    float angle = 0;  ///< of `dir`, in degrees
    float flight = 1;
    int idx = 0;
    VfxRate shed;  ///< what it leaves behind

private:
    void Tick(float dt) override;
};

struct VfxImpact {
    Vec3 at{0};
    Vec3 direction = kRight;
    float scale = 1;
    Handle<ZARN_VfxHost> host{};  ///< who was hit
    float lead = 0;               ///< for a warning: seconds until the hit
};

/// The base of what happens at one point of the ground: a hit, a burst, a marker.
class ZARN_VfxImpact : public ZARN_VfxModule {
public:
    void Play(VfxProfile profile, const VfxImpact& impact) {
        at = impact.at;
        dir = VfxU::Heading(impact.direction);
        host = impact.host;
        lead = impact.lead;
        Begin(std::move(profile), impact.scale, Life());
        OnPlay();
    }

protected:
    virtual float Life() const = 0;
    virtual void OnPlay() {}

    /// The sorting order in front of the body that is hit.
    int OrdFront() const { return VfxU::Ord(at.y - 0.25f * S, 70); }
    /// The one of what lies on the ground under it.
    int OrdGround() const { return VfxU::Ord(at.y + 0.9f * S, 0); }

    Vec3 at{0};
    Vec3 dir = kRight;
    Handle<ZARN_VfxHost> host;
    float lead = 0;
};

/// The base of what lasts on a figure. It fades in, holds and pulses, and fades out when its time
/// is over or its host is gone. Its size unit is the host's height.
class ZARN_VfxStatus : public ZARN_VfxModule {
public:
    void Play(VfxProfile profile, Handle<ZARN_VfxHost> wearer, float duration, float tick);
    /// It lasts at least that much longer, even if it was fading out.
    void Refresh(float duration);
    void TickPulse() { tickT_ = 0; }
    void End() { remain_ = 0; }
    /// A ward flares up, having turned a blow.
    void Boost() { boost = 1; }

    /// 1 at a pulse, and 0 soon after.
    float TickK() const;
    /// 0..1, as it fades in and out.
    float Strength() const { return fadeK_; }

protected:
    virtual void OnStart() {}
    /// Only called while the host is there. `k` is the strength.
    virtual void Draw(float dt, float k) = 0;

    void Glow(Color color) { host->SetGlow(Key(), color); }

    Handle<ZARN_VfxHost> host;
    VfxRate shed;  ///< what rises from it
    float boost = 0;

private:
    void Tick(float dt) final;
    bool Done() const final;
    void OnRelease() final;

    float remain_ = 0;
    float tickEvery_ = 0;
    float tickT_ = 0;  ///< since the last pulse
    float fadeK_ = 1;
    std::optional<float> endT_;  ///< since the fade-out began
};

}  // namespace Orvessa::Keepwright
