// Shows the enhancement of the player's own weapon on a figure.
#pragma once

#include "core/periodic.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/plus/plus_tier.hpp"
#include "heroes/plus/plus_trails.hpp"

namespace Orvessa::Keepwright {

/// Stands in for a blade when a hero fights with bare hands: the reach of the one that strikes.
class StrikingPalm {
public:
    /// Any bone may be missing.
    struct Arm {
        Handle<Node> foreArm;
        Handle<Node> hand;
        Handle<Node> finger;
        std::optional<Vec3> lastPlace{};  ///< of the hand, in the model's space
    };

    explicit StrikingPalm(Handle<Node> model);

    /// The weapon is too short to cut a ribbon of its own.
    bool Outreaches(const BladeEnds& blade) const;
    /// Along the hand that has moved farther since the last call; nothing without a right arm.
    std::optional<BladeEnds> PalmSeg();

    const Arm& Right() const { return right_; }
    const Arm& Left() const { return left_; }

private:
    float Travel(Arm& arm) const;

    Handle<Node> model_;
    Arm right_;
    Arm left_;
};

/// The glow of an enhanced weapon: one more material on each of a model's weapon meshes.
class BladeAura {
public:
    explicit BladeAura(Handle<Node> model) : model_(model) {}

    /// Puts it on the weapons that show and takes it off the others; or off all.
    void PlusAuraAttach(bool on);
    /// `pulse` is 1 in a full swing.
    void Show(const PlusLook& look, float pulse) const;

private:
    /// Tells the shader which way the blade runs.
    void BladeAxis(const MeshRenderer& weapon) const;

    Handle<Node> model_;
    Ref<Material> material_;  ///< null until it is first needed
};

/// All that one figure shows of it. The aura shows wherever the model does; the rest needs the 3D
/// world.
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
