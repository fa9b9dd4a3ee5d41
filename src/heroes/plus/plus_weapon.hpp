// Shows the enhancement of the player's own weapon on a figure.
#pragma once

#include "core/periodic.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/plus/blade_aura.hpp"
#include "heroes/plus/plus_slash.hpp"
#include "heroes/plus/plus_sparks.hpp"
#include "heroes/plus/striking_palm.hpp"

namespace Orvessa::Keepwright {

/// The aura shows wherever the model does; all else needs the 3D world.
class PlusWeapon {
public:
    explicit PlusWeapon(HeroRig& rig);

    /// It is the player's: in a battle, or in a real-time room.
    bool IsOwnHero() const;
    /// Tier 0 for a hero that is to show nothing.
    PlusLook WantedLook() const;

    /// On the finished pose.
    void PlusWeaponTick(float dt);
    /// Takes everything off, before the model becomes a corpse.
    void PlusFxDetach();

private:
    /// What cuts the slash in this frame.
    struct Edge {
        BladeEnds ends;
        bool isPalm = false;
    };

    void UpdateLook();
    std::optional<Edge> FindEdge();
    /// 0..1, by how fast its tip moves.
    float MeasureSwing(const std::optional<Edge>& edge, float dt);
    void LightPalms(Vec3 tip, bool strikes, float dt);
    void Cut(const Edge& edge, float swing, float dt);
    float LifeOf(const std::optional<Edge>& edge) const;
    /// What a metre of the room measures in the 3D world.
    float RoomToWorldScale() const;

    HeroRig& rig_;
    StrikingPalm palm_;
    BladeAura aura_;
    PlusSlash slash_;
    PlusSparks sparks_;

    PlusLook look_;
    Periodic scan_{.seconds = 0.5f};
    std::optional<Vec3> lastTip_;  ///< in the model's space
    float tipSpeed_ = 0;
    float lastSwing_ = 0;
    float pulse_ = 0;
};

}  // namespace Orvessa::Keepwright
