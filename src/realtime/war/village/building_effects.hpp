// What a village's buildings look like as they are struck, burn and fall.
#pragma once

#include <map>

#include "engine/particles/particle_system.hpp"
#include "realtime/war/effects/war_emitter.hpp"
#include "realtime/war/village/war_village.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// Buildings are told apart by their models; one without a model has no effects.
class KvBuildingEffects {
public:
    explicit KvBuildingEffects(const ZARN_MpLab& lab) : lab_(lab) {}

    /// Dust and splinters, where the player can see them.
    void KvBldHitFx(const ZARN_KvVillage::Bld& building) const;
    /// Splinters and smoke.
    void KvBldCollapse(const ZARN_KvVillage::Bld& building) const;
    /// Puts rubble where it stood, and hides it.
    void LeaveRubble(const ZARN_KvVillage::Bld& building, Handle<Node> ruins) const;
    /// Begins or ends the smoke over it, by its health.
    void KvBldSmoke(const ZARN_KvVillage::Bld& building);
    /// Those of buildings that are no more.
    void DropLostSmoke();

private:
    WarSpot SpotOf(const ZARN_KvVillage::Bld& building) const;

    const ZARN_MpLab& lab_;
    std::map<Handle<Node>, Handle<ParticleSystem>> kvBldSmoke;  ///< by the building's model
};

}  // namespace Orvessa::Keepwright
