// The points of a hero's hands, feet and blade at which other effects start.
#pragma once

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Made for the moment: `HeroAnchors(figure->Rig()).BladeTipWorld()`.
class HeroAnchors {
public:
    explicit HeroAnchors(const HeroRig& rig) : rig_(rig) {}

    // ---- In the room; zero for what the model lacks

    /// Of the modular blade, if the hero has one in hand.
    Vec3 TipRoom() const { return InRoom(rig_.marks.mTip ? rig_.marks.mTip : rig_.marks.tipT); }
    Vec3 HandRoom() const { return InRoom(rig_.FindT("RightHand")); }
    Vec3 LeftHandRoom() const { return InRoom(rig_.FindT("LeftHand")); }

    /// Plays a particle effect on the hero. One whose name has "_FOOT" or "_SEAL" lies between the
    /// feet; any other faces the viewer from the chest. Empty once the hero has died.
    Handle<Node> EfkHeroHalo(const std::string& name, float scaleM) const;

    // ---- In the 2D view; the unit's position for what the model lacks

    Vec3 EfkFeetWorld() const { return rig_.Position(); }
    Vec3 TipWorld() const { return InView(rig_.marks.tipT); }
    Vec3 TipWorldPrev() const;
    Vec3 RootWorld() const { return InView(rig_.marks.rootT); }
    Vec3 BladeTipWorld() const;
    Vec3 BladeRootWorld() const;
    Vec3 BladeMidWorld() const { return (BladeRootWorld() + BladeTipWorld()) / 2.0f; }

    /// The right hand in the 2D view; nothing without the bone.
    std::optional<Vec3> RightHandWorld() const;
    /// The right hand in the 3D world; nothing without the bone or that world.
    std::optional<Vec3> RightHandW3D() const;

    // ---- For after-images; empty once the hero has died

    Handle<MeshRenderer> GhostQuad() const { return rig_.card.Quad(); }
    /// The picture on that quad, drawn anew in every frame.
    Ref<RenderTexture> GhostRT() const { return rig_.room.Film(); }

private:
    static Vec3 InRoom(Handle<Node> node) { return node ? node->Position() : Vec3(0.0f); }
    /// At the model's own height; where it stands, if it lacks a foot.
    Vec3 BetweenFeet() const;
    Vec3 InView(Handle<Node> node) const;

    const HeroRig& rig_;
};

}  // namespace Orvessa::Keepwright
