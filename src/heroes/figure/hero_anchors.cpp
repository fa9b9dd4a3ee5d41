/*
 * Finds points on the hero's model and converts them from the room in which it stands to the view
 * that asks. Bones are looked up by name in the node tree, while blade points come from the marks
 * that the rig keeps. When a mark is missing, the blade methods fall back to another one and at
 * last to the unit's position, whereas the right hand reports nothing.
 */
#include "heroes/figure/hero_anchors.hpp"

#include "core/strings.hpp"
#include "heroes/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Depth first; empty when no name fits.
Handle<Node> LastNode(Handle<Node> model, Inactive inactive, const auto& nameFits) {
    Handle<Node> last;
    // The walk doesn't stop at a match, so a later node replaces an earlier one.
    for (const Handle<Node>& node : model->Tree(inactive)) {
        last = nameFits(node->Name()) ? node : last;
    }
    return last;
}

/// Of a bone and a socket that is named after it, the socket.
Handle<Node> LastRightHand(const HeroRig& rig) {
    const auto isHand = [](const std::string& name) { return name == "RightHand"; };
    if (!rig.IsAlive()) {
        return {};
    }
    // The found node is kept in the rig's marks; while there is none, each call searches again.
    if (!rig.marks.dmHand) {
        rig.marks.dmHand = LastNode(rig.model, Inactive::Include, isHand);
    }
    return rig.marks.dmHand;
}

}  // namespace

Handle<Node> HeroAnchors::EfkHeroHalo(const std::string& name, float scaleM) const {
    constexpr float kChestHeight = 0.95f * HeroModels::NATIVE_SCALE * 0.55f;
    constexpr float kOffTheGround = 0.02f;
    constexpr float kFootRingScale = 0.62f;
    if (!rig_.IsAlive()) {
        return {};
    }
    HeroHooks::AuthoredEffect effect{.name = name, .scale = scaleM, .layer = HeroRoom::LAYER};
    const bool isSeal = Strings::Contains(name, "_SEAL");
    // A name with both endings counts as a seal and keeps its full scale, where a foot ring
    // shrinks to 0.62 of it.
    if (isSeal || Strings::Contains(name, "_FOOT")) {
        effect.position = BetweenFeet() + kUp * kOffTheGround;
        effect.rotation = Euler(90, 0, 0);
        effect.scale *= isSeal ? 1 : kFootRingScale;
    } else {
        effect.position = rig_.model->Position() + kUp * kChestHeight;
        // Taking the camera's rotation turns the effect's plane towards the viewer.
        effect.rotation = rig_.room.GetCamera()->GetNode()->Rotation();
    }
    return HeroHooks::playAuthoredEffect(effect);
}

Vec3 HeroAnchors::BetweenFeet() const {
    const auto foot = [this](std::string_view ending) {
        return LastNode(rig_.model, Inactive::Skip,
                        [ending](const std::string& name) { return name.ends_with(ending); });
    };
    const Handle<Node> left = foot("LeftFoot");
    const Handle<Node> right = foot("RightFoot");
    const Vec3 base = rig_.model->Position();
    const Vec3 between = left && right ? (left->Position() + right->Position()) / 2.0f : base;
    // Only x and z come from the feet, so a raised foot does not lift the effect off the ground.
    return {between.x, base.y, between.z};
}

Vec3 HeroAnchors::TipWorldPrev() const {
    // The earlier tip is stored in room coordinates and is used only while the tip node exists.
    return rig_.marks.tipT ? rig_.RoomToWorld(rig_.marks.prevTip) : rig_.Position();
}

Vec3 HeroAnchors::BladeTipWorld() const {
    return rig_.marks.mTip ? InView(rig_.marks.mTip) : TipWorld();
}

Vec3 HeroAnchors::BladeRootWorld() const {
    return rig_.marks.mRoot ? InView(rig_.marks.mRoot) : RootWorld();
}

std::optional<Vec3> HeroAnchors::RightHandWorld() const {
    const Handle<Node> hand = LastRightHand(rig_);
    return hand ? std::optional(InView(hand)) : std::nullopt;
}

std::optional<Vec3> HeroAnchors::RightHandW3D() const {
    const Handle<Node> hand = LastRightHand(rig_);
    return hand ? rig_.To3DRoom(hand->Position()) : std::nullopt;
}

Vec3 HeroAnchors::InView(Handle<Node> node) const {
    return node ? rig_.RoomToWorld(node->Position()) : rig_.Position();
}

}  // namespace Orvessa::Keepwright
