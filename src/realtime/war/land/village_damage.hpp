// Takes what the server tells of a village's buildings, and shows it.
#pragma once

#include <map>

#include "engine/particles/particle_system.hpp"
#include "net/wire/rooms/war.hpp"
#include "realtime/war/effects/war_emitter.hpp"
#include "realtime/war/land/kv_village.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// What the player sees of a building's damage. Buildings are told apart by their models; one
/// without a model has no effects.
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
    /// Removes the smoke of buildings that are no more.
    void DropLostSmoke();

private:
    WarSpot SpotOf(const ZARN_KvVillage::Bld& building) const;

    const ZARN_MpLab& lab_;
    std::map<Handle<Node>, Handle<ParticleSystem>> kvBldSmoke;  ///< by the building's model
};

/// How a village suffers and falls.
class KvVillageDamage {
public:
    explicit KvVillageDamage(const ZARN_MpLab& lab) : effects_(lab) {}

    /// Does nothing to a village that is not built, or has other buildings.
    void Take(int plot, WarVillage& village);
    /// A village that is built while the battle goes on shows at once what has happened to it.
    void Restore(WarVillage& village);
    /// Removes what belonged to villages that are no more.
    void Forget() { effects_.DropLostSmoke(); }

private:
    void TakeHealth(const WarVillage& village, ZARN_KvVillage::Bld& building, std::uint8_t told);
    void KvVillageFall(int plot, WarVillage& village);

    KvBuildingEffects effects_;
};

}  // namespace Orvessa::Keepwright
