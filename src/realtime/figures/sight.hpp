// Keeps in sight what the player looks at: the own hero, whatever stands before him, or the middle
// of a war's view, before which only plants give way. Their shaders see to it.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpSight : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpSight() override;

private:
    void Draw(float dt) override;

    /// Trees must not hide the fight at which the player of a war looks.
    void KvFoliageSee() const;
    struct Clearing {
        float radius = 0.0f;      ///< metres
        bool isForCrowd = false;  ///< whole trees give way, and not only what is before the place
    };
    void KeepClear(Vec3 at, Clearing clearing, bool on) const;
};

}  // namespace Orvessa::Keepwright
