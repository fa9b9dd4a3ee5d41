// The base of one flying missile.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

struct VfxFlight {
    Vec3 from{0};
    Vec3 to{0};
    float time = 0;
    float scale = 1;
    int index = 0;  ///< in its volley
};

/// The hit is not drawn here: the skill's timeline plays an impact for it.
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
    /// That many size units ahead, and to the left of the flight.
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

}  // namespace Orvessa::Keepwright
