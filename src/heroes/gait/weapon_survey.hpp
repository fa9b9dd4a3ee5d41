// Finds out how a sect holds its weapons, from its own idle and walk.
#pragma once

#include <optional>
#include <vector>

#include "engine/scene/node.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

// ---- Measures a weapon from its meshes: which way its shaft runs, and where a palm holds it

struct WeaponShape {
    // In the weapon's own space.
    Vec3 shaft{0};  ///< of length 1, pointing away from the palm
    Vec3 grip{0};
    float len = 0;  ///< in the room
};

/// Most of the way from a hand to its middle finger; the hand itself without one.
Vec3 Palm(Handle<Node> hand, Handle<Node> middleFinger);

/// From all that shows of it but tassels, with the vertices that it moves in the model's skins.
std::optional<WeaponShape> MeasureWeapon(const Node& model, Handle<Node> weapon, Vec3 palm);

/// One weapon, and what to do with it under clips that know nothing of it.
struct RunWpn {
    enum class Walking { AsAnimated, InHand, OnBack };
    enum class Running {
        AsWalking,
        TwoHanded,  ///< along the line of both palms
        Aimed,      ///< from the right palm, however the idle pose grips it
    };

    Handle<Node> weapon;
    Walking walking = Walking::AsAnimated;
    Running running = Running::AsWalking;
    WeaponShape shape{};  ///< unless it runs `AsWalking`

    // In the idle pose, relative to the hand that holds it.
    Handle<Node> hand{};
    Vec3 hOff{0};
    Quat hRot{};

    // As the sect's own walk begins, in the model's axes.
    Handle<Node> anchor{};  ///< its hand, or the back
    Vec3 off{0};
    Quat rot{};

    // Both change only beyond a margin, so that they do not flutter.
    float sgn = 1;      ///< -1: a two-handed shaft points from the left palm to the right
    bool flip = false;  ///< an attack has it turned to the thumb's side
};

/// None unless the hero runs with a shared clip. It leaves the model in another pose.
std::vector<RunWpn> RunWeaponInit(const HeroRig& rig, bool hasHoldLayer);

// The model must have that hand.
Vec3 RightPalm(const HeroRig& rig);
Vec3 LeftPalm(const HeroRig& rig);

}  // namespace Orvessa::Keepwright
