// What the general's ultimate looks like where it lands: dust gathers, bursts, and rolls outward
// in a wave that rallies the troops.
#pragma once

#include "engine/scene/node.hpp"
#include "screens/hero/generals/generals.hpp"

namespace Orvessa::Keepwright {

/// It lives on a node of its own, for a second or until the battle closes.
class ZARN_Hich : public Component {
public:
    ZARN_Hich(const ZARN_GeneralDef& general, Vec3 at);

    /// Nothing outside a raid.
    static void Play(const ZARN_GeneralDef& general, Vec3 at);

private:
    struct DustRing;

    void OnCreated() override;
    Steps Proclaim();

    void Gather() const;
    void Erupt() const;
    void Shock() const;
    void ThrowDebris() const;
    void RallyTroops() const;
    void Strike() const;
    void Settle() const;

    void RaiseDust(const DustRing& ring) const;

    const ZARN_GeneralDef& general_;
    Vec3 at_;
    float cell_;
};

}  // namespace Orvessa::Keepwright
